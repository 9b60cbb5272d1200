#pragma once

// The small vocabulary that every rule of a fight is written in: numbers, cells, sides and record entries.
//
// A fight's result depends on the order of its random draws, on the precision of its arithmetic (single,
// unless the code says double) and on when a statistic is read. Changing any of these changes the fights.

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <limits>

#include "DataContract.pb.h"

namespace game {

// What the tables write for "no id" and "any".
constexpr int kNone = -1;
// Shares and chances are given in ten-thousandths.
constexpr int kWhole = 10000;

// Values of a record's ResultType.
constexpr int kFightWon = 1;
constexpr int kFightLost = -1;

enum eDamageType : int { kPhysicalDamage = 0, kMagicDamage = 1, kDrainDamage = 2 };

// In a fight three of the hero values mean something else than their names say.
constexpr HeroDataType kDamageTypeValue = EXPERIENCE;
constexpr HeroDataType kAttacksLeft = COMMAND;
constexpr HeroDataType kCountersLeft = DEFENSE;

constexpr bool hasBit(int mask, int bit) {
  return static_cast<unsigned>(bit) < 32 && (static_cast<unsigned>(mask) >> bit & 1);
}

// Of a troop class or a category only the low byte counts as a bit number.
constexpr int lowByte(int number) { return number & 0xff; }

constexpr int saturate(int64_t value) {
  return static_cast<int>(
      std::clamp<int64_t>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// Towards zero. What doesn't fit becomes the nearest int, and what is no number becomes 0.
constexpr int truncated(double value) {
  if (value > std::numeric_limits<int>::min() && value < std::numeric_limits<int>::max()) {
    return static_cast<int>(value);
  }
  return value > 0 ? std::numeric_limits<int>::max() : value < 0 ? std::numeric_limits<int>::min() : 0;
}

// Raises `factor` by `share` ten-thousandths, in the factor's own precision.
template <class Real>
constexpr void raiseFactor(Real& factor, int64_t share) {
  factor = factor * static_cast<Real>(share + kWhole) / kWhole;
}

// No more of a player's heroes than these enter a fight.
constexpr int kMostFormationHeroes = 8;

// A place on the battlefield, counted from the upper left.
struct GridPos {
  int row = 0;
  int col = 0;
  bool operator==(const GridPos&) const = default;
};

// Cells and distances travel as one number, row * 10000 + column.
constexpr int kKeyRowStep = 10000;
constexpr int cellKey(GridPos pos) { return pos.row * kKeyRowStep + pos.col; }
constexpr GridPos cellOfKey(int64_t key) {
  return {saturate(key / kKeyRowStep), static_cast<int>(key % kKeyRowStep)};
}
inline int distanceKey(GridPos a, GridPos b) {
  return cellKey({std::abs(a.row - b.row), std::abs(a.col - b.col)});
}
inline int stepsBetween(GridPos a, GridPos b) { return std::abs(a.row - b.row) + std::abs(a.col - b.col); }

// A distance names up to four cells, one in each of these directions.
constexpr GridPos kQuadrants[] = {{1, 1}, {1, -1}, {-1, 1}, {-1, -1}};

// Player and Friend units stand together against Enemy units.
constexpr bool onPlayerSide(int owner) { return owner >= Friend; }

// A list of the fight record that tells what happened to whom.
using BuffResults = google::protobuf::RepeatedPtrField<BuffResult>;

inline BuffResult& addEntry(BuffResults& list, int heroIndex, int buffId, HitType hit, int damage = 0) {
  BuffResult& entry = *list.Add();
  entry.set_heroindex(heroIndex);
  entry.set_buffid(buffId);
  entry.set_hittype(hit);
  entry.set_damage(damage);
  return entry;
}

}  // namespace game
