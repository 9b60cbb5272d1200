#pragma once

#include <functional>

namespace game {

// What the stories and guide steps of one chain hand on to each other: the opener's callback and, while the
// chain holds up the pop-up queue, the duty to let that go on. A chain that is dropped with its scene lets
// the queue go on too, but runs no callback.
class GuideChain {
 public:
  GuideChain() = default;
  GuideChain(GuideChain&& other) noexcept { takeOver(other); }
  GuideChain& operator=(GuideChain&& other) noexcept;
  ~GuideChain() { releaseQueue(); }

  // For what the queue itself has opened.
  static GuideChain fromQueue();

  void setCallback(std::function<void()> run) { callback_ = std::move(run); }
  // Runs it at most once.
  void runCallback();
  // Takes over the queue that `other` holds, whose screen this chain's pushes off the scene.
  void inheritQueue(GuideChain& other);
  void releaseQueue();
  // A story that a screen opens keeps the queue waiting too, if that is idle. A guide that follows it does
  // not, since its steps may point at what the queue shows.
  void borrowQueue();
  void returnBorrowedQueue();

 private:
  void takeOver(GuideChain& other);

  std::function<void()> callback_;
  bool holdsQueue_ = false, borrowed_ = false;
};

}  // namespace game
