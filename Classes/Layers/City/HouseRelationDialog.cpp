/*
 * Asks a question with a gold price on a modal layer and hands the answer to one of two callbacks.
 * init reads the plain and the favoured price once, and after that useFavour_ alone decides which
 * of them is shown. The switch changes that flag and has the price drawn again. OK passes the flag
 * to the callback; nothing here spends gold or a favour itself.
 */
#include "Classes/Layers/City/HouseRelationDialog.h"

#include <algorithm>

#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "Classes/Rules/Builders.h"
#include "engine/ui/Menu.h"

namespace game {
namespace {

using namespace engine;

enum Text { kTextAllBuildersRest = 2049, kTextEndRest = 2110, kTextFavoursLeft = 2111 };
enum SwitchIndex { kFavourOff = 0, kFavourOn = 1 };
constexpr int kPriceTag = 0;
constexpr char kSwitchOff[] = "ui/layers/HomeLayer/HouseFavClose.png";
constexpr char kSwitchOn[] = "ui/layers/HomeLayer/HouseFavOpen.png";

}  // namespace

bool HouseRelationDialog::init(OperatorType type, const DBBuild* house, int priority) {
  Layer::init();
  type_ = type;
  normalPrice_ = GetPlayer()->getResetCDGold(house, false);
  favourPrice_ = GetPlayer()->getResetCDGold(house, true);
  // A lower number gets touches earlier, so the smaller of the two keeps this dialog at least as
  // early as a ConfirmDialog, whatever the caller passes.
  makeModal(*this, std::min(priority, ConfirmDialog::kLatestPriority));
  centerOnScreen(*this);
  addShade(*this);

  const Rows rows(this);
  const auto menu = addMenu(rows.add(kBackground));
  rows.add(kOk, menu, {.onTap = [this] { onOkClick(); }});
  rows.add(kCancel, menu, {.onTap = [this] { onCancelClick(); }});
  // Without a favour left, or with a plain price below kLeastPriceForFavour, there is no switch
  // and init leaves useFavour_ as it was, false by default.
  if (GetPlayer()->getFavoursLeft() >= 1 && normalPrice_ >= kLeastPriceForFavour) addFavourSwitch();
  // Must follow the switch, which turns useFavour_ on; the first price shown is then the favoured
  // one.
  showPrice();
  return true;
}

void HouseRelationDialog::addFavourSwitch() {
  const auto toggle = ToggleItem::create(
      {PictureItem::create(kSwitchOff, kSwitchOn), PictureItem::create(kSwitchOn, kSwitchOff)},
      [this](Node& sender) { onChangeIsUseFavCount(sender); });
  toggle->setIndex(kFavourOn);
  setIsUseFavCount(true);
  addAtRow(kSwitchPlace, addMenu(this), toggle);
  const int perDay = constant(kFavoursPerDay) + VIPHelper::GetExDataAddition(DayClearBuildCDTimes);
  Rows(this).add(kFavours, {.text = localText(kTextFavoursLeft, GetPlayer()->getFavoursLeft(), perDay)});
}

void HouseRelationDialog::showPrice() {
  // The text is replaced, not changed: the old one goes by its tag, or two prices would lie on top
  // of each other.
  removeChild(kPriceTag);
  const std::string text = localText(type_ == kReset ? kTextEndRest : kTextAllBuildersRest,
                                     useFavour_ ? favourPrice_ : normalPrice_);
  Rows(this).add(kPrice, {.text = text, .tag = kPriceTag});
}

void HouseRelationDialog::onChangeIsUseFavCount(Node& toggle) {
  const auto* item = as<ToggleItem>(&toggle);
  setIsUseFavCount(item && item->index() == kFavourOn);
  showPrice();
}

void HouseRelationDialog::onOkClick() {
  // The exchange empties the member before the call, so a second tap finds null and the callback
  // runs once at most.
  if (const auto run = std::exchange(onOk_, nullptr)) run(useFavour_);
  remove();
}

void HouseRelationDialog::onCancelClick() {
  if (const auto run = std::exchange(onCancel_, nullptr)) run();
  remove();
}

}  // namespace game
