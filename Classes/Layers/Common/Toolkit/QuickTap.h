#pragma once

#include <chrono>
#include <optional>
#include <utility>

#include "engine/host/EventTime.h"

namespace game {

// Tells a tap on an item from a finger that rests on it or scrolls its list.
class QuickTap {
 public:
  void begin() { began_ = engine::clock().steady(); }
  void giveUp() { began_.reset(); }
  // Whether the finger that lifts now has tapped. It counts as down only while it surely was, since the game
  // learns of both its ends a frame late, and a slow frame alone may last longer than a tap.
  bool end() {
    const auto began = std::exchange(began_, std::nullopt);
    return began && engine::eventsTakenAt() - *began <= kLongest;
  }

 private:
  static constexpr std::chrono::milliseconds kLongest{300};

  std::optional<engine::Clock::Duration> began_;
};

}  // namespace game
