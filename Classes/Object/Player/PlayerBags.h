#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "DataContract.pb.h"

namespace game {

// The six bags by PlayerBagType. An item has three addresses: its slot (`BagIndex`, what the player sees and
// the server is told), its position in the bag's list, and its id. Overloads tell them apart by type: an
// `int` is a slot or position, a 64-bit number an id.
//
// For a bag type that does not exist, readers answer 0, -1 or null and writers do nothing.
class PlayerBags {
 public:
  // Stores a fetched bag and answers its type; -1 for a refusal or a reply without a bag.
  int InitBag(const BagMsg* reply);
  // `done` runs after the reply, also after a refusal.
  void RequestBagInfo(int bag, std::function<void()> done = {});
  // Runs `done` at once unless the bag is stale and has to be fetched first.
  void getBagItems(int bag, std::function<void()> done);
  // The server's push.
  void UpdateBagItems(const ItemsChangedMsg& message);

  DBBag* getBag(int bag) const;
  // The slots that the bag can reach, has now, has filled and has free.
  int GetBagMaxCount(int bag) const;
  int GetBagNowCount(int bag) const;
  int GetBagItemsCount(int bag) const;
  int GetBagSpaceCount(int bag) const { return GetBagNowCount(bag) - GetBagItemsCount(bag); }
  bool IsBagFull(int bag) const { return GetBagSpaceCount(bag) <= 0; }
  // The lowest free slot, or -1.
  int GetFirstSpaceIndex(int bag) const;

  DBItem* GetBagItem(int bag, int position) const;
  DBItem* GetBagItem(int bag, uint64_t id) const;
  DBItem* GetBagItem(int bag, int64_t id) const;
  DBItem* GetBagItemByBagIndex(int bag, int slot) const;
  DBItem* GetBagItemByItemId(int bag, int tableId) const;
  // A hero on the field or in the hero bag.
  DBItem* GetBagItemInAllHero(uint64_t id) const;
  DBItem* GetUpHeroItem(int tableId) const { return GetBagItemByItemId(HEROUSED, tableId); }
  // -1 for an empty slot.
  int GetBagItemTableId(int bag, int slot) const;
  int GetBagItemCount(int bag, int tableId) const;
  // -1 without an item or without such a value.
  static int64_t GetItemExData(const DBItem* item, int index);
  // How many the player owns over all bags where the item may lie; for silver and the like, the attribute.
  int GetItemCount(int tableId) const;
  // Appends the stacks of an item and answers their sum.
  int GetItemsByItemID(int tableId, std::vector<DBItem*>& stacks) const;

  // Copies the item into the first free slot; a full bag drops it.
  void AddBagItem(int bag, const DBItem* item);
  // Copies the item over the one in that slot, if there is one.
  void UpdateBagItem(int bag, int slot, const DBItem* item);
  // With `clean` the links between hero and equipment are broken first.
  void DeleteBagItem(int bag, uint64_t id, bool clean);
  void DeleteBagItem(int bag, int position);
  // A count of 0 removes the item.
  void SetBagItemCount(int bag, uint64_t id, int count);
  void Del_item(int bag, int slot, int count);
  // Takes from the attribute, or from as many of the item's stacks as it needs.
  void Del_item(int tableId, int count);
  // These change only values that the item has.
  void SetBagItemExData(int bag, int slot, int index, int64_t value);
  void SetBagItemExData(int bag, uint64_t id, int index, int64_t value);
  void SetBagItemExData(int bag, int64_t id, int index, int64_t value);
  void SetBagItemTableId(int bag, uint64_t id, int tableId);
  void SetBagItemTableId(int bag, int slot, int tableId);
  void SetBagItemIndex(int bag, uint64_t id, int slot);
  void SetBagItemIndex(int bag, int fromSlot, int toSlot);
  void SetBagNowCount(int bag, int count);

  // Stacks, swaps or moves at once, then tells the server. False when there is nothing to move or no such
  // place.
  bool Move_item(int fromBag, int fromSlot, int toBag, int toSlot);
  // The server sorts. The bag's slots are in doubt until it has been read again.
  void SortBag(int bag);

 private:
  bool hasSlot(int bag, int slot) const { return slot >= 0 && slot < GetBagNowCount(bag); }
  void remove(int bag, const DBItem* item, bool clean);
  void takeFrom(int bag, DBItem* item, int64_t count);
  void applyChange(const ChangedItem& change);
  void giveSlotTo(int bag, uint64_t id);
  void moveLocally(int fromBag, DBItem& source, int toBag, int toSlot);
};

}  // namespace game
