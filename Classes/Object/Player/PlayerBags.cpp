/*
 * Keeps the model of the player's bags in step with the server. Whole bags arrive through
 * RequestBagInfo and InitBag, single changes through UpdateBagItems, and the player's own moves
 * are made locally before the server hears of them. The items live in the bag lists of the player
 * data, and the lookups hand out pointers into those lists, which later removals can make useless.
 * Where the model may have drifted from the server, the bag's group is reported to the player's
 * stateReader as doubtful. Nearly all access goes through getBag, whose null for an unknown type
 * makes the other methods harmless.
 */
#include "Classes/Object/Player/PlayerBags.h"

#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/RecordLists.h"
#include "analytics/Analytics.h"

namespace game {
namespace {

// A null bag finds nothing, so the lookups built on this need no check of their own.
template <class Test>
DBItem* firstItem(DBBag* bag, Test test) {
  return bag ? firstWhere(*bag->mutable_items(), test) : nullptr;
}

// The bags in which an item is looked for, in ascending order.
std::vector<int> bagsOf(const itemRecord& item) {
  std::vector<int> bags;
  for (int bag = 0; bag < BAGTYPECOUNT; ++bag) {
    // Bit n stands for bag n: a mask of 5 gives bags 0 and 2. Attribute items keep an attribute
    // type in the same field, so callers must sort those out first.
    if (hasBit(item.bagMask, bag)) bags.push_back(bag);
  }
  return bags;
}

void setExData(DBItem* item, int index, int64_t value) {
  // Only an existing value is overwritten; the list is never lengthened, so an index past its end
  // changes nothing.
  if (item && index >= 0 && index < item->exdata().values_size())
    item->mutable_exdata()->set_values(index, value);
}

// A field that is missing reads as 0, which would name the wrong item or remove it.
bool isComplete(const ChangedItem& change) {
  return change.has_bagtype() && change.has_bagindex() && change.has_itemid() && change.has_itemguid() &&
         change.has_itemcount();
}

// The names shift here: the push's guid is the item's id, and the push's item id is its table id.
DBItem itemOf(const ChangedItem& change) {
  DBItem item;
  item.set_id(change.itemguid());
  item.set_tableid(change.itemid());
  item.set_count(change.itemcount());
  item.set_bagindex(change.bagindex());
  *item.mutable_exdata() = change.exdata();
  return item;
}

}  // namespace

int PlayerBags::InitBag(const BagMsg* reply) {
  // Returns before anything is touched, so a refused reply leaves the old bag in place.
  if (!reply || reply->error() != ERR_OK || !reply->has_bag()) return kNone;
  const int type = reply->bag().type();
  DBBag* bag = getBag(type);
  if (!bag) return kNone;
  *bag = reply->bag();
  GetPlayer()->SetUpdateBag(type, false);
  // The push that brought an item may have been lost.
  for (const DBItem& item : bag->items()) GetPlayer()->AddBookMap(tableIdOf(item));
  return type;
}

void PlayerBags::RequestBagInfo(int bag, std::function<void()> done) {
  if (!getBag(bag)) return;
  // Read before the request goes out, so that doubtIfOvertaken can judge the reply against what
  // was sent since.
  const uint64_t sent = GetPlayer()->stateReader.sent();
  const auto store = [bag, sent, done = std::move(done)](const BagMsg& reply) {
    if (reply.error() == ERR_OK)
      GetPlayer()->InitBag(&reply);
    else
      toastError(reply.error());
    GetPlayer()->stateReader.doubtIfOvertaken(groupOfBag(bag), sent);
    if (done) done();
  };
  server().GetBagInfo(bag, store, keepWaiting);
}

void PlayerBags::getBagItems(int bag, std::function<void()> done) {
  // Here `done` is handed on and runs after the reply; with a fresh bag it runs before this
  // function returns.
  if (GetPlayer()->NeedUpdateBag(bag)) return RequestBagInfo(bag, std::move(done));
  if (done) done();
}

void PlayerBags::UpdateBagItems(const ItemsChangedMsg& message) {
  // The pointers lead into `message`, which outlives both loops.
  std::vector<const ChangedItem*> changes;
  for (const ChangedItem& change : message.changeditems()) {
    if (isComplete(change) && getBag(change.bagtype())) changes.push_back(&change);
  }
  for (const ChangedItem* change : changes) {
    GetPlayer()->stateReader.doubtIfCrossed(groupOfBag(change->bagtype()));
    applyChange(*change);
  }
  // Slots are settled only after the whole batch is in. If two items trade slots 1 and 2, both
  // claim slot 2 after the first change, and settling then would push one of them away for
  // nothing.
  for (const ChangedItem* change : changes) giveSlotTo(change->bagtype(), change->itemguid());
  hook::reloadBag();
}

void PlayerBags::applyChange(const ChangedItem& change) {
  const int bag = change.bagtype();
  DBItem* held = GetBagItem(bag, change.itemguid());
  // An item that is not held gives a null here, which remove ignores, so a repeated removal does
  // no harm.
  if (change.itemcount() < 1) return remove(bag, held, true);
  // The server has found room where the model sees none.
  if (!held && IsBagFull(bag)) return GetPlayer()->stateReader.doubt(groupOfBag(bag));
  // The item is built whole from the push, so extra values that the push leaves out do not survive
  // from the held one.
  DBItem item = itemOf(change);
  // Requests name items by their slot, so the server's holds even if a lower one is free.
  if (!hasSlot(bag, change.bagindex())) item.set_bagindex(held ? held->bagindex() : GetFirstSpaceIndex(bag));
  // The book takes note only of items that are new to the bag. A free slot is certain in that
  // case, since a full bag has returned above.
  if (held) {
    *held = std::move(item);
  } else {
    *getBag(bag)->add_items() = item;
    GetPlayer()->AddBookMap(tableIdOf(item));
  }
}

// Where another item claims the same slot, the model has lost count. It keeps both until the bag is read
// again.
void PlayerBags::giveSlotTo(int bag, uint64_t id) {
  const DBItem* owner = GetBagItem(bag, id);
  DBItem* other = owner ? firstItem(getBag(bag),
                                    [&](const DBItem& item) {
                                      // The id test keeps the owner from being found as its own
                                      // rival.
                                      return item.bagindex() == owner->bagindex() && item.id() != id;
                                    })
                        : nullptr;
  if (!other) return;
  GetPlayer()->stateReader.doubt(groupOfBag(bag));
  // The item that the server has just named keeps the slot and the other one gives way. Without a
  // free slot both stay where they are.
  if (const int free = GetFirstSpaceIndex(bag); free != kNone) other->set_bagindex(free);
}

DBBag* PlayerBags::getBag(int bag) const {
  return PlayerCore::CheckBagTypeValid(bag) ? playerData().Bag(bag) : nullptr;
}

int PlayerBags::GetBagMaxCount(int bag) const { return getBag(bag) ? saturate(getBag(bag)->maxcount()) : 0; }

int PlayerBags::GetBagNowCount(int bag) const { return getBag(bag) ? saturate(getBag(bag)->count()) : 0; }

int PlayerBags::GetBagItemsCount(int bag) const { return getBag(bag) ? getBag(bag)->items_size() : 0; }

int PlayerBags::GetFirstSpaceIndex(int bag) const {
  if (!getBag(bag)) return kNone;
  // Of n + 1 slots, n items leave one free.
  std::vector<bool> taken(GetBagItemsCount(bag) + 1);
  for (const DBItem& item : getBag(bag)->items()) {
    // Slots beyond the list are skipped, as they cannot be the lowest free one. With slots 0, 1
    // and 3 taken, four are looked at and 2 is the answer.
    if (item.bagindex() < taken.size()) taken[item.bagindex()] = true;
  }
  const auto slot = static_cast<int>(std::find(taken.begin(), taken.end(), false) - taken.begin());
  // In a bag with every slot filled the search ends one past the last slot, which hasSlot turns
  // down.
  return hasSlot(bag, slot) ? slot : kNone;
}

DBItem* PlayerBags::GetBagItem(int bag, int position) const {
  return getBag(bag) ? entryAt(*getBag(bag)->mutable_items(), position) : nullptr;
}

DBItem* PlayerBags::GetBagItem(int bag, uint64_t id) const {
  return firstItem(getBag(bag), [id](const DBItem& item) { return item.id() == id; });
}

DBItem* PlayerBags::GetBagItem(int bag, int64_t id) const {
  // A negative number would become a huge unsigned id in the cast.
  return id < 0 ? nullptr : GetBagItem(bag, static_cast<uint64_t>(id));
}

DBItem* PlayerBags::GetBagItemByBagIndex(int bag, int slot) const {
  // Compared in 64 bits, because a slot of -1 would otherwise turn into the largest unsigned index
  // and could match it.
  return firstItem(getBag(bag), [slot](const DBItem& item) { return int64_t{item.bagindex()} == slot; });
}

DBItem* PlayerBags::GetBagItemByItemId(int bag, int tableId) const {
  return firstItem(getBag(bag), [tableId](const DBItem& item) { return tableIdOf(item) == tableId; });
}

DBItem* PlayerBags::GetBagItemInAllHero(uint64_t id) const {
  // Heroes on the field take precedence; the hero bag is searched only if none of them has the id.
  DBItem* onField = GetBagItem(HEROUSED, id);
  return onField ? onField : GetBagItem(HERO, id);
}

int PlayerBags::GetBagItemTableId(int bag, int slot) const {
  const DBItem* item = GetBagItemByBagIndex(bag, slot);
  return item ? tableIdOf(*item) : kNone;
}

int PlayerBags::GetBagItemCount(int bag, int tableId) const {
  if (!getBag(bag)) return 0;
  // Summed in 64 bits and cut to the int range at the end, so many large stacks cannot overflow.
  int64_t count = 0;
  for (const DBItem& item : getBag(bag)->items()) {
    if (tableIdOf(item) == tableId) count += item.count();
  }
  return saturate(count);
}

int64_t PlayerBags::GetItemExData(const DBItem* item, int index) {
  return item && index >= 0 ? itemExData(*item, index) : kNone;
}

int PlayerBags::GetItemCount(int tableId) const {
  const itemRecord* row = GetTable().item[tableId];
  // Silver and the like lie in no bag. Their bagMask is the attribute type to read.
  if (row && isAttributeItem(*row)) return GetPlayer()->GetAttribute(row->bagMask);
  std::vector<DBItem*> stacks;
  return GetItemsByItemID(tableId, stacks);
}

int PlayerBags::GetItemsByItemID(int tableId, std::vector<DBItem*>& stacks) const {
  const itemRecord* row = GetTable().item[tableId];
  if (!row || isAttributeItem(*row)) return 0;
  int64_t count = 0;
  for (int bag : bagsOf(*row)) {
    for (DBItem& item : *getBag(bag)->mutable_items()) {
      if (tableIdOf(item) != tableId) continue;
      // The caller gets the stacks themselves, not copies. It can change them in place but must
      // not keep the pointers across a removal.
      stacks.push_back(&item);
      count += item.count();
    }
  }
  return saturate(count);
}

void PlayerBags::AddBagItem(int bag, const DBItem* item) {
  if (!item || IsBagFull(bag)) return;
  // Cannot fail after the check above: with fewer items than slots, one of the slots is free.
  const int slot = GetFirstSpaceIndex(bag);
  DBItem& added = *getBag(bag)->add_items() = *item;
  added.set_bagindex(slot);
}

void PlayerBags::UpdateBagItem(int bag, int slot, const DBItem* item) {
  DBItem* held = GetBagItemByBagIndex(bag, slot);
  if (!held || !item) return;
  *held = *item;
  // The copy brought its own slot along, so the old one has to be put back.
  held->set_bagindex(slot);
}

void PlayerBags::remove(int bag, const DBItem* item, bool clean) {
  if (!item) return;
  // Must run while the item is still in the bag. Moves pass false, since the item lives on under
  // the same id and its links must hold.
  if (clean) GetPlayer()->CheckCleanExdata(item);
  // Compares addresses, not ids: during a move within one bag the copy and the original share an
  // id, and only the original may go.
  eraseFirst(*getBag(bag)->mutable_items(), [item](const DBItem& held) { return &held == item; });
}

void PlayerBags::takeFrom(int bag, DBItem* item, int64_t count) {
  if (!item) return;
  // A stack that would reach 0 is removed, so no empty item keeps a slot occupied.
  if (count >= item->count()) return remove(bag, item, true);
  item->set_count(saturate(item->count() - count));
}

void PlayerBags::DeleteBagItem(int bag, uint64_t id, bool clean) { remove(bag, GetBagItem(bag, id), clean); }

void PlayerBags::DeleteBagItem(int bag, int position) { remove(bag, GetBagItem(bag, position), true); }

void PlayerBags::SetBagItemCount(int bag, uint64_t id, int count) {
  DBItem* item = GetBagItem(bag, id);
  if (count < 1) return remove(bag, item, true);
  if (item) item->set_count(count);
}

void PlayerBags::Del_item(int bag, int slot, int count) {
  takeFrom(bag, GetBagItemByBagIndex(bag, slot), count);
}

void PlayerBags::Del_item(int tableId, int count) {
  const itemRecord* row = GetTable().item[tableId];
  if (!row) return;
  if (isAttributeItem(*row)) return GetPlayer()->addAttribute(row->bagMask, -int64_t{count});
  int64_t owed = count;
  for (int bag : bagsOf(*row)) {
    // Each pass takes from the first stack left, and a stack that is used up disappears, so the
    // next search finds another. For 25 out of stacks of 10 and 20, the first goes entirely and
    // the second keeps 5. If the player owns too few, all stacks go and the rest of the debt is
    // dropped.
    while (DBItem* stack = owed > 0 ? GetBagItemByItemId(bag, tableId) : nullptr) {
      const int64_t taken = std::min<int64_t>(owed, stack->count());
      takeFrom(bag, stack, taken);
      owed -= taken;
    }
  }
}

void PlayerBags::SetBagItemExData(int bag, int slot, int index, int64_t value) {
  setExData(GetBagItemByBagIndex(bag, slot), index, value);
}

void PlayerBags::SetBagItemExData(int bag, uint64_t id, int index, int64_t value) {
  setExData(GetBagItem(bag, id), index, value);
}

void PlayerBags::SetBagItemExData(int bag, int64_t id, int index, int64_t value) {
  setExData(GetBagItem(bag, id), index, value);
}

void PlayerBags::SetBagItemTableId(int bag, uint64_t id, int tableId) {
  if (DBItem* item = GetBagItem(bag, id)) item->set_tableid(tableId);
}

void PlayerBags::SetBagItemTableId(int bag, int slot, int tableId) {
  DBItem* item = GetBagItemByBagIndex(bag, slot);
  // An item whose slot lies outside the bag's present slots is left alone.
  if (item && hasSlot(bag, slot)) item->set_tableid(tableId);
}

void PlayerBags::SetBagItemIndex(int bag, uint64_t id, int slot) {
  DBItem* item = GetBagItem(bag, id);
  // Only this item moves. One that already lies in the slot stays there, so a trade needs both
  // indexes set.
  if (item && hasSlot(bag, slot)) item->set_bagindex(slot);
}

void PlayerBags::SetBagItemIndex(int bag, int fromSlot, int toSlot) {
  DBItem* item = GetBagItemByBagIndex(bag, fromSlot);
  if (item && hasSlot(bag, fromSlot) && hasSlot(bag, toSlot)) item->set_bagindex(toSlot);
}

void PlayerBags::SetBagNowCount(int bag, int count) {
  if (getBag(bag)) getBag(bag)->set_count(std::max(count, 0));
}

bool PlayerBags::Move_item(int fromBag, int fromSlot, int toBag, int toSlot) {
  DBItem* source = GetBagItemByBagIndex(fromBag, fromSlot);
  // An empty source, a slot outside the target bag and a move onto itself all end here, before the
  // server is told anything.
  if (!source || !hasSlot(toBag, toSlot) || (fromBag == toBag && fromSlot == toSlot)) return false;
  // Read before the local move, which may shrink, swap or erase the source.
  const int count = saturate(source->count());
  moveLocally(fromBag, *source, toBag, toSlot);
  server().Move_item(fromBag, fromSlot, toBag, toSlot, count, [](const bool& moved) {
    analytics::AnalyticsSdk::onEvent("item-move", {{"ok", std::to_string(moved)}});
  });
  return true;
}

void PlayerBags::SortBag(int bag) {
  server().SortBag(bag, [](const bool&) { analytics::AnalyticsSdk::onEvent("sort-bag"); });
  // The reply tells nothing about the new order, so only a fresh read of the bag can bring it.
  GetPlayer()->stateReader.doubt(groupOfBag(bag));
}

void PlayerBags::moveLocally(int fromBag, DBItem& source, int toBag, int toSlot) {
  DBItem* target = GetBagItemByBagIndex(toBag, toSlot);
  if (!target) {
    DBItem& moved = *getBag(toBag)->add_items() = source;
    // The copy is made before the original is removed, because `source` refers to an entry that
    // the removal destroys.
    moved.set_bagindex(toSlot);
    return remove(fromBag, &source, false);
  }
  const int64_t stack = GetTable().item.row(tableIdOf(source)).stackMax;
  // Two full stacks of one item swap places, as merging could move nothing.
  const bool bothFull = source.count() >= stack && target->count() >= stack;
  if (target->tableid() == source.tableid() && !bothFull) {
    // With a stack limit of 99, moving 30 onto 80 shifts 19: the target ends at 99 and the source
    // keeps 11. Onto a full stack nothing shifts and both stay as they are.
    const int64_t moved = std::min<int64_t>(source.count(), stack - target->count());
    target->set_count(saturate(target->count() + moved));
    return takeFrom(fromBag, &source, moved);
  }
  const uint32_t fromSlot = source.bagindex();
  // Swap exchanges everything, slots included. The slots are set again afterwards, so that the
  // items change places while each list entry keeps its slot.
  source.Swap(target);
  source.set_bagindex(fromSlot);
  target->set_bagindex(toSlot);
}

}  // namespace game
