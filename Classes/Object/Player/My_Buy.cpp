#include "Classes/Object/Player/My_Buy.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

constexpr int kTextBought = 1443;
// A stage's counter holds purchases * 10000 + today's entries: one more of the first, one less of the second.
constexpr int kStageEntryBought = 9999;

}  // namespace

bool My_Buy::Catch_Buy() const {
  if (kind >= BT_HOME_FIGHT_SHIELD || GetPlayer()->GetAttribute(currency) >= price) return true;
  if (kind != BT_BOSS_BUFF || currency == PDT_GOLD)
    toastText(kTextNotEnoughGold);
  else if (currency == PDT_MONEY)
    toastText(kTextNotEnoughSilver);
  return false;
}

void My_Buy::Send_Buy() const {
  if (!Catch_Buy()) return;
  server().BuyObjects(kind, currency, price, target, amount, [purchase = *this](const ErrorCodes& error) {
    if (error != ERR_OK) return screens().showError(error);
    toastText(kTextBought);
    purchase.Buy_Result();
  });
}

void My_Buy::Buy_Result() const {
  if (!apply()) return;
  engine::notices().post(notice::bought(kind));
  screens().flyItemGroup(kFlyingGroup);
  if (callback_) callback_();
}

void My_Buy::pay() const { GetPlayer()->addAttribute(currency, -int64_t{price}); }

bool My_Buy::apply() const {
  GamePlayer& player = *GetPlayer();
  switch (kind) {
    case kBagSlots:
      player.SetBagNowCount(target, amount + 1);
      pay();
      screens().refreshResourceBar();
      return screens().reloadBagPage(target);
    case BT_ATTRIBUTE:
      pay();
      player.addAttribute(target, amount, target != PDT_PHYSICAL);
      screens().refreshResourceBar();
      if (target == PDT_PHYSICAL) screens().refreshCampaignStamina();
      return true;
    case BT_FUBEN:
      pay();
      player.addExData(GetTable().stage.row(target).entriesExData, kStageEntryBought);
      screens().refreshResourceBar();
      screens().redrawCampaignMap();
      return true;
    case BT_BOSS_CD:
      // The server pushes what this one cost.
      if (!screens().isWorldBossShown()) return false;
      playerData().worldBoss.set_cdtime(0);
      screens().redrawWorldBoss();
      screens().enterWorldBossFight();
      return true;
    case BT_BOSS_BUFF:
      pay();
      screens().refreshResourceBar();
      if (!screens().isWorldBossShown()) return false;
      screens().redrawWorldBoss();
      return true;
    case BT_HOME_FIGHT_COUNT:
      pay();
      player.SetExData(BuyHomeFightTimes, std::max(player.GetExData(BuyHomeFightTimes), 1) - 1);
      screens().refreshResourceBar();
      return true;
    default:
      return true;
  }
}

}  // namespace game
