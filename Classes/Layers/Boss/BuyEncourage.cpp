/*
 * Offers the boss encouragement for gold or silver and marks it as bought. The two purchase
 * handlers differ only in currency, price and question, and meet in offer, which opens the
 * purchase dialog. The bought state is reached on three paths, all ending in showBought: when the
 * layer opens, when a state notice arrives, and when the purchase calls back.
 */
#include "Classes/Layers/Boss/BuyEncourage.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Dialogs/BuyLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/My_Buy.h"
#include "Classes/Rules/Prices.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

enum Tag { kPanelTag = 1, kGoldTag = 51, kSilverTag = 52, kTitleTag = 53, kBoughtTag = 123 };

const Handlers<BuyEncourage> handlers{{"BuyEncourage::BuyUseGold", &BuyEncourage::BuyUseGold},
                                      {"BuyEncourage::BuyUseBaiying", &BuyEncourage::BuyUseBaiying},
                                      {"BuyEncourage::Close", &BuyEncourage::Close}};

int bossIndex() { return GetPlayer()->getWorldBoss().bossindex(); }

}  // namespace

bool BuyEncourage::init(int touchPriority) {
  Layer::init();
  // The boss's panel has its buttons at the given priority, and rebuilds them while this is open.
  makeModal(*this, touchPriority - 3);
  addShade(*this);
  panel_ = rows_.add(kPanel, {.tag = kPanelTag});
  title_ = rows_.add<Label>(kTitle, panel_, {.text = localText("buyencourage"), .tag = kTitleTag});
  rows_.addAll({kGoldPicture, kSilverPicture, kGoldPrice, kSilverPrice, kClose}, panel_);
  goldButton_ = rows_.add<Button>(kGoldButton, panel_, {.tag = kGoldTag});
  silverButton_ = rows_.add<Button>(kSilverButton, panel_, {.tag = kSilverTag});
  const auto showIfBought = [this] {
    // The player's stored value must equal the mark for the present boss. The index is read anew
    // on each call, so the check follows the model if the boss changes while the layer is open.
    if (GetPlayer()->GetExData(Reserved0) == encouragedMark(bossIndex())) showBought();
  };
  showIfBought();
  notices().observe(this, notice::kStateRead, showIfBought);
  return true;
}

void BuyEncourage::BuyUseGold() { offer(PDT_GOLD, kEncouragementGold, "buyencourageusegold"); }

void BuyEncourage::BuyUseBaiying() { offer(PDT_MONEY, kEncouragementSilver, "buyencourageusebaiying"); }

void BuyEncourage::offer(int currency, int price, const char* questionKey) {
  My_Buy purchase(BT_BOSS_BUFF, currency, price, bossIndex(), 1, -1);
  // The guard ties the callback to this layer, since the purchase may finish after the layer has
  // been closed.
  purchase.setCallback(guard(this, [this] { showBought(); }));
  create_buy(purchase, localText(questionKey));
}

void BuyEncourage::showBought() {
  // This method can run repeatedly, once per state notice after the purchase, so the tag lookup
  // keeps a second blinking mark from being added.
  if (!panel_->child(kBoughtTag))
    rows_.add(kBoughtMark, panel_, {.tag = kBoughtTag})->run(act::forever(act::blink(1, 2)));
  // Nothing in this class enables the buttons again, so the bought look lasts until the layer
  // closes.
  for (const Ref<Button>& button : {goldButton_, silverButton_}) {
    button->setEnabled(false);
    button->setHighlighted(true);
  }
  title_->setText(localText("buyencouragefinish"));
}

}  // namespace game
