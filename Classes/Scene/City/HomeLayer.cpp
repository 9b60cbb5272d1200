/*
 * Runs the player's own city map and turns fingers into panning, zooming, selecting and dragging.
 * Each finger is known to two parties, the view that moves the map and the container that may bind
 * it to the selected building, and it has to be released from both. While a building is held the
 * map keeps still; when a lone finger lifts, the result is a tap, a scroll to the dragged
 * building, or a glide. The zoom is read from the player in init and written back in onExit. The
 * hooks and static methods look for the running city at each call and do nothing without one.
 */
#include "Classes/Scene/City/HomeLayer.h"

#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Layers/Common/Maps/HomeGlobal.h"
#include "Classes/Layers/Common/Maps/MapNode.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/ResourceLoadingLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/base/Notices.h"
#include "engine/draw/DrawActions.h"
#include "engine/draw/Sheet.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr Size kMapSize{1920, 1280};
constexpr char kTileMap[] = "home.tmx";
constexpr int kPriority = 10000;
// More fingers at once are a hand that lies on the screen.
constexpr size_t kMostMovingFingers = 3;

constexpr char kGeeseSheet[] = "ui/layers/HomeLayer/animation/dayan.plist";
constexpr int kFirstGeeseFrame = 10, kLastGeeseFrame = 20;
constexpr float kGeeseFrameSeconds = 0.1f, kGeeseScale = 0.9f;
constexpr float kGeeseFirstTurn = -10, kGeeseTurning = -80;
constexpr double kGeeseFlightSeconds = 5, kGeesePauseSeconds = 2;

HomeLayer* runningCity() { return sceneChild<HomeLayer>(scene_tag::kCityMap); }

const FillHooks fill([] {
  hook::closeBuildingFrames = &HomeLayer::otherLayerCloseCommonFrame;
  hook::refreshBuildingFrame = &HomeLayer::freshTopBuildCommonFrameLayer;
  hook::forgetCityMapTouches = [] {
    if (HomeLayer* city = runningCity()) city->forgetTouches();
  };
  hook::openBuildNodeUIByType = [](int buildType) {
    if (HomeLayer* city = runningCity()) city->openBuildNodeUIByType(buildType);
  };
  hook::openBuildNodeSpecialUI = [](int buildType) {
    if (HomeLayer* city = runningCity()) city->openBuildNodeSpecialUI(buildType);
  };
});

}  // namespace

void addOffCentre(Node& parent, Node* node, int row, int tag) {
  const UIComponentRecord& place = GetTable().component.row(row);
  // For a parent of 1920 by 1280 the middle is (960, 640), so a row with the offset (-20, 30)
  // places the node's anchor at (940, 670).
  addAt(parent, node, parent.size().center() + Point(place.xOffset, place.yOffset),
        {place.anchorX, place.anchorY}, 0, tag);
}

bool HomeLayer::init() {
  Layer::init();
  // The size must be set before addOffCentre is called, which measures from the middle of this
  // layer.
  setSize(kMapSize);
  centerOnScreen(*this);
  view_.attach(*this, GetPlayer()->cityZoom);
  setTouchPriority(kPriority);
  setTouch(TouchMode::Multi);

  // Without the picture the land and its tile map are left out, but the buildings still appear,
  // since the container hangs on the layer and not on the land. Both use the same row and
  // therefore line up.
  if (const auto land = Sprite::create(HomeGlobal::getInstance()->mapPicture())) {
    land->add(MapNode::create(kTileMap));
    addOffCentre(*this, land, HomeGlobal::kMapRow, kNoTag);
  }
  container_ = HomeBuildingContainer::create(kCityGridSize);
  addOffCentre(*this, container_, HomeGlobal::kMapRow, HomeBuildingContainer::kTag);
  playDayanAction();
  container_->resetContainer();
  notices().observe(this, notice::kStateRead, [this] { container_->followModel(); });
  return true;
}

HomeLayer::~HomeLayer() { ResourceLoadingLayer::releaseResource(); }

// The pictures of a large city lie on several textures, which would take turns from building to building.
void HomeLayer::visit(Painter& painter) {
  // The children paint into the regrouper, and nothing reaches the painter until drawInto. Both
  // calls are needed for each frame, in this order.
  Layer::visit(regrouper_.begin());
  regrouper_.drawInto(painter);
}

void HomeLayer::onExit() {
  forgetTouches();
  // A building that was dragged stays where it is.
  container_->confirmMoveBuilding();
  // The next HomeLayer starts with this zoom, which init passes to the view.
  GetPlayer()->cityZoom = view_.zoom();
  Layer::onExit();
}

