/*
 * Builds the button panels of the selected building and turns taps on them into calls on that
 * building. A derived init runs the shared one first, which stores the owner and the touch
 * priority that the buttons derive theirs from, and then adds its own buttons. The tree and tent
 * panels also ask for a call every frame, because the player's stock or tent can change while they
 * are up. Taps pass _clickButtonCheck before anything else happens. Opening and felling then hide
 * the panel, while levelling up does not hide it here.
 */
#include "Classes/Object/Building/BuildingPanel.h"

#include "Classes/Core/SceneTags.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Building/HomeBuildingContainer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/Raids.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

using enum BuildingPanel::Row;
// kButtonTag and kPriceTag can share the value 1 because they have different parents: the button
// hangs from the panel, the price from the button.
enum Tag { kButtonTag = 1, kPriceTag = 1, kPriceIconTag = 2 };
enum Icon { kIconPayable = 2579, kIconPayablePressed = 2580, kIconTooDear = 2581 };
enum Text {
  kTextFellingTooDear = 2141,
  kTextFellForReward = 2142,
  kTextFell = 2143,
  kTextFellDespiteFullStores = 2146,
};
constexpr int kSceneZ = 3;
constexpr int kPriceZ = 1000, kQuestionZ = 10000;
constexpr float kButtonGap = 20, kRestingTop = 200;
constexpr double kSlideSeconds = 0.1;

// The tent's panel builds the general panel's open button.
const Handlers<BuildingPanel> handlers{{"GeneralBuildingPanel::ControlButtonCallBackOpenBuilding",
                                        &BuildingPanel::ControlButtonCallBackOpenBuilding},
                                       {"GeneralBuildingPanel::ControlButtonCallBackLevelUpBuilding",
                                        &BuildingPanel::ControlButtonCallBackLevelUpBuilding},
                                       {"InvaderPlungerBuildingPanel::ControlButtonCallBackLevelUpBuilding",
                                        &BuildingPanel::ControlButtonCallBackLevelUpBuilding}};
const Handlers<TreeBuildingPanel> treeHandlers{{"TreeBuildingPanel::ControlButtonCallBackRemoveBuilding",
                                                &TreeBuildingPanel::ControlButtonCallBackRemoveBuilding}};

bool hasLevelUpButton(int buildType) {
  return buildType != BT_PUB && buildType != BT_PAVILION && buildType != BT_FISHPONDS &&
         buildType != BT_BEACON;
}

// An amount or a type below 1 means that felling brings nothing. The sum is made in 64 bits so
// that it cannot overflow. With a limit of 1000 and 950 held, a reward of 50 still fits, while 100
// gives 1050 and leads to the text about full stores.
std::string fellingQuestion(const buildingfuncRecord& tree) {
  const int reward = tree.storeType[kFellingReward], amount = tree.storeAmount[kFellingReward];
  if (amount < 1 || reward < 1) return localText(kTextFell);
  const bool fits = storageLimitOf(reward) >= int64_t{amount} + GetPlayer()->GetAttribute(reward);
  return localText(fits ? kTextFellForReward : kTextFellDespiteFullStores, amount, itemName(reward));
}

}  // namespace

bool BuildingPanel::init(BuildingEntity* owner, int priority) {
  Layer::init();
  owner_ = owner;
  setTouchPriority(priority);
  setCover(Cover::Box);
  return owner != nullptr;
}

// Sets the panel's size anew at each call, so the last call must pass the full number of buttons.
// There is no gap after the last one: two buttons 100 wide give 2 * 120 - 20 = 220.
Ref<Button> BuildingPanel::addButton(int row, int buttonCount, int tag) {
  Ref<Button> button = Rows(this).add<Button>(row, {.tag = tag, .priority = touchPriority() - 1});
  setSize({buttonCount * (button->size().width + kButtonGap) - kButtonGap, button->size().height});
  return button;
}

void BuildingPanel::showPanel() {
  // Comes before the early return, so that the button follows the building's level even when a
  // panel is already up.
  if (levelUp_ && owner_) levelUp_->setEnabled(owner_->nextRecord() != nullptr);
  if (sceneChild(scene_tag::kBuildingPanel)) return;
  showOnScene(this, kSceneZ, scene_tag::kBuildingPanel);
  const float middle = director().visibleSize().width / 2;
  // With the anchor at the middle of the top edge and y at 0, the panel starts just below the
  // screen. The slide then lifts its top edge to kRestingTop.
  setPositionByAnchor(true);
  setAnchor({0.5, 1});
  setPosition({middle, 0});
  stopActions();
  run(act::moveTo(kSlideSeconds, {middle, kRestingTop}));
}

void BuildingPanel::hidePanel() { remove(KeepRunning); }

// The owner is held weakly and can be gone by the time of the tap. It is tested first, since a
// null owner would otherwise equal a container without a selected building.
bool BuildingPanel::_clickButtonCheck() const {
  const HomeBuildingContainer* container = HomeBuildingContainer::running();
  return owner_ && container && owner_ == container->getActivatedNode();
}

