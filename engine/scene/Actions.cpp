// The actions that change one property of a node, and the instant ones.
#include "engine/scene/Actions.h"

#include <cmath>

#include "engine/scene/Node.h"

namespace engine {

// A default action is a wait of no length, so it holds a real step and can be composed like any
// other.
Action::Action() : Action(act::wait(0)) {}

// Tags a copy, so the action it is called on keeps its own tag.
Action Action::tagged(int tag) const {
  Action copy = *this;
  copy.tag_ = tag;
  return copy;
}

namespace act {
namespace {

// At progress 1 std::lerp gives exactly `to`. Progress below 0 or above 1, as some eases produce,
// runs past the ends instead of being cut off.
Point between(Point from, Point to, float progress) {
  return {std::lerp(from.x, to.x, progress), std::lerp(from.y, to.y, progress)};
}

template <class Function>
Action instant(Function function) {
  // With a duration of 0 the tween passes progress 1, which is ignored here. There is no
  // `reversed`, so reversing such an action gives the same action again.
  struct Instant {
    Function function;
    void apply(Node& node, float) { function(node); }
  };
  return tween(0, Instant{std::move(function)});
}

// Adds a growing offset to a property. What others add meanwhile stays; undisturbed, it ends exactly on
// start plus change.
template <class Value>
struct Drift {
  // `written` is the value this action set last, so `current - written` is what others added
  // since. From 10 with a change of 20, half way writes 20; if another moves that to 25, `origin`
  // becomes 15 and the end writes 35.
  Value origin{}, written{};

