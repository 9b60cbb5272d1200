#include "Classes/Scene/Fight/FightSteps.h"

#include <cstdint>
#include <deque>

namespace game {
namespace {

struct {
  std::deque<FightStep> steps;
  // Changes with every step and every new chain, which disarms all `next` handed out before.
  uint64_t ticket = 0;
} pendingFightCallbacks;

// The step leaves the list before it runs, because it may start another chain.
void nextPendingFightCallback() {
  auto& [steps, ticket] = pendingFightCallbacks;
  const uint64_t own = ++ticket;
  if (steps.empty()) return;
  const FightStep step = std::move(steps.front());
  steps.pop_front();
  step([own] {
    if (own == pendingFightCallbacks.ticket) nextPendingFightCallback();
  });
}

}  // namespace

void clearPendingFightCallbacks() {
  ++pendingFightCallbacks.ticket;
  pendingFightCallbacks.steps.clear();
}

void addPendingFightCallback(FightStep step) { pendingFightCallbacks.steps.push_back(std::move(step)); }

void runPendingFightCallbacks() { nextPendingFightCallback(); }

}  // namespace game
