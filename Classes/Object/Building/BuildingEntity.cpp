/*
 * Runs a building on the city grid from its creation through moves and level-ups. Its child nodes
 * are found again by tag, and its behaviour hangs on data_: `cell` is the committed place, `last`
 * the one shown, and `state` tells whether it is selected. A move goes through activateBuilding,
 * holdTouch, dragTo and releaseTouch until cancelActivateBuilding commits it or takes it back. The
 * frame methods put their layers on the stack in frames_. A level-up changes the player's model
 * first, and picture, name and health follow from the new table id.
 */
#include "Classes/Object/Building/BuildingEntity.h"

#include <algorithm>

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Building/BuildingPanel.h"
#include "Classes/Object/Building/Construction.h"
#include "Classes/Object/Building/HomeBuildingContainer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/GuideSteps.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Menu.h"

namespace game {
namespace {

using namespace engine;

enum Row { kName = 940, kHealthPlace = 942, kHealthTrough = 943, kHealthFill = 944, kHealthFigure = 945 };
enum Icon { kIconCancel = 2432, kIconConfirm = 2433 };
enum Z { kArrowsZ = 0, kFootprintZ = 20, kPictureZ = 30, kCaptionZ = 40 };
constexpr int kHealthFigureTag = 1;
constexpr char kSideArrow[] = "ui/layers/HomeLayer/buildingDirLeft.png";
constexpr char kDownArrow[] = "ui/layers/HomeLayer/buildingDirDown.png";
constexpr int kTextNoLevelUp = 1687;

constexpr int kBounceAction = 1;
constexpr int kFrameZ = 10;
constexpr int kFullFrameZ = 7501, kFullFramePriority = -7501;

// The guide has the player carry his first building here, which keeps the place free where every new one
// appears.
constexpr GridCell kFirstBuildingPlace{10, 7};
constexpr int kFirstLevelWorthSharing = 4;

// Ends at the scale it began with and takes twice `seconds`: 0.35 gives a cycle of 0.7 seconds.
Action pulse(double seconds, float factor) {
  const Action swell = act::scaleBy(seconds, factor);
  return act::seq{swell, act::reverse(swell)};
}

// Keeps the node where it stands.
void moveAnchor(Node& node, Point anchor) {
  // For a node 100 wide and 80 high, going from anchor (0, 1) to (0.5, 0) shifts the position by
  // (50, -80). The size is taken unscaled, so this holds at scale 1.
  const Point change = anchor - node.anchor();
  node.setAnchor(anchor);
  node.setPosition(node.position() + Point(change.x * node.size().width, change.y * node.size().height));
}

bool isGuidedToPlace() {
  const auto* guide = sceneChild<YindaoLayer>(scene_tag::kGuide);
  return guide && guide->step() == kFirstBuildingStep;
}

// The overlay starts hidden and is anchored in its middle, so that scaling it, as the arrows do,
// leaves it centred on the building.
Ref<Node> addOverlay(Node& building, int z, int tag) {
  Ref<Node> overlay = Node::create();
  overlay->setSize(building.size());
  overlay->setVisible(false);
  addAt(building, overlay, building.size().center(), {0.5, 0.5}, z, tag);
  return overlay;
}

}  // namespace

BuildingEntity::BuildingEntity() = default;

BuildingEntity::~BuildingEntity() = default;

bool BuildingEntity::init(const BuildingEntityData& data) {
  data_ = data;
  // The accessors read data_, so it is stored before this check. Later code, such as the ghost's
  // buttons, relies on the container being there at this point.
  if (tableId() < 0 || createId() < 0 || !data_.container) return false;
  // A built entity must be known to the player. A ghost is not in his city yet, so it skips the
  // lookup and has no panel.
  if (isBuilt()) {
    if (GetPlayer()->getBuildIndexByCreateId(createId()) < 0) return false;
    panel_ = initPanel();
  }
  frames_ = BuildCommonFrameLayerManager::create();
  everyFrame();
  return _createBuildingNode();
}

Ref<Picture> BuildingEntity::getBuildPic(int tableId) { return buildingPicture(tableId); }

void BuildingEntity::_addEffectOnBuildingImage(Sprite* sprite, int resId) {
  addBuildingEffects(sprite, resId);
}

void BuildingEntity::modifyItemIcon(Node* node, int itemId) {
  if (auto* sprite = as<Sprite>(node)) sprite->setPicture(pictures().get(itemIconPath(itemId)));
}

const buildingRecord& BuildingEntity::record() const { return GetTable().building.row(tableId()); }

const buildingfuncRecord& BuildingEntity::function() const { return functionRow(tableId()); }

const buildingRecord* BuildingEntity::nextRecord() const { return nextLevelOf(record()); }

Ref<BuildingPanel> BuildingEntity::initPanel() { return GeneralBuildingPanel::createPanel(this); }

bool BuildingEntity::_createBuildingNode() {
  const Ref<Sprite> picture = createBuildingSprite(tableId());
  if (!picture) return false;
  const float side = kCityCell * footprintCells(tableId());
  // The size comes before the other parts, since the footprints, arrows, health bar and buttons
  // are laid out from size().
  setSize({side, side});
  standOnFootprint(*picture, tableId());
  add(picture, kPictureZ, kPictureTag);
  addFootprint(kGreenMark, kFreeGridTag);
  addFootprint(kRedMark, kBlockedGridTag);
  // Buildings of this type get no arrows, name or health bar, which is why other methods test
  // those children for null before using them.
  if (record().buildType != BT_ITEM) {
    addArrows();
    Rows(this)
        .add(kName, {.text = record().name.utf8(), .box = Size(side, 0), .z = kCaptionZ, .tag = kNameTag})
        ->setVisible(false);
    addHealthBar();
  }
  if (!isBuilt()) addGhostButtons();
  return true;
}

void BuildingEntity::addFootprint(int iconId, ChildTag tag) {
  // The overlay is added even when its picture is missing, so showFootprint and showSelection can
  // use the child without a null check.
  const Ref<Node> footprint = addOverlay(*this, kFootprintZ, tag);
  const Ref<Picture> picture = pictures().get(TableHelper::IconPath(iconId));
  if (!picture) return;
  const int cells = footprintCells(tableId());
  for (int index = 0; index < cells * cells; ++index) {
    const auto cell = Sprite::create(picture);
    cell->setScale(kCityCell / cell->size().width);
    // With 3 cells a side, index 5 gives column 5 % 3 = 2 and row 5 / 3 = 1, both counted from 0.
    addAt(*footprint, cell, Point(index % cells, index / cells) * kCityCell, {0, 0});
  }
}

void BuildingEntity::addArrows() {
  const Ref<Node> arrows = addOverlay(*this, kArrowsZ, kArrowsTag);
  // `edge` is the middle of a side, in parts of the footprint.
  const auto addArrow = [&](const char* file, Point edge) {
    const auto arrow = Sprite::create(file);
    if (!arrow) return;
    arrow->setFlipX(edge.x == 1);
    arrow->setFlipY(edge.y == 1);
    // The anchor mirrors the edge, which puts the arrow outside the footprint: at the left edge
    // (0, 0.5) it is (1, 0.5), so the arrow's right side touches the building.
    addAt(*arrows, arrow, edge * size().width, Point(1, 1) - edge);
  };
  for (const float end : {0.0f, 1.0f}) {
    addArrow(kSideArrow, {end, 0.5});
    addArrow(kDownArrow, {0.5, end});
  }
  arrows->run(act::forever(pulse(0.35, 1.1f)));
  // A building created in the selected state shows its arrows at once, without passing through
  // activateBuilding.
  arrows->setVisible(data_.state == BuildingEntityData::kSelected);
}

void BuildingEntity::addHealthBar() {
  const auto bar = Node::create();
  bar->setSize(size());
  bar->setVisible(false);
  addAtRow(kHealthPlace, this, bar, kCaptionZ, kHealthTag);
  const Rows rows(this);
  const auto trough = rows.add(kHealthTrough, bar);
  // Stretches the trough to the footprint's width. The fill is the trough's child and stretches
  // with it; the figure hangs on the bar and keeps its proportions.
  if (trough->size().width > 0) trough->setScaleX(size().width / trough->size().width);
  rows.add(kHealthFill, trough);
  rows.add(kHealthFigure, bar, {.box = Size(size().width, 0), .tag = kHealthFigureTag});
  _freshHpSlip();
}

void BuildingEntity::addGhostButtons() {
  const auto addButton = [this](Icon icon, float x, ChildTag tag, void (BuildingContainer::*handler)()) {
    const char* file = TableHelper::IconPath(icon);
    HomeBuildingContainer* container = data_.container.get();
    // The handler runs on the container, not on the ghost.
    const auto item = PictureItem::create(file, file, guard(container, [=] { (container->*handler)(); }));
    addAt(*addMenu(this, {}, kCaptionZ, tag), item, {x, size().height + 1}, {0, 0});
  };
  // While the guide has the player place his first building, he gets no button to cancel it.
  if (!isGuidedToPlace())
    addButton(kIconCancel, -1, kCancelMenuTag, &BuildingContainer::menuCallBackDeleteNewWaitForBuild);
  addButton(kIconConfirm, size().width / 2, kConfirmMenuTag, &BuildingContainer::menuCallBackNewBuildConfirm);
}

Ref<Node> BuildingEntity::addBubble(const BubbleSpec& spec) {
  Ref<Node> bubble = Rows(this).add(spec.row, {.z = spec.z, .onTap = spec.onTap});
  bubble->setValue(createId());
  leaveFingersToMap(*bubble);
  // isTouchedAt and tapAt look through this list, and since the sign takes no touches itself, it
  // must be in here to be tapped.
  bubbles_.push_back(bubble);
  if (spec.icon.empty()) return bubble;
  if (const auto icon = Sprite::create(spec.icon)) addAtRow(spec.iconPlace, bubble, icon);
  startBobbing(*bubble);
  return bubble;
}

void BuildingEntity::addBuildingSound(SoundKind kind) const {
  const buildingresRecord& look = GetTable().buildingLook.row(record().resId);
  if (kind == kSoundOpen) playSound(look.soundOpen);
  if (kind == kSoundLevelUp) playSound(look.soundLevelUp);
  if (kind == kSoundCollect) playSound(look.soundCollect);
}

int BuildingEntity::key() const { return GetPlayer()->getBuildKeyByCreateId(createId()); }

// Selecting and moving.

void BuildingEntity::clickNode() {
  hook::closeMainLayerFrame();
  if (data_.container) data_.container->activatedBuilding(createId(), nullptr);
}

float BuildingEntity::heightWithName() const {
  const Node* name = child(kNameTag);
  return name ? name->boundingBox().top() : size().height;
}

Rect BuildingEntity::selectionBox() const {
  // The margin is one cell on the left, right and bottom, and none above the name: a footprint of
  // 2 cells gives a box 4 cells wide, with its top at heightWithName().
  return worldTransform().apply(
      Rect(-kCityCell, -kCityCell, size().width + 2 * kCityCell, heightWithName() + kCityCell));
}

bool BuildingEntity::isTouchedAt(Point place) const {
  const float height = isBuilt() ? size().height : heightWithName();
  return Rect({}, Size(size().width, height)).contains(toLocal(place)) ||
         std::ranges::any_of(bubbles_, [=](const Node* bubble) { return bubble->isHitAt(place); });
}

// none_of is called for its effect too: it stops at the first sign that takes the tap, so
// overlapping signs do not both fire.
void BuildingEntity::tapAt(Point place) {
  // A sign that does nothing itself stands for its building.
  if (std::ranges::none_of(bubbles_, [=](Node* bubble) { return tapBubble(bubble, place); })) clickNode();
}

bool BuildingEntity::isBouncing() const { return isRunning(kBounceAction); }

bool BuildingEntity::activateBuilding(const Touch* touch) {
  if (!data_.container || isBouncing() || data_.state == BuildingEntityData::kSelected) return false;
  showSelection(true);
  // The bounce swells from the middle of the bottom edge, so the anchor moves there first. standAt
  // puts anchor, scale and position back at the end, using the cell that is current by then.
  run(act::seq{
      act::call([](Node& node) {
        moveAnchor(node, {0.5, 0});
      }),
      pulse(0.1, 1.2f), act::call([this] {
        standAt(data_.last);
      })}.tagged(kBounceAction));
  data_.touch = touch ? std::optional(touch->id) : std::nullopt;
  // With a finger the building can be dragged at once; without one it is merely selected. This
  // must precede showPanel, which shows the name according to the state.
  data_.state = touch ? BuildingEntityData::kFollowing : BuildingEntityData::kSelected;
  setZ(HomeBuildingContainer::kSelectedZ);
  showPanel();
  return true;
}

bool BuildingEntity::cancelActivateBuilding() {
  if (isBouncing()) return false;
  // Snapping back makes `last` equal to `cell`, so the settle that follows finds no move to
  // report.
  if (!mayStay()) snapBack();
  settle();
  return true;
}

void BuildingEntity::holdTouch(int finger) {
  data_.touch = finger;
  // A finger on a building that is not selected does not start following it.
  data_.state = isSelected() ? BuildingEntityData::kFollowing : BuildingEntityData::kTouched;
}

void BuildingEntity::releaseTouch() {
  // afterMoveNode leaves the state at kSelected, so the next test does not turn a dragged building
  // idle.
  if (data_.state == BuildingEntityData::kFollowing) afterMoveNode();
  if (data_.state == BuildingEntityData::kTouched) data_.state = BuildingEntityData::kIdle;
  data_.touch.reset();
}

void BuildingEntity::dragTo(GridCell cell) {
  // mayStay and the later settle read `last`, so it is set first. `cell` stays untouched, which is
  // what makes snapBack possible.
  data_.last = cell;
  standAt(cell);
  showFootprint(mayStay());
  setZ(HomeBuildingContainer::kSelectedZ);
  hidePanel();
}

void BuildingEntity::afterMoveNode() {
  // Wherever the guided player drops his ghost, it jumps to the planned place: dropped at row 4,
  // column 3, it ends at row 10, column 7. This comes before `origin` is copied from `last`, so
  // both hold the new place.
  if (!isBuilt() && data_.last != data_.origin && isGuidedToPlace()) {
    dragTo(kFirstBuildingPlace);
    notices().post(notice::kGuideClose);
  }
  data_.origin = data_.last;
  data_.state = BuildingEntityData::kSelected;
  data_.touch.reset();
  showPanel();
}

bool BuildingEntity::mayStay() const {
  // Where the server has put a building it may stay, even across another.
  if (isBuilt() && data_.last == data_.cell) return true;
  // A ghost comes here even at its starting cell, and without a container nothing may stay.
  return data_.container &&
         data_.container->collideCheck(createId(), tableId(), data_.last) == BuildingContainer::kFree;
}

void BuildingEntity::snapBack() {
  data_.origin = data_.last = data_.cell;
  data_.touch.reset();
  standAt(data_.cell);
  showFootprint(true);
}

void BuildingEntity::settle() {
  showSelection(false);
  // The player's model hears of a move only if the cell has changed. `cell` is updated before the
  // depth below is computed from it.
  if (data_.last != data_.cell) {
    data_.cell = data_.origin = data_.last;
    GetPlayer()->BuildingMoveTo(key(), data_.cell.row, data_.cell.col);
  }
  setZ(HomeBuildingContainer::zOf(data_.cell));
  data_.state = BuildingEntityData::kIdle;
  data_.touch.reset();
}

void BuildingEntity::standAt(GridCell cell) {
  // A bounce may be halfway through its scale and anchor, so it is stopped before both are reset.
  // Position refers to the top left corner, hence anchor (0, 1).
  stop(kBounceAction);
  setScale(1);
  setAnchor({0, 1});
  if (data_.container) setPosition(data_.container->getPositionByPointRowAndColInContainer(cell));
}

void BuildingEntity::showSelection(bool shown) {
  for (const int tag : {kFreeGridTag, kNameTag, kHealthTag, kArrowsTag}) {
    if (Node* part = child(tag)) part->setVisible(shown);
  }
  // The red footprint is hidden in both cases; it appears only through showFootprint, when the
  // place is not free.
  child(kBlockedGridTag)->setVisible(false);
}

void BuildingEntity::showFootprint(bool free) {
  child(kFreeGridTag)->setVisible(free);
  child(kBlockedGridTag)->setVisible(!free);
}

void BuildingEntity::showName(bool shown) {
  if (Node* name = child(kNameTag)) name->setVisible(shown);
}

void BuildingEntity::showPanel() {
  showName(isSelected());
  if (panel_ && isOnStage()) panel_->showPanel();
}

void BuildingEntity::hidePanel() {
  if (panel_) panel_->hidePanel();
}

// Frames.

void BuildingEntity::clickBuildNode() {
  hook::closeMainLayerFrame();
  openBuildNodeUI();
}

BuildingFrame BuildingEntity::openInfoFrame() {
  if (!director().running()) return {};
  notices().post(notice::kGuideClose);
  addBuildingSound(kSoundOpen);
  const FrameSpec spec{.title = record().name.utf8(), .priority = frames_->getPriorityForCommonFrame()};
  return showFrame(frames_->createBuildCommonFrameMain(spec), tableId(), kFrameZ);
}

BuildingFrame BuildingEntity::openLevelUpFrame() {
  if (!director().running()) return {};
  const buildingRecord* next = nextRecord();
  if (!next) {
    toast(localText("homelayer_build_is_most_level"));
    return {};
  }
  const FrameSpec spec{.title = next->name.utf8(),
                       .clickType = FrameSpec::kLevelUp,
                       .showBack = true,
                       .priority = frames_->getPriorityForCommonFrame()};
  // Table id, name and costs are those of the next level, so frame.function() in a kind's
  // levelupBuildUI can be set against the present function().
  BuildingFrame frame = showFrame(frames_->createBuildCommonFrameMain(spec), next->id, kFrameZ);
  if (frame) frame.layer().addResourceCostUI(next->id);
  return frame;
}

BuildingFrame BuildingEntity::openSubFrame(std::vector<int> components) {
  if (!director().running()) return {};
  const FrameSpec spec{.clickType = FrameSpec::kLevelUp,
                       .showBack = true,
                       .priority = frames_->getPriorityForCommonFrame(),
                       .components = std::move(components)};
  return showFrame(frames_->createBuildCommonFrameLayer(spec), tableId(), kFrameZ);
}

BuildingFrame BuildingEntity::openFullFrame(int frameId) {
  if (!director().running()) return {};
  notices().post(notice::kGuideClose);
  addBuildingSound(kSoundOpen);
  // This frame has a fixed priority and depth of its own instead of asking the stack for a
  // priority.
  const FrameSpec spec{.priority = kFullFramePriority,
                       .frameId = frameId,
                       .closeId = FrameSpec::kFullClose,
                       .backId = FrameSpec::kFullBack};
  return showFrame(frames_->createBuildCommonFrameLayer(spec), tableId(), kFullFrameZ);
}

BuildingFrame BuildingEntity::showFrame(BuildCommonFrameLayer* frame, int tableId, int z) {
  if (frame)
    showOnScene(frame, z);
  else
    toast(localText("homelayer_error_add_common_frame"));
  // A null layer still yields a result, one that tests false, so callers can return early after
  // the toast.
  return {this, frame, tableId};
}

// Levelling up.

bool BuildingEntity::buildLevelpUpConditionCheck() const {
  using Frame = BuildCommonFrameLayer;
  const GamePlayer& player = *GetPlayer();
  const buildingRecord* next = nextRecord();
  if (!next) {
    toast(localText("homelayer_build_is_most_level"));
    return false;
  }
  switch (obstacleTo(*next, player.buildings(), player.level())) {
    case Obstacle::None:
      // Costs are looked at only when nothing else stands in the way, and all_of stops at the
      // first one not met.
      return std::ranges::all_of(costsOf(next->id), affordsOrOffer);
    case Obstacle::HallLevel:
      toast(Frame::kTextNeedsHallLevel, next->requireLevel);
      break;
    case Obstacle::PlayerLevel:
      toast(Frame::kTextNeedsPlayerLevel, next->requireLevel);
      break;
    case Obstacle::Forbidden:
      toast(kTextNoLevelUp);
      break;
  }
  return false;
}

void BuildingEntity::buildLevelUp() {
  // The check runs before a builder is sought, so the player is not asked to choose one for a
  // level-up that cannot happen.
  if (!buildLevelpUpConditionCheck()) return;
  // A house is extended by those who live in it.
  if (record().buildType == BT_HOMES) return _successLevelUp({});
  findBuilder(HouseRelationDialog::kLevelUp,
              guard(this, [this](const BuilderFee& fee) { _successLevelUp(fee); }));
}

void BuildingEntity::_successLevelUp(const BuilderFee& fee) {
  if (!GetPlayer()->BuildingUpgrade(key(), fee)) return;
  // The table id is read after the upgrade, so it is the new level's. The record() calls below see
  // that level too: going from 3 to 4 offers sharing, going from 2 to 3 does so only for BT_BASE.
  showLevel(GetPlayer()->getBuildIndexByCreateId(createId()));
  buildLevelpUpFresh();
  frames_->closeCommonFrame();
  addBuildingSound(kSoundLevelUp);
  setZ(HomeBuildingContainer::zOf(data_.last));
  const bool worthSharing = record().buildType == BT_BASE || record().level >= kFirstLevelWorthSharing;
  if (worthSharing) ShareToFriendLayer::shareBuild(tableId());
  global().SetFunBtnVisible(true);
}

void BuildingEntity::showLevel(int tableId) {
  // The three refreshes read the table id through record() or tableId(), so it changes first.
  data_.tableId = tableId;
  _freshBuildEntityImage();
  _freshBuildEntityName();
  _freshHpSlip();
}

void BuildingEntity::followModel(const DBBuild& built) {
  if (built.id() != tableId()) {
    showLevel(built.id());
    // What its frames tell is about the other level.
    if (frames_->topFrame()) frames_->ControlButtonCallBackCloseFrame();
  }
  // Must be worked out before `cell` is overwritten. If the player has dragged from (2, 2) to (5,
  // 5) and the model now says (3, 3), the building stays shown at (5, 5), and snapBack would take
  // it to (3, 3).
  const bool isBeingMoved = data_.last != data_.cell;
  data_.cell = {built.row(), built.col()};
  if (!isBeingMoved && data_.last != data_.cell) {
    data_.origin = data_.last = data_.cell;
    standAt(data_.cell);
    if (!isSelected()) setZ(HomeBuildingContainer::zOf(data_.cell));
  }
  refreshTopFrame();
}

void BuildingEntity::refreshTopFrame() {
  if (BuildCommonFrameLayer* top = frames_->topFrame()) refreshFrame(*top);
}

void BuildingEntity::_freshBuildEntityImage() {
  Sprite& picture = *child<Sprite>(kPictureTag);
  showBuildingOn(picture, tableId());
  standOnFootprint(picture, tableId());
}

void BuildingEntity::_freshBuildEntityName() {
  if (auto* name = child<Label>(kNameTag)) name->setText(record().name.utf8());
}

void BuildingEntity::_freshHpSlip() {
  const Node* bar = child(kHealthTag);
  if (auto* figure = bar ? bar->child<Label>(kHealthFigureTag) : nullptr)
    figure->setText(std::to_string(std::max(GetPlayer()->GetBuildHp(tableId()), 0)));
}

}  // namespace game
