/*
 * Picks the units that a skill acts on, in three steps over one list: Get_Area_Hero fills it from
 * the fight's heroes, Get_Type_Hero filters or replaces it by side, and Get_Hero_Priority cuts it
 * to a count. List order matters throughout, since ties and random draws go by position. An extra
 * or missing draw would change what the generator gives afterwards.
 */
#include "Classes/Object/Fight/Targeting.h"

#include "Classes/Object/Fight/Fight_Base.h"

namespace game {
namespace {
// Preferred units draw a key below 100; the others come after them in list order.
constexpr int kPreferredKeys = 100;
constexpr int kUnpreferredKey = 1000;

constexpr int kStrategists = 1 << 9;
constexpr int kCasters = 1 << 8 | 1 << 9 | 1 << 12;
constexpr int kWarriors = 1 << 1 | 1 << 3 | 1 << 4 | 1 << 5;

bool coversWholeField(const IntList& distances) { return !distances.empty() && distances[0] == kNone; }

// A unit larger than one cell is in the area as soon as any cell of its square is; the square
// extends down and right from pos.
bool standsIn(const HeroFight& unit, const IntList& distances, GridPos centre) {
  for (int row = 0; row < unit.size(); ++row) {
    for (int col = 0; col < unit.size(); ++col) {
      const int distance = distanceKey({unit.pos.row + row, unit.pos.col + col}, centre);
      if (std::ranges::find(distances, distance) != distances.end()) return true;
    }
  }
  return false;
}

bool isOfSide(HeroFight& unit, const HeroFight& caster, int sideType) {
  switch (sideType) {
    case kAnyUnit:
      return true;
    case kLivingEnemies:
      return !unit.dead && !unit.isAllyOf(caster);
    case kLivingAllies:
      return !unit.dead && unit.isAllyOf(caster);
    case kWoundedAllies:
      return !unit.dead && unit.isAllyOf(caster) && unit.missingHp() > 0;
    default:
      return false;
  }
}

// Only preferred units take a draw, which puts them in random order among themselves.
int keyByClass(const HeroFight& unit, int classes, MyRandom& random) {
  return hasBit(classes, unit.troopClass()) ? random.below(kPreferredKeys) : kUnpreferredKey;
}

// Lower keys come first.
int64_t sortKey(HeroFight& unit, int order, MyRandom& random) {
  switch (order) {
    case kStrategistsFirst:
      return keyByClass(unit, kStrategists, random);
    case kCastersFirst:
      return keyByClass(unit, kCasters, random);
    case kWarriorsFirst:
      return keyByClass(unit, kWarriors, random);
    case kLeastHpFirst:
      return unit.GetDataValue(HP);
    case kMostWoundedFirst:
      return -int64_t{unit.missingHp()};
    case kUnhurtFirst:
      // Truncated to whole numbers, fractions such as 0.3 and 0.9 both give 0, so those units tie
      // and keep their list order.
      return -int64_t{truncated(unit.hpFraction())};
    case kHurtFirst:
      return truncated(unit.hpFraction());
    case kMostSpiritsFirst:
      return -int64_t{unit.GetDataValue(SPIRITS)};
    default:
      return -int64_t{unit.GetDataValue(DAMAGE)};
  }
}

// Equal keys keep their order.
void sortBy(HeroList& units, int order, MyRandom& random) {
  // An insertion sort: a unit moves forward only past strictly larger keys, so keys 5, 3, 5 put
  // the second unit first and leave the two fives in order. Each key is worked out once, in list
  // order.
  std::pmr::vector<int64_t> keys(units.size(), units.get_allocator());
  for (size_t i = 0; i < units.size(); ++i) {
    keys[i] = sortKey(*units[i], order, random);
    for (size_t at = i; at > 0 && keys[at] < keys[at - 1]; --at) {
      std::swap(keys[at], keys[at - 1]);
      std::swap(units[at], units[at - 1]);
    }
  }
}

// Moves `count` drawn units to the front; those not drawn yet keep their order.
void drawToFront(HeroList& units, int count, MyRandom& random) {
  for (auto next = units.begin(); next != units.begin() + count; ++next) {
    // Rotating instead of swapping keeps the undrawn in order: drawing index 2 from A, B, C, D
    // gives C, A, B, D.
    const auto drawn = next + random.below(units.end() - next);
    std::rotate(next, drawn, drawn + 1);
  }
}
}  // namespace

HeroList Get_Area_Hero(Fight_Base& fight, int areaId, GridPos centre) {
  HeroList units(fight.heroes.get_allocator());
  if (areaId == kNone) return units;
  const IntList& distances = GetTable().area.row(areaId).cells;
  const bool everybody = coversWholeField(distances);
  units.reserve(fight.heroes.size());
  for (HeroFight* unit : fight.heroes) {
    if (everybody || (!unit->dead && standsIn(*unit, distances, centre))) units.push_back(unit);
  }
  return units;
}

void Get_Type_Hero(HeroList& units, HeroFight& caster, int sideType) {
  // These two sides ignore the area and replace the list, so they work even when the area found
  // nobody.
  if (sideType == kCasterOnly || sideType == kFirstDeadAlly) {
    HeroFight* only = sideType == kCasterOnly ? &caster : caster.fight.firstDeadAllyOf(caster);
    units.assign(only ? 1 : 0, only);
  } else {
    std::erase_if(units, [&](HeroFight* unit) { return !isOfSide(*unit, caster, sideType); });
  }
}

void Get_Hero_Priority(HeroList& units, int order, int count, MyRandom& random) {
  count = std::max(count, 0);
  // Returns before any draw is taken, and even an unknown order leaves such a list whole.
  if (count >= std::ssize(units)) return;
  if (order == kAtRandom) {
    drawToFront(units, count, random);
  } else if (order >= kStrategistsFirst && order <= kMostDamageFirst) {
    sortBy(units, order, random);
  } else {
    // An unknown order keeps nobody.
    count = 0;
  }
  units.resize(count);
}

}  // namespace game
