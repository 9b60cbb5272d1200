/*
 * Runs the pages of the war tent: raiding, buying raids, ending the cool-down, the shield,
 * research and the level-up. `openBuildNodeUI` lays out the rows that suit the tent's level, and
 * `update` fills them, finding the labels by tag in the top frame and skipping those that are not
 * there. Taps arrive through callbacks given to the rows or through the keys in `handlers`. The
 * raid and purchase actions read the player's state at the tap and then refuse with a toast, ask,
 * or go ahead.
 */
#include "Classes/Object/Building/InvaderPlungerBuilding.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/City/BuyDefenceShiledLayer.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/City/PlungerTecLayer.h"
#include "Classes/Layers/City/ServiceHelpers.h"
#include "Classes/Layers/Common/Dialogs/BuyLayer.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Building/BuildingPanel.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Prices.h"
#include "Classes/Rules/Raids.h"
#include "Classes/Scene/Plunder/PlunderLayer.h"
#include "engine/base/Notices.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

enum Tag { kRaidsLeftTag = 38, kCoolDownTag = 39, kShieldTag = 40, kLevelUpTag = 54 };
enum Text {
  kTextNoRaidForSale = 1410,
  kTextRaidsLeft = 1820,
  kTextCoolDown = 1821,
  kTextNoRaidsLeft = 1822,
  kTextBuyRaid = 1823,
  kTextNoCoolDown = 1824,
  kTextClearCoolDown = 1825,
  kTextStillCooling = 1826,
  kTextNoShield = 1907,
  kTextShieldDays = 1926,
  kTextRaidEndsShield = 1927,
  kTextPractiseFirst = 2148,
  kTextNextLevel = 2151,
};
enum Icon { kShieldIcon = 2538, kBarredButton = 2582, kButton = 2583, kPressedButton = 2584 };
// Both keys are used twice, in `handlers` and as a row's `onTapKey`, and the two places must
// agree. They spell the class name differently from the other keys, so don't build them from it.
constexpr char kLevelUpKey[] = "InvadePlunderBuilding::ControlButtonCallBackInvadeLvlUp";
constexpr char kConfirmKey[] = "InvadePlunderBuilding::ControlButtonCallBackInvadeLvlUpConfirm";

const BuildingClass<InvaderPlungerBuilding> kind{BT_TENT};
// The two purchase methods are static, so lambdas take the building that the table passes and drop
// it.
const Handlers<InvaderPlungerBuilding> handlers{
    {kLevelUpKey, &InvaderPlungerBuilding::levelupBuildUI},
    {kConfirmKey, &InvaderPlungerBuilding::buildLevelUp},
    {"InvaderPlungerBuilding::onBuyInvaderCountClick",
     [](InvaderPlungerBuilding&) { InvaderPlungerBuilding::onBuyInvaderCountClick(); }},
    {"InvaderPlungerBuilding::onClearTimeClick",
     [](InvaderPlungerBuilding&) { InvaderPlungerBuilding::onClearTimeClick(); }},
    {"InvaderPlungerBuilding::ControlButtonCallBuyDefenceShield",
     &InvaderPlungerBuilding::ControlButtonCallBuyDefenceShield}};

void enterPlunderScene() {
  const Ref<Scene> scene = PlunderLayer::scene();
  NextYindao(scene);
  director().push(scene);
}

// The text receives the price twice. If `Catch_Buy` returns false, no purchase window is created
// here.
void offer(BuyTypeDefine type, int price, int textId) {
  const My_Buy purchase(type, PDT_GOLD, price, 0, 1);
  if (purchase.Catch_Buy()) create_buy(purchase, localText(textId, price, price));
}

}  // namespace

bool InvaderPlungerBuilding::init(const BuildingEntityData& data) {
  if (!BuildingEntity::init(data) || record().buildType != BT_TENT) return false;
  if (isBuilt())
    bubble_ = addBubble({.icon = TableHelper::IconPath(kShieldIcon), .iconPlace = kBubbleIconPlace});
  // Settles whether the bubble shows without waiting for the next regular update.
  update(0);
  return true;
}

Ref<BuildingPanel> InvaderPlungerBuilding::initPanel() {
  return InvaderPlungerBuildingPanel::createPanel(this);
}

void InvaderPlungerBuilding::openBuildNodeUI() {
  const BuildingFrame frame = openInfoFrame();
  if (!frame) return;
  frame.addPicture(kPicture);
  frame.addDescription(kDescription);
  frame.add(kPlunder, {.onTap = ControlButtonCallBackInvadePlunder});
  frame.addLevelUpButton(
      kLevelUp, {.tag = kLevelUpTag, .onTap = [this] { levelupBuildUI(); }, .onTapKey = kLevelUpKey});
  // A new button starts with its usual look, so the remembered look must start over too. If the
  // last page ended barred, the flag would still be false; `showLevelUpButton(false)` would then
  // see no change and leave the new button looking allowed.
  levelUpLooksAllowed_ = true;
  if (record().level >= kRaidTentLevel) {
    for (const int row : {kRaidGround, kBuyShield, kBuyRaid, kClearCoolDown}) frame.add(row);
    frame.add(kShield, {.tag = kShieldTag});
    frame.add(kRaidsLeft, {.tag = kRaidsLeftTag});
    frame.add(kCoolDown, {.tag = kCoolDownTag});
    frame.add(kResearch, {.onTap = [this] { ControlButtonCallBackInvadeTec(); }});
  } else {
    frame.add(kPracticeNote);
  }
  update(0);
}

