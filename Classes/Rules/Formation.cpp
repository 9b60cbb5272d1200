/*
 * Finds who stands on a cell and decides whether a card may take it, judging each hero by the hero
 * row to which his card's item row links.
 */
#include "Classes/Rules/Formation.h"

#include "Classes/Object/Fight/Lineup.h"
#include "Classes/Rules/Constants.h"

namespace game {
namespace {

const heroRecord& heroOf(const DBItem& card) {
  return rowOf(GetTable().hero, rowOf(GetTable().item, tableIdOf(card)).linkId);
}

}  // namespace

const DBItem* heroAtCell(const DBBag& lineup, int cellKey) {
  const auto cellOf = [](const DBItem& hero) { return itemExData(hero, HEDT_POSITION); };
  const auto found = std::ranges::find(lineup.items(), cellKey, cellOf);
  return found == lineup.items().end() ? nullptr : &*found;
}

int leadershipOf(const DBBag& lineup) {
  int64_t leadership = 0;
  for (const DBItem& hero : lineup.items()) leadership += heroOf(hero).leadership;
  return saturate(leadership);
}

FieldObstacle fieldObstacle(const DBBag& lineup, const DBItem& card, int cellKey, int leadershipLimit) {
  const DBItem* replaced = heroAtCell(lineup, cellKey);
  const heroRecord& newcomer = heroOf(card);
  const bool isThere = std::ranges::any_of(lineup.items(), [&](const DBItem& hero) {
    // The hero who would leave is skipped, so another form of him may take his cell.
    return &hero != replaced && heroOf(hero).name == newcomer.name;
  });
  if (isThere) return FieldObstacle::SameHero;
  // A replacement needs no free place, since the number of heroes stays the same.
  if (!replaced && lineup.items_size() >= static_cast<int>(lineup.count())) return FieldObstacle::NoPlace;
  // In a line-up that costs 50, replacing a hero of 12 by one of 15 makes 53. Reaching the limit
  // exactly is allowed.
  const int64_t leadership =
      int64_t{leadershipOf(lineup)} - (replaced ? heroOf(*replaced).leadership : 0) + newcomer.leadership;
  return leadership > leadershipLimit ? FieldObstacle::Leadership : FieldObstacle::None;
}

}  // namespace game
