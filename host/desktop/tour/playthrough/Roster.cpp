/*
 * Judges the player's heroes from the model alone, without touching the screen. rankOf and worth
 * put the cards in order, and bestLineup fills the places from that order within the leadership.
 * twinOf and spareCards divide up the hero bag: spareCards holds back the best line-up, the twins
 * of fielded heroes and some good cards, and gives out the rest as food. might sums up the fielded
 * heroes in one figure for comparison.
 */
#include "host/desktop/tour/playthrough/Roster.h"

#include "Classes/Object/Player/HeroValues.h"
#include "Classes/Rules/Kinds.h"
#include "host/desktop/tour/playthrough/Hands.h"

namespace desktop {
namespace {

using namespace game;

constexpr int kLeadershipOfAGreenHero = 8;
constexpr int kHealthToAPoint = 5;

// Better heroes ask for more leadership. An evolution adds to that as much as it takes off the growth grade.
int rankOf(const DBItem& hero) { return heroRowOf(hero).leadership + heroRowOf(hero).growthGrade; }

// Compared from left to right: rank, top level, level, and last the uuid. Its sign is turned so
// that the older number wins, -5 being greater than -9, and two cards never tie.
auto worth(const DBItem& hero) {
  const heroRecord& row = heroRowOf(hero);
  return std::tuple(rankOf(hero), row.maxLevel, levelOf(hero), -uuidOf(hero));
}

bool contains(const std::vector<DBItem>& cards, const DBItem& card) {
  return std::ranges::count(cards, card.id(), &DBItem::id) > 0;
}

}  // namespace

std::vector<DBItem> bestLineup() {
  std::vector<DBItem> candidates = itemsIn(HEROUSED), chosen;
  std::ranges::copy_if(itemsIn(HERO), std::back_inserter(candidates), isFightingHero);
  std::ranges::sort(candidates, std::greater(), worth);
  int leadership = GetPlayer()->GetCost(), places = GetPlayer()->GetBagNowCount(HEROUSED);
  // The first round leaves leadership for the places behind; the second fills what is still empty.
  for (const int keptAPlace : {kLeadershipOfAGreenHero, 0}) {
    for (const DBItem& hero : candidates) {
      const heroRecord& row = heroRowOf(hero);
      // Allows one healer in all. It also keeps the second round from choosing a hero again, since
      // he shares his own name.
      const auto isLikeHim = [&](const DBItem& other) {
        return heroRowOf(other).name.utf8() == row.name.utf8() ||
               (row.troopType == kHealers && heroRowOf(other).troopType == kHealers);
      };
      // With a leadership of 50 and 4 places, the first hero may ask for at most 50 - 8 * 3 = 26.
      // One who asks for 30 is passed over and gets his chance in the second round, where nothing
      // is held back.
      if (places == 0 || std::ranges::any_of(chosen, isLikeHim) ||
          row.leadership + keptAPlace * (places - 1) > leadership)
        continue;
      chosen.push_back(hero);
      leadership -= row.leadership;
      --places;
    }
  }
  return chosen;
}

bool lacksGoodHeroes() {
  const auto isGood = [](const DBItem& hero) { return heroRowOf(hero).grade > 0; };
  return std::ranges::count_if(bestLineup(), isGood) < GetPlayer()->GetBagNowCount(HEROUSED);
}

std::optional<DBItem> twinOf(const DBItem& hero) {
  std::vector<DBItem> twins = itemsIn(HERO);
  std::erase_if(twins,
                [&](const DBItem& card) { return card.tableid() != hero.tableid() || isDefaultHero(card); });
  if (twins.empty() || heroRowOf(hero).evolvedCard == kNone) return std::nullopt;
  // Cards of one table row share rank and top level, so this picks the highest level, then the
  // lowest uuid.
  return std::ranges::max(twins, {}, worth);
}

std::vector<DBItem> spareCards() {
  constexpr int kGood = 18, kBest = 21, kLevelOfTheLastPlace = 32;
  std::vector<DBItem> kept = bestLineup();
  for (const DBItem& hero : itemsIn(HEROUSED))
    if (const auto twin = twinOf(hero)) kept.push_back(*twin);
  // The better heroes wait for the places that are still to open.
  const int lowestKept = GetPlayer()->level() < kLevelOfTheLastPlace ? kGood : kBest;
  std::vector<DBItem> spares;
  for (const DBItem& card : itemsIn(HERO)) {
    if (contains(kept, card) || isDefaultHero(card)) continue;
    // kept grows as the loop runs: of two good cards with the same table id, the first in the bag
    // is kept and the second becomes a spare.
    const bool isFirstOfHisName = std::ranges::count(kept, card.tableid(), &DBItem::tableid) == 0;
    (isFightingHero(card) && rankOf(card) >= lowestKept && isFirstOfHisName ? kept : spares).push_back(card);
  }
  std::ranges::stable_sort(spares, {}, [](const DBItem& card) { return GetProvideExp(&card); });
  return spares;
}

int might() {
  // With damage 300, spirits 100, defence 120 and health 1000, a hero adds 300 + 120 + 1000 / 5 =
  // 620.
  int sum = 0;
  for (const DBItem& hero : itemsIn(HEROUSED)) {
    const auto value = [&](HeroDataType type) {
      return GetHeroData(heroRowOf(hero).id, levelOf(hero), type, &hero);
    };
    sum += std::max(value(DAMAGE), value(SPIRITS)) + value(DEFENSE) + value(MAXHP) / kHealthToAPoint;
  }
  return sum;
}

}  // namespace desktop
