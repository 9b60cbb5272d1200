#pragma once

#include <algorithm>

#include "engine/base/Clock.h"

namespace game {

// How long to wait before something that has failed is tried again: longer each time, and briefly again once
// it has worked for a while.
class GrowingPause {
 public:
  bool isOver() const { return engine::clock().steady() >= began_ + length_; }

  void begin() {
    constexpr engine::Clock::Duration kShortest = std::chrono::milliseconds(500),
                                      kLongest = std::chrono::minutes(1);
    const engine::Clock::Duration now = engine::clock().steady();
    length_ = now - began_ >= 2 * length_ ? kShortest : std::min(2 * length_, kLongest);
    began_ = now;
  }

 private:
  engine::Clock::Duration began_{}, length_{};
};

}  // namespace game