void InvaderPlungerBuilding::update(float) {
  // An unbuilt tent has no bubble, and the code below uses `bubble_` without a test.
  if (!isBuilt()) return;
  const GamePlayer& player = *GetPlayer();
  const int shield = player.getShieldTime();
  bubble_->setVisible(shield > 0);
  if (auto* label = topFrameChild<Label>(kRaidsLeftTag))
    label->setText(localText(kTextRaidsLeft, player.getCanInvaderCount()));
  if (auto* label = topFrameChild<Label>(kCoolDownTag)) {
    label->setText(minutesText(player.getInvaderCDTime(), kTextCoolDown));
  }
  if (auto* label = topFrameChild<Label>(kShieldTag))
    label->setText(shield > 0 ? longClockText(shield, kTextClock, kTextShieldDays)
                              : localText(kTextNoShield));
  // The tag is tested first so that the tent is looked up only while a page with the button is on
  // top.
  if (topFrameChild(kLevelUpTag)) showLevelUpButton(_isLevelupButtonUse());
}

void InvaderPlungerBuilding::showLevelUpButton(bool allowed) {
  auto* button = topFrameChild<Button>(kLevelUpTag);
  // The exchange stores the new look and yields the old one, so the pictures are replaced only on
  // a change. Without a button the test stops before the exchange, and the flag keeps its value.
  if (!button || allowed == std::exchange(levelUpLooksAllowed_, allowed)) return;
  button->setBackground(TableHelper::IconPath(allowed ? kButton : kBarredButton), Button::Normal);
  // A barred button has the same picture pressed or not, so it does not seem to react.
  button->setBackground(TableHelper::IconPath(allowed ? kPressedButton : kBarredButton), Button::Highlighted);
}

bool InvaderPlungerBuilding::_isLevelupButtonUse() const {
  const DBBuild* tent = GetPlayer()->getBuildByType(BT_TENT);
  // A player without a tent counts as allowed; otherwise `awaitsPractice` alone decides.
  return !tent || !awaitsPractice(*tent);
}

void InvaderPlungerBuilding::levelupBuildUI() {
  // Barring changes only the pictures, so a tap on the barred button still arrives here and must
  // be turned away with the reason.
  if (!_isLevelupButtonUse()) return toast(kTextPractiseFirst);
  const BuildingFrame frame = openLevelUpFrame();
  if (!frame) return;
  frame.addPicture(kPicture);
  frame.addText(kNextLevelText, kTextNextLevel);
  frame.add(kConfirm, {.onTap = [this] { buildLevelUp(); }, .onTapKey = kConfirmKey});
}

void InvaderPlungerBuilding::ControlButtonCallBackInvadePlunder() {
  const GamePlayer& player = *GetPlayer();
  // The practice level comes first because it skips the raid count, the cool-down and the shield.
  // At other levels the first two refuse, and a running shield only asks, as the raid would end
  // it.
  if (player.getTentLevel() == kPracticeTentLevel) return enterPlunderScene();
  if (player.getCanInvaderCount() < 1) return toast(kTextNoRaidsLeft);
  if (player.getInvaderCDTime() > 0) return toast(kTextStillCooling);
  if (player.getShieldTime() < 1) return enterPlunderScene();
  SetYindaoVisible(false);
  askOnScene(localText(kTextRaidEndsShield), enterPlunderScene);
}

// `BuyHomeFightTimes` sets the price here, and `onBuyInvaderCountClick` refuses the sale when the
// same counter is below 1.
int InvaderPlungerBuilding::_getBuyCountGold() {
  return raidPrice(GetPlayer()->GetExData(BuyHomeFightTimes));
}

int InvaderPlungerBuilding::_getBuyCDTimeGold(int seconds) { return restPrice(seconds); }

void InvaderPlungerBuilding::onBuyInvaderCountClick() {
  if (GetPlayer()->GetExData(BuyHomeFightTimes) < 1) return toast(kTextNoRaidForSale);
  offer(BT_HOME_FIGHT_COUNT, _getBuyCountGold(), kTextBuyRaid);
}

void InvaderPlungerBuilding::onClearTimeClick() {
  // One reading serves both the refusal and the price, so the price is never asked for less than
  // one second.
  const int seconds = GetPlayer()->getInvaderCDTime();
  if (seconds < 1) return toast(kTextNoCoolDown);
  offer(BT_HOMT_FIGHT_CD, _getBuyCDTimeGold(seconds), kTextClearCoolDown);
}

void InvaderPlungerBuilding::ControlButtonCallBackInvadeTec() {
  const BuildingFrame frame = openSubFrame();
  const DBBuild* tent = GetPlayer()->GetBuildingByCreateId(createId());
  // Both are needed before the guide is told to close: the frame to hold the page, the tent's
  // record to load it.
  if (!frame || !tent) return;
  notices().post(notice::kGuideClose);
  const auto page = PlungerTecLayer::create();
  page->setTouchPriority(frame.priority());
  page->loadData(*tent);
  frame.addPage(page);
}

void InvaderPlungerBuilding::ControlButtonCallBuyDefenceShield() {
  if (const BuildingFrame frame = openSubFrame())
    frame.addPage(BuyDefenceShiledLayer::createWithPriority(frame.content()->size(), frame.priority()));
}

}  // namespace game
