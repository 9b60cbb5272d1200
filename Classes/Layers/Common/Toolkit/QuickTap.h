#pragma once

#include <chrono>
#include <optional>
#include <utility>

#include "engine/base/Clock.h"

namespace game {

// Tells a tap on an item from a finger that rests on it or scrolls its list.
class QuickTap {
 public:
  void begin() { began_ = engine::clock().steady(); }
  void giveUp() { began_.reset(); }
  // Whether the finger that lifts now has tapped.
  bool end() {
    const auto began = std::exchange(began_, std::nullopt);
    return began && engine::clock().steady() - *began <= kLongest;
  }

 private:
  static constexpr std::chrono::milliseconds kLongest{300};

  std::optional<engine::Clock::Duration> began_;
};

}  // namespace game
