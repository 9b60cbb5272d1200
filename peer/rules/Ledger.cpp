/*
 * Carries out changes to a player's attributes, counters, flags and items, and passes them on to
 * his client where the ledger's mode asks for it. Attribute changes by gain, pay and charge end in
 * write, which stores, pushes and then lets the consequences follow. grant sorts awards into
 * attributes and items; what stow cannot place is gathered and sent in a single mail.
 */
#include "peer/rules/Ledger.h"

#include "peer/PlayerLink.h"
#include "peer/rules/City.h"

namespace peer {
namespace {

constexpr const char* kSteward = "管家";
constexpr const char* kFullBagTitle = "包裹已满";
constexpr const char* kFullBagText = "主公的包裹装不下了，这些物品暂存在此，腾出空位后即可领取。";

bool isSlot(int slot) { return slot >= 0 && slot < MaxExDataCount; }

DBItem* addStack(PlayerState& player, const game::itemRecord& item, int count, int level) {
  // Heroes start at level 1 or higher, equipment at 0 or higher.
  if (item.bag == HERO) return player.addHero(item.id, std::max(level, 1));
  if (item.bag == EQUIP) return player.addEquipment(item.id, std::max(level, 0));
  // The count must be at least 1, or the clamp's bounds would cross. For 30 items, a stackMax of
  // 99 gives a stack of 30 and one of 20 a stack of 20; a stackMax of 0 still gives 1, so that
  // stow's loop moves on.
  return player.addItem(static_cast<PlayerBagType>(item.bag), item.id, std::clamp(item.stackMax, 1, count));
}

}  // namespace

int attributeLimit(const PlayerState& player, int type) {
  return game::attributeLimit(player.buildings(), type);
}

ErrorCodes checkFunds(const PlayerState& player, int currency, int64_t price) {
  // A negative price would turn the payment into a gain.
  if (currency < 0 || currency >= PDT_COUNT || price < 0) return ERR_ARGUMNET_ERROR;
  if (player.attribute(static_cast<PlayerDataType>(currency)) >= price) return ERR_OK;
  if (currency == PDT_MONEY) return ERR_NOT_ENOUGH_MONEY;
  return currency == PDT_GOLD ? ERR_NOT_ENOUGH_GOLD : ERR_NOT_ENOUGH_RESOURCE;
}

void Ledger::gain(int type, int64_t amount, Limits limits) {
  if (type < 0 || type >= PDT_COUNT) return;
  const auto attribute = static_cast<PlayerDataType>(type);
  const int held = player_.attribute(attribute);
  int limit = attributeLimit(player_, type);
  if (type == PDT_PHYSICAL) {
    // The usual limit holds back stamina only on a pushing ledger within limits; otherwise
    // kMostStamina is the cap.
    if (telling_ == kBookedByClient || limits == kBeyondLimits) limit = game::kMostStamina;
  } else if (limits == kBeyondLimits) {
    // Still a cap, which keeps the 64-bit sum within the int that write stores.
    limit = INT_MAX;
  }
  // Whoever has more already keeps it.
  if (held < limit) write(attribute, std::min<int64_t>(held + amount, limit));
}

void Ledger::pay(int type, int64_t amount) {
  const auto attribute = static_cast<PlayerDataType>(type);
  // Does not ask whether the player has enough; charge does so first, and other callers must see
  // to it themselves.
  write(attribute, int64_t{player_.attribute(attribute)} - amount);
}

ErrorCodes Ledger::charge(int currency, int64_t price) {
  const ErrorCodes error = checkFunds(player_, currency, price);
  if (error == ERR_OK) pay(currency, price);
  return error;
}

void Ledger::write(PlayerDataType type, int64_t value) {
  player_.setAttribute(type, static_cast<int>(value));
  // Before the level-ups: the client finds them itself in the experience.
  if (pushes()) link_->pushAttribute(type);
  player_.followAttribute(type);
}

void Ledger::count(int slot, int by) {
  // The slot is checked here too, because it is read before setExData can refuse it. The sum is
  // formed in 64 bits so that it cannot overflow before saturate limits it.
  if (isSlot(slot)) setExData(slot, saturate(int64_t{player_.exData(slot)} + by));
}

void Ledger::setExData(int slot, int value) {
  if (!isSlot(slot)) return;
  player_.setExData(slot, value);
  if (pushes()) link_->pushExData(slot);
}

void Ledger::setFlag(int number, bool on) {
  if (number < 0 || number >= MaxExFlagCount) return;
  player_.setFlag(number, on);
  if (pushes()) link_->pushFlag(number);
}

void Ledger::grant(const AwardList& awards, Limits limits) {
  MailAttachment leftOver;
  for (const ItemPair& award : awards.itemlist()) {
    const game::itemRecord* item = GetTable().item.find(award.type());
    if (!item) continue;
    // A negative bag marks an attribute, and the item's id is then the attribute's number.
    if (item->bag < 0) {
      gain(item->id, award.count(), limits);
    } else if (const int left = stow(item->id, award.count(), award.level())) {
      attach(leftOver, item->id, left, award.level());
    }
  }
  if (leftOver.objects_size() > 0) mail(leftOver);
}

int Ledger::stow(int itemId, int count, int level) {
  const game::itemRecord* item = GetTable().item.find(itemId);
  // What has no valid bag comes back whole as left over.
  if (!item || item->bag < 0 || item->bag >= BAGTYPECOUNT) return count;
  const auto bag = static_cast<PlayerBagType>(item->bag);
  const auto stowed = [&](const DBItem& stack, int added) {
    // Lowers the caller's count by reference; both loops below depend on it to end.
    count -= added;
    if (link_) link_->pushItem(bag, stack);
  };
  for (DBItem& stack : *player_.bag(bag).mutable_items()) {
    // With a stackMax of 99, a stack of 90 takes 9 of 15, and the other 6 go on to the next stack
    // or a new one. The result is 0 or less for a full stack or once nothing is left, and such
    // stacks are skipped.
    const int added = std::min<int>(count, item->stackMax - static_cast<int>(stack.count()));
    if (static_cast<int>(stack.tableid()) != itemId || added <= 0) continue;
    stack.set_count(stack.count() + added);
    stowed(stack, added);
  }
  while (count > 0) {
    const DBItem* stack = addStack(player_, *item, count, level);
    // No further stack could be added, so the rest is returned to the caller.
    if (!stack) break;
    stowed(*stack, stack->count());
  }
  return count;
}

void Ledger::mail(const MailAttachment& leftOver) {
  *player_.addMail(kSteward, kFullBagTitle, kFullBagText, world_.now()).mutable_attachments() = leftOver;
  if (link_) link_->pushChange(MailChanged);
}

}  // namespace peer
