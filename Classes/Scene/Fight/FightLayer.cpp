/*
 * Sets the stage on which a fight record plays and keeps its units, pace and fingers in hand.
 * `init` copies the record first, because the map and the units come from it, then lays the
 * ground, adds the units and starts the introduction and the music. The units live in
 * `heroesByIndex_`, where the other methods find them by number. Speed and pause meet in
 * `applyPace`. Touches go to the camera, and also to the placement hooks while `placingFinger_` is
 * set. `completeFight` stops the playback and hands the outcome to the completion.
 */
#include "Classes/Scene/Fight/FightLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/HeroItemNode.h"
#include "Classes/Layers/Common/Maps/MapNode.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Unit/BuildNode.h"
#include "Classes/Scene/Fight/ResultEffects.h"
#include "Classes/Scene/Fight/ScriptedFights.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Action;
using engine::Point;
using engine::Ref;
using engine::Size;

constexpr int kTextElapsed = 1688;
constexpr char kTimeTick[] = "timeTick";

// The mask lies above children with a lower order, and the still ground behind the battlefield,
// which has order 0.
constexpr int kMaskZ = 200, kStillGroundZ = -1;
constexpr engine::Color kPlainGround{159, 183, 102};

// For the attacked, those who came are the enemies.
void wearSideColors(Hero& unit) { unit.wearColorsOf(onPlayerSide(unit.getOwnerType()) ? Enemy : Player); }

}  // namespace

// `bossFight_` is set between construction and `init`, so that it holds before anything is built.
Ref<FightLayer> FightLayer::create(int stageId, const FubenResult* result, Completion completion,
                                   bool bossFight) {
  const auto layer = engine::construct<FightLayer>();
  layer->bossFight_ = bossFight;
  layer->init(stageId, result, std::move(completion));
  return layer;
}

// The timeline exists from the start, because `createBattlefield` uses it and may run before
// `initCommon`.
FightLayer::FightLayer() : fightTimeline_(engine::Timeline::create()) {}

FightLayer::~FightLayer() { SkeletonAnimation::Dispose(); }

bool FightLayer::init(int stageId, const FubenResult* result, Completion completion) {
  Layer::init();
  stageId_ = stageId;
  initCommon(result);
  const bool keepsMusic = scripted_fight::isOfIntroduction(fightResult_.fightid());
  // Wraps the caller's completion, which may be empty. The music stops first, so a piece that the
  // caller starts is not cut off. Fights of the introduction let it play on.
  completion_ = [keepsMusic, completion = std::move(completion)](int stage, bool win) {
    if (!keepsMusic) global().sound().stopMusic();
    if (completion) completion(stage, win);
  };

  // The order matters: units need the battlefield and its cell size, and the introduction needs
  // the units.
  createGround();
  for (const HeroInfo& info : fightResult_.herolist()) addRecordUnit(info, true);
  createInfoLabel();
  playIntroduction();
  startMusic();
  return true;
}

void FightLayer::initCommon(const FubenResult* result) {
  // A null result counts as an empty record, which has no rounds and is therefore won.
  setRecord((result ? *result : FubenResult::default_instance()).fightreturn());
  setTimeline(fightTimeline_);
  result_effects::loadAhead(*this);
}

// Recolours the units that are there; `addUnit` does the same for those that come later, by way of
// `isDefending_`.
void FightLayer::watchAsDefender() {
  isDefending_ = true;
  for (const auto& [index, hero] : heroesByIndex_) wearSideColors(*hero);
}

// Replaces only the record and the outcome; units already on the field stay as they are. A record
// without rounds counts as won, whatever its result type says.
void FightLayer::setRecord(const FightResult& record) {
  fightResult_ = record;
  isWin_ = record.roundlist().empty() || record.resulttype() == kFightWon;
}

// A fight without a map is played on bare grass.
void FightLayer::createGround() {
  const std::string_view mapFile = GetTable().fight.row(fightResult_.fightid()).mapFile;
  const auto map = MapNode::create(mapFile);
  // A map of size zero means that there is none. The field then takes the layer's size and keeps
  // the current cell size.
  if (map->size() == Size()) {
    createBattlefield(size(), cellSize_);
    battlefieldNode_->add(engine::ColorLayer::create(kPlainGround));
  } else {
    createBattlefield(map->size(), map->getHeroContentSize());
    battlefieldNode_->add(map);
    addStillGround(MapNode::create(mapFile));
  }
}

void FightLayer::addStillGround(Node* ground) {
  // Takes the battlefield's scale so that both grounds coincide. As a child of the camera it still
  // pans and zooms with the field.
  ground->setScale(battlefieldNode_->scaleX());
  addAt(*camera_, ground, size().center(), {0.5f, 0.5f}, kStillGroundZ);
}

