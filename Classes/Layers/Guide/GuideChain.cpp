/*
 * Passes a callback and the duty to release the pop-up queue from chain to chain, emptying the
 * source on the way so that neither is carried out twice.
 */
#include "Classes/Layers/Guide/GuideChain.h"

#include <utility>

#include "Classes/Core/Global.h"

namespace game {

GuideChain& GuideChain::operator=(GuideChain&& other) noexcept {
  if (this != &other) takeOver(other);
  return *this;
}

GuideChain GuideChain::fromQueue() {
  GuideChain chain;
  chain.holdsQueue_ = true;
  return chain;
}

void GuideChain::takeOver(GuideChain& other) {
  callback_ = std::exchange(other.callback_, nullptr);
  inheritQueue(other);
}

void GuideChain::runCallback() {
  if (const auto run = std::exchange(callback_, nullptr)) run();
}

void GuideChain::inheritQueue(GuideChain& other) {
  if (!std::exchange(other.holdsQueue_, false)) return;
  holdsQueue_ = true;
  borrowed_ = other.borrowed_;
}

// The flag popUpShowing ends up true either way, but the duty falls to this chain only if it was
// false before; a queue that already waits for something else is not released from here.
void GuideChain::borrowQueue() {
  if (!std::exchange(global().popUpShowing, true)) holdsQueue_ = borrowed_ = true;
}

void GuideChain::returnBorrowedQueue() {
  if (borrowed_) releaseQueue();
}

void GuideChain::releaseQueue() {
  if (std::exchange(holdsQueue_, false) && Global::exists()) global().popUpClosed();
}

}  // namespace game
