/*
 * Runs a tower in the city: its bubbles, the marks on the cells it reaches, and its pages for
 * information, levelling up and choosing a guard. Each update reads the player's record of the
 * tower afresh and picks at most one of three bubbles, low stock coming before the guard. The
 * marks are made when the tower is first selected and afterwards only shown or hidden. The
 * information page is remembered so that choosing a guard can refresh its attack figures.
 */
#include "Classes/Object/Building/TowerBuilding.h"

#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

using namespace engine;

enum Row { kChooseGuard = 752, kLevelUp = 753, kConfirm = 754, kCallBubble = 844, kGuardPlace = 850 };
constexpr int kGuardIcon = 2518, kAreaIcon = 2532, kFillIcon = 2585;
constexpr int kAreaZ = 10;
constexpr int kLowStockPercent = 35;
// An offset holds the rows times this, plus the columns.
constexpr int kOffsetRow = 10000;

const BuildingClass<TowerBuilding> kind{BT_TOWER, BT_STONETOWER};
const Handlers<TowerBuilding> handlers{
    {"TowerBuilding::ControlButtonCallTowerLvlUp", &TowerBuilding::levelupBuildUI},
    {"TowerBuilding::ControlButtonCallBackTowerLvlUpConfirm", &TowerBuilding::buildLevelUp},
    {"TowerBuilding::ControlButtonCallBackTowerHero", &TowerBuilding::ControlButtonCallBackTowerHero}};

}  // namespace

bool TowerBuilding::init(const BuildingEntityData& data) {
  if (!BuildingEntity::init(data) || (record().buildType != BT_TOWER && record().buildType != BT_STONETOWER))
    return false;
  if (isBuilt()) {
    heroBubble_ = addBubble({});
    heroBubble_->setOpacity(0);
    guardBubble_ = addBubble({.row = kCallBubble, .icon = TableHelper::IconPath(kGuardIcon)});
    fillBubble_ = addBubble({.row = kCallBubble, .icon = TableHelper::IconPath(kFillIcon)});
  }
  // Comes after the bubbles are made, since popoUpdata uses all three without checking them.
  update(0);
  return true;
}

void TowerBuilding::update(float) {
  if (isSelected() && !area_) addAreaNode();
  if (area_) area_->setVisible(isSelected());
  if (isBuilt()) popoUpdata();
}

void TowerBuilding::popoUpdata() {
  const DBBuild* tower = GetPlayer()->GetBuildingByCreateId(createId());
  if (!tower) return;
  const int64_t guardId = TowerHelper::getNowHero(*tower);
  // The icon is rebuilt only when the guard changes. If the hero is not in the bag, shownGuardId_
  // stays as it was, so the hero bubble stays hidden and the next update looks again.
  if (guardId > 0 && guardId != shownGuardId_) {
    if (const DBItem* guard = GetPlayer()->GetBagItemInAllHero(guardId)) _addHeroIconToPoPo(*guard);
  }
  // Multiplying in 64 bits avoids both rounding and overflow. With a capacity of 200, a stock of
  // 69 is low (6900 < 7000) and one of 70 is not.
  const bool isLow = int64_t{TowerHelper::getNowResource(*tower)} * 100 <
                     int64_t{function().ammoCapacity} * kLowStockPercent;
  fillBubble_->setVisible(isLow);
  heroBubble_->setVisible(!isLow && guardId > 0 && guardId == shownGuardId_);
  guardBubble_->setVisible(!isLow && guardId < 0);
}

void TowerBuilding::_addHeroIconToPoPo(const DBItem& guard) {
  shownGuardId_ = static_cast<int64_t>(guard.id());
  heroBubble_->removeAll();
  const auto cell = BagItem::create();
  cell->setItemId(static_cast<int>(guard.tableid()));
  cell->setIsShowName(false);
  cell->updateInfo();
  addAtRow(kGuardPlace, heroBubble_, cell);
  startBobbing(*cell);
}

// Each cell of the footprint is shifted by each offset in all four sign combinations, and the set
// drops cells reached twice. From cell (1, 1), the offset 20001 gives (-1, 0), (-1, 2), (3, 0) and
// (3, 2).
std::set<std::pair<int, int>> TowerBuilding::GetValibleArea(int size, std::span<const int> offsets) {
  std::set<std::pair<int, int>> cells;
  for (int own = 0; own < size * size; ++own) {
    for (const int offset : offsets) {
      // Division and remainder both truncate towards zero, so -20001 splits into -2 and -1, the
      // exact mirror of 2 and 1.
      for (const int first : {-offset / kOffsetRow, offset / kOffsetRow}) {
        for (const int second : {-offset % kOffsetRow, offset % kOffsetRow})
          cells.emplace(own / size + first, own % size + second);
      }
    }
  }
  return cells;
}

void TowerBuilding::addAreaNode() {
  area_ = Node::create();
  area_->setSize(size());
  add(area_, kAreaZ, kAreaTag);
  const auto& offsets =
      GetTable().troop.row(GetTable().hero.row(record().fighterHeroId).troopType).attackRange;
  for (const auto& [column, row] : GetValibleArea(footprintCells(tableId()), offsets)) {
    const Ref<Sprite> mark = createIconSprite(kAreaIcon);
    if (!mark) return;
    stretchTo(*mark, {kCityCell, kCityCell});
    // Rows count downwards from the top edge of the footprint, so row 0 hangs from that edge and
    // negative rows lie above it.
    addAt(*area_, mark,
          {static_cast<float>(column) * kCityCell, size().height - static_cast<float>(row) * kCityCell},
          {0, 1});
  }
}

void TowerBuilding::openBuildNodeUI() {
  const BuildingFrame frame = openInfoFrame();
  const DBBuild* tower = GetPlayer()->GetBuildingByCreateId(createId());
  if (!frame || !tower) return;
  const auto page = TowerMainLayer::create(*tower, frame.priority());
  mainPage_ = page;
  frame.addPage(page);
  frame.addLevelUpButton(kLevelUp);
  frame.add(kChooseGuard);
}

void TowerBuilding::levelupBuildUI() {
  const BuildingFrame frame = openLevelUpFrame();
  const DBBuild* tower = GetPlayer()->GetBuildingByCreateId(createId());
  if (!frame || !tower) return;
  frame.addPage(TowerLevelLayer::create(*tower));
  frame.add(kConfirm);
}

void TowerBuilding::ControlButtonCallBackTowerHero() {
  const BuildingFrame frame = openSubFrame();
  const DBBuild* tower = GetPlayer()->GetBuildingByCreateId(createId());
  if (!frame || !tower) return;
  const auto page = TowerHeroLayer::create(*tower, frame.priority());
  // The guard page is closed first. The information page is held weakly, so it is refreshed only
  // if it still exists.
  page->setOkCallBack(guard(this, [this] {
    frameStack().commonFrameBack();
    if (mainPage_) mainPage_->refreshAttack();
  }));
  frame.addPage(page);
}

}  // namespace game
