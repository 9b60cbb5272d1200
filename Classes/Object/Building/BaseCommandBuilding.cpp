/*
 * Runs the hall's levy of silver, its info frame and its level-up frame. The free levy and the
 * forced one both end in impose, which asks the player model for the silver and shows the gain.
 * The frame's changing parts are found by tag in whatever frame is on top, so they can be
 * refreshed without keeping pointers to them. The update call keeps the bubble and the pause label
 * in step with time, while the counts and the price are redone when the frame is refreshed.
 */
#include "Classes/Object/Building/BaseCommandBuilding.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Building/Gains.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Rules/Services.h"
#include "Classes/Rules/Yields.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;
using Hall = BaseCommandBuilding;

using enum BaseCommandBuilding::Row;
// showLeviesLeft and showPause find their buttons and labels by these tags, so a part added
// without its tag would never be filled in.
enum Tag {
  kLevyTag = 2,
  kForceLevyTag = 3,
  kLeviesLeftTag = 4,
  kPauseTag = 5,
  kPriceTag = 6,
  kForcedLeftTag = 7
};
enum TextId {
  kTextForceLevy = 1472,
  kTextPause = 1479,
  kTextLeviesLeft = 1480,
  kTextForcedLeviesLeft = 1481,
  kTextYield = 1683,
  kTextNextYield = 1684,
};
constexpr int kIconLevy = 2475;
constexpr float kPictureScale = 0.5f;
constexpr int kQuestionZ = 1000;

const BuildingClass<Hall> kind{BT_BASE};
// The names are plain strings: renaming a method does not change them.
const Handlers<Hall> handlers{
    {"BaseCommandBuilding::ControlButtonCallBackLevy", &Hall::levy},
    {"BaseCommandBuilding::ControlButtonCallBackForceLevy", &Hall::ControlButtonCallBackForceLevy},
    {"BaseCommandBuilding::ControlButtonCallBackBaseCommandLvlUp", &Hall::levelupBuildUI},
    {"BaseCommandBuilding::ControlButtonCallBackBaseCommandLvlUpConfirm", &Hall::buildLevelUp}};

}  // namespace

bool Hall::init(const BuildingEntityData& data) {
  if (!BuildingEntity::init(data)) return false;
  // A hall that is not built yet gets no bubble, which is why popoUpdata tests for one.
  if (isBuilt()) bubble_ = addBubble({.icon = TableHelper::IconPath(kIconLevy)});
  popoUpdata();
  return true;
}

// Time alone can make a levy possible and shortens the pause, so both are looked at again on each
// update.
void Hall::update(float) {
  popoUpdata();
  showPause();
}

void Hall::popoUpdata() {
  if (bubble_) bubble_->setVisible(GetPlayer()->canLevy(createId(), false));
}

void Hall::openBuildNodeUI() {
  const BuildingFrame frame = openInfoFrame();
  if (!frame) return;
  frame.addPicture(kPicture)->setScale(kPictureScale);
  frame.addDescription(kDescription);
  // The yield line is also registered as the place of the silver, for flyGoods to use after a
  // levy.
  setFlyingGoods(PDT_MONEY, frame.addText(kYield, kTextYield, levyYield(function()),
                                          itemName(producedItem(function()))));
  frame.add(kLevy, {.tag = kLevyTag});
  frame.add(kPause, {.tag = kPauseTag});
  frame.add(kLeviesLeft, {.tag = kLeviesLeftTag});
  frame.add(kForceLevy, {.tag = kForceLevyTag});
  modifyItemIcon(frame.add(kGoldSign), PDT_GOLD);
  frame.add(kPrice, {.tag = kPriceTag});
  frame.add(kForcedLeviesLeft, {.tag = kForcedLeftTag});
  frame.addLevelUpButton(kLevelUp);
  // These two come last because they look the parts up by tag; called earlier they would find
  // nothing and leave them blank.
  showLeviesLeft();
  showPause();
}

void Hall::levelupBuildUI() {
  const BuildingFrame frame = openLevelUpFrame();
  if (!frame) return;
  frame.addPicture(kPicture)->setScale(kPictureScale);
  // Uses the function of the level-up frame, not the hall's own as in openBuildNodeUI, so that the
  // line shows the yield after the upgrade.
  frame.addText(kNextYield, kTextNextYield, levyYield(frame.function()),
                itemName(producedItem(frame.function())));
  frame.add(kConfirm);
}

void Hall::buildLevelpUpFresh() { hook::updateBuildBtnNum(); }

// The pause label is left out here, as update redoes it anyway.
void Hall::refreshFrame(BuildCommonFrameLayer& frame) {
  BuildingEntity::refreshFrame(frame);
  showLeviesLeft();
}

// Each part is tested before use, because the hall's frame may be closed or another may be on top.
// With 0 levies left the button is disabled and the label still shows the 0.
void Hall::showLeviesLeft() const {
  const auto show = [this](Tag buttonTag, Tag labelTag, TextId text, int left) {
    if (auto* button = topFrameChild<Button>(buttonTag)) button->setEnabled(left > 0);
    if (auto* label = topFrameChild<Label>(labelTag)) label->setText(localText(text, left));
  };
  const GamePlayer& player = *GetPlayer();
  show(kLevyTag, kLeviesLeftTag, kTextLeviesLeft, player.getLeviesLeft(false));
  show(kForceLevyTag, kForcedLeftTag, kTextForcedLeviesLeft, player.getLeviesLeft(true));
  if (auto* price = topFrameChild<Label>(kPriceTag))
    price->setText(std::to_string(player.getForceLevyNeedMoney()));
}

void Hall::showPause() const {
  auto* label = topFrameChild<Label>(kPauseTag);
  if (!label) return;
  const int64_t pause = levyPause(GetPlayer()->GetAttribute(PDT_VIPLEVEL));
  // The pause depends on the VIP level and runs from the building's last time. A last time of 1000
  // and a pause of 600 end at 1600, so at 1300 there are 300 seconds to show.
  const int64_t end = GetPlayer()->getBuildLastTimeByCreateId(createId()) + pause;
  label->setText(minutesText(secondsUntil(end), kTextPause));
}

void Hall::levy() {
  // The guide notice is posted after a free levy that brought silver; a refused or a forced one
  // does not post it.
  if (impose(false)) notices().post(notice::kGuideClose);
}

void Hall::ControlButtonCallBackForceLevy() {
  // The conditions are checked before the question, so the player is not asked about a levy he
  // cannot make.
  if (!GetPlayer()->checkForceLevyCondition(true)) return;
  const std::string question = localText(kTextForceLevy, GetPlayer()->getForceLevyNeedMoney());
  // The guard ties the answer to this hall, which may be gone by the time the dialog is answered.
  showOnScene(
      ConfirmDialog::create(question, ConfirmDialog::kLatestPriority, guard(this, [this] { forceLevy(); })),
      kQuestionZ);
}

bool Hall::impose(bool force) {
  const int silver = GetPlayer()->CityImpose(key(), force);
  // Less than 1 silver means that nothing was levied: no gain is shown, the frame stays as it is,
  // and the caller learns of it by the false.
  if (silver < 1) return false;
  toastGain(producedItem(function()), silver);
  refreshTopFrame();
  flyGoods();
  return true;
}

}  // namespace game
