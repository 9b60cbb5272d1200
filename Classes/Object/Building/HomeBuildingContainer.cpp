/*
 * Keeps the buildings on the city map in step with the player's model, and handles touching,
 * moving and placing them. Built ones are listed in buildings_, while a new one that still seeks
 * its place is the ghost, kept apart in ghost_. Confirming the ghost checks the place, limits and
 * costs, finds a builder, and checks again before the model creates the building; only then is it
 * put on the map behind scaffolding. followModel() can be called whenever the model has changed:
 * it updates, removes and adds as needed.
 */
#include "Classes/Object/Building/HomeBuildingContainer.h"

#include <algorithm>
#include <limits>
#include <ranges>

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Building/BuildingWorker.h"
#include "Classes/Object/Building/Construction.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/GuideSteps.h"
#include "engine/base/Notices.h"
#include "engine/draw/DrawActions.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

// A ghost starts here whether or not the cell is free; the player drags it on.
constexpr GridCell kGhostCell{10, 10};
// No building gets so far.
constexpr int kGhostCreateId = std::numeric_limits<int>::max();

// A building rises behind three stages of scaffolding, with a cloud of dust over them.
constexpr double kConstructionSeconds = 4.5;
constexpr char kScaffolding[] = "building/buildProcess";
constexpr int kScaffoldingStages = 3;
constexpr Rect kScaffoldingRect{0, 0, 300, 300};
constexpr char kDust[] = "building/JianZao.png";
// The 18 frames at 0.25 seconds come to 4.5, the same time that the three stages of scaffolding
// share at 1.5 each. Change one of these numbers and the others must follow.
constexpr int kDustFrames = 18, kDustColumns = 6;
constexpr float kDustDelay = 0.25f;

// The guide explains these buildings when they are built.
struct Lesson {
  int tableId, guideStep;
};
constexpr Lesson kLessons[] = {
    {kSmithyWithTip, kSmithyTip}, {kStoneStoreWithTip, kStoneStoreTip}, {kArrowTowerWithTip, kArrowTowerTip},
    {kHouseWithTip, kHouseTip},   {kPavilionWithTip, kPavilionTip},     {kPondWithTip, kPondTip},
    {kTentWithTip, kTentTip}};

const FillHooks fill([] {
  hook::showBuildingPanel = &HomeBuildingContainer::showOpenBuildingButton;
  hook::isPlacingBuilding = [] {
    const HomeBuildingContainer* city = HomeBuildingContainer::running();
    const BuildingEntity* selected = city ? city->getActivatedNode() : nullptr;
    // Only the ghost is selected without being built, so this tells placing from moving.
    return selected && !selected->isBuilt();
  };
});

// A building jumps a cell as soon as the finger has gone half of it.
int cellsDragged(float distance) {
  // Counts half cells and rounds up the odd one. A drag of 1.6 cells holds 3 halves and gives 1 +
  // 1 = 2 cells; one of 0.4 gives 0. Division and remainder keep the sign, so -3 halves give -2.
  const int halves = truncated(distance / (kCityCell / 2));
  return halves / 2 + halves % 2;
}

// Of the scaffolding behind which that building rises. Create ids are not negative.
int siteTagOf(int createId) { return saturate(int64_t{-2} - createId); }

// Another may have got the create id of one that the server refused.
bool isSameBuilding(const BuildingEntity& shown, const DBBuild& built) {
  // An idle building may have been moved in the model, so its cell is not compared. One that is
  // still rising stands where it was ordered, and another cell means another building.
  const bool isRising = shown.data().state == BuildingEntityData::kRising;
  return buildTypeOf(built) == shown.record().buildType &&
         (!isRising || shown.data().cell == GridCell{built.row(), built.col()});
}

void explainIfNew(BuildingEntity& building) {
  const Lesson* lesson = std::ranges::find(kLessons, building.tableId(), &Lesson::tableId);
  if (lesson == std::end(kLessons)) return;
  // Only the first smithy is explained. The new one is already in the model here and counts, hence
  // 1 and not 0.
  if (lesson->tableId == kSmithyWithTip && GetPlayer()->getBuildCountByType(BT_SMITHY) != 1) return;
  if (lesson->tableId == kTentWithTip) GetPlayer()->updateActivity(kActivityRanking);
  building.clickBuildNode();
  // Building it may also have ended a mission, which is told first.
  global().queuePopUp(PopUpKind::Guide, lesson->guideStep);
}

}  // namespace

