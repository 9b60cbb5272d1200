/*
 * Builds the hero list in one pass over the two bags: a card in use is counted under the filters
 * it passes, tested against the chosen filter and given a sort key, and at the end the entries are
 * sorted and their ids kept. The result is a snapshot, so a change to the bags, the order or the
 * filter needs a new GroupData. filterRowOffset is separate and turns a filter into the place of
 * its row.
 */
#include "Classes/Layers/Hero/GroupData.h"

#include <algorithm>
#include <array>
#include <set>

#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Rules/Kinds.h"

namespace game {
namespace {

constexpr int kQualities = 4, kGrowthGrades = 8;
constexpr int kFirstGrowthFilter = kGrowthFilterBase + 1,
              kFirstTroopFilter = kTroopFilterBase + int{kFootmen};

// The filters that the hero passes.
std::array<int, 4> filtersOf(const DBItem& hero) {
  const heroRecord& row = heroRowOf(hero);
  return {kUnfiltered, itemRowOf(hero).quality, kGrowthFilterBase + row.growthGrade,
          kTroopFilterBase + row.troopType};
}

// The highest comes first.
int sortKey(int sortType, int bag, const DBItem& hero) {
  switch (sortType) {
    case kUnsorted:
      return bag == HEROUSED;
    case kByQuality:
      return itemRowOf(hero).quality;
    case kByLevel:
      return levelOf(hero);
    case kByGrowth:
      // Negated here and again in the constructor, so low grades lead: grade 2 ends as key 2 and
      // stands before grade 5.
      return -heroRowOf(hero).growthGrade;
    default:
      return 0;
  }
}

bool suitsEvolution(const DBItem& hero, const DBItem* evolving) {
  const heroRecord& row = heroRowOf(hero);
  if (row.evolvedCard == kNone || levelOf(hero) != row.maxLevel) return false;
  if (!evolving) return true;
  if (hero.tableid() != evolving->tableid()) return false;
  // A twin in the line-up is listed too, and a tap on him tells why he won't do.
  return isOnField(uuidOf(hero)) ? !isOnField(uuidOf(*evolving)) && !isDefaultHero(hero)
                                 : &hero != evolving && mayBeUsedUp(hero);
}

}  // namespace

// Quality 4 gives 1 and quality 1 gives 4. Growth filter 103 has index 2 among the grades and
// gives 1 + 4 + 2 = 7.
int filterRowOffset(int filter) {
  // The qualities stand from the highest down, then come growth grades and troops.
  if (filter >= 1 && filter <= kQualities) return kQualities + 1 - filter;
  if (const int grade = filter - kFirstGrowthFilter; grade >= 0 && grade < kGrowthGrades)
    return 1 + kQualities + grade;
  if (const int troop = filter - kFirstTroopFilter; troop >= 0 && troop < kTroopTypes)
    return 1 + kQualities + kGrowthGrades + troop;
  return 0;
}

GroupData::GroupData(int sortType, int filter, int page, int64_t evolving) {
  const GamePlayer& player = *GetPlayer();
  const DBItem* evolvingHero = ownHero(evolving);
  std::set<uint64_t> onField;
  std::vector<std::tuple<int, int, int, int64_t>> entries;

  // The line-up's bag goes first, so that onField is complete when the other bag is read and a
  // hero found in both is listed and counted once.
  for (const int bag : {HEROUSED, HERO}) {
    for (const DBItem& hero : player.getBag(bag)->items()) {
      if (tableIdOf(hero) == kNone || slotOf(hero) >= player.GetBagNowCount(bag)) continue;
      if (bag == HEROUSED)
        onField.insert(hero.id());
      else if (onField.contains(hero.id()) || (page == GamePlayer::kLineupPage && !isFightingHero(hero)))
        continue;

      const auto filters = filtersOf(hero);
      // Counted before the chosen filter is applied, so the counts don't depend on it.
      for (const int passed : filters) ++filterCounts_[passed];
      const bool listed = filter == kUnfiltered && page == GamePlayer::kEvolutionPage
                              ? suitsEvolution(hero, evolvingHero)
                              : filter >= kFirstOpenFilter || std::ranges::count(filters, filter) > 0;
      // The key is negated because the sort ascends: level 30 becomes -30 and precedes -12. Ties
      // go by bag, then by slot.
      if (listed) entries.emplace_back(-sortKey(sortType, bag, hero), bag, slotOf(hero), uuidOf(hero));
    }
  }

  std::ranges::sort(entries);
  for (const auto& [key, bag, slot, id] : entries) heroes_.push_back(id);
}

}  // namespace game
