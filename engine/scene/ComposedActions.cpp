// The actions that are made of other actions: in a row, at once, repeated, eased, on another node.
#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "engine/scene/Actions.h"
#include "engine/scene/Node.h"

namespace engine::act {
namespace {

using Moment = ActionStep::Moment;

// A step inside another. Copying it copies the step.
class Inner {
 public:
  // Clones the step, so the given action can be used again elsewhere. Only the step is taken; a
  // tag on the action is not.
  explicit Inner(const Action& action) : step_(action.step().clone()) {}
  // The flags are left out on purpose: a copy begins unstarted, even if taken from a step that is
  // under way.
  Inner(const Inner& other) : step_(other.step_->clone()) {}
  // The copy constructor suppresses the implicit moves, and std::reverse in `Sequence` needs them
  // to swap entries.
  Inner(Inner&&) = default;
  Inner& operator=(Inner&&) = default;

  double duration() const { return step_->duration(); }
  void reverse() { step_ = step_->reversed(); }
  // Only clears the flags. The next `seek` then calls `start` again, which reads the node's values
  // afresh.
  void rewind() { started_ = finished_ = false; }

  // Brings the step to `time`, or to its end if that has come; answers whether it has.
  bool reach(Node& node, double time, const Moment& outer) {
    if (finished_) return true;
    // An ease may lead to before the start, and what is instant must happen only once.
    finished_ = outer.last || duration() == 0 || time + kTimeTolerance >= duration();
    // The last call gets the step's own duration, not the time asked for, so a large time step
    // does not carry it past its end.
    seek(node, {finished_ ? duration() : time, finished_, outer.stopped});
    return finished_;
  }

  void seek(Node& node, const Moment& moment) {
    // Started as late as its first seek, so that a step in a sequence begins from what the earlier
    // ones left behind.
    if (!std::exchange(started_, true)) step_->start(node);
    step_->seek(node, moment);
  }

 private:
  std::unique_ptr<ActionStep> step_;
  bool started_ = false, finished_ = false;
};

// Gives `Derived` its copies; it has `void reverse()`.
template <class Derived>
class Composed : public ActionStep {
 public:
  using ActionStep::ActionStep;
  std::unique_ptr<ActionStep> clone() const override { return copy(); }
  std::unique_ptr<ActionStep> reversed() const override {
    // Reverses a copy, so this step stays as it is.
    std::unique_ptr<Derived> mirror = copy();
    mirror->reverse();
    return mirror;
  }

 private:
  std::unique_ptr<Derived> copy() const {
    return std::make_unique<Derived>(static_cast<const Derived&>(*this));
  }
};

double totalDuration(const std::vector<Action>& actions) {
  double total = 0;
  for (const Action& action : actions) total += action.duration();
  return total;
}

double longestDuration(const std::vector<Action>& actions) {
  double longest = 0;
  for (const Action& action : actions) longest = std::max(longest, action.duration());
  return longest;
}

class Sequence final : public Composed<Sequence> {
 public:
  explicit Sequence(const std::vector<Action>& actions)
      : Composed(totalDuration(actions)), entries_(actions.begin(), actions.end()) {}

  void reverse() {
    // Both the order and the entries must turn: A then B is undone by undoing B first, then A.
    std::reverse(entries_.begin(), entries_.end());
    for (Inner& entry : entries_) entry.reverse();
  }
  void start(Node&) override {
    for (Inner& entry : entries_) entry.rewind();
    current_ = 0;
    currentStart_ = 0;
  }
  void seek(Node& node, const Moment& moment) override {
    // One call may finish several entries. With lengths 1 and 2, time 1.5 ends the first, moves
    // `currentStart_` to 1 and brings the second to 0.5. On the last moment every entry still open
    // is run to its end in order.
    while (current_ < entries_.size() && !moment.stopped &&
           entries_[current_].reach(node, moment.time - currentStart_, moment))
      currentStart_ += entries_[current_++].duration();
  }

 private:
  std::vector<Inner> entries_;
  size_t current_ = 0;
  double currentStart_ = 0;
};

class Together final : public Composed<Together> {
 public:
  explicit Together(const std::vector<Action>& actions)
      : Composed(longestDuration(actions)), entries_(actions.begin(), actions.end()) {}

  void reverse() {
    for (Inner& entry : entries_) entry.reverse();
  }
  void start(Node&) override {
    for (Inner& entry : entries_) entry.rewind();
  }
  // Shorter entries go through `reach`, which ends them once and leaves them alone afterwards:
  // with lengths 1 and 3, the first is not touched again after time 1.
  void seek(Node& node, const Moment& moment) override {
    for (Inner& entry : entries_) {
      if (moment.stopped) return;
      // The longest ones follow an ease beyond their end and back.
      if (entry.duration() == duration())
        entry.seek(node, moment);
      else
        entry.reach(node, moment.time, moment);
    }
  }

 private:
  std::vector<Inner> entries_;
};

class Repeat final : public Composed<Repeat> {
 public:
  // No end without a count.
  Repeat(std::optional<int> count, const Action& action)
      : Composed(count ? *count * action.duration() : std::numeric_limits<double>::infinity()),
        round_(action),
        count_(count) {}

  // The rounds are all alike, so turning the round is enough and the count stays.
  void reverse() { round_.reverse(); }
  void start(Node&) override {
    round_.rewind();
    done_ = 0;
    roundStart_ = 0;
  }
  void seek(Node& node, const Moment& moment) override {
    // With rounds of 0.5, time 1.2 ends two rounds and brings the third to 0.2. A count of 0 runs
    // nothing, and a counted round without length runs all its repeats in one call.
    while ((!count_ || done_ < *count_) && !moment.stopped &&
           round_.reach(node, moment.time - roundStart_, moment)) {
      // Rewound before the next round, which therefore starts from the node's present state: a
      // repeated `moveBy` travels on.
      round_.rewind();
      // Multiplied out from the number of rounds, so rounding errors do not add up over a long
      // run.
      roundStart_ = static_cast<double>(++done_) * round_.duration();
      // Such a round ends at once every time, so without this return the loop would not end.
      if (!count_ && round_.duration() <= kTimeTolerance) return;
    }
  }

