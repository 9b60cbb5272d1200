#pragma once

#include <cstdint>

namespace game {

// The days of the seven-star collection begin at 16:00 UTC, wherever the device stands.
constexpr int64_t starDayOf(int64_t time) {
  constexpr int64_t kHoursAhead = 8, kHour = 3600, kDay = 24 * kHour;
  return (time + kHoursAhead * kHour) / kDay;
}

}  // namespace game
