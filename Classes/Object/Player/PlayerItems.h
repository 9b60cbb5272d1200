#pragma once

#include <functional>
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

// What so many of an item sell for; negative for one that may not be sold. The level is a hero's own or how
// far a piece of equipment was enhanced.
int sellPriceOf(int itemId, int level, int count);

// The rules of particular items: who wears what, whether there is room for an award, gifts, and what is sold
// or taken apart. A deed names its items by id, books at once what the server will, and answers false when
// there is nothing to send.
class PlayerItems {
 public:
  using OnCode = std::function<void(int error)>;

  // Enters a hero or a piece of equipment into its collection book.
  void AddBookMap(int tableId);
  // Breaks the links between a hero and his equipment, for whichever of them leaves the bags.
  void CheckCleanExdata(const DBItem* item);
  // Whether the hero may wear that item as his WEAPON, ARMOR or ASSIST.
  bool IsCanEquip(int heroId, int kind, int itemId) const;
  bool CheckHeroEquip(const DBItem* hero, int equipTableId) const;
  // Puts a piece of equipment on a hero. A former wearer loses it, and what the hero wore there is free
  // again. A hero who can't wear it is told by a toast.
  bool putOn(uint64_t heroId, uint64_t pieceId, const OnCode& onAnswer = {});
  bool takeOff(uint64_t heroId, uint64_t pieceId);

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

  // Starts the little game of such an item. `onDealt` gets what the server has dealt, and the item is used
  // up.
  void useGameItem(int bag, uint64_t id, const std::function<void(const Int32Array&)>& onDealt);

  // Sells so many of a stack.
  bool sell(int bag, uint64_t id, int count);
  // Takes a hero of the hero bag apart. `onAnswer` hears what is left of him.
  void decompose(uint64_t heroId, const std::function<void(const HeroDecompositionMsg&)>& onAnswer);
};

// The first attribute that these items, added in their order, take beyond its limit; -1 for none.
int firstOverflow(std::span<const int> itemIds, std::span<const int> counts,
                  const std::map<int, int>& limits);

}  // namespace game
