#include "peer/calls/PurchaseCalls.h"

#include "peer/rules/City.h"
#include "peer/rules/Clocks.h"

namespace peer {
namespace {

constexpr int kBagSlots = 0;
// No table has the world boss's prices; the clients know them too.
constexpr int kBossRestGoldPerMinute = 2;
constexpr int kEncouragementGold = 50;
constexpr int kEncouragementSilver = 200'000;

const game::consumptionRecord& prices(ConsumptionDefine row) { return rowOf(GetTable().consumption, row); }

// Of the day's first `units`: they get dearer block by block.
int64_t builderStrengthPrice(int64_t units) {
  const game::consumptionRecord& row = prices(BuyBuilderPhysical);
  const int64_t blocks = row.param2 > 0 ? units / row.param2 : 0;
  const int64_t surcharges = row.param2 * blocks * (blocks - 1) / 2 + (units - blocks * row.param2) * blocks;
  return units * row.param1 + surcharges * row.param3;
}

}  // namespace

ErrorCodes PurchaseCalls::BuyObjects(Int kind, Int currency, Int price, Int target, Int amount) {
  const Offer offer{currency, price, target, amount};
  DBBuild* tent = firstBuildingOf(player(), BT_TENT);
  switch (kind) {
    case kBagSlots:
      return buyBagSlots(offer);
    case BT_ATTRIBUTE:
      return buyAttribute(offer);
    case BT_FUBEN:
      return buyStageEntry(offer);
    case BT_BOSS_CD:
      return buyBossReadiness(offer);
    case BT_BOSS_BUFF:
      return buyEncouragement(offer);
    case BT_HOMT_FIGHT_CD:
      return tent ? buyRaidReadiness(offer, *tent) : ERR_BUILDING_NOT_EXIST;
    case BT_HOME_FIGHT_COUNT:
      return buyRaid(offer);
    case BT_HOME_FIGHT_SHIELD:
      return tent ? buyShield(offer, *tent) : ERR_BUILDING_NOT_EXIST;
    default:
      return ERR_ARGUMNET_ERROR;
  }
}

ErrorCodes PurchaseCalls::settle(const Offer& offer, int64_t price, int currency) {
  if (offer.currency != currency || offer.price != price) return ERR_COST_RESOURCE_DIFF;
  return booked().charge(currency, price);
}

// The amount is the last slot that is to be open.
ErrorCodes PurchaseCalls::buyBagSlots(const Offer& offer) {
  if (offer.target < 0 || offer.target >= BAGTYPECOUNT || offer.target == HEROUSED)
    return ERR_INVALID_BAG_TYPE;
  DBBag& bag = player().bag(static_cast<PlayerBagType>(offer.target));
  const int open = bag.count();
  if (offer.amount < open) return ERR_BUY_RESOURCE_DIFF;
  if (offer.amount >= static_cast<int>(bag.maxcount())) return ERR_MAX_BAG_COUNT;
  int64_t price = 0;
  for (int slot = open - 1; slot < offer.amount; ++slot) {
    price += slot - rowOf(GetTable().bag, offer.target).slotPriceOffset;
  }
  if (const ErrorCodes error = settle(offer, price)) return error;
  bag.set_count(offer.amount + 1);
  return ERR_OK;
}

ErrorCodes PurchaseCalls::buyAttribute(const Offer& offer) {
  if (offer.amount < 1) return ERR_BUY_RESOURCE_DIFF;
  switch (offer.target) {
    case PDT_PHYSICAL: {
      const int allowed = constant(kStaminaPurchasesPerDay) + vipAddition(player(), DayBuyPhysicalCount);
      if (player().exData(DayBuyPhysicalCount) >= allowed) return ERR_BUY_DAY_COUNT;
      if (player().attribute(PDT_PHYSICAL) >= attributeLimit(player(), PDT_PHYSICAL)) return ERR_BUY_LIMIT;
      return buyRation(offer, BuyPhysical);
    }
    case PDT_MONEY:
      return buyRation(offer, BuyMoney);
    // The clients price each of these two by the other's row.
    case PDT_WOOD:
      return buyMaterial(offer, BuyStone);
    case PDT_STONE:
      return buyMaterial(offer, BuyWood);
    case PDT_BUILDERPHYSICAL:
      return buyBuilderStrength(offer);
    default:
      return ERR_ARGUMNET_ERROR;
  }
}

// A fixed amount, dearer with each purchase of the day.
ErrorCodes PurchaseCalls::buyRation(const Offer& offer, ConsumptionDefine row) {
  const game::consumptionRecord& ration = prices(row);
  if (offer.amount != ration.param1) return ERR_BUY_RESOURCE_DIFF;
  const int64_t bought = player().exData(ration.countExData);
  if (const ErrorCodes error = settle(offer, ration.param2 + bought * ration.param3)) return error;
  booked().gain(offer.target, offer.amount);
  pushed().count(ration.countExData);
  return ERR_OK;
}

ErrorCodes PurchaseCalls::buyMaterial(const Offer& offer, ConsumptionDefine row) {
  const int unitsPerGold = prices(row).param2 > 0 ? prices(row).param1 / prices(row).param2 : 0;
  if (unitsPerGold < 1) return ERR_BUY_RESOURCE_DIFF;
  const int held = player().attribute(static_cast<PlayerDataType>(offer.target));
  if (held >= attributeLimit(player(), offer.target)) return ERR_BUY_LIMIT;
  if (const ErrorCodes error = settle(offer, startedSteps(offer.amount, unitsPerGold))) return error;
  booked().gain(offer.target, offer.amount);
  return ERR_OK;
}

ErrorCodes PurchaseCalls::buyBuilderStrength(const Offer& offer) {
  const int64_t bought = player().exData(DayBuyBuilderPhysicalValue);
  const int allowed =
      constant(kBuilderStrengthForSalePerDay) + vipAddition(player(), DayBuyBuilderPhysicalValue);
  if (bought + offer.amount > allowed) return ERR_BUY_DAY_COUNT;
  if (player().attribute(PDT_BUILDERPHYSICAL) >= attributeLimit(player(), offer.target)) return ERR_BUY_LIMIT;
  const int64_t price = builderStrengthPrice(bought + offer.amount) - builderStrengthPrice(bought);
  if (const ErrorCodes error = settle(offer, price)) return error;
  booked().gain(PDT_BUILDERPHYSICAL, offer.amount);
  pushed().count(DayBuyBuilderPhysicalValue, offer.amount);
  return ERR_OK;
}

ErrorCodes PurchaseCalls::buyStageEntry(const Offer& offer) {
  const game::fubenRecord* stage = GetTable().stage.find(offer.target);
  if (!stage) return ERR_DUNGEON_DO_NOT_EXIST;
  const int counter = player().exData(stage->entriesExData);
  if (counter % kEntryPurchaseUnit == 0) return ERR_BUY_FUBEN_NOCOST;
  const int bought = std::max(counter / kEntryPurchaseUnit, player().exData(DayBuyResetThreeStarFubenCount));
  if (bought >= vipAddition(player(), DayBuyResetThreeStarFubenCount)) return ERR_BUY_FUBEN_DAYCOUNT;
  if (const ErrorCodes error = settle(offer, stage->entryPrice, stage->entryCurrency)) return error;
  booked().count(stage->entriesExData, kEntryPurchaseUnit - 1);
  pushed().count(DayBuyResetThreeStarFubenCount, 1);
  return ERR_OK;
}

ErrorCodes PurchaseCalls::buyBossReadiness(const Offer& offer) {
  Boss& boss = world().boss;
  if (const ErrorCodes error = boss.checkUp(world().now())) return error;
  const int64_t seconds = boss.restLeft(player().id(), world().now());
  if (seconds == 0) return ERR_BUY_CD_NOT_NEED;
  // The price falls while the player thinks; he pays what he agreed to.
  const int64_t price =
      std::max<int64_t>((seconds / kSecondsPerMinute + 1) * kBossRestGoldPerMinute, offer.price);
  if (const ErrorCodes error = settle(offer, price)) return error;
  // The one purchase whose price a client doesn't take off itself.
  pushAttribute(PDT_GOLD);
  pushBeforeReply();
  boss.endRest(player().id());
  return ERR_OK;
}

// The target is the boss's appearance.
ErrorCodes PurchaseCalls::buyEncouragement(const Offer& offer) {
  const Boss& boss = world().boss;
  if (const ErrorCodes error = boss.checkUp(world().now(), offer.target)) return error;
  if (player().exData(Reserved0) == boss.encouragedMark()) return ERR_BUY_LIMIT;
  const ErrorCodes error = offer.currency == PDT_MONEY ? settle(offer, kEncouragementSilver, PDT_MONEY)
                                                       : settle(offer, kEncouragementGold);
  if (error == ERR_OK) pushed().setExData(Reserved0, boss.encouragedMark());
  return error;
}

ErrorCodes PurchaseCalls::buyRaidReadiness(const Offer& offer, DBBuild& tent) {
  const int64_t minutes = startedSteps(tent.lasttime() - world().now(), kSecondsPerMinute);
  if (minutes == 0) return ERR_FIGHT_HOME_OUT_CD;
  // The price falls while the player thinks; he pays what he agreed to.
  const int64_t price = std::max<int64_t>(minutes * prices(BuyPvPCD).param1, offer.price);
  if (const ErrorCodes error = settle(offer, price)) return error;
  tent.set_lasttime(world().now());
  return ERR_OK;
}

ErrorCodes PurchaseCalls::buyRaid(const Offer& offer) {
  const int left = player().exData(BuyHomeFightTimes);
  if (left < 1) return ERR_FIGHT_HOME_BUY_COUNT_ERR;
  const game::consumptionRecord& row = prices(BuyHomeFightCount);
  const int64_t bought = kRaidPurchasesPerDay - left;
  if (const ErrorCodes error = settle(offer, row.param1 + row.param2 * bought)) return error;
  booked().count(BuyHomeFightTimes, -1);
  return ERR_OK;
}

ErrorCodes PurchaseCalls::buyShield(const Offer& offer, DBBuild& tent) {
  const int kind = offer.target;
  if (kind < 0 || kind >= HFBSCDT_COUNT) return ERR_BUY_CD_ID_NOT_EXIST;
  const int64_t now = world().now();
  if (slotOf(tent, kTentFirstShieldPause + kind) > now) return ERR_CAN_NOT_BUY_BECAUSE_OF_CD;
  if (const ErrorCodes error = settle(offer, constant(kFirstShieldPrice + kind))) return error;
  const int64_t start = std::max(now, slotOf(tent, HF_EDF_SHIELD));
  setSlot(tent, HF_EDF_SHIELD, start + constant(kFirstShieldHours + kind) * kSecondsPerHour);
  setSlot(tent, kTentFirstShieldPause + kind,
          now + constant(kFirstShieldPauseHours + kind) * kSecondsPerHour);
  return ERR_OK;
}

}  // namespace peer
