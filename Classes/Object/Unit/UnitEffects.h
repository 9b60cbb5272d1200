#pragma once

#include "Classes/Data/Table.h"

// The rows of the effect table that units play by themselves, and how a row is read.
namespace game::unit_effect {

inline constexpr int kCasting = 77;
inline constexpr int kHit = 78;
inline constexpr int kStoneHit = 79;
inline constexpr int kCritical = 102;

// Numbers, labels and missiles lie over all units.
inline constexpr int kFloatingZ = 99;

// It stays on a unit for as long as a buff of the unit names it.
inline bool loops(const effectRecord& effect) { return effect.attach == 1; }
inline float seconds(const effectRecord& effect) { return effect.duration > 0 ? effect.duration : 1; }
inline float scale(const effectRecord& effect) { return effect.scale > 0 ? effect.scale : 1; }

}  // namespace game::unit_effect