bool HomeBuildingContainer::init(Size size) {
  setSize(size);
  return true;
}

HomeBuildingContainer* HomeBuildingContainer::running() {
  // Outside the city the scene has no such map, and callers get null.
  const Node* map = sceneChild(scene_tag::kCityMap);
  return map ? map->child<HomeBuildingContainer>(kTag) : nullptr;
}

// Buildings further down or to the right are drawn over the others: cell (3, 4) gives 12. The
// product is taken in 64 bits and then limited, so a large cell cannot overflow.
int HomeBuildingContainer::zOf(GridCell cell) { return saturate(int64_t{cell.row} * cell.col); }

void HomeBuildingContainer::resetContainer() {
  while (!buildings_.empty()) takeAway(*buildings_.back());
  // The ghost is not in buildings_ and has to go separately, before removeAll(), or ghost_ would
  // still name a node that has left the map. This way also brings the buttons back.
  if (ghost_) menuCallBackDeleteNewWaitForBuild();
  removeAll();
  followModel();
}

void HomeBuildingContainer::followModel() {
  GamePlayer& player = *GetPlayer();
  // Goes through a copy, because takeAway() erases from buildings_. Outdated buildings must go
  // before the loop below, which would otherwise find their create ids in use and not place the
  // right ones.
  for (const Ref<BuildingEntity>& shown : std::vector(buildings_)) {
    const DBBuild* built = player.GetBuildingByCreateId(shown->createId());
    if (built && isSameBuilding(*shown, *built))
      shown->followModel(*built);
    else
      takeAway(*shown);
  }
  for (const DBBuild& built : player.getCityInfo().citydata().buildings()) {
    // The model knows only the first of two buildings with one create id.
    if (player.GetBuildingByCreateId(built.createid()) == &built && !building(built.createid()))
      place(built.id(), built.createid(), {built.row(), built.col()}, BuildingEntityData::kIdle);
  }
  // Its place may be taken now, or free.
  if (ghost_) ghost_->dragTo(ghost_->data().last);
}

// Frames and panels stand on the scene, where they would outlive the building.
void HomeBuildingContainer::takeAway(BuildingEntity& building) {
  // The list may hold one of the last references, so this one keeps the building alive until the
  // end of the method.
  const Ref<BuildingEntity> held = &building;
  std::erase(buildings_, held);
  if (held->frameStack().topFrame()) held->frameStack().ControlButtonCallBackCloseFrame();
  held->hidePanel();
  // Buildings are tagged with their create ids and scaffolding with negative tags, so the two
  // cannot clash: building 5 has its scaffolding under -7.
  removeChild(siteTagOf(held->createId()));
  held->remove();
}

Ref<BuildingEntity> HomeBuildingContainer::place(int tableId, int createId, GridCell cell,
                                                 BuildingEntityData::State state) {
  // The selected state marks the ghost here. It is the caller who keeps it; other buildings join
  // the list.
  const bool isGhost = state == BuildingEntityData::kSelected;
  Ref<BuildingEntity> entity = BuildingEntityFactory::createBuildingEntity({.tableId = tableId,
                                                                            .createId = createId,
                                                                            .isBuilt = !isGhost,
                                                                            .container = this,
                                                                            .state = state,
                                                                            .cell = cell,
                                                                            .origin = cell,
                                                                            .last = cell});
  // The anchor puts the building's upper left corner on the cell's corner, and the create id
  // becomes its tag.
  addAt(*this, entity, getPositionByPointRowAndColInContainer(cell), {0, 1}, zOf(cell), createId);
  if (entity && !isGhost) buildings_.push_back(entity);
  return entity;
}

GridCell HomeBuildingContainer::getBuildRowAndColInContainerByCreateId(int createId) const {
  const BuildingEntity* entity = building(createId);
  // An unknown create id gives a default cell, not an error.
  return entity ? entity->data().cell : GridCell();
}

Point HomeBuildingContainer::getPositionByPointRowAndColInContainer(GridCell cell) const {
  // Rows count downwards from the upper edge while y grows upwards, so row 0 lies at the full
  // height.
  return {cell.col * size().width / int{MaxCityCol},
          size().height - cell.row * size().height / int{MaxCityRow}};
}

