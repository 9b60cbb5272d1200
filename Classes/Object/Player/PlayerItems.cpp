/*
 * Applies the rules for equipment, gifts, little games, selling and taking heroes apart to the
 * player's bags. The link between a hero and a piece is stored on both sides, the piece's id in
 * the hero's slot and the hero's id in the piece, and a change has to keep the two in step.
 * Equipping and selling are booked before the request goes out, while gifts, games and
 * decomposition wait for the server's consent. Callbacks find an item again by its id, because its
 * slot may have changed meanwhile.
 */
#include "Classes/Object/Player/PlayerItems.h"

#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Share.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/AwardRows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Items.h"
#include "Classes/Rules/Prices.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

constexpr int kTextCannotWear = 1423;

// Where a hero keeps the id of his WEAPON, ARMOR or ASSIST.
int equipmentSlotOf(int kind) { return kEquipmentSlots[kind - WEAPON]; }

// Both ignore the id -1.
void setWorn(int64_t heroId, int slot, int64_t pieceId) {
  // The hero may be in either bag, so the write is tried on both.
  for (const int bag : {HERO, HEROUSED}) GetPlayer()->SetBagItemExData(bag, heroId, slot, pieceId);
}
void setWearer(int64_t pieceId, int64_t heroId) {
  GetPlayer()->SetBagItemExData(EQUIP, pieceId, EEDT_HERO, heroId);
}

void sendEquipAction(int action, int64_t heroId, int64_t pieceId, const PlayerItems::OnCode& onAnswer) {
  // The server wants to know which bag holds the hero; one not found in HEROUSED is reported as
  // being in HERO.
  const int bag = GetPlayer()->GetBagItem(HEROUSED, heroId) ? HEROUSED : HERO;
  server().HeroEquipAction(action, bag, heroId, pieceId, [action, onAnswer](const HeroEquipResult& reply) {
    analytics::AnalyticsSdk::onEvent(action == EQUIPGETON ? "hero-equip-on" : "hero-equip-off",
                                     {{"result", std::to_string(reply.error())}});
    // takeOff passes an empty function, so it has to be tested before the call.
    if (onAnswer) onAnswer(reply.error());
  });
}

// Null stands for no item, no table row and a row of another type alike, so callers need a single
// test.
const itemRecord* giftRow(const DBItem* item) {
  const itemRecord* row = item ? GetTable().item[tableIdOf(*item)] : nullptr;
  return row && row->type == GIFT ? row : nullptr;
}

int awardOverflow(int awardId, const std::map<int, int>& limits) {
  const awardRecord& award = GetTable().award.row(awardId);
  return firstOverflow(award.awardItem, award.awardCount, limits);
}

void showGiftContents(const AwardList& contents) {
  const engine::Node* bagScreen = sceneChild(scene_tag::kBag);
  // One above the bag screen if that is open, or the award would be hidden behind it.
  hook::showAward(contents, touch_priority::kAward, bagScreen ? bagScreen->z() + 1 : scene_z::kUsualAward);
  hook::reloadBag();
}

void receiveGift(int bag, const DBItem& gift, const AwardList& contents) {
  GamePlayer& player = *GetPlayer();
  engine::notices().post(notice::kGuideClose);
  // By its id: the bag may have been sorted or fetched since the request.
  if (const DBItem* held = player.GetBagItem(bag, gift.id()))
    player.Del_item(bag, saturate(held->bagindex()), 1);
  toastSuccess(localText("useitemsucess"));
  // What receiveContents returns is what the player is shown, while the share offers below go by
  // the server's own list.
  const AwardList arrived = receiveContents(contents);
  for (const ItemPair& entry : contents.itemlist()) hook::offerShare(saturate(entry.type()));
  hook::refreshCampaignStamina();
  showGiftContents(arrived);
  analytics::AnalyticsSdk::onEvent("use-item-gift", {{"item", std::to_string(gift.tableid())}});
}

}  // namespace