void FightLayer::createBattlefield(Size fieldSize, Size cellSize) {
  // Comes first, as the camera and the scale below are worked out from the layer's size.
  setSize(engine::director().visibleSize());
  cellSize_ = cellSize;
  camera_ = FightCamera::create(size());
  add(camera_);

  battlefieldNode_ = Node::create();
  battlefieldNode_->setTimeline(fightTimeline_);
  battlefieldNode_->setSize(fieldSize);
  // The smaller ratio lets the whole field fit. A field of 1440 x 960 on a screen of 1136 x 640
  // has ratios of 0.79 and 0.67, so it is scaled by 0.67 and leaves room at the sides.
  battlefieldNode_->setScale(std::min(size().width / fieldSize.width, size().height / fieldSize.height));
  addAt(*camera_, battlefieldNode_, size().center());

  const auto mask = engine::ColorLayer::create({0, 0, 0}, 0, fieldSize);
  mask->setVisible(false);
  battlefieldNode_->add(mask, kMaskZ, Hero::kMaskTag);
  setTouch(engine::TouchMode::Multi);
  // On the camera's own timeline, so that it also goes on while the fight is paused.
  camera_->schedule("names", 0, [this] { fitNames(); });
}

// A cell is on the field exactly when moving it onto the field changes nothing.
bool FightLayer::isOnField(int row, int col) const {
  int movedRow = row, movedCol = col;
  moveOntoField(movedRow, movedCol);
  return movedRow == row && movedCol == col;
}

void FightLayer::moveOntoField(int& row, int& col) const {
  // The index of the last whole cell: 960 / 48 gives 20 rows, so 19 is the last and a row of 25
  // becomes 19. The lower limit of 0 keeps the range valid for `std::clamp` even when the field is
  // smaller than a cell.
  const auto last = [](float length, float cell) { return std::max(static_cast<int>(length / cell) - 1, 0); };
  row = std::clamp(row, 0, last(battlefieldNode_->size().height, cellSize_.height));
  col = std::clamp(col, 0, last(battlefieldNode_->size().width, cellSize_.width));
}

// Needs the battlefield, whose size limits the cells. The corrected cell is written back even when
// the unit is refused, which happens for a hero unknown to the table or a number already in use.
bool FightLayer::admit(HeroInfo& info) const {
  int row = info.row(), col = info.col();
  moveOntoField(row, col);
  info.set_row(row);
  info.set_col(col);
  return GetTable().hero[info.dataid()] && !unit(info.heroid());
}

// Works on its own copy of the entry, so `admit` can correct the cell without touching the record.
void FightLayer::addRecordUnit(HeroInfo info, bool mayBeBuilding) {
  if (!admit(info)) return;
  if (mayBeBuilding && GetTable().hero.row(info.dataid()).figureBuilding >= 0) {
    addUnit(BuildNode::create(&info, battlefieldNode_, static_cast<int>(cellSize_.width)));
  } else {
    addUnit(Hero::create(&info, cellSize_, battlefieldNode_, fightResult_.fightid()));
  }
}

void FightLayer::addUnit(Hero* unit) {
  // The map decides first: a unit whose number is taken never reaches the battlefield.
  if (!heroesByIndex_.emplace(unit->getHeroIndex(), unit).second) return;
  battlefieldNode_->add(unit);
  if (isDefending_) wearSideColors(*unit);
}

// The cards go as well, since they are kept by unit number and would otherwise be shown for later
// units with the same numbers.
void FightLayer::removeUnits() {
  hideActingUnit();
  heroCards_.clear();
  // The map is emptied before the first unit is removed, so `unit` finds none of them meanwhile.
  // The old map's references keep them alive until the loop ends.
  for (const auto& [index, unit] : std::exchange(heroesByIndex_, {})) unit->remove();
}

Hero* FightLayer::unit(int heroIndex) const {
  const auto found = heroesByIndex_.find(heroIndex);
  return found == heroesByIndex_.end() ? nullptr : found->second.get();
}

void FightLayer::createInfoLabel() {
  infoLabel_ = engine::Label::create(" ", {.font = getDefaultFont(), .size = 24, .outline = {.width = 3}});
  addAt(*this, infoLabel_, {size().width / 2, size().height - infoLabel_->size().height});
}

void FightLayer::setInfoLabelVisible(bool visible) {
  if (infoLabel_) infoLabel_->setVisible(visible);
}

void FightLayer::showInfo(std::string_view text) {
  if (infoLabel_) infoLabel_->setText(text);
}

// Time adds up even without a label, so one that is set later shows the full sum. Fractions are
// cut off: 59.9 is shown as 59.
void FightLayer::timeTick(float seconds) {
  elapsedTime_ += seconds;
  if (!timerLabel) return;
  timerLabel->setText(localText(kTextElapsed, static_cast<int>(elapsedTime_)));
}

void FightLayer::setSpeed(float timeScale) {
  speed_ = timeScale;
  applyPace();
}

void FightLayer::setPaused(bool paused) {
  paused_ = paused;
  applyPace();
  if (paused) stopMarching();
}

