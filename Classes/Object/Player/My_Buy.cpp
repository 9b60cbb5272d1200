/*
 * Carries a purchase from the check of the purse to the booking of what was bought. `Send_Buy`
 * checks and sends; nothing is booked until the server agrees, and then `Buy_Result` has `apply`
 * change the model by kind. Only if `apply` returns true do the notice, the flying items and the
 * callback follow, in that order, so the callback finds the model up to date.
 */
#include "Classes/Object/Player/My_Buy.h"

#include "Classes/Bridge/AnalyticsHelper.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/Hooks/Boss.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Raids.h"
#include "Classes/Rules/Stages.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

constexpr int kTextBought = 1443;
void bookShield(int kind) {
  GamePlayer& player = *GetPlayer();
  DBBuild* tent = player.getBuildByType(BT_TENT);
  // The kind must lie from 0 to HFBSCDT_COUNT - 1. Without a tent there is nothing to shield, and
  // the model stays as it is.
  if (!tent || kind < 0 || kind >= HFBSCDT_COUNT) return;
  raiseShield(*tent, kind, global().now());
  // The server counts from an earlier moment, when the request came.
  player.updateTentBuildingInfo();
}

}  // namespace

bool My_Buy::Catch_Buy() const {
  // Kinds from BT_HOME_FIGHT_SHIELD upwards are not measured against the purse here; for them the
  // server's reply decides.
  if (kind >= BT_HOME_FIGHT_SHIELD || GetPlayer()->GetAttribute(currency) >= price) return true;
  if (kind != BT_BOSS_BUFF)
    toastNotEnough(PDT_GOLD);
  else if (currency == PDT_GOLD || currency == PDT_MONEY)
    toastNotEnough(currency);
  return false;
}

void My_Buy::Send_Buy() const {
  // `mayPay` comes first, so a player who may not pay at all sees that reason and not a lack of
  // gold as well.
  if (!mayPay() || !Catch_Buy()) return;
  // The request holds a copy of the whole purchase, callback included, because the dialog's own
  // may be gone when the reply comes.
  server().BuyObjects(kind, currency, price, target, amount, [purchase = *this](const ErrorCodes& error) {
    if (error != ERR_OK) return toastError(error);
    AnalyticsHelper::onBuyObject(purchase.kind, purchase.currency, purchase.price, purchase.target,
                                 purchase.amount);
    toastSuccess(kTextBought);
    purchase.Buy_Result();
  });
}

void My_Buy::Buy_Result() const {
  if (!apply()) return;
  engine::notices().post(notice::bought(kind));
  hook::flyItemGroup(kFlyingGroup);
  if (callback_) callback_();
}

void My_Buy::pay() const { spend(currency, price); }

bool My_Buy::apply() const {
  GamePlayer& player = *GetPlayer();
  switch (kind) {
    case kBuyBagSlots:
      // One more than `amount`: an amount of 29 leaves 30 slots. The sum is made in 64 bits so
      // that the largest int cannot overflow.
      player.SetBagNowCount(target, saturate(int64_t{amount} + 1));
      pay();
      hook::refreshResourceBar();
      return hook::reloadBagPage(target);
    case BT_ATTRIBUTE:
      pay();
      // Bought stamina may pass its usual limit, so the clamp is off for it; other attributes stop
      // at theirs.
      player.addAttribute(target, amount, target != PDT_PHYSICAL);
      hook::refreshResourceBar();
      if (target == PDT_PHYSICAL) hook::refreshCampaignStamina();
      return true;
    case BT_FUBEN:
      pay();
      player.addExData(GetTable().stage.row(target).entriesExData, kEntryBought);
      hook::refreshResourceBar();
      hook::redrawCampaignMap();
      return true;
    case BT_BOSS_CD:
      // The server pushes what this one cost.
      hook::refreshResourceBar();
      if (!hook::isWorldBossShown()) return false;
      playerData().worldBoss.set_cdtime(0);
      hook::redrawWorldBoss();
      hook::enterWorldBossFight();
      return true;
    case BT_BOSS_BUFF:
      // Paid before the screen is looked for, so the price is booked even if the player has left
      // the boss.
      pay();
      hook::refreshResourceBar();
      if (!hook::isWorldBossShown()) return false;
      hook::redrawWorldBoss();
      return true;
    case BT_HOMT_FIGHT_CD:
      pay();
      if (DBBuild* tent = player.getBuildByType(BT_TENT)) tent->set_lasttime(global().now());
      player.updateTentBuildingInfo();
      hook::refreshResourceBar();
      return true;
    case BT_HOME_FIGHT_SHIELD:
      pay();
      bookShield(target);
      hook::refreshResourceBar();
      return true;
    case BT_HOME_FIGHT_COUNT:
      pay();
      // Lifting the counter to at least 1 first keeps it from going below 0: 3 becomes 2, and 0
      // stays 0.
      player.SetExData(BuyHomeFightTimes, std::max(player.GetExData(BuyHomeFightTimes), 1) - 1);
      hook::refreshResourceBar();
      return true;
    default:
      // A kind without a case books nothing, yet its notice and callback still run.
      return true;
  }
}

}  // namespace game
