/*
 * Shows the stock of wood or stone against what the warehouse can hold, and compares capacities on
 * the level-up page. Both kinds share this code and differ only in the Look that their init hands
 * over. The information page is built with an empty gauge and label, which refreshFrame then finds
 * by tag and fills.
 */
#include "Classes/Object/Building/WarehouseBuilding.h"

#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Buildings.h"
#include "engine/draw/Gauge.h"

namespace game {
namespace {

using namespace engine;

constexpr WarehouseBuilding::Look kWoodLook{589, 590, 591, 592, 593, 594, 595, 596, 1507, 597};
constexpr WarehouseBuilding::Look kStoneLook{599, 600, 601, 602, 603, 604, 605, 607, 1509, 608};
constexpr int kFiguresTag = 25;
constexpr int kTextOutOf = 1450;

const BuildingClass<WoodsBuilding> woods{BT_WOODS};
const BuildingClass<StonesBuilding> stones{BT_STONES};
// The handlers name the base class's method, but levelupBuildUI is virtual, so the warehouse's own
// page opens.
const Handlers<WoodsBuilding> woodsHandlers{
    {"WoodsBuilding::ControlButtonCallBackWoodWareHouseLvlUp", &BuildingEntity::levelupBuildUI},
    {"WoodsBuilding::ControlButtonCallBackWoodWareHouseLvlUpConfirm", &BuildingEntity::buildLevelUp}};
const Handlers<StonesBuilding> stonesHandlers{
    {"StonesBuilding::ControlButtonCallBackStoneWareHouseLvlUp", &BuildingEntity::levelupBuildUI},
    {"StonesBuilding::ControlButtonCallBackStoneWareHouseLvlUpConfirm", &BuildingEntity::buildLevelUp}};

}  // namespace

bool WoodsBuilding::init(const BuildingEntityData& data) { return WarehouseBuilding::init(data, kWoodLook); }

bool StonesBuilding::init(const BuildingEntityData& data) {
  return WarehouseBuilding::init(data, kStoneLook);
}

bool WarehouseBuilding::init(const BuildingEntityData& data, const Look& look) {
  // Only the address is kept, so a Look must outlive the building, as the two constants above do.
  // It is set before the base init, so overridden methods can already use it there.
  look_ = &look;
  return BuildingEntity::init(data);
}

void WarehouseBuilding::openBuildNodeUI() {
  const BuildingFrame frame = openInfoFrame();
  if (!frame) return;
  frame.addPicture(look_->picture);
  frame.addDescription(look_->description);
  frame.add(look_->caption);
  frame.add(look_->trough);
  // The sprite supplies the picture, position and anchor that the table row gives, and the gauge
  // takes them over.
  const auto fill = Rows().make<Sprite>(look_->fill, frame.content());
  addAt(*frame.content(), Gauge::create(fill->picture()), fill->position(), fill->anchor(), 0, kGaugeTag);
  frame.add(look_->figures, {.tag = kFiguresTag});
  frame.addLevelUpButton(look_->levelUp);
  // Must come last, since it fills the gauge and the label added above.
  refreshFrame(frame.layer());
}

void WarehouseBuilding::levelupBuildUI() {
  const BuildingFrame frame = openLevelUpFrame();
  if (!frame) return;
  frame.addPicture(look_->picture);
  frame.addText(look_->nextCapacity, look_->nextCapacityText, capacityOf(function()),
                capacityOf(frame.function()));
  frame.add(look_->confirm);
}

// A page without the gauge or the label, such as the level-up page, is passed over by the checks
// below.
void WarehouseBuilding::refreshFrame(BuildCommonFrameLayer& frame) {
  BuildingEntity::refreshFrame(frame);
  // A negative stock counts as empty. With 300 stored of 1200 the gauge stands at 25 percent, and
  // a capacity of 0 shows 0 instead of dividing by it.
  const int stored = std::max(GetPlayer()->getBuildExdataByCreateIdAndIndex(createId(), kStockSlot), 0);
  const int capacity = capacityOf(function());
  if (auto* gauge = frame.content().child<Gauge>(kGaugeTag))
    gauge->setPercent(capacity > 0 ? 100.0f * stored / capacity : 0);
  if (auto* figures = frame.content().child<Label>(kFiguresTag))
    figures->setText(localText(kTextOutOf, stored, capacity));
}

}  // namespace game