// `speed_` survives a pause: a fight at speed 2 drops to 0 and returns to 2. The introduction
// knows only 0 and 1, and is skipped in fights that have none.
void FightLayer::applyPace() {
  fightTimeline_->setScale(paused_ ? 0 : speed_);
  if (introductionTimeline_) introductionTimeline_->setScale(paused_ ? 0 : 1);
}

void FightLayer::stopMarching() {
  for (const auto& [index, hero] : heroesByIndex_) hero->stopMarching();
}

Action FightLayer::step(std::function<void()> function) {
  return act::call(engine::guard(this, std::move(function)));
}

// Serves both the natural end and a skip. Actions and schedules stop before the completion is
// called, so no further step of the fight follows it.
void FightLayer::completeFight() {
  // The completion may drop the last outside reference to this layer, whose members are still in
  // use here.
  const Ref<FightLayer> heldUntilTheEnd = this;
  unschedule(kTimeTick);
  stopActions();
  stopMarching();
  // A fight that is skipped while the cards still fly must not begin after all.
  if (Node* introduction = child(kIntroductionTag)) {
    introduction->remove();
    // Units whose cards had not landed are still hidden by `flyCardToUnit`.
    for (const auto& [index, hero] : heroesByIndex_) hero->setVisible(true);
  }
  // Emptying the member before the call makes the completion run once, even if it leads back into
  // this method.
  if (const Completion completion = std::exchange(completion_, nullptr)) completion(stageId_, isWin_);
}

// Fingers: one that lands on a hero of the placement panel, or on one already placed, belongs to the
// placement; all others move the camera.

void FightLayer::onTouchesBegan(engine::Touches touches) {
  // While a finger places a hero, no other does anything.
  if (touches.empty() || !camera_ || placingFinger_) return;
  // The camera hears of every finger that gets this far, also one that will place a hero, because
  // its count decides the next line. With two fingers down there is neither a pan nor a placement
  // to start.
  camera_->fingersDown(touches);
  if (!camera_->hasOneFinger()) return;
  engine::Touch& touch = *touches.front();
  const int selection = placementUnder(touch);
  if (selection == kNoSelection) return camera_->startPan(touch);
  // Set before the hook runs, so that from here on new fingers are ignored.
  placingFinger_ = touch.id;
  TouchBegan(selection, touch);
}

// The slots of the panel come before the heroes on the field, and a slot's tag is the selection.
// Without the panel nothing can be picked up, and `GetModelIndex` is not even asked.
int FightLayer::placementUnder(engine::Touch& touch) {
  const Node* panel = child(kPlacementPanelTag);
  if (!panel) return kNoSelection;
  for (const auto& slot : panel->children()) {
    if (engine::as<HeroItemNode>(slot) && slot->isHitAt(touch.location)) return slot->tag();
  }
  return GetModelIndex(touch);
}

void FightLayer::onTouchesMoved(engine::Touches touches) {
  if (touches.empty() || !camera_) return;
  // This includes the placing finger. It does not pan, because `startPan` was never called for it.
  camera_->fingersMoved(touches);
  if (engine::Touch* placing = placingAmong(touches)) TouchMoved(*placing);
}

void FightLayer::onTouchesEnded(engine::Touches touches) {
  endPlacement(touches);
  if (camera_) camera_->fingersUp(touches);
}

void FightLayer::onTouchesCancelled(engine::Touches touches) {
  // A cancelled finger ends the placement just as a lifted one does, through `TouchEnded`.
  endPlacement(touches);
  if (camera_) camera_->fingersCancelled(touches);
}

void FightLayer::endPlacement(engine::Touches touches) {
  engine::Touch* placing = placingAmong(touches);
  if (!placing) return;
  // Cleared before the hook, so that the placement is already over when `TouchEnded` runs.
  placingFinger_.reset();
  TouchEnded(*placing);
}

engine::Touch* FightLayer::placingAmong(engine::Touches touches) const {
  // An empty `placingFinger_` equals no id, so without a placement the search finds nothing and
  // the result is null.
  const auto found = std::ranges::find(touches, placingFinger_, &engine::Touch::id);
  return found == touches.end() ? nullptr : *found;
}

// A layer that leaves the stage does not hear its fingers lift.
void FightLayer::onExit() {
  if (camera_) camera_->letGo();
  // Here the placement is dropped without a call to `TouchEnded`.
  placingFinger_.reset();
  stopMarching();
  Layer::onExit();
}

// Names that grew with the field would hide their units.
void FightLayer::fitNames() {
  // The two scales multiply along the chain of nodes: a field scaled by 0.5 in a camera zoomed to
  // 2 appears at 1, and that product is what each name is fitted to.
  const float scale = camera_->scaleX() * battlefieldNode_->scaleX();
  for (const auto& child : battlefieldNode_->children())
    if (auto* hero = engine::as<Hero>(child.get())) hero->fitNameTo(scale);
}

}  // namespace game