int sellPriceOf(int itemId, int level, int count) {
  const itemRecord* item = GetTable().item[itemId];
  if (!item) return 0;
  const int price = sellingPrice(*item, level);
  // A negative price is a mark for "not for sale" and is passed on unmultiplied. Otherwise the
  // product is taken in 64 bits and then clamped: 30,000 times 100,000 is 3,000,000,000, more than
  // an int holds.
  return price < 0 ? price : saturate(int64_t{price} * count);
}

// Adds up the gains per attribute in the order of the items, and stops at the first that goes
// over. With 90 of a type, a limit of 100 and gains of 6 and 7, the first gives 96 and fits, the
// second gives 103 and its type is returned. Reaching the limit exactly is allowed. `counts` must
// be at least as long as `itemIds`.
int firstOverflow(std::span<const int> itemIds, std::span<const int> counts,
                  const std::map<int, int>& limits) {
  std::map<int, int64_t> gained;
  for (size_t i = 0; i < itemIds.size(); ++i) {
    const itemRecord* item = GetTable().item[itemIds[i]];
    if (!item || !isAttributeItem(*item) || !limits.contains(item->bagMask)) continue;
    // For an attribute item, bagMask holds the attribute's type and not a set of bags.
    const int type = item->bagMask;
    gained[type] += counts[i];
    if (GetPlayer()->GetAttribute(type) + gained[type] > limits.at(type)) return type;
  }
  return kNone;
}

void PlayerItems::AddBookMap(int tableId) {
  const int kind = GetTable().item.row(tableId).type;
  if (kind == HEROITEM) hook::addToHeroBook(tableId);
  if (isEquipment(kind)) hook::addToEquipmentBook(tableId);
}

// Clears the other side of each link and leaves the item's own data as it is. For a hero, the
// pieces in his slots lose their wearer; for a piece, its wearer's slot is emptied in both hero
// bags.
void PlayerItems::CheckCleanExdata(const DBItem* item) {
  if (!item) return;
  GamePlayer& player = *GetPlayer();
  const int kind = GetTable().item.row(tableIdOf(*item)).type;
  if (kind == HEROITEM) {
    for (int slot : kEquipmentSlots)
      player.SetBagItemExData(EQUIP, itemExData(*item, slot), EEDT_HERO, kNone);
  } else if (isEquipment(kind)) {
    for (int bag : {HERO, HEROUSED}) {
      player.SetBagItemExData(bag, itemExData(*item, EEDT_HERO), equipmentSlotOf(kind), kNone);
    }
  }
}

// heroId is a row of the hero table but itemId a row of the item table, which linkedId turns into
// the equipment row here. That is why putOn converts the hero's id and passes the piece's
// unchanged.
bool PlayerItems::IsCanEquip(int heroId, int kind, int itemId) const {
  if (!isEquipment(kind)) return false;
  const equipmentsRecord* piece = GetTable().equipment[linkedId(itemId)];
  return piece && mayWear(GetTable().hero.row(heroId), kind, *piece);
}

bool PlayerItems::CheckHeroEquip(const DBItem* hero, int equipTableId) const {
  return hero && GetPlayer()->GetBagNowCount(EQUIP) > 0 && playerData().lineup.wears(*hero, equipTableId);
}

bool PlayerItems::putOn(uint64_t heroId, uint64_t pieceId, const OnCode& onAnswer) {
  const DBItem *hero = GetPlayer()->GetBagItemInAllHero(heroId),
               *piece = GetPlayer()->GetBagItem(EQUIP, pieceId);
  if (!hero || !piece) return false;
  const int kind = GetTable().item.row(tableIdOf(*piece)).type;
  if (!IsCanEquip(linkedId(tableIdOf(*hero)), kind, tableIdOf(*piece))) {
    toast(kTextCannotWear);
    return false;
  }
  const int slot = equipmentSlotOf(kind);
  const auto heroUid = static_cast<int64_t>(heroId), pieceUid = static_cast<int64_t>(pieceId);
  // The old links go first, while both items still tell them. Say piece 7 is worn by hero 1 and
  // hero 2 wears piece 9: putting 7 on hero 2 empties the slot of hero 1, frees piece 9, then
  // links 7 and hero 2 both ways. Setting the new links first would overwrite the ids needed to
  // undo the old ones.
  setWorn(itemExData(*piece, EEDT_HERO), slot, kNone);
  setWearer(itemExData(*hero, slot), kNone);
  setWorn(heroUid, slot, pieceUid);
  setWearer(pieceUid, heroUid);
  sendEquipAction(EQUIPGETON, heroUid, pieceUid, onAnswer);
  // True means that the request was sent, not that the server has accepted it.
  return true;
}

