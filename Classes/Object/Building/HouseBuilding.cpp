/*
 * Shows whether the builder of a house is resting and lets the player end the rest for gold.
 * `init` gives a built house an idle and a busy bubble; each `update` switches between them and
 * refreshes the open info page. That page is laid out once with the texts for both states, and
 * `showRestInFrame` then shows those that apply. The level-up page previews the shorter rest and
 * the new percentage. Rest, favours and rates are read from the player each time; only the seconds
 * last drawn in the bubble are kept.
 */
#include "Classes/Object/Building/HouseBuilding.h"

#include <algorithm>

#include "Classes/Core/Durations.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/City/HouseRelationDialog.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Yields.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kPicture = 543,
  kDescription = 544,
  kSpeed = 545,
  kDecoration = 547,
  kState = 552,
  kRestLeft = 553,
  kEndRest = 554,
  kFavours = 555,
  kNextRest = 556,
  kNextSpeed = 558,
  kConfirm = 560,
  kBusyBubble = 854,
};
enum Tag {
  kBusyTimeTag = 1,
  kIdleTag = 41,
  kBusyTag = 42,
  kRestLeftTag = 45,
  kFavoursTag = 47,
  kEndRestTag = 48
};
enum Text {
  kTextSpeed = 1504,
  kTextNextSpeed = 1505,
  kTextBubble = 1663,
  kTextIdle = 2050,
  kTextBusy = 2051,
  kTextRestLeft = 2054,
  kTextNextRest = 2076,
  kTextFavours = 2107,
  kTextRestEnded = 2116,
  kTextFirstSpeed = 2147,
};
enum Z { kBusyTimeZ = 1000, kIdleBubbleZ = 10000, kBusyBubbleZ = 100000, kDialogZ = 10000 };
constexpr int kIconIdle = 2562;
constexpr float kBusyFontSize = 20;

const BuildingClass<HouseBuilding> kind{BT_HOMES};
const Handlers<HouseBuilding> handlers{
    {"HouseBuilding::ControlButtonCallBackResetRetTime", &HouseBuilding::ControlButtonCallBackResetRetTime},
    {"HouseBuilding::ControlButtonCallBackHouseLvlUp", &HouseBuilding::levelupBuildUI},
    {"HouseBuilding::ControlButtonCallBackHouseLvlUpConfirm", &HouseBuilding::buildLevelUp}};

// The division drops the fraction: a cut of 1250 gives 12, and one from 0 to 99 gives 0, for which
// the info page leaves the speed text out.
int speedPercent(const buildingfuncRecord& house) { return builderRestCut(house) / 100; }

}  // namespace

// An unbuilt house succeeds without bubbles. All three node fields then stay null, and
// `popoUpdata` tests one of them for all.
bool HouseBuilding::init(const BuildingEntityData& data) {
  if (!BuildingEntity::init(data)) return false;
  if (!isBuilt()) return true;
  idleBubble_ = addBubble({.icon = TableHelper::IconPath(kIconIdle), .z = kIdleBubbleZ});
  busyBubble_ = addBubble({.row = kBusyBubble, .z = kBusyBubbleZ});
  busyTime_ = Label::create({}, {.font = getDefaultFont(), .size = kBusyFontSize, .outline = kInkOutline});
  addAt(*busyBubble_, busyTime_, {busyBubble_->size().width / 2, 0}, {0.5, 0}, kBusyTimeZ, kBusyTimeTag);
  popoUpdata();
  return true;
}

bool HouseBuilding::isIdle() const { return GetPlayer()->isHouseIdle(createId()); }

int HouseBuilding::restLeft() const { return GetPlayer()->getHouseRetRecTime(createId()); }

void HouseBuilding::update(float) {
  showRestInFrame();
  popoUpdata();
}

void HouseBuilding::popoUpdata() {
  if (!idleBubble_) return;
  const bool idle = isIdle();
  idleBubble_->setVisible(idle);
  busyBubble_->setVisible(!idle);
  if (idle) return;
  // Storing and comparing in one step sets the text only when the second changes: 90 after 91
  // redraws, a second 90 does not. The initial -1 lets the first rest through.
  if (const int left = restLeft(); left != std::exchange(shownRest_, left))
    busyTime_->setText(localText(kTextBubble, durationText(left)));
}

