#pragma once

#include <utility>

namespace game {

// While one of these lives, the queue of pop-ups stands still. A battlefield has one, and so has all that
// goes before a fight and follows it: nothing opens over them, and whichever way the player leaves them, the
// queue goes on.
class PopUpHold {
 public:
  PopUpHold() { ++count_; }
  ~PopUpHold() { release(); }
  PopUpHold(const PopUpHold&) = delete;
  PopUpHold& operator=(const PopUpHold&) = delete;

  void release() {
    if (std::exchange(holds_, false) && --count_ == 0) wasReleased_ = true;
  }

  static bool isHeld() { return count_ > 0; }
  // True once after the last one has gone.
  static bool takeRelease() { return std::exchange(wasReleased_, false); }

 private:
  bool holds_ = true;
  static inline int count_ = 0;
  static inline bool wasReleased_ = false;
};

}  // namespace game