bool PlayerItems::takeOff(uint64_t heroId, uint64_t pieceId) {
  const DBItem* piece = GetPlayer()->GetBagItem(EQUIP, pieceId);
  const auto heroUid = static_cast<int64_t>(heroId), pieceUid = static_cast<int64_t>(pieceId);
  // The piece must name this hero as its wearer, so a request with the wrong hero changes nothing.
  if (!piece || itemExData(*piece, EEDT_HERO) != heroUid) return false;
  // Found by the piece itself: its row may tell no slot.
  for (const int slot : kEquipmentSlots) {
    const DBItem* hero = GetPlayer()->GetBagItemInAllHero(heroId);
    // If the hero is in neither bag no slot is cleared, but the piece is still freed below and the
    // server told.
    if (hero && itemExData(*hero, slot) == pieceUid) setWorn(heroUid, slot, kNone);
  }
  setWearer(pieceUid, kNone);
  sendEquipAction(EQUIPGETOFF, heroUid, pieceUid, {});
  return true;
}

// The bags are tried in the order CARRY, HERO, EQUIP, PIECE. `out` is written only when the answer
// is true, as in the award checks below.
bool PlayerItems::IsHaveFullBag(PlayerBagType& out) const {
  for (PlayerBagType bag : {CARRY, HERO, EQUIP, PIECE}) {
    if (!GetPlayer()->IsBagFull(bag)) continue;
    out = bag;
    return true;
  }
  return false;
}

bool PlayerItems::IsAwardContainBagItem(int awardId, PlayerBagType& out) const {
  for (int itemId : GetTable().award.row(awardId).awardItem) {
    const itemRecord* item = GetTable().item[itemId];
    // Attributes such as wood take no room in a bag, so they are passed over, as are ids without a
    // row.
    if (!item || isAttributeItem(*item)) continue;
    out = static_cast<PlayerBagType>(item->bag);
    return true;
  }
  return false;
}

bool PlayerItems::IsAwardPhysicalFull(int awardId, int& out) const {
  if (awardOverflow(awardId, {{PDT_BUILDERPHYSICAL, GetPlayer()->getWorkerStrengthLimit()}}) == kNone)
    return false;
  out = PDT_PHYSICAL;
  return true;
}

bool PlayerItems::IsAwardCityResFull(int awardId, int& out) const {
  // If several would overflow, the order of the award's items decides which is reported, not the
  // order of these limits.
  const int type = awardOverflow(awardId, {{PDT_PHYSICAL, kMostStamina},
                                           {PDT_WOOD, GetPlayer()->GetMaxWoodCount()},
                                           {PDT_STONE, GetPlayer()->GetMaxStoneCount()}});
  if (type == kNone) return false;
  out = type;
  return true;
}

// Checks the level first, then the bags, then builder strength and the stores, and reports the
// first obstacle. Too low a level gives the same kNotUsable as an item that is no gift; the toast
// makes the difference.
GiftCheck PlayerItems::canUseGift(int bag, int slot) const {
  GamePlayer& player = *GetPlayer();
  const itemRecord* gift = giftRow(player.GetBagItemByBagIndex(bag, slot));
  if (!gift) return {GiftCheck::kNotUsable, kNone};
  if (player.level() < gift->useLevel) {
    toastError(ERR_LEVEL_NOT_ENOUGH);
    return {GiftCheck::kNotUsable, kNone};
  }
  for (int needed = 0; needed < BAGTYPECOUNT; ++needed) {
    // Bit n of the mask asks for room in bag n, so a mask of 6 would test bags 1 and 2.
    if (hasBit(gift->giftBagMask, needed) && player.IsBagFull(needed)) return {GiftCheck::kBagFull, needed};
  }
  int overflowing = kNone;
  if (player.IsBuilderPhysicalFull(gift->id, overflowing)) return {GiftCheck::kBuilderStrengthFull, kNone};
  if (player.IsCityResFull(gift->id, overflowing)) return {GiftCheck::kResourceFull, overflowing};
  return {GiftCheck::kUsable, 0};
}