GridCell HomeBuildingContainer::getRowAndColByPosInContainer(Point point) const {
  // Reverses the method above only as long as the container measures kCityCell for each row and
  // column.
  return {truncated((size().height - point.y) / kCityCell), truncated(point.x / kCityCell)};
}

HomeBuildingContainer::Room HomeBuildingContainer::collideCheck(int createId, int tableId,
                                                                GridCell cell) const {
  const buildingRecord& kind = GetTable().building.row(tableId);
  // Buildings of this type are not tested for room at all, wherever they stand.
  if (kind.buildType == BT_ITEM) return kFree;
  const GamePlayer& player = *GetPlayer();
  // The test uses the buildings of the model, not the nodes on the map, and hands over the model's
  // own entry for this create id.
  switch (siteAt(cell.row, cell.col, kind, player.buildings(), player.GetBuildingByCreateId(createId))) {
    case Site::Outside:
      return kOutside;
    case Site::Taken:
      return kOverlapping;
    case Site::Free:
      break;
  }
  return kFree;
}

// Fingers.

HomeBuildingContainer::Hit HomeBuildingContainer::isPointTouchOnBuilding(const Touch* touch,
                                                                         int& createId) const {
  // createId is written only when the result is kHit; otherwise it keeps what the caller put in.
  if (!touch) return kNoTouch;
  const BuildingEntity* hit = buildingAt(touch->location);
  if (!hit) return kGround;
  createId = hit->createId();
  return kHit;
}

const BuildingEntity* HomeBuildingContainer::buildingAt(Point place) const {
  const BuildingEntity* selected = getActivatedNode();
  // The selected building comes first, so that it can be grasped even where another one covers it.
  if (selected && selected->isTouchedAt(place)) return selected;
  // A sign hangs over the building behind its own, so the uppermost is asked first.
  for (const Ref<Node>& child : std::views::reverse(children())) {
    const auto* building = as<BuildingEntity>(child.get());
    // A building that is still rising is passed over, so a tap there can reach one behind it.
    if (building && building->data().state != BuildingEntityData::kRising && building->isTouchedAt(place))
      return building;
  }
  return nullptr;
}

void HomeBuildingContainer::isPointTouchOnActivatedBuilding(const Touch& touch) {
  int createId = -1;
  if (isPointTouchOnBuilding(&touch, createId) != kHit) return;
  // A second finger does not take a building from the first.
  if (BuildingEntity* hit = building(createId); hit && !hit->data().touch) hit->holdTouch(touch.id);
}

void HomeBuildingContainer::releaseTouch(int finger) {
  for (BuildingEntity* each : buildings_) {
    if (each->data().touch == finger) each->releaseTouch();
  }
  // The ghost is not in the list above and has to be asked separately.
  if (ghost_ && ghost_->data().touch == finger) ghost_->releaseTouch();
}

void HomeBuildingContainer::clickNode(int createId, Point place) {
  if (BuildingEntity* entity = building(createId)) entity->tapAt(place);
}

// Selecting and moving.

BuildingEntity* HomeBuildingContainer::getActivatedNode() const {
  // The ghost is the answer only when no building in the list is selected; without either the
  // result is null.
  const auto selected = std::ranges::find_if(buildings_, [](const auto& each) { return each->isSelected(); });
  return selected == buildings_.end() ? ghost_ : *selected;
}

void HomeBuildingContainer::activatedBuilding(int createId, const Touch* touch) {
  BuildingEntity* tapped = building(createId);
  // While a ghost is being placed, tapping a building does not select it.
  if (!tapped || ghost_) return;
  if (BuildingEntity* selected = getActivatedNode()) {
    // If the selected building refuses to be deselected, it stays selected and the tap has no
    // effect.
    if (!selected->cancelActivateBuilding()) return;
    selected->hidePanel();
    // A tap on the selected building itself only deselects it.
    if (selected == tapped) return;
  }
  tapped->activateBuilding(touch);
  notices().post(notice::kGuideClose);
}

