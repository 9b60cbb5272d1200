// Which heroes the hero screen lists, and in what order.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

namespace game {

enum HeroSortType : int { kUnsorted = -1, kByQuality = 0, kByLevel = 1, kByGrowth = 2 };

// A filter is a quality, or one of the bases plus a growth grade or troop type.
enum HeroFilter : int {
  kUnfiltered = -1,
  kGrowthFilterBase = 100,
  kTroopFilterBase = 100,
  kFirstOpenFilter = 300
};

// The filter's place among the rows that name the filters: 0 for "all" and for one without a name.
int filterRowOffset(int filter);

class GroupData {
 public:
  GroupData() = default;
  // Reads both hero bags for a GamePlayer::HeroPage. On the evolution page, only those are listed who can
  // evolve, or with the id of an `evolving` hero, who can be his material.
  GroupData(int sortType, int filter, int page, int64_t evolving = -1);

  // Their ids.
  const std::vector<int64_t>& heroes() const { return heroes_; }
  int size() const { return static_cast<int>(heroes_.size()); }

  // How many heroes each filter would list, for those that list any.
  const std::map<int, int>& filterCounts() const { return filterCounts_; }

 private:
  std::vector<int64_t> heroes_;
  std::map<int, int> filterCounts_;
};

}  // namespace game
