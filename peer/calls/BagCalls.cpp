/*
 * Moves, sorts, sells and opens the items in a player's bags. An item's slot is its bagindex
 * field, not its position in the bag's list, so a move or a sort has to keep that field right.
 * Each changing call checks the bag and the item first and alters the bag last. Pointers to items
 * refer into those lists and must not be used after an item has been removed.
 */
#include "peer/calls/BagCalls.h"

#include "Classes/Rules/Prices.h"
#include "peer/rules/Items.h"

namespace peer {
namespace {

const game::itemRecord& kindOf(const DBItem& item) { return rowOf(GetTable().item, item.tableid()); }

// The line-up has calls of its own, and only ordinary items go into the store.
bool mayMove(int from, int to) {
  // Within one bag a move is free, except in HEROUSED; between bags it has to be CARRY and STORE.
  // This also vouches for the target bag, which is not checked separately.
  const auto holdsOrdinary = [](int bag) { return bag == CARRY || bag == STORE; };
  return isBag(from) && from != HEROUSED && (from == to || (holdsOrdinary(from) && holdsOrdinary(to)));
}

int64_t unitPrice(const DBItem& item) {
  const game::itemRecord& kind = kindOf(item);
  // Heroes and equipment keep their level in different extra slots, and the price depends on it.
  const int levelSlot = kind.type == HEROITEM ? int{HEDT_LEVEL} : int{EEDT_ENHANCELEVEL};
  return game::sellingPrice(kind, saturate(extra(item, levelSlot)));
}

}  // namespace

bool BagCalls::Move_item(Int fromBag, Int fromSlot, Int toBag, Int toSlot, Int) {
  if (!mayMove(fromBag, toBag)) return false;
  const auto from = static_cast<PlayerBagType>(fromBag), to = static_cast<PlayerBagType>(toBag);
  DBItem* source = player().itemAt(from, fromSlot);
  // The cast turns a negative slot into a huge number, so one comparison covers both ends.
  if (!source || static_cast<uint32_t>(toSlot) >= player().bag(to).count()) return false;
  DBItem* target = player().itemAt(to, toSlot);
  if (target == source) return true;

  const uint32_t fullStack = kindOf(*source).stackMax;
  if (!target) {
    // Copied first, because erasing the item from its old bag invalidates source.
    DBItem moved = *source;
    moved.set_bagindex(toSlot);
    eraseBy(*player().bag(from).mutable_items(), moved.id(), &DBItem::id);
    *player().bag(to).add_items() = moved;
  } else if (target->tableid() == source->tableid() &&
             std::min(source->count(), target->count()) < fullStack) {
    // With a full stack of 20, moving 15 onto 10 adds 10 and leaves 5 behind. Onto a full stack it
    // adds 0. The inner min stops the unsigned subtraction from wrapping when the target holds
    // more than a full stack. Two full stacks change places below instead.
    const uint32_t added = std::min(source->count(), fullStack - std::min(target->count(), fullStack));
    target->set_count(target->count() + added);
    player().takeItems(from, *source, added);
  } else {
    // Swap exchanges the whole contents, slot numbers included, so each slot number is put back to
    // its side.
    source->Swap(target);
    source->set_bagindex(fromSlot);
    target->set_bagindex(toSlot);
  }
  return true;
}

bool BagCalls::SortBag(Int bag) {
  if (!isBag(bag) || bag == HEROUSED) return false;
  auto& items = *player().bag(static_cast<PlayerBagType>(bag)).mutable_items();
  // Best quality first, then by kind; the unique id settles ties, so sorting again changes
  // nothing.
  const auto order = [](const DBItem& item) {
    return std::tuple(-kindOf(item).quality, item.tableid(), item.id());
  };
  std::sort(items.begin(), items.end(),
            [&](const DBItem& a, const DBItem& b) { return order(a) < order(b); });
  uint32_t slot = 0;
  // Numbering from 0 closes the gaps; stacks are not merged.
  for (DBItem& item : items) item.set_bagindex(slot++);
  return true;
}

ErrorCodes BagCalls::sell(int bag, uint64_t itemId, int count) {
  if (!isBag(bag) || bag == HEROUSED) return ERR_INVALID_BAG_TYPE;
  const auto type = static_cast<PlayerBagType>(bag);
  DBItem* item = player().itemById(type, itemId);
  if (!item) return ERR_ITEM_DO_NOT_EXIST;
  if (count < 1 || static_cast<uint32_t>(count) > item->count()) return ERR_ARGUMNET_ERROR;
  if (itemId == player().record.defaultheroid()) return ERR_HERO_ISDEFAULT;
  // A hero whose HEDT_DEFENCE slot holds anything but kNone cannot be sold.
  if (type == HERO && extra(*item, HEDT_DEFENCE) != PlayerState::kNone) return ERR_ITEM_CAN_NOT_DELETE;
  if (kindOf(*item).sellPrice < 0) return ERR_ITEM_CAN_NOT_DELETE;
  // The price is worked out while the item still exists, since takeItems may remove it.
  booked().gain(PDT_MONEY, count * unitPrice(*item));
  player().takeItems(type, *item, count);
  return ERR_OK;
}

GotGiftMsg BagCalls::UseGiftItem(Int bag, Int slot, const unsigned long long& itemId) {
  AwardList contents;
  const ErrorCodes error = open(bag, slot, itemId, contents);
  return giftReply(error, contents);
}

ErrorCodes BagCalls::open(int bag, int slot, uint64_t itemId, AwardList& contents) {
  if (!isBag(bag)) return ERR_INVALID_BAG_TYPE;
  DBItem* item = player().itemAt(static_cast<PlayerBagType>(bag), slot);
  if (!item) return ERR_ITEM_DO_NOT_EXIST;
  // The slot must still hold the item that the client means.
  if (item->id() != itemId) return ERR_ITEM_GUID_ERROR;
  const game::itemRecord& gift = kindOf(*item);
  if (gift.type != GIFT) return ERR_ITEM_IS_NOT_GIFTPACKS;
  if (player().attribute(PDT_LEVEL) < gift.useLevel) return ERR_LEVEL_NOT_ENOUGH;
  for (int needed = 0; needed < BAGTYPECOUNT; ++needed) {
    const bool full = player().freeSlots(static_cast<PlayerBagType>(needed)) < 1;
    // Bit n of the mask asks for a free slot in bag n: a mask of 5 needs room in bags 0 and 2. The
    // slot that the gift itself may free is not counted.
    if (full && (gift.giftBagMask >> needed & 1)) return ERR_BAG_NEED_ONE;
  }
  player().takeItems(static_cast<PlayerBagType>(bag), *item, 1);
  // gift is a row of the item table, so it outlives the item taken above.
  contents = openGift(world().dice, rowOf(GetTable().giftContents, gift.linkId));
  booked().grant(contents);
  return ERR_OK;
}

HadItemIDList BagCalls::GetHadItemIDList(Int itemType) {
  HadItemIDList reply;
  reply.set_itemtype(itemType);
  *reply.mutable_itemids() =
      itemType == HEROITEM ? player().record.hadheroid() : player().record.hadequipid();
  return reply;
}

}  // namespace peer