void HouseBuilding::openBuildNodeUI() {
  const BuildingFrame frame = openInfoFrame();
  if (!frame) return;
  const int speed = speedPercent(function());
  frame.addPicture(kPicture);
  frame.addDescription(kDescription);
  if (speed >= 1) frame.addText(kSpeed, kTextSpeed, speed);
  // Both state texts lie on the same row, so the call to `showRestInFrame` at the end is needed to
  // hide one of them.
  frame.addText(kState, kTextIdle, speed)->setTag(kIdleTag);
  frame.addText(kState, kTextBusy, speed)->setTag(kBusyTag);
  frame.add(kRestLeft, {.tag = kRestLeftTag});
  frame.add(kEndRest, {.tag = kEndRestTag});
  frame.add(kFavours, {.tag = kFavoursTag});
  frame.add(kDecoration);
  showRestInFrame();
}

// The idle text stands for the whole info page: `openBuildNodeUI` adds it together with the other
// tagged rows, so without it there is nothing to refresh.
void HouseBuilding::showRestInFrame() const {
  if (!topFrameChild(kIdleTag)) return;
  const bool busy = !isIdle();
  const int favours = GetPlayer()->getFavoursLeft();
  topFrameChild(kIdleTag)->setVisible(!busy);
  for (const Tag tag : {kBusyTag, kRestLeftTag, kEndRestTag}) topFrameChild(tag)->setVisible(busy);
  topFrameChild(kFavoursTag)->setVisible(busy && favours >= 1);
  if (!busy) return;
  if (auto* label = topFrameChild<Label>(kRestLeftTag))
    label->setText(localText(kTextRestLeft, durationText(restLeft())));
  if (auto* label = topFrameChild<Label>(kFavoursTag)) label->setText(localText(kTextFavours, favours));
}

void HouseBuilding::levelupBuildUI() {
  const BuildingFrame frame = openLevelUpFrame();
  if (!frame) return;
  frame.addPicture(kPicture);
  // The rate must be above 0 because the next line divides by it. With 600 seconds left, a rate of
  // 0.75 now and 0.5 after the level-up, the page shows 600 * 0.5 / 0.75 = 400 seconds.
  if (const float rate = GetPlayer()->getHouseAccRate(); !isIdle() && rate > 0) {
    const int shorter = truncated(restLeft() * GetPlayer()->getAfterHouseLevelUpAccRate(createId()) / rate);
    frame.addText(kNextRest, kTextNextRest, durationText(restLeft()), durationText(shorter));
  }
  // With 5 percent now and 8 next, the first text gets 5 and 8; with 0 now and 5 next, the second
  // gets 5 twice. If the next level gives less than 1 percent, neither is added.
  const int speed = std::max(speedPercent(function()), 0), nextSpeed = speedPercent(frame.function());
  if (nextSpeed >= 1 && speed != 0) frame.addText(kNextSpeed, kTextNextSpeed, speed, nextSpeed);
  if (nextSpeed >= 1 && speed == 0) frame.addText(kNextSpeed, kTextFirstSpeed, nextSpeed, nextSpeed);
  frame.add(kConfirm);
}

void HouseBuilding::ControlButtonCallBackResetRetTime() {
  const DBBuild* house = GetPlayer()->GetBuildingByCreateId(createId());
  const auto dialog =
      HouseRelationDialog::create(HouseRelationDialog::kReset, house, ConfirmDialog::kLatestPriority);
  dialog->setOkCallback(guard(this, [this, price = GetPlayer()->getResetCDGold(house, false)](bool favour) {
    GamePlayer& player = *GetPlayer();
    // The record is looked up again by id, since the one found earlier may have been replaced
    // while the dialog was open. The full price stays as it was at opening; the favour price is
    // worked out on confirming.
    const DBBuild* present = player.GetBuildingByCreateId(createId());
    const int gold = favour ? player.getResetCDGold(present, true) : price;
    if (player.BuyBuilderRecoverTime(key(), {.payGold = true, .useDiscount = favour, .gold = gold}))
      toastOnceDone(kTextRestEnded);
  }));
  showOnScene(dialog, kDialogZ);
}

}  // namespace game
