// Which heroes the hero screen lists, and in what order.
#pragma once

#include <compare>
#include <map>
#include <vector>

class DBItem;

namespace game {

// A slot of the hero bag or of the line-up; none at first.
struct HeroPlace {
  int bag = -1;
  int slot = -1;

  explicit operator bool() const { return bag >= 0; }
  // Null for none and for an empty slot.
  const DBItem* item() const;
  auto operator<=>(const HeroPlace&) const = default;
};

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
  // evolve, or with an `evolving` hero, who can be his material.
  GroupData(int sortType, int filter, int page, HeroPlace evolving = {});

  const std::vector<HeroPlace>& places() const { return places_; }
  int size() const { return static_cast<int>(places_.size()); }

  // How many heroes each filter would list, for those that list any.
  const std::map<int, int>& filterCounts() const { return filterCounts_; }

 private:
  std::vector<HeroPlace> places_;
  std::map<int, int> filterCounts_;
};

}  // namespace game
