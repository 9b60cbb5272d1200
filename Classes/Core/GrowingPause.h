#pragma once

#include <algorithm>

#include "engine/base/Clock.h"

namespace game {

// How long to wait before something that has failed is tried again: longer each time, and briefly again after
// a minute without a failure.
class GrowingPause {
 public:
  bool isOver() const { return engine::clock().steady() >= end_; }

  // Call it when a try has failed, however long that took.
  void begin() {
    // No try takes longer than the longest pause, so a slow failure does not pass for a minute that went
    // well.
    constexpr engine::Clock::Duration kShortest = std::chrono::milliseconds(500),
                                      kLongest = std::chrono::minutes(1);
    const engine::Clock::Duration now = engine::clock().steady();
    length_ = now - end_ >= kLongest ? kShortest : std::clamp(2 * length_, kShortest, kLongest);
    end_ = now + length_;
  }

 private:
  engine::Clock::Duration end_{}, length_{};
};

}  // namespace game
