/*
 * Sells what a player can buy directly, such as bag slots, stamina, stage entries and shields.
 * BuyObjects packs the client's terms into an Offer and picks a handler by kind. The handler tests
 * whether the purchase is allowed, works out the price and passes both to settle, which refuses
 * differing terms and otherwise charges. Goods, counters and building times change only after
 * settle has succeeded, so a refused purchase leaves them as they were.
 */
#include "peer/calls/PurchaseCalls.h"

#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Prices.h"
#include "Classes/Rules/Raids.h"
#include "Classes/Rules/Stages.h"
#include "peer/rules/City.h"
#include "peer/rules/Conditions.h"

namespace peer {

ErrorCodes PurchaseCalls::BuyObjects(Int kind, Int currency, Int price, Int target, Int amount) {
  const Offer offer{currency, price, target, amount};
  // May be null; the two kinds that need the tent test it before passing it on by reference.
  DBBuild* tent = firstBuildingOf(player(), BT_TENT);
  switch (kind) {
    case game::kBuyBagSlots:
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

// The client names the price it has shown the player. If that or the currency differs from the
// terms worked out here, nothing is charged, so nobody pays an amount he has not seen.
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
  // Slots count from 0, so the number of open slots is also the index of the first closed one.
  // With 20 open, an amount of 24 buys slots 20 to 24 and the count becomes 25, while 19 is
  // refused as already open.
  if (offer.amount < open) return ERR_BUY_RESOURCE_DIFF;
  if (offer.amount >= static_cast<int>(bag.maxcount())) return ERR_MAX_BAG_COUNT;
  const int64_t price = game::bagSlotsPrice(offer.target, open, offer.amount);
  if (const ErrorCodes error = settle(offer, price)) return error;
  bag.set_count(offer.amount + 1);
  return ERR_OK;
}

// Checks the amount for the whole group; the handlers below rely on it being at least 1.
ErrorCodes PurchaseCalls::buyAttribute(const Offer& offer) {
  if (offer.amount < 1) return ERR_BUY_RESOURCE_DIFF;
  switch (offer.target) {
    case PDT_PHYSICAL: {
      const int allowed = game::staminaPurchasesPerDay(player().attribute(PDT_VIPLEVEL));
      if (player().exData(DayBuyPhysicalCount) >= allowed) return ERR_BUY_DAY_COUNT;
      if (player().attribute(PDT_PHYSICAL) >= attributeLimit(player(), PDT_PHYSICAL)) return ERR_BUY_LIMIT;
      return buyRation(offer, BuyPhysical);
    }
    case PDT_MONEY:
      return buyRation(offer, BuyMoney);
    case PDT_WOOD:
    case PDT_STONE:
      return buyMaterial(offer);
    case PDT_BUILDERPHYSICAL:
      return buyBuilderStrength(offer);
    default:
      return ERR_ARGUMNET_ERROR;
  }
}

// A fixed amount, dearer with each purchase of the day.
ErrorCodes PurchaseCalls::buyRation(const Offer& offer, ConsumptionDefine row) {
  // The price row names its own counter, which picks the ration on offer and is raised after the
  // sale, so the next purchase gets the next ration.
  const int counter = game::priceRow(row).countExData;
  const auto [amount, price] = game::nextRation(row, player().exData(counter));
  if (offer.amount != amount) return ERR_BUY_RESOURCE_DIFF;
  if (const ErrorCodes error = settle(offer, price)) return error;
  booked().gain(offer.target, offer.amount);
  pushed().count(counter);
  return ERR_OK;
}

ErrorCodes PurchaseCalls::buyMaterial(const Offer& offer) {
  const auto resource = static_cast<PlayerDataType>(offer.target);
  const int price = game::materialPrice(resource, offer.amount), held = player().attribute(resource);
  // A price below 1 means that this amount is not for sale.
  if (price < 1) return ERR_BUY_RESOURCE_DIFF;
  // Compares what the player holds now; the amount being bought is not added in.
  if (held >= attributeLimit(player(), offer.target)) return ERR_BUY_LIMIT;
  if (const ErrorCodes error = settle(offer, price)) return error;
  booked().gain(offer.target, offer.amount);
  return ERR_OK;
}

ErrorCodes PurchaseCalls::buyBuilderStrength(const Offer& offer) {
  const int bought = player().exData(DayBuyBuilderPhysicalValue);
  // Added in 64 bits, because a large amount from the client could overflow an int and slip under
  // the day's limit.
  if (int64_t{bought} + offer.amount > game::builderStrengthPerDay(player().attribute(PDT_VIPLEVEL)))
    return ERR_BUY_DAY_COUNT;
  if (player().attribute(PDT_BUILDERPHYSICAL) >= attributeLimit(player(), offer.target)) return ERR_BUY_LIMIT;
  // The price depends on how much was bought earlier in the day, so it must be worked out before
  // the counter is raised below.
  if (const ErrorCodes error = settle(offer, game::builderStrengthPrice(bought, offer.amount))) return error;
  booked().gain(PDT_BUILDERPHYSICAL, offer.amount);
  pushed().count(DayBuyBuilderPhysicalValue, offer.amount);
  return ERR_OK;
}

ErrorCodes PurchaseCalls::buyStageEntry(const Offer& offer) {
  const game::fubenRecord* stage = GetTable().stage.find(offer.target);
  if (!stage) return ERR_DUNGEON_DO_NOT_EXIST;
  const game::EntryOffer entry = game::entryOffer(*stage, figuresOf(player()));
  // Tells two refusals apart: there is nothing to buy for this stage, or the purchases are used
  // up.
  if (entry == game::kNothingToBuy) return ERR_BUY_FUBEN_NOCOST;
  if (entry == game::kNoPurchaseLeft) return ERR_BUY_FUBEN_DAYCOUNT;
  if (const ErrorCodes error = settle(offer, stage->entryPrice, stage->entryCurrency)) return error;
  booked().count(stage->entriesExData, game::kEntryBought);
  pushed().count(DayBuyResetThreeStarFubenCount, 1);
  return ERR_OK;
}

ErrorCodes PurchaseCalls::buyBossReadiness(const Offer& offer) {
  Boss& boss = world().boss;
  if (const ErrorCodes error = boss.checkUp(world().now())) return error;
  const int64_t seconds = boss.restLeft(player().id(), world().now());
  if (seconds == 0) return ERR_BUY_CD_NOT_NEED;
  // The price falls while the player thinks; he pays what he agreed to.
  const int price = std::max(game::bossRestPrice(saturate(seconds)), offer.price);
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
  // The player's data keeps the mark of the boss he last bought encouragement for, so a second
  // purchase under the same mark is refused.
  if (player().exData(Reserved0) == boss.encouragedMark()) return ERR_BUY_LIMIT;
  // Silver has a price of its own. Any other currency takes the second branch, where settle
  // refuses it unless it is the default one.
  const ErrorCodes error = offer.currency == PDT_MONEY ? settle(offer, game::kEncouragementSilver, PDT_MONEY)
                                                       : settle(offer, game::kEncouragementGold);
  if (error == ERR_OK) pushed().setExData(Reserved0, boss.encouragedMark());
  return error;
}

ErrorCodes PurchaseCalls::buyRaidReadiness(const Offer& offer, DBBuild& tent) {
  // Signed arithmetic lets a time already past give a negative rest: an end at 1000 and a clock at
  // 1300 make -300, so there is nothing to buy.
  const int64_t rest = static_cast<int64_t>(tent.lasttime()) - world().now();
  if (rest <= 0) return ERR_FIGHT_HOME_OUT_CD;
  // The price falls while the player thinks; he pays what he agreed to.
  const int price = std::max(game::restPrice(saturate(rest)), offer.price);
  if (const ErrorCodes error = settle(offer, price)) return error;
  // Moving the end of the rest to the present leaves a rest of 0, so the tent is ready at once.
  tent.set_lasttime(world().now());
  return ERR_OK;
}

ErrorCodes PurchaseCalls::buyRaid(const Offer& offer) {
  // This counter runs down: it holds the purchases still left, and the price follows from it.
  const int left = player().exData(BuyHomeFightTimes);
  if (left < 1) return ERR_FIGHT_HOME_BUY_COUNT_ERR;
  if (const ErrorCodes error = settle(offer, game::raidPrice(left))) return error;
  booked().count(BuyHomeFightTimes, -1);
  return ERR_OK;
}

ErrorCodes PurchaseCalls::buyShield(const Offer& offer, DBBuild& tent) {
  const int kind = offer.target;
  // Must come before the calls below, which take the kind as given.
  if (kind < 0 || kind >= HFBSCDT_COUNT) return ERR_BUY_CD_ID_NOT_EXIST;
  const int64_t now = world().now();
  // A shield can be bought again from the very second its pause ends.
  if (game::shieldPauseEnd(tent, kind) > now) return ERR_CAN_NOT_BUY_BECAUSE_OF_CD;
  if (const ErrorCodes error = settle(offer, game::shieldPrice(kind))) return error;
  game::raiseShield(tent, kind, now);
  return ERR_OK;
}

}  // namespace peer