void HomeLayer::playDayanAction() {
  const Ref<Sheet> sheet = frames().load(kGeeseSheet);
  std::vector<Ref<Picture>> wingBeats;
  // Both ends are included, so the names run from 010010.png to 010020.png. A missing sheet ends
  // the loop at once, and a missing frame is skipped; only when none is found do the geese stay
  // away.
  for (int number = kFirstGeeseFrame; sheet && number <= kLastGeeseFrame; ++number) {
    if (const auto frame = sheet->frame(formatText("0100%02d.png", number))) wingBeats.push_back(frame);
  }
  if (wingBeats.empty()) return;
  const auto geese = Sprite::create(wingBeats.front());
  geese->setRotation(kGeeseFirstTurn);
  geese->run(act::forever(act::play(Animation::create(wingBeats, kGeeseFrameSeconds))));

  // Start and end both lie outside the map, so the jump back to the start is not seen. With a
  // picture of 200 by 100, half is (100, 50), the start is (860, 1330) above the upper edge, and
  // the end is (2020, 590) beyond the right one.
  const Point half = geese->size().center();
  const Point start(size().width / 2 - half.x, size().height + half.y);
  const Point end(size().width + half.x, size().height / 2 - half.y);
  // The wing beats run on the sprite and the flight on this outer node, which keeps the two
  // endless actions apart. One round takes 7 seconds, 5 of flight and 2 of pause.
  const auto flock = Node::create();
  flock->setScale(kGeeseScale);
  flock->setPosition(start);
  flock->add(geese);
  flock->run(act::forever(act::seq{
      act::together{act::moveTo(kGeeseFlightSeconds, end), act::rotateBy(kGeeseFlightSeconds, kGeeseTurning)},
      act::place(start), act::rotateTo(0, kGeeseFirstTurn), act::wait(kGeesePauseSeconds)}));
  add(flock);
}

void HomeLayer::otherLayerCloseCommonFrame() {
  const HomeBuildingContainer* container = HomeBuildingContainer::running();
  if (!container) return;
  // The loop walks over a copy of the list, so it holds even if closing a frame changes the
  // container's own list.
  for (BuildingEntity* building : std::vector(container->buildings()))
    building->frameStack().closeCommonFrame();
}

void HomeLayer::freshTopBuildCommonFrameLayer() {
  const HomeBuildingContainer* container = HomeBuildingContainer::running();
  if (!container) return;
  for (BuildingEntity* building : container->buildings()) {
    if (BuildCommonFrameLayer* top = building->frameStack().topFrame()) building->refreshFrame(*top);
  }
}

void HomeLayer::placeNewBuilding(int tableId) {
  container_->createNewWaitForBuild(tableId);
  showSelected();
}

void HomeLayer::showSelected() {
  if (const BuildingEntity* selected = container_->getActivatedNode()) view_.show(selected->selectionBox());
}

BuildingEntity* HomeLayer::heldBuilding() const {
  // A building can be selected without being held. Until a finger is bound to it, moves still pan
  // the map.
  BuildingEntity* selected = container_->getActivatedNode();
  return selected && selected->data().touch ? selected : nullptr;
}

void HomeLayer::onTouchesBegan(Touches touches) {
  for (const Touch* touch : touches) {
    // Here the container can bind the finger to the selected building, which heldBuilding relies
    // on afterwards.
    if (view_.track(*touch)) container_->isPointTouchOnActivatedBuilding(*touch);
  }
}

void HomeLayer::onTouchesMoved(Touches touches) {
  // From the fourth moving finger on, all are forgotten, and when they lift later they are no
  // longer tracked and have no effect.
  if (touches.size() > kMostMovingFingers) return forgetTouches();
  const BuildingEntity* held = heldBuilding();
  const Node* guide = sceneChild(scene_tag::kGuide);
  // The guide points at places on the screen, so the map keeps still under it.
  if (!held && !(guide && guide->isShown())) return view_.follow(touches);
  // The map does not move here, but the view still has to learn where the fingers are.
  view_.note(touches);
  if (!held) return;
  for (const Touch* touch : touches) {
    // Other fingers may move at the same time; only the one bound to the building drags it.
    if (held->data().touch == touch->id) container_->moveActivatedBuiding(*touch);
  }
}

void HomeLayer::onTouchesEnded(Touches touches) {
  // The count is taken before the loop because each forget lowers it. If two fingers lift
  // together, neither may pass for a single one.
  const bool single = view_.fingerCount() == 1;
  for (const Touch* touch : touches) {
    if (!view_.isTracked(*touch)) continue;
    // This must be read before forget, which releases the building from the finger, so that
    // heldBuilding would find nothing.
    const bool dragged = heldBuilding() != nullptr;
    forget(*touch);
    if (single && view_.isTap(*touch))
      tap(*touch);
    else if (single)
      dragged ? showSelected() : view_.glide();
  }
}

void HomeLayer::onTouchesCancelled(Touches touches) {
  for (const Touch* touch : touches) forget(*touch);
}

void HomeLayer::tap(const Touch& touch) {
  const BuildingEntity* before = container_->getActivatedNode();
  int createId = -1;
  // createId is filled in by this call and is used only after a hit.
  const bool isOnBuilding = container_->isPointTouchOnBuilding(&touch, createId) == BuildingContainer::kHit;
  if (isOnBuilding)
    container_->clickNode(createId, touch.location);
  else
    container_->confirmMoveBuilding();

  // Who collects goods on the way stays where he is. But nothing leads on without a ghost's buttons.
  const BuildingEntity* selected = container_->getActivatedNode();
  // The map stays if the tap leaves an already selected, finished building selected. A newly
  // selected building or a ghost is scrolled into view, and with nothing selected showSelected
  // does nothing.
  const bool isOnTheWay = isOnBuilding && selected == before && selected && selected->isBuilt();
  if (!isOnTheWay) showSelected();
}

void HomeLayer::forget(const Touch& touch) {
  view_.forget(touch.id);
  container_->releaseTouch(touch.id);
}

void HomeLayer::forgetTouches() {
  for (const int finger : view_.forgetAll()) container_->releaseTouch(finger);
}

}  // namespace game
