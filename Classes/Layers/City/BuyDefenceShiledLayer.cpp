/*
 * Offers three kinds of shield for gold, and shows for each the length of its pause or the time
 * still left of it. The kind, counted from 0, ties everything together: it picks the rows, the
 * days, the price and the entry in offers_. init builds the three buttons, after which update
 * rewrites their locks and texts on every frame. A tap checks the pause again and then hands the
 * purchase to the buying dialog.
 */
#include "Classes/Layers/City/BuyDefenceShiledLayer.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/City/ServiceHelpers.h"
#include "Classes/Layers/Common/Dialogs/BuyLayer.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Raids.h"

namespace game {
namespace {

using namespace engine;

enum Text {
  kTextDays = 1919,
  kTextPrice = 1920,
  kTextQuestion = 1921,
  kTextStillPaused = 1922,
  kTextPauseLength = 1923,
  kTextPauseDays = 1924,
  kTextPauseClock = 1925,
  kTextTitle = 2138,
};
// Indexed by kind, so it needs an entry for each kind below HFBSCDT_COUNT.
constexpr int kDaysOfShield[] = {1, 2, 7};
constexpr int kLockIcon = 2535, kLockZ = 1, kStatusZ = 2;

}  // namespace

bool BuyDefenceShiledLayer::init(Size size, int priority) {
  Layer::init();
  setSize(size);
  setTouchPriority(priority);
  for (int kind = 0; kind < HFBSCDT_COUNT; ++kind) _AddBuyNode(kind);
  rows_.add(kTitle, {.text = localText(kTextTitle)});
  // Fills in the status texts at once. It must follow the loop above, since it writes to the
  // labels that _AddBuyNode stores.
  update(0);
  everyFrame();
  return true;
}

// Rows follow the kind: kind 2 uses button 709 and picture 737, the last number before the title's
// 738.
void BuyDefenceShiledLayer::_AddBuyNode(int kind) {
  const auto button =
      rows_.add(kFirstButton + kind, {.onTap = [kind] { ControlButtonCallBackBuyShield(kind); }});
  rows_.addAll({kFirstPicture + kind, kPriceGround}, button);
  rows_.add(kDays, button,
            {.text = localText(kTextDays, kDaysOfShield[kind]), .box = Size(button->size().width, 0)});
  rows_.add(kPrice, button, {.text = localText(kTextPrice, _getBuyShieldNeedMoney(kind))});
  offers_[kind] = {createIconSprite(kLockIcon), rows_.add<Label>(kStatus, button, {.z = kStatusZ})};
  addAt(*button, offers_[kind].lock, {}, {}, kLockZ);
}

void BuyDefenceShiledLayer::update(float) {
  for (int kind = 0; kind < HFBSCDT_COUNT; ++kind) {
    const int pause = _getBuyDefenceShieldCDTime(kind);
    if (offers_[kind].lock) offers_[kind].lock->setVisible(pause > 0);
    // Without a running pause the text tells how long one would last, turned from hours into days:
    // 120 hours * 3600 / 86400 gives 5.
    offers_[kind].status->setText(pause > 0
                                      ? longClockText(pause, kTextPauseClock, kTextPauseDays)
                                      : localText(kTextPauseLength, constant(kFirstShieldPauseHours + kind) *
                                                                        kSecondsInHour / kSecondsInDay));
  }
}

int BuyDefenceShiledLayer::_getBuyDefenceShieldCDTime(int kind) {
  const DBBuild* tent = GetPlayer()->getBuildByType(BT_TENT);
  // The -1 is not above 0, so callers treat a missing tent like a pause that is over.
  return tent ? secondsUntil(shieldPauseEnd(*tent, kind)) : -1;
}

int BuyDefenceShiledLayer::_getBuyShieldNeedMoney(int kind) { return shieldPrice(kind); }

void BuyDefenceShiledLayer::ControlButtonCallBackBuyShield(int kind) {
  // The lock is only a picture and the button still takes taps during a pause, so the pause is
  // tested here.
  if (_getBuyDefenceShieldCDTime(kind) > 0) return toast(kTextStillPaused);
  const int price = _getBuyShieldNeedMoney(kind);
  create_buy(My_Buy(BT_HOME_FIGHT_SHIELD, PDT_GOLD, price, kind, 1),
             localText(kTextQuestion, price, kDaysOfShield[kind]));
}

}  // namespace game