// Tests no more than that the item is a gift, so level and room are for canUseGift to check
// beforehand.
void PlayerItems::useGift(int bag, int slot) {
  const DBItem* item = GetPlayer()->GetBagItemByBagIndex(bag, slot);
  if (!giftRow(item)) return;
  // The callback holds a copy of the gift, since the item in the bag may be gone or moved when the
  // answer comes.
  server().UseGiftItem(bag, slot, item->id(), [bag, gift = *item](const GotGiftMsg& reply) {
    if (reply.error() == ERR_OK) receiveGift(bag, gift, reply.items());
  });
}

void PlayerItems::useGameItem(int bag, uint64_t id, const std::function<void(const Int32Array&)>& onDealt) {
  const DBItem* item = GetPlayer()->GetBagItem(bag, id);
  if (!item) return;
  const auto onReply = [bag, id, onDealt](const Int32ArrayResult& reply) {
    if (reply.error() != ERR_OK) return toastError(reply.error());
    // If the item has left the bag meanwhile there is nothing to delete, but the game still
    // starts.
    if (const DBItem* held = GetPlayer()->GetBagItem(bag, id))
      GetPlayer()->Del_item(bag, saturate(held->bagindex()), 1);
    onDealt(reply.data());
  };
  const int slot = saturate(item->bagindex());
  // Whatever is not of the pairs game's type goes to the other game, so the caller must pass an
  // item of one of the two.
  if (GetTable().item.row(tableIdOf(*item)).type == kPairsGameItem)
    server().UseDuiduiPeng(bag, slot, id, onReply);
  else
    server().UseHeroBird(bag, slot, id, onReply);
}

bool PlayerItems::sell(int bag, uint64_t id, int count) {
  GamePlayer& player = *GetPlayer();
  const DBItem* item = player.GetBagItem(bag, id);
  if (!item || count < 1) return false;
  const int itemId = tableIdOf(*item);
  // Equipment is priced by its enhancement and other items by HEDT_LEVEL. A negative reading is
  // raised to 0 before it reaches the price.
  const int level = std::max(itemExNumber(*item, bag == EQUIP ? int{EEDT_ENHANCELEVEL} : int{HEDT_LEVEL}), 0);
  const int price = sellPriceOf(itemId, level, count);
  // A price of 0 passes: such an item can be given away for nothing.
  if (price < 0) return false;
  player.addAttribute(PDT_MONEY, price);
  player.Del_item(bag, saturate(item->bagindex()), count);
  hook::refreshResourceBar();
  const auto onReply = [itemId, count](const SellItemResult& reply) {
    if (reply.error() != ERR_OK) return toastError(reply.error());
    analytics::AnalyticsSdk::onEvent(
        "sell-item", {{"item", std::to_string(itemId)}, {"count", std::to_string(count)}, {"result", "0"}});
  };
  // The callback works with the copied itemId, because `item` may no longer be valid after
  // Del_item.
  server().SellItem(bag, static_cast<int64_t>(id), count, onReply, keepWaiting);
  return true;
}

void PlayerItems::decompose(uint64_t heroId,
                            const std::function<void(const HeroDecompositionMsg&)>& onAnswer) {
  server().HeroDecomposition(static_cast<int64_t>(heroId),
                             [heroId, onAnswer](const HeroDecompositionMsg& reply) {
                               if (reply.error() == ERR_OK)
                                 GetPlayer()->DeleteBagItem(HERO, heroId, true);
                               else
                                 toastError(reply.error());
                               // Runs after the hero has been deleted, and after a refusal as
                               // well, so it has to look at the error.
                               onAnswer(reply);
                             });
}

}  // namespace game
