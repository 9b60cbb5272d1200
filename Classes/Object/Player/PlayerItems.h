#pragma once

#include <map>
#include <span>

#include "DataContract.pb.h"

namespace game {

// Why a gift cannot be opened, if it cannot.
struct GiftCheck {
  enum Reason { kNotUsable = -1, kUsable = 0, kBagFull = 1, kBuilderStrengthFull = 2, kResourceFull = 3 };

  Reason reason;
  // The PlayerBagType that is full, or the PlayerDataType that would overflow.
  int detail;

  bool operator==(const GiftCheck&) const = default;
};

// The rules of particular items: who wears what, whether there is room for an award, and gifts.
class PlayerItems {
 public:
  // Enters a hero or a piece of equipment into its collection book.
  void AddBookMap(int tableId);
  // Breaks the links between a hero and his equipment, for whichever of them leaves the bags.
  void CheckCleanExdata(const DBItem* item);
  // Whether the hero may wear that item as his WEAPON, ARMOR or ASSIST.
  bool IsCanEquip(int heroId, int kind, int itemId) const;
  bool CheckHeroEquip(const DBItem* hero, int equipTableId) const;

  // The first bag that awards go into and that has no room.
  bool IsHaveFullBag(PlayerBagType& out) const;
  // For a row of the award table: the bag of its first bag item, and the PlayerDataType that it would
  // overflow.
  bool IsAwardContainBagItem(int awardId, PlayerBagType& out) const;
  // Reports builder strength as PDT_PHYSICAL, which is what the dialog for a full store expects.
  bool IsAwardPhysicalFull(int awardId, int& out) const;
  bool IsAwardCityResFull(int awardId, int& out) const;

  // Tells the player when his level is too low.
  GiftCheck canUseGift(int bag, int slot) const;
  void useGift(int bag, int slot);
};

// The first attribute that these items, added in their order, take beyond its limit; -1 for none.
int firstOverflow(std::span<const int> itemIds, std::span<const int> counts,
                  const std::map<int, int>& limits);

}  // namespace game
