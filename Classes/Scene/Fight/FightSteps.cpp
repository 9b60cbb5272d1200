#include "Classes/Scene/Fight/FightSteps.h"

#include <cstdint>
#include <deque>
#include <memory>
#include <utility>

namespace game {
namespace {

struct {
  std::deque<FightStep> steps;
  // Changes with every step and every new chain, which disarms all `next` handed out before.
  uint64_t ticket = 0;
} pendingFightCallbacks;

void nextPendingFightCallback();

// What all copies of one `next` share.
class Link {
 public:
  Link() : ticket_(++pendingFightCallbacks.ticket) {}
  // The screen that was to call `next` has gone without it.
  ~Link() {
    if (isCurrent()) clearPendingFightCallbacks();
  }
  Link(const Link&) = delete;

  void follow() const {
    if (isCurrent()) nextPendingFightCallback();
  }

 private:
  bool isCurrent() const { return ticket_ == pendingFightCallbacks.ticket; }

  const uint64_t ticket_;
};

// The step leaves the list before it runs, because it may start another chain.
void nextPendingFightCallback() {
  const auto link = std::make_shared<Link>();
  auto& steps = pendingFightCallbacks.steps;
  if (steps.empty()) return;
  const FightStep step = std::move(steps.front());
  steps.pop_front();
  step([link] { link->follow(); });
}

}  // namespace

void clearPendingFightCallbacks() {
  ++pendingFightCallbacks.ticket;
  // What a step holds may look at the chain when it goes.
  const auto dropped = std::exchange(pendingFightCallbacks.steps, {});
}

void addPendingFightCallback(FightStep step) { pendingFightCallbacks.steps.push_back(std::move(step)); }

void runPendingFightCallbacks() { nextPendingFightCallback(); }

}  // namespace game
