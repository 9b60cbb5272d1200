/*
 * Lets the player collect wood or stone from the buildings that produce it. Both kinds share one
 * class and differ in the `Trade` that their `init` passes, which names the resource and the rows
 * of their pages. `popoUpdata` decides which bubble shows, and the visible collect bubble in turn
 * decides whether a tap on the building collects or opens its page. Bubble, building and page
 * button all end in `_collect`, which shows the gain only if something was taken.
 */
#include "Classes/Object/Building/ProductionBuilding.h"

#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Building/Gains.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/Yields.h"

namespace game {
namespace {

using namespace engine;

// The numbers fill `Trade` by position, so a new field there shifts all that follow. The fourth
// number is the row of the stock text: 574 for wood, 564 for stone.
constexpr ProductionBuilding::Trade kLumber{PDT_WOOD, 570, 571, 572, 574, 576, 577, 578, 580, 582};
constexpr ProductionBuilding::Trade kMining{PDT_STONE, 561, 562, 563, 564, 565, 566, 567, 568, 569};
enum Tag { kStockTag = 18, kCollectTag = 20 };
enum Text {
  kTextOutput = 1520,
  kTextStock = 1523,
  kTextNextOutput = 1524,
  kTextNextCapacity = 1525,
  kTextStorageFull = 2160,
};
constexpr float kShareWorthABubble = 0.01f;

// Widening before the multiplication keeps large outputs exact: 40,000,000 a minute gives
// 2,400,000,000 an hour, which a 32-bit int cannot hold.
int64_t outputPerHour(const buildingfuncRecord& function) { return int64_t{60} * outputPerMinute(function); }

const BuildingClass<LumberYardBuilding> lumberYard{BT_LUMBERYARD};
const BuildingClass<MinesBuilding> mine{BT_MINES};
// Each kind has its own keys, but they lead to the same inherited methods.
const Handlers<LumberYardBuilding> lumberYardHandlers{
    {"LumberYardBuilding::ControlButtonCallBackLumberYardCollect", &ProductionBuilding::_collect},
    {"LumberYardBuilding::ControlButtonCallBackLumberYardLvlUp", &BuildingEntity::levelupBuildUI},
    {"LumberYardBuilding::ControlButtonCallBackLumberYardLvlUpConfirm", &BuildingEntity::buildLevelUp}};
const Handlers<MinesBuilding> mineHandlers{
    {"MinesBuilding::ControlButtonCallBackMinesCollect", &ProductionBuilding::_collect},
    {"MinesBuilding::ControlButtonCallBackMinesLvlUp", &BuildingEntity::levelupBuildUI},
    {"MinesBuilding::ControlButtonCallBackMinesLvlUpConfirm", &BuildingEntity::buildLevelUp}};

}  // namespace

bool LumberYardBuilding::init(const BuildingEntityData& data) {
  return ProductionBuilding::init(data, kLumber);
}

bool MinesBuilding::init(const BuildingEntityData& data) { return ProductionBuilding::init(data, kMining); }

bool ProductionBuilding::init(const BuildingEntityData& data, const Trade& trade) {
  // Only the address is kept, so the trade must outlive the building. Both callers pass constants
  // that last as long as the program.
  trade_ = &trade;
  if (!BuildingEntity::init(data)) return false;
  if (!isBuilt()) return true;
  const auto add = [this](int row, std::function<void()> onTap) {
    return addBubble({.row = row,
                      .icon = itemIconPath(producedItem(function())),
                      .iconPlace = kBubbleIconPlace,
                      .onTap = std::move(onTap)});
  };
  canCollect_ = add(kCanCollectBubble, [this] { clickCanCollectPoPo(); });
  storageFull_ = add(kStorageFullBubble, [this] { clickResFullPoPo(); });
  popoUpdata();
  return true;
}

void ProductionBuilding::update(float) {
  popoUpdata();
  showStock();
}

bool ProductionBuilding::isStorageFull() const {
  return GetPlayer()->GetAttribute(trade_->resource) >= storageLimitOf(trade_->resource);
}

void ProductionBuilding::popoUpdata() {
  // Null until the building is built; `offersCollection` makes the same test.
  if (!canCollect_) return;
  const auto ready = static_cast<float>(GetPlayer()->getCurrentCanCollectCount(createId()));
  // Less than one percent of the capacity is not worth a bubble: with a capacity of 5000, 49 units
  // show nothing and 50 do. At most one bubble is visible, since a full store replaces the offer
  // to collect.
  const bool enough = ready >= kShareWorthABubble * static_cast<float>(capacityOf(function()));
  const bool full = enough && isStorageFull();
  canCollect_->setVisible(enough && !full);
  storageFull_->setVisible(full);
}

void ProductionBuilding::clickNode() {
  if (!offersCollection()) return BuildingEntity::clickNode();
  hook::closeMainLayerFrame();
  clickCanCollectPoPo();
}

void ProductionBuilding::clickCanCollectPoPo() {
  // The offer is tested again because the bubble's own tap comes straight here, without passing
  // `clickNode` or `openBuildNodeUI`.
  if (!offersCollection()) return;
  // The starting place must be set before `_collect`, which sends the goods flying.
  setFlyingGoods(trade_->resource, canCollect_);
  _collect();
}

void ProductionBuilding::clickResFullPoPo() const {
  toast(kTextStorageFull, itemName(trade_->resource), itemName(trade_->resource));
}

void ProductionBuilding::_collect() {
  const int taken = GetPlayer()->CityCollect(key());
  // Nothing taken means no sound, toast or flying goods.
  if (taken < 1) return;
  addBuildingSound(kSoundCollect);
  toastGain(producedItem(function()), taken);
  flyGoods();
}

void ProductionBuilding::openBuildNodeUI() {
  if (offersCollection()) {
    clickCanCollectPoPo();
    // No frame opens, whose closing would bring the buttons back.
    if (isSelected()) showPanel();
    return;
  }
  const BuildingFrame frame = openInfoFrame();
  if (!frame) return;
  frame.addPicture(trade_->picture);
  frame.addDescription(trade_->description);
  // The output text becomes the starting place for goods collected with the page's button, as the
  // bubble is for those collected outside it.
  setFlyingGoods(trade_->resource, frame.addText(trade_->output, kTextOutput, outputPerHour(function())));
  frame.add(trade_->stock, {.tag = kStockTag});
  frame.add(trade_->collect, {.tag = kCollectTag});
  frame.addLevelUpButton(trade_->levelUp);
  showStock();
}

void ProductionBuilding::levelupBuildUI() {
  const BuildingFrame frame = openLevelUpFrame();
  if (!frame) return;
  frame.addPicture(trade_->picture);
  // `function()` holds the values of the present level, `frame.function()` those that the level-up
  // page is about.
  frame.addText(trade_->nextOutput, kTextNextOutput, outputPerHour(function()),
                outputPerHour(frame.function()));
  frame.addText(trade_->nextCapacity, kTextNextCapacity, capacityOf(function()),
                capacityOf(frame.function()));
  frame.add(trade_->confirm);
}

void ProductionBuilding::showStock() const {
  auto* stock = topFrameChild<Label>(kStockTag);
  if (!stock) return;
  const int ready = GetPlayer()->getCurrentCanCollectCount(createId());
  stock->setText(localText(kTextStock, ready, capacityOf(function())));
  if (isStorageFull()) stock->setColor(kLackingColor);
  // The button works from a single unit on, while the bubble waits for one percent of the
  // capacity. It is set only on a change, as this runs on every update.
  if (auto* button = topFrameChild<Button>(kCollectTag); button && button->isEnabled() != (ready >= 1))
    button->setEnabled(ready >= 1);
}

}  // namespace game
