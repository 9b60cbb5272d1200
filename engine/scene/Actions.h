// The words that actions are composed of:
//   node->run(act::seq{act::wait(1), act::sineOut(act::moveBy(0.3, {0, 40})), act::removeSelf()});
// Times are seconds. Those that need pictures (`play`, `fill`, `flipX`) come with the drawing classes.
#pragma once

#include <initializer_list>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"
#include "engine/scene/Action.h"

namespace engine::act {

Action moveTo(double seconds, Point target);
Action moveBy(double seconds, Point change);
Action place(Point position);
// Along a cubic curve with two control points.
Action curveTo(double seconds, Point control1, Point control2, Point target);
Action jumpBy(double seconds, Point change, float height, int jumps);

Action scaleTo(double seconds, float scale);
Action scaleTo(double seconds, float scaleX, float scaleY);
Action scaleBy(double seconds, float factor);
Action scaleBy(double seconds, float factorX, float factorY);
// Takes the shorter way round.
Action rotateTo(double seconds, float degrees);
Action rotateBy(double seconds, float degrees);
// Turns a card about its upright axis, from one angle through `sweep` degrees; the angle stays.
Action turnOver(double seconds, float from, float sweep);

Action fadeTo(double seconds, int opacity);
// From clear to opaque, and back, whatever the opacity was.
Action fadeIn(double seconds);
Action fadeOut(double seconds);
// Ends as visible as it began.
Action blink(double seconds, int count);

Action show();
Action hide();
Action removeSelf();
// The function takes the node, or nothing. All copies of the action share it.
Action call(Callback<Node&> function);
Action wait(double seconds);

// One after the other; time left over passes to the next.
struct seq : Action {
  seq(std::initializer_list<Action> actions) : seq(std::vector<Action>(actions)) {}
  explicit seq(const std::vector<Action>& actions);
};
// All at once, as long as the longest.
struct together : Action {
  together(std::initializer_list<Action> actions) : together(std::vector<Action>(actions)) {}
  explicit together(const std::vector<Action>& actions);
};
Action times(int count, const Action& action);
// A round without length runs once a step.
Action forever(const Action& action);
// Undoes `…By` actions and what is composed of them; an ease-in becomes the ease-out.
Action reverse(const Action& action);
// Runs the action on another node, and holds that node.
Action on(Node* node, const Action& action);

Action sineIn(const Action& action);
Action sineOut(const Action& action);
Action expIn(const Action& action);
Action expOut(const Action& action);
Action powerOut(float rate, const Action& action);
Action backOut(const Action& action);
Action elasticIn(float period, const Action& action);
Action elasticOut(float period, const Action& action);
Action elasticInOut(float period, const Action& action);

// A timed action from a small copyable `Effect`, which has
//   void apply(Node&, float progress);   // exactly 1 at the end
// and may have `void start(Node&)` and `Effect reversed() const`.
template <class Effect>
Action tween(double seconds, Effect effect) {
  class Tween final : public ActionStep {
   public:
    Tween(double seconds, Effect effect) : ActionStep(seconds), effect_(std::move(effect)) {}
    std::unique_ptr<ActionStep> clone() const override { return std::make_unique<Tween>(*this); }
    std::unique_ptr<ActionStep> reversed() const override {
      if constexpr (requires(const Effect& e) { e.reversed(); })
        return std::make_unique<Tween>(duration(), effect_.reversed());
      return clone();
    }
    void start(Node& node) override {
      if constexpr (requires(Effect & e, Node & n) { e.start(n); }) effect_.start(node);
    }
    void seek(Node& node, const Moment& moment) override {
      effect_.apply(node, moment.last || duration() == 0 ? 1 : static_cast<float>(moment.time / duration()));
    }

   private:
    Effect effect_;
  };
  return Action(std::make_unique<Tween>(seconds, std::move(effect)));
}

}  // namespace engine::act
