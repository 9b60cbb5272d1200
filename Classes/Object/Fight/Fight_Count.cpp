/*
 * Keeps the tallies of a fight in one flat array and tests star conditions against them. Units are
 * tallied as they join and as they die; a row of the star table then names a counter by index, a
 * comparison and a value. Counters that no function here writes, such as kVictoryRound, must be
 * filled in through `values` before meets() is asked about them.
 */
#include "Classes/Object/Fight/Fight_Count.h"

#include <span>

#include "Classes/Object/Fight/HeroFight.h"

namespace game {
namespace {
constexpr int kTroopClassOrder[] = {1, 3, 4, 5, 8, 9, 12};
constexpr int kGradeOrder[] = {3, 2, 1, 0};
constexpr int kGrowthGradeOrder[] = {7, 6, 5, 4, 3};

enum Comparison { kEqual = 0, kLess = 1, kGreater = 2 };

// Counts `kind` in the counter at its place in `order`, and returns the new count: 0 when it has no counter.
int countIn(int* counters, std::span<const int> order, int kind) {
  const auto found = std::ranges::find(order, kind);
  // Class 4 stands at index 2 of its order, so its counter is values[5 + 2]; a kind outside the
  // order is not counted.
  return found == order.end() ? 0 : ++counters[found - order.begin()];
}
}  // namespace

void Fight_Count::countJoining(const HeroFight& unit) {
  if (unit.owner == Enemy) ++values[kEnemies];
  if (unit.owner != Player) return;
  // A new count of exactly 1 marks the first unit of its class, so a second one leaves
  // kTroopClasses as it is.
  if (countIn(&values[kFirstTroopClass], kTroopClassOrder, unit.troopClass()) == 1) ++values[kTroopClasses];
  countIn(&values[kFirstGrade], kGradeOrder, unit.hero.grade);
  countIn(&values[kFirstGrowthGrade], kGrowthGradeOrder, unit.hero.growthGrade);
}

void Fight_Count::countDeath(const HeroFight& unit) {
  if (unit.owner == Player) ++values[kFallen];
  if (unit.owner == Friend) --values[kEnemies];
}

bool Fight_Count::meets(int conditionId) const {
  const starRecord* condition = conditionId == kNone ? nullptr : GetTable().star[conditionId];
  // The index comes from a table, so it is checked before it reaches the array.
  if (!condition || condition->counterIndex < 0 || condition->counterIndex >= kCount) return false;
  const int counter = values[condition->counterIndex];
  switch (condition->compare) {
    case kEqual:
      return counter == condition->value;
    case kLess:
      return counter < condition->value;
    case kGreater:
      return counter > condition->value;
    default:
      return false;
  }
}

}  // namespace game