void HomeBuildingContainer::moveActivatedBuiding(const Touch& touch) {
  BuildingEntity* selected = getActivatedNode();
  if (!selected || selected->record().buildType == BT_ITEM || selected->isBouncing()) return;
  // Measured from the start of the touch and added to the origin, so rounding to cells does not
  // add up over many small moves. Local coordinates take the map's own scale into account.
  const Point distance = toLocal(touch.location) - toLocal(touch.start);
  const GridCell origin = selected->data().origin;
  // Beyond the grid, the screen's edge and the resource bar would hide a ghost and its buttons.
  const auto onGrid = [side = footprintCells(selected->tableId())](int64_t cell, int cells) {
    // Keeps the whole footprint on the grid: a building of 3 cells on a side may start at 0 to 37
    // on a grid of 40. The sums are 64 bits wide and are clamped before they are narrowed.
    return static_cast<int>(std::clamp<int64_t>(cell, 0, cells - side));
  };
  // Dragging upwards raises y but lowers the row, hence the minus.
  selected->dragTo({onGrid(int64_t{origin.row} - cellsDragged(distance.y), MaxCityRow),
                    onGrid(int64_t{origin.col} + cellsDragged(distance.x), MaxCityCol)});
}

void HomeBuildingContainer::afterMoveNode(int createId) {
  if (BuildingEntity* entity = building(createId)) entity->afterMoveNode();
}

void HomeBuildingContainer::confirmMoveBuilding() {
  BuildingEntity* selected = getActivatedNode();
  if (!selected || !selected->isBuilt()) return;
  // From a place where it may not stay the building goes back, and no move is confirmed.
  if (!selected->mayStay()) return selected->snapBack();
  selected->hidePanel();
  selected->confirmMoveBuilding();
  selected->settle();
}

bool HomeBuildingContainer::_cancleActivatedBuilding(bool removeGhost) {
  BuildingEntity* selected = getActivatedNode();
  if (!selected) return true;
  // The ghost goes only if the caller wants that. If it stays, false tells him that something is
  // still selected.
  if (!selected->isBuilt()) {
    if (removeGhost) this->removeGhost();
    return removeGhost;
  }
  selected->hidePanel();
  selected->cancelActivateBuilding();
  return true;
}

void HomeBuildingContainer::cancleActivatedBuilding() {
  if (HomeBuildingContainer* container = running()) container->_cancleActivatedBuilding(true);
}

void HomeBuildingContainer::showOpenBuildingButton() {
  const HomeBuildingContainer* container = running();
  if (BuildingEntity* selected = container ? container->getActivatedNode() : nullptr) selected->showPanel();
}

// New buildings.

void HomeBuildingContainer::createNewWaitForBuild(int tableId) {
  // There is only one ghost at a time, so an earlier one is dropped first.
  removeGhost();
  // A building whose place is taken goes back first, and is deselected there.
  while (getActivatedNode()) confirmMoveBuilding();
  ghost_ = place(tableId, kGhostCreateId, kGhostCell, BuildingEntityData::kSelected);
  // Dragging the ghost to the cell where it already stands makes it judge the place. If none could
  // be made, the buttons are shown again, since no placing follows.
  if (ghost_)
    ghost_->dragTo(kGhostCell);
  else
    global().SetFunBtnVisible(true);
}

void HomeBuildingContainer::removeGhost() {
  // ghost_ is emptied before the node is removed, so nothing that the removal sets off can still
  // find it.
  if (ghost_) std::exchange(ghost_, nullptr)->remove();
}

void HomeBuildingContainer::menuCallBackDeleteNewWaitForBuild() {
  removeGhost();
  global().SetFunBtnVisible(true);
}

void HomeBuildingContainer::menuCallBackNewBuildConfirm() {
  if (!ghost_) return;
  // Table id and cell are copied, because the answer about the builder may come later, when the
  // ghost has moved or gone.
  const int tableId = ghost_->tableId();
  const GridCell cell = ghost_->data().last;
  if (!canBuildCheck(tableId, cell, kGhostCreateId)) return;
  // Houses need no builder, so they are built at once with an empty fee.
  if (ghost_->record().buildType == BT_HOMES) return _successBuild(tableId, cell, {});
  findBuilder(HouseRelationDialog::kNewBuilding,
              guard(this, [=, this](const BuilderFee& fee) { _successBuild(tableId, cell, fee); }));
}