  void start(Value current) { origin = written = current; }
  Value next(Value current, Value offset) {
    origin += current - written;
    return written = origin + offset;
  }
};

struct MoveTo {
  Point to, from{};
  void start(Node& node) { from = node.position(); }
  void apply(Node& node, float progress) { node.setPosition(between(from, to, progress)); }
};

// A move without height is a plain one.
struct JumpBy {
  Point change;
  float height;
  int jumps;
  Drift<Point> drift{};
  void start(Node& node) { drift.start(node.position()); }
  void apply(Node& node, float progress) {
    // `phase` runs from 0 to 1 within each jump, and 4 * phase * (1 - phase) peaks at 1 in its
    // middle. With 2 jumps, progress 0.25 gives phase 0.5 and the full height; at progress 1 the
    // phase is 0, so the node lands on `change`.
    const float phase = height == 0 ? 0 : std::fmod(progress * jumps, 1.f);
    node.setPosition(
        drift.next(node.position(), change * progress + Point(0, 4 * height * phase * (1 - phase))));
  }
  // Only the way is turned round; the height keeps its sign, so the node still hops upwards. The
  // mirror gets a fresh `drift`.
  JumpBy reversed() const { return {-change, height, jumps}; }
};

struct CurveTo {
  Point control1, control2, to, from{};
  void start(Node& node) { from = node.position(); }
  void apply(Node& node, float t) {
    // The four weights add up to 1: at t = 0.5 they are 1/8, 3/8, 3/8 and 1/8. At t = 1 only `to`
    // is left.
    const float u = 1 - t;
    node.setPosition(from * (u * u * u) + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) +
                     to * (t * t * t));
  }
};

Point scaleOf(const Node& node) { return {node.scaleX(), node.scaleY()}; }

struct ScaleTo {
  Point to, from{};
  void start(Node& node) { from = scaleOf(node); }
  void apply(Node& node, float progress) {
    const Point scale = between(from, to, progress);
    node.setScale(scale.x, scale.y);
  }
};

struct ScaleBy {
  Point factor, change{};
  Drift<Point> drift{};
  void start(Node& node) {
    drift.start(scaleOf(node));
    // The factor becomes a fixed amount to add, taken from the scale at the start: scale 2 with
    // factor 1.5 gives a change of 1 and ends at 3.
    change = {node.scaleX() * (factor.x - 1), node.scaleY() * (factor.y - 1)};
  }
  void apply(Node& node, float progress) {
    const Point scale = drift.next(scaleOf(node), change * progress);
    node.setScale(scale.x, scale.y);
  }
  // A factor of 0 has no inverse, so its reverse uses 1 and leaves that axis as it is.
  ScaleBy reversed() const { return {{factor.x == 0 ? 1 : 1 / factor.x, factor.y == 0 ? 1 : 1 / factor.y}}; }
};

struct RotateTo {
  float to, from = 0;
  // std::remainder gives the turn as -180 to 180 degrees, and `from` is moved by whole turns to
  // match. From 10 to 350 the remainder is -20, so it runs from 370 down to 350 and ends exactly
  // on `to`.
  void start(Node& node) { from = to - std::remainder(to - node.rotation(), 360.f); }
  void apply(Node& node, float progress) { node.setRotation(std::lerp(from, to, progress)); }
};

struct RotateBy {
  float change;
  Drift<float> drift{};
  void start(Node& node) { drift.start(node.rotation()); }
  void apply(Node& node, float progress) { node.setRotation(drift.next(node.rotation(), change * progress)); }
  RotateBy reversed() const { return {-change}; }
};

struct TurnOver {
  float from, sweep;
  void apply(Node& node, float progress) { node.setTurn(from + sweep * progress); }
  // Starts where the other ends: from 0 with sweep 180 becomes from 180 with sweep -180.
  TurnOver reversed() const { return {from + sweep, -sweep}; }
};

struct Fade {
  int from, to;
  void apply(Node& node, float progress) {
    // Rounds to the nearest step: half way from 0 to 255 is 127.5 and gives 128. Values beyond the
    // range are clamped by `setOpacity`.
    node.setOpacity(static_cast<int>(std::lround(from + (to - from) * progress)));
  }
  Fade reversed() const { return {to, from}; }
};

struct FadeTo {
  Fade fade;
  void start(Node& node) { fade.from = node.opacity(); }
  void apply(Node& node, float progress) { fade.apply(node, progress); }
};

struct Blink {
  int count;
  bool wasVisible = true;
  void start(Node& node) { wasVisible = node.isVisible(); }
  void apply(Node& node, float progress) {
    // Each blink is hidden for its first half and visible for its second: with a count of 2,
    // progress 0.2 gives 0.4 and hides, 0.3 gives 0.6 and shows. The end restores what `start`
    // saw.
    node.setVisible(progress >= 1 ? wasVisible : std::fmod(progress * count, 1.f) > 0.5f);
  }
};

struct SetVisible {
  bool visible;
  void apply(Node& node, float) { node.setVisible(visible); }
  SetVisible reversed() const { return {!visible}; }
};

struct Wait {
  void apply(Node&, float) {}
};

}  // namespace

Action moveTo(double seconds, Point target) { return tween(seconds, MoveTo{target}); }
// A jump without height, which brings the drift handling and the reverse with it.
Action moveBy(double seconds, Point change) { return jumpBy(seconds, change, 0, 0); }
Action place(Point position) { return moveTo(0, position); }

Action curveTo(double seconds, Point control1, Point control2, Point target) {
  return tween(seconds, CurveTo{control1, control2, target});
}

Action jumpBy(double seconds, Point change, float height, int jumps) {
  return tween(seconds, JumpBy{change, height, jumps});
}

Action scaleTo(double seconds, float scale) { return scaleTo(seconds, scale, scale); }
Action scaleTo(double seconds, float scaleX, float scaleY) {
  return tween(seconds, ScaleTo{{scaleX, scaleY}});
}
Action scaleBy(double seconds, float factor) { return scaleBy(seconds, factor, factor); }
Action scaleBy(double seconds, float factorX, float factorY) {
  return tween(seconds, ScaleBy{{factorX, factorY}});
}
Action rotateTo(double seconds, float degrees) { return tween(seconds, RotateTo{degrees}); }
Action rotateBy(double seconds, float degrees) { return tween(seconds, RotateBy{degrees}); }
Action turnOver(double seconds, float from, float sweep) { return tween(seconds, TurnOver{from, sweep}); }
// The 0 only fills the place of `from`, which `start` overwrites with the node's opacity.
Action fadeTo(double seconds, int opacity) { return tween(seconds, FadeTo{{0, opacity}}); }
Action fadeIn(double seconds) { return tween(seconds, Fade{0, 255}); }
Action fadeOut(double seconds) { return tween(seconds, Fade{255, 0}); }
Action blink(double seconds, int count) { return tween(seconds, Blink{count}); }
Action show() { return tween(0, SetVisible{true}); }
Action hide() { return tween(0, SetVisible{false}); }
Action wait(double seconds) { return tween(seconds, Wait{}); }

Action removeSelf() {
  return instant([](Node& node) { node.remove(); });
}

Action call(Callback<Node&> function) { return instant(std::move(function)); }

}  // namespace act
}  // namespace engine