void BuildingPanel::ControlButtonCallBackOpenBuilding() {
  if (!_clickButtonCheck()) return;
  hidePanel();
  owner_->showName(false);
  owner_->openBuildNodeUI();
}

void BuildingPanel::ControlButtonCallBackLevelUpBuilding() {
  if (!_clickButtonCheck()) return;
  owner_->levelupBuildUI();
  // The level-up may have opened no frame, and then the name has to show again.
  owner_->showName(!owner_->frameStack().topFrame());
}

bool GeneralBuildingPanel::init(BuildingEntity* owner) {
  if (!BuildingPanel::init(owner, kPriority)) return false;
  addButton(kOpen, 1);
  if (hasLevelUpButton(owner->record().buildType)) levelUp_ = addButton(kLevelUp, 2);
  return true;
}

// Holding exactly the price is enough: 500 against a price of 500 pays, 499 does not.
bool canPayFelling(int tableId, bool notify) {
  const buildingfuncRecord& tree = functionRow(tableId);
  const int attribute = tree.storeType[kFellingCost], price = tree.storeAmount[kFellingCost];
  if (GetPlayer()->GetAttribute(attribute) >= price) return true;
  if (notify) toast(kTextFellingTooDear, itemName(attribute), price, itemName(attribute));
  return false;
}

bool TreeBuildingPanel::init(BuildingEntity* owner) {
  if (!BuildingPanel::init(owner, kPriority)) return false;
  button_ = addButton(kFell, 1, kButtonTag);
  _addDeleteNeedRes();
  // payable_ starts as true, so only the other state needs drawing here. Without this the panel
  // would look payable until its first update.
  if (!_isRemoveNeedResSatisfy(false)) showPayable(false);
  everyFrame();
  return true;
}

void TreeBuildingPanel::_addDeleteNeedRes() {
  const buildingfuncRecord& tree = owner_->function();
  // A tree that costs nothing gets no price label, which is why showPayable looks for the label
  // before colouring it.
  if (tree.storeAmount[kFellingCost] < 1) return;
  const Rows rows(this);
  rows.add(kPrice, button_,
           {.text = std::to_string(tree.storeAmount[kFellingCost]), .z = kPriceZ, .tag = kPriceTag});
  rows.add(kPriceIcon, button_,
           {.picture = itemIconPath(tree.storeType[kFellingCost]), .z = kPriceZ, .tag = kPriceIconTag});
}

void TreeBuildingPanel::update(float) {
  // Redraws only when the answer changes, as this runs every frame.
  if (const bool payable = _isRemoveNeedResSatisfy(false); payable != payable_) showPayable(payable);
}

void TreeBuildingPanel::showPayable(bool payable) {
  payable_ = payable;
  button_->setBackground(TableHelper::IconPath(payable ? kIconPayable : kIconTooDear));
  // While the price is too high both states use the same picture, so pressing the button does not
  // change its look.
  button_->setBackground(TableHelper::IconPath(payable ? kIconPayablePressed : kIconTooDear),
                         Button::Highlighted);
  if (Node* price = button_->child(kPriceTag)) price->setColor(payable ? Color() : kLackingColor);
}

bool TreeBuildingPanel::_isRemoveNeedResSatisfy(bool notify) const {
  return owner_ && canPayFelling(owner_->tableId(), notify);
}

void TreeBuildingPanel::ControlButtonCallBackRemoveBuilding() {
  if (!_clickButtonCheck() || !_isRemoveNeedResSatisfy(true)) return;
  // The callbacks take the tree and not the panel, because the panel is hidden as soon as the
  // question stands.
  BuildingEntity* tree = owner_.get();
  const auto question = ConfirmDialog::create(fellingQuestion(tree->function()));
  question->setOkCallback(guard(tree, [tree] { tree->removeBuild(); }));
  question->setCancelCallback(guard(tree, [tree] { tree->showPanel(); }));
  showOnScene(question, kQuestionZ);
  hidePanel();
}

bool InvaderPlungerBuildingPanel::init(BuildingEntity* owner) {
  if (!BuildingPanel::init(owner, kPriority)) return false;
  addButton(kOpen, 1);
  levelUp_ = addButton(kTentLevelUp, 2, kButtonTag);
  levelUp_->setVisible(_isCanShowLevelUpButton());
  everyFrame();
  return true;
}

void InvaderPlungerBuildingPanel::update(float) {
  // Works one way only: the button appears once the condition holds, and is not hidden again by
  // this panel.
  if (!levelUp_->isVisible() && _isCanShowLevelUpButton()) levelUp_->setVisible(true);
}

bool InvaderPlungerBuildingPanel::_isCanShowLevelUpButton() const {
  const DBBuild* tent = GetPlayer()->getBuildByType(BT_TENT);
  return tent && !awaitsPractice(*tent);
}

}  // namespace game