 private:
  Inner round_;
  std::optional<int> count_;
  int64_t done_ = 0;
  double roundStart_ = 0;
};

class OnNode final : public Composed<OnNode> {
 public:
  OnNode(Node* node, const Action& action) : Composed(action.duration()), node_(node), inner_(action) {}

  void reverse() { inner_.reverse(); }
  // The node passed in is ignored; the inner step starts on `node_` at its first seek.
  void start(Node&) override { inner_.rewind(); }
  void seek(Node&, const Moment& moment) override {
    // With a null node nothing is applied, but the action still takes its full time.
    if (node_) inner_.seek(*node_, moment);
  }

 private:
  Ref<Node> node_;
  Inner inner_;
};

// Every curve is given as its ease-out; the ease-in is that curve turned round.
using Curve = double (*)(double t, double parameter);
enum class Side { In, Out, InOut };

class Ease final : public Composed<Ease> {
 public:
  Ease(Side side, Curve curve, double parameter, const Action& action)
      : Composed(action.duration()), side_(side), curve_(curve), parameter_(parameter), inner_(action) {}

  void reverse() {
    inner_.reverse();
    // Run backwards, a slow end becomes a slow beginning, so the sides swap and the same path is
    // retraced. `InOut` is symmetric and stays.
    if (side_ != Side::InOut) side_ = side_ == Side::In ? Side::Out : Side::In;
  }
  void start(Node&) override { inner_.rewind(); }
  void seek(Node& node, const Moment& moment) override {
    // The last moment skips the curve so that the inner step gets its true end. An endless action
    // has no fraction to ease and is passed through.
    if (moment.last || std::isinf(duration())) return inner_.seek(node, moment);
    // The eased time may lie below 0 or beyond the duration; `last` is false, so this does not
    // count as the end.
    inner_.seek(node, {eased(moment.time / duration()) * duration(), false, moment.stopped});
  }

 private:
  double out(double t) const {
    // Pins both ends, since a curve may miss them: `exponential` gives only about 0.999 at t = 1.
    // It also holds any t outside 0 to 1 at the nearer end.
    return t <= kTimeTolerance ? 0 : t >= 1 - kTimeTolerance ? 1 : curve_(t, parameter_);
  }
  double in(double t) const { return 1 - out(1 - t); }
  double eased(double t) const {
    // Each half runs a full curve at half size: t = 0.25 gives in(0.5) / 2, and t = 0.75 gives 0.5
    // + out(0.5) / 2.
    if (side_ == Side::InOut) return t < 0.5 ? in(2 * t) / 2 : 0.5 + out(2 * t - 1) / 2;
    return side_ == Side::In ? in(t) : out(t);
  }

  Side side_;
  Curve curve_;
  double parameter_;
  Inner inner_;
};

double sine(double t, double) { return std::sin(t * std::numbers::pi / 2); }
double exponential(double t, double) { return 1 - std::exp2(-10 * t); }
// A rate of 1 is linear and larger ones start faster: with rate 2, t = 0.25 already gives 0.5.
double power(double t, double rate) { return std::pow(t, 1 / rate); }
// Overshoots and comes back: t = 0.5 gives 1 - 0.3375 + 0.425 = 1.0875.
double back(double t, double) { return 1 + 2.7 * std::pow(t - 1, 3) + 1.7 * std::pow(t - 1, 2); }
// Swings about 1 with a shrinking reach, at most 1/32 at t = 0.5. The shift by a quarter period
// makes the curve start at 0. The period is a divisor and must not be 0.
double elastic(double t, double period) {
  return 1 + std::exp2(-10 * t) * std::sin((t - period / 4) * 2 * std::numbers::pi / period);
}

Action ease(Side side, Curve curve, double parameter, const Action& action) {
  return Action(std::make_unique<Ease>(side, curve, parameter, action));
}

}  // namespace

seq::seq(const std::vector<Action>& actions) : Action(std::make_unique<Sequence>(actions)) {}
together::together(const std::vector<Action>& actions) : Action(std::make_unique<Together>(actions)) {}
Action times(int count, const Action& action) { return Action(std::make_unique<Repeat>(count, action)); }
Action forever(const Action& action) { return Action(std::make_unique<Repeat>(std::nullopt, action)); }
// The result is built from the step alone, so a tag has to be set again.
Action reverse(const Action& action) { return Action(action.step().reversed()); }
Action on(Node* node, const Action& action) { return Action(std::make_unique<OnNode>(node, action)); }

Action sineIn(const Action& action) { return ease(Side::In, sine, 0, action); }
Action sineOut(const Action& action) { return ease(Side::Out, sine, 0, action); }
Action expIn(const Action& action) { return ease(Side::In, exponential, 0, action); }
Action expOut(const Action& action) { return ease(Side::Out, exponential, 0, action); }
Action powerOut(float rate, const Action& action) { return ease(Side::Out, power, rate, action); }
Action backOut(const Action& action) { return ease(Side::Out, back, 0, action); }
Action elasticIn(float period, const Action& action) { return ease(Side::In, elastic, period, action); }
Action elasticOut(float period, const Action& action) { return ease(Side::Out, elastic, period, action); }
Action elasticInOut(float period, const Action& action) { return ease(Side::InOut, elastic, period, action); }

}  // namespace engine::act
