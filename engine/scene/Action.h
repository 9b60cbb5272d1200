#pragma once

#include <memory>
#include <optional>

namespace engine {

class Node;

// One part of an action. A description holds an untouched one; every run works on a copy.
class ActionStep {
 public:
  // The moment that a run has reached.
  struct Moment {
    double time;          // seconds since this part started; an ease may overshoot either end
    bool last;            // the part ends now, exactly on its end value
    const bool& stopped;  // turns true when the run is stopped from inside
  };

  explicit ActionStep(double duration) : duration_(duration > 0 ? duration : 0) {}
  virtual ~ActionStep() = default;

  double duration() const { return duration_; }
  virtual std::unique_ptr<ActionStep> clone() const = 0;
  // A part that has no way back is its own reverse.
  virtual std::unique_ptr<ActionStep> reversed() const { return clone(); }
  // Called before the first `seek` of every round.
  virtual void start(Node&) {}
  virtual void seek(Node& node, const Moment& moment) = 0;

 private:
  double duration_;
};

// A description of a change over time, cheap to copy. `node->run(action)` never changes it, so it may run
// again, on many nodes at once, or be kept. Actions.h has the words to compose one.
class Action {
 public:
  // Does nothing and takes no time.
  Action();
  explicit Action(std::unique_ptr<ActionStep> step) : step_(std::move(step)) {}

  // Infinite for `forever`.
  double duration() const { return step_->duration(); }
  const ActionStep& step() const { return *step_; }

  // The same action under a tag by which its runs can be stopped or asked after.
  Action tagged(int tag) const;
  std::optional<int> tag() const { return tag_; }

 private:
  std::shared_ptr<const ActionStep> step_;
  std::optional<int> tag_;
};

// What is due within this many seconds is due, so that 60 steps of 1/60 s make one second.
inline constexpr double kTimeTolerance = 1e-6;

}  // namespace engine
