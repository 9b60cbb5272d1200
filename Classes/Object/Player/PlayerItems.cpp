#include "Classes/Object/Player/PlayerItems.h"

#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Share.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/EquipmentKinds.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

constexpr int kGiftAwardPriority = -7710;
constexpr int kGiftAwardZ = 10000;

// Where a hero keeps the id of his WEAPON, ARMOR or ASSIST.
int equipmentSlotOf(int kind) { return kEquipmentSlots[kind - WEAPON]; }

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
  hook::showAward(contents, kGiftAwardPriority, bagScreen ? bagScreen->z() + 1 : kGiftAwardZ);
  hook::reloadBag();
}

void receiveGift(int bag, const DBItem& gift, const AwardList& contents) {
  GamePlayer& player = *GetPlayer();
  engine::notices().post(notice::kGuideClose);
  // By its id: the bag may have been sorted or fetched since the request.
  if (const DBItem* held = player.GetBagItem(bag, gift.id()))
    player.Del_item(bag, saturate(held->bagindex()), 1);
  hook::showToast(TableHelper::GetLocalString("useitemsucess"));
  for (const ItemPair& entry : contents.itemlist()) {
    const int itemId = saturate(entry.type());
    player.AddAttributeItem(itemId, saturate(entry.count()), itemId != PDT_PHYSICAL);
    hook::offerShare(itemId);
  }
  hook::refreshResourceBar();
  hook::refreshCampaignStamina();
  showGiftContents(contents);
  analytics::AnalyticsSdk::onEvent("use-item-gift", {{"item", std::to_string(gift.tableid())}});
}

}  // namespace

int firstOverflow(std::span<const int> itemIds, std::span<const int> counts,
                  const std::map<int, int>& limits) {
  std::map<int, int64_t> gained;
  for (size_t i = 0; i < itemIds.size(); ++i) {
    const itemRecord* item = GetTable().item[itemIds[i]];
    if (!item || !isAttributeItem(*item) || !limits.contains(item->bagMask)) continue;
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

bool PlayerItems::IsCanEquip(int heroId, int kind, int itemId) const {
  if (!isEquipment(kind)) return false;
  const heroRecord& hero = GetTable().hero.row(heroId);
  const equipmentsRecord* equipment = GetTable().equipment[linkedId(itemId)];
  const int allowed = kind == WEAPON ? hero.weaponKinds : kind == ARMOR ? hero.armorKinds : hero.assistKinds;
  return equipment && hasBit(allowed, equipment->kind);
}

bool PlayerItems::CheckHeroEquip(const DBItem* hero, int equipTableId) const {
  return hero && GetPlayer()->GetBagNowCount(EQUIP) > 0 && playerData().lineup.wears(*hero, equipTableId);
}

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
  const int type = awardOverflow(awardId, {{PDT_PHYSICAL, PlayerAttributes::kMostActionPoints},
                                           {PDT_WOOD, GetPlayer()->GetMaxWoodCount()},
                                           {PDT_STONE, GetPlayer()->GetMaxStoneCount()}});
  if (type == kNone) return false;
  out = type;
  return true;
}

GiftCheck PlayerItems::canUseGift(int bag, int slot) const {
  GamePlayer& player = *GetPlayer();
  const itemRecord* gift = giftRow(player.GetBagItemByBagIndex(bag, slot));
  if (!gift) return {GiftCheck::kNotUsable, kNone};
  if (player.level() < gift->useLevel) {
    hook::showError(ERR_LEVEL_NOT_ENOUGH);
    return {GiftCheck::kNotUsable, kNone};
  }
  for (int needed = 0; needed < BAGTYPECOUNT; ++needed) {
    if (hasBit(gift->giftBagMask, needed) && player.IsBagFull(needed)) return {GiftCheck::kBagFull, needed};
  }
  int overflowing = kNone;
  if (player.IsBuilderPhysicalFull(gift->id, overflowing)) return {GiftCheck::kBuilderStrengthFull, kNone};
  if (player.IsCityResFull(gift->id, overflowing)) return {GiftCheck::kResourceFull, overflowing};
  return {GiftCheck::kUsable, 0};
}

void PlayerItems::useGift(int bag, int slot) {
  const DBItem* item = GetPlayer()->GetBagItemByBagIndex(bag, slot);
  if (!giftRow(item)) return;
  server().UseGiftItem(bag, slot, item->id(), [bag, gift = *item](const GotGiftMsg& reply) {
    if (reply.error() == ERR_OK) receiveGift(bag, gift, reply.items());
  });
}

}  // namespace game
