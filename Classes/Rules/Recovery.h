// Stamina and builder strength come back step by step, also while nobody is signed in.
#pragma once

#include "Classes/Object/Fight/FightRules.h"

namespace game {

struct Recovery {
  int steps;
  // When the last of them was due, from which the next one counts.
  int64_t lastStep;
};

constexpr Recovery recoveredSince(int64_t last, int64_t now, int stepSeconds) {
  if (stepSeconds < 1 || now < last) return {0, last};
  const int64_t steps = (now - last) / stepSeconds;
  return {saturate(steps), last + steps * stepSeconds};
}

// Builder strength comes back by a hundredth of what the houses hold.
constexpr int builderStrengthPerStep(int limit) { return limit / 100; }

}  // namespace game
