#pragma once

#include <cstdint>

namespace game {

// How a fighting value grows from an attribute:
// startFactor * attribute + level * rate of the attribute * the troop's factor / divisor.
struct Growth {
  int startFactor;
  float divisor;

  float start(int attribute) const { return static_cast<float>(int64_t{startFactor} * attribute); }
};

constexpr Growth kHealthGrowth{16, 1250};
constexpr Growth kFightingGrowth{2, 10000};

}  // namespace game