bool HomeBuildingContainer::canBuildCheck(int tableId, GridCell cell, int createId) const {
  const GamePlayer& player = *GetPlayer();
  const int type = GetTable().building.row(tableId).buildType;
  const int count = player.getBuildCountByType(type);
  const std::vector<BuildCost> costs = costsOfNew(tableId);
  // Only the first cost that the player cannot meet is kept, and the toast names that one.
  const auto lacking = std::ranges::find_if(
      costs, [&](const BuildCost& cost) { return player.GetAttribute(cost.attribute) < cost.amount; });

  // The order decides which reason the player reads. With 2 built, 2 allowed now and 4 at the very
  // most, he learns which hall level unlocks the next; with 4 built, that no more are possible.
  if (!TableHelper::isCanBuildType(tableId))
    toast(kTextCannotBeBuilt);
  else if (collideCheck(createId, tableId, cell) != kFree)
    toast(localText("homelayer_build_position_block"));
  else if (count >= TableHelper::getMaxCanBuildCountByType(type))
    toast(kTextMostBuilt);
  else if (count >= player.getBuildMaxCountByIndex(type))
    toast(unlockText(TableHelper::getUnLockBaseBuildLevel(type, count)));
  else if (lacking != costs.end())
    toastNotEnough(lacking->attribute);
  else
    return true;
  return false;
}

void HomeBuildingContainer::_successBuild(int tableId, GridCell cell, const BuilderFee& fee) {
  // The city may have changed while the player was asked about the builder.
  if (!ghost_ || !canBuildCheck(tableId, cell, kGhostCreateId)) return;
  const int createId = GetPlayer()->BuildingCreate(tableId, cell.row, cell.col, fee);
  // A negative id means that nothing was created. The ghost is still there, so the player can try
  // again.
  if (createId < 0) return;
  notices().post(notice::kGuideClose);
  // The ghost leaves before the real building takes the same cell.
  menuCallBackDeleteNewWaitForBuild();
  const Ref<BuildingEntity> built = place(tableId, createId, cell, BuildingEntityData::kRising);
  hook::updateBuildBtnNum();
  if (!built) return;
  playConstruction(*built);
  // Comes after the creation, since the lesson on the smithy counts the buildings in the model.
  explainIfNew(*built);
}

void HomeBuildingContainer::playConstruction(BuildingEntity& building) {
  const auto site = Node::create();
  // Shares position and z with the hidden building, and its tag lets takeAway() remove it early.
  addAt(*this, site, building.position(), {}, building.z(), siteTagOf(building.createId()));
  site->run(act::seq{act::wait(kConstructionSeconds), act::removeSelf()});
  const auto playOnSite = [&](const Action& frames, float frameWidth) {
    const auto sprite = Sprite::create();
    // Fits the frame to the building's width: 150 over a frame of 300 gives a scale of 0.5.
    sprite->setScale(building.size().width / frameWidth);
    addAt(*site, sprite, {}, {0, 1});
    sprite->run(frames);
  };
  playOnSite(
      HomeLayerHelper::createAnimateByImageName(kScaffolding, kScaffoldingStages,
                                                kConstructionSeconds / kScaffoldingStages, kScaffoldingRect),
      kScaffoldingRect.width);
  // If the dust cannot be loaded, the scaffolding plays without it.
  if (const Ref<Animation> dust = stripAnimation(kDust, kDustFrames, kDustColumns, kDustDelay, true))
    playOnSite(act::play(dust), dust->frames().front()->fullSize().width);

  building.setVisible(false);
  // The building runs this itself, so the reference in the callback holds for as long as the
  // action does. Until it becomes idle, buildingAt() ignores it.
  building.run(act::seq{act::wait(kConstructionSeconds), act::show(),
                        act::call([&building] { building.setState(BuildingEntityData::kIdle); })});
}

void HomeBuildingContainer::openBuildNodeUIByType(int buildType) {
  // Without a building of this type nothing opens.
  if (BuildingEntity* first = building(GetPlayer()->getFirstBuildCreateIdByType(buildType)))
    first->openBuildNodeUI();
}

void HomeBuildingContainer::openBuildNodeSpecialUI(int buildType) {
  if (BuildingEntity* first = building(GetPlayer()->getFirstBuildCreateIdByType(buildType)))
    first->openSpecialUI();
}

Ref<BuildingWorker> HomeBuildingContainer::addBuildingWorker(GridCell cell) {
  // A remembered cell takes precedence over the one passed in; a default cell means that none is
  // remembered.
  if (const GridCell last{global().builderRow, global().builderColumn}; last != GridCell()) cell = last;
  Ref<BuildingWorker> worker = BuildingWorker::create(cell, this);
  // The worker starts hidden, and showing him is left to others.
  worker->setVisible(false);
  addAt(*this, worker, getPositionByPointRowAndColInContainer(cell), {0, 1}, kSelectedZ);
  return worker;
}

}  // namespace game
