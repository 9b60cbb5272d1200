#include "Classes/Object/Building/BaseCommandBuilding.h"

#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/ConfirmDialog.h"
#include "Classes/Layers/Common/Handlers.h"
#include "Classes/Layers/Common/PopUps.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/LeagueTecHelper.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;
using Hall = BaseCommandBuilding;

enum Row {
  kPicture = 900,
  kDescription = 901,
  kLevy = 902,
  kPause = 903,
  kLeviesLeft = 904,
  kForceLevy = 905,
  kGoldSign = 906,
  kPrice = 907,
  kForcedLeviesLeft = 908,
  kLevelUp = 909,
  kYield = 910,
  kNextYield = 914,
  kConfirm = 915,
};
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
enum LevyKind { kNormal = 0, kForced = 1 };
constexpr int kIconLevy = 2475;
constexpr float kPictureScale = 0.5f;
constexpr int kQuestionZ = 1000;
constexpr int kMinute = 60;

const BuildingClass<Hall> kind{BT_BASE};
const Handlers<Hall> handlers{
    {"BaseCommandBuilding::ControlButtonCallBackLevy", &Hall::levy},
    {"BaseCommandBuilding::ControlButtonCallBackForceLevy", &Hall::ControlButtonCallBackForceLevy},
    {"BaseCommandBuilding::ControlButtonCallBackBaseCommandLvlUp", &Hall::levelupBuildUI},
    {"BaseCommandBuilding::ControlButtonCallBackBaseCommandLvlUpConfirm", &Hall::buildLevelUp}};

int leviesLeft(int64_t allowed, ExDataDefine counter) {
  return std::max(saturate(allowed - GetPlayer()->GetExData(counter)), 0);
}

int normalLeviesLeft() { return leviesLeft(MaxNormalImposeCount, DayCityImpose); }

int forcedLeviesLeft() {
  return leviesLeft(int64_t{MaxForceImposeCount} + VIPHelper::GetExDataAddition(DayCityImposeForce),
                    DayCityImposeForce);
}

}  // namespace

bool Hall::init(const BuildingEntityData& data) {
  if (!BuildingEntity::init(data)) return false;
  if (isBuilt()) bubble_ = addBubble({.icon = TableHelper::IconPath(kIconLevy)});
  popoUpdata();
  return true;
}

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
  setFlyingGoods(PDT_MONEY,
                 frame.addText(kYield, kTextYield, function().param2, itemName(function().param1)));
  frame.add(kLevy, {.tag = kLevyTag});
  frame.add(kPause, {.tag = kPauseTag});
  frame.add(kLeviesLeft, {.tag = kLeviesLeftTag});
  frame.add(kForceLevy, {.tag = kForceLevyTag});
  modifyItemIcon(frame.add(kGoldSign), PDT_GOLD);
  frame.add(kPrice, {.tag = kPriceTag});
  frame.add(kForcedLeviesLeft, {.tag = kForcedLeftTag});
  frame.addLevelUpButton(kLevelUp);
  showLeviesLeft();
  showPause();
}

void Hall::levelupBuildUI() {
  const BuildingFrame frame = openLevelUpFrame();
  if (!frame) return;
  frame.addPicture(kPicture)->setScale(kPictureScale);
  frame.addText(kNextYield, kTextNextYield, frame.function().param2, itemName(frame.function().param1));
  frame.add(kConfirm);
}

void Hall::buildLevelpUpFresh() { hook::updateBuildBtnNum(); }

void Hall::showLeviesLeft() const {
  const auto show = [this](Tag buttonTag, Tag labelTag, TextId text, int left) {
    if (auto* button = topFrameChild<Button>(buttonTag)) button->setEnabled(left > 0);
    if (auto* label = topFrameChild<Label>(labelTag))
      label->setText(TableHelper::GetLocalDictUtf8Content(text, left));
  };
  show(kLevyTag, kLeviesLeftTag, kTextLeviesLeft, normalLeviesLeft());
  show(kForceLevyTag, kForcedLeftTag, kTextForcedLeviesLeft, forcedLeviesLeft());
  if (auto* price = topFrameChild<Label>(kPriceTag)) price->setText(std::to_string(getForceLevyNeedMoney()));
}

void Hall::showPause() const {
  auto* label = topFrameChild<Label>(kPauseTag);
  if (!label) return;
  const int64_t pause = VIPHelper::IsCanImposeWithoutCD() ? 0 : ImposeIntervalTime;
  const int left = secondsUntil(GetPlayer()->getBuildLastTimeByCreateId(createId()) + pause);
  label->setText(TableHelper::GetLocalDictUtf8Content(kTextPause, left / kMinute, left % kMinute));
}

void Hall::levy() {
  GamePlayer& player = *GetPlayer();
  if (!player.canLevy(createId(), true)) return;
  const std::optional<int> key = keyOrToast();
  if (!key) return;
  player.CityImpose(*key, kNormal);
  notices().post(notice::kGuideClose);
  player.addExData(DayCityImpose, 1);
  player.setBuildLastTimeByCreateId(createId(), global().now());
  gainLevy();
}

int Hall::getForceLevyNeedMoney() {
  const consumptionRecord& price = GetTable().consumption.row(BuyCityImpose);
  return saturate(price.param1 + int64_t{price.param2} * GetPlayer()->GetExData(DayCityImposeForce));
}

bool Hall::checkForceLevyCondition(bool showReason) const {
  const char* reason = nullptr;
  if (forcedLeviesLeft() < 1)
    reason = "homelayer_force_levy_count_full";
  else if (GetPlayer()->GetAttribute(PDT_GOLD) < getForceLevyNeedMoney())
    reason = "gold_not_enough";
  if (reason && showReason) toastLocal(reason);
  return !reason;
}

void Hall::ControlButtonCallBackForceLevy() {
  if (!checkForceLevyCondition(true)) return;
  const std::string question = TableHelper::GetLocalDictUtf8Content(kTextForceLevy, getForceLevyNeedMoney());
  showOnScene(
      ConfirmDialog::create(question, ConfirmDialog::kLatestPriority, guard(this, [this] { forceLevy(); })),
      kQuestionZ);
}

void Hall::forceLevy() {
  if (!checkForceLevyCondition(true)) return;
  const std::optional<int> key = keyOrToast();
  if (!key) return;
  GamePlayer& player = *GetPlayer();
  player.CityImpose(*key, kForced);
  player.addAttribute(PDT_GOLD, -int64_t{getForceLevyNeedMoney()});
  player.addExData(DayCityImposeForce, 1);
  gainLevy();
}

void Hall::gainLevy() {
  int amount = function().param2;
  LeagueTecHelper::calLevyUp(amount);
  GetPlayer()->addAttribute(function().param1, amount);
  toastGain(function().param1, amount);
  showLeviesLeft();
  flyGoods();
}

}  // namespace game
