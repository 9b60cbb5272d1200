/*
 * Animates the small city figures by building a list of actions, running it as one sequence and
 * starting over when it ends. The figure's own node carries the waits and moves, while its child
 * sprite plays the frames, so an animation can loop during a walk. The walking builder draws a
 * target building, walks there, hammers and idles; the standing one alternates between two
 * animations. The motions must be loaded before a cycle is built, as a motion that is missing adds
 * no steps.
 */
#include "Classes/Object/Building/BuildingWorker.h"

#include <cstdlib>

#include "Classes/Core/Global.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Layers/Common/Maps/HomeGlobal.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/draw/DrawActions.h"
#include "engine/draw/Sheet.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr int kIconWorker = 1408;
constexpr int kWalkingSpeed = 100;
constexpr float kWorkerScale = 0.5f;
// lrand48 gives values from 0 to 2^31 - 1, so dividing by 2^31 stays below 1. With 5 buildings the
// index is therefore 0 to 4.
constexpr double kRandomRange = 2147483648.0;

// From 1 to `most`.
int rounds(int most) { return static_cast<int>(lrand48() % most) + 1; }

// Runs the parts one after the other, then `again`. A cycle without length waits a moment, or it would
// never end its step.
void runCycle(Node& figure, std::initializer_list<std::vector<Action>> parts, std::function<void()> again) {
  std::vector<Action> steps;
  for (const std::vector<Action>& part : parts) steps.insert(steps.end(), part.begin(), part.end());
  // This step is added even when all parts are empty, so the sequence has at least one step. The
  // next cycle is scheduled rather than started from within the sequence that is still running.
  steps.push_back(act::call([&figure, again] { figure.once("cycle", 0, again); }));
  figure.run(act::seq(steps));
}

}  // namespace

CanActiveEntity::Motion CanActiveEntity::getAniamte(const std::string& framesFile,
                                                    const std::string& animationsFile,
                                                    const std::string& name, bool flip) {
  // Files are read only if the name is not known yet, and the frames come first because the
  // animations are made of them.
  if (!animations().get(name) && frames().load(framesFile)) animations().load(animationsFile);
  const Ref<Animation> animation = animations().get(name);
  if (!animation) return {};
  // The flip is set in both cases, since one sprite plays all directions and would otherwise keep
  // the mirroring of the motion before.
  return {act::seq{act::flipX(flip), act::play(animation)}, animation->duration()};
}

bool CanActiveEntity::load(Motions& motions, std::string_view imagePath, std::string_view kind) {
  // For "city/man.png" and "move" the files are city/man.plist and city/man_animate.plist, and the
  // names start with "man_move".
  const std::string base(imagePath.substr(0, imagePath.rfind(".png")));
  const std::string prefix = base.substr(base.rfind('/') + 1) + "_" + std::string(kind);
  const auto motion = [&](const char* facing, bool flip) {
    return getAniamte(base + ".plist", base + "_animate.plist", prefix + facing, flip);
  };
  // The order must match Direction, whose values index this array. Left has no animation of its
  // own and mirrors the right one.
  motions = {motion("_back", false), motion("_front", false), motion("_right", true),
             motion("_right", false)};
  return std::ranges::all_of(motions, [](const Motion& each) { return each.action.has_value(); });
}

Ref<Sprite> CanActiveEntity::addSprite() {
  Ref<Sprite> sprite = Sprite::create();
  addAt(*this, sprite, size().center(), {0.5, 0.5}, 0, kSpriteTag);
  return sprite;
}

// The sprite switches when the sequence reaches the first step, not when the list is built. A
// motion of 0.8 seconds with 3 rounds then holds the figure for 2.4 seconds; 0 rounds starts it
// without waiting.
std::vector<Action> CanActiveEntity::play(const Motion& motion, int rounds, bool repeat) {
  if (!motion.action) return {};
  const Action start = act::call([this, frames = repeat ? act::forever(*motion.action) : *motion.action] {
    child(kSpriteTag)->stopActions();
    child(kSpriteTag)->run(frames);
  });
  return {start, act::wait(motion.seconds * rounds)};
}

bool BuildingWorker::init(GridCell cell, BuildingContainer* container) {
  current_ = target_ = cell;
  container_ = container;
  // The size has to be set before addSprite, which centres the sprite on it.
  setSize({kCityCell, kCityCell});
  addSprite()->setScale(kWorkerScale);
  return true;
}

bool BuildingWorker::creatAnimates(std::string_view imagePath) {
  return load(stay_, imagePath, "stay") && load(leisure_, imagePath, "leisure") &&
         load(move_, imagePath, "move") && load(hit_, imagePath, "hit");
}

int BuildingWorker::setRowAndColToMoveForWorker() {
  const int count = container_ ? container_->getBuildCount() : 0;
  if (count < 1) return -1;
  const DBBuild* building =
      GetPlayer()->GetBuildingByIndex(static_cast<int>(count * (lrand48() / kRandomRange)));
  // A building without a node in the container is passed over. The old target then stays, which
  // after a finished walk is the cell where he stands.
  if (!building || !container_->child(building->createid())) return -1;
  const GridCell cell = container_->getBuildRowAndColInContainerByCreateId(building->createid());
  if (cell == current_) return -1;
  target_ = cell;
  return building->createid();
}

BuildingWorker::Direction BuildingWorker::getDirection() const {
  if (!container_) return kNoDirection;
  // The larger difference decides, and a tie goes sideways. From row 5, column 5 to row 2, column
  // 4 gives up 3 and left 1, so he shows his back.
  const int64_t up = int64_t{current_.row} - target_.row, left = int64_t{current_.col} - target_.col;
  if (up == 0 && left == 0) return kFront;
  if (std::abs(left) < std::abs(up)) return up > 0 ? kBack : kFront;
  return left > 0 ? kLeft : kRight;
}

std::vector<Action> BuildingWorker::createMoveToAction(int speed) {
  // The container test also keeps getDirection from returning kNoDirection, which would index
  // move_ with -1.
  if (speed < 1 || !container_) return {};
  const Point corner = container_->getPositionByPointRowAndColInContainer(target_);
  const float distance = corner.distanceTo(container_->getPositionByPointRowAndColInContainer(current_));
  const int tableId = GetPlayer()->getBuildIndexByKey(getBuildPosIndexByRowAndCol(target_.row, target_.col));
  const float half = footprintCells(tableId) * kCityCell / 2;

  // With 0 rounds the walking animation loops while the move below runs. The time is taken from
  // corner to corner, 300 points at speed 100 being 3 seconds, and he ends in the middle of the
  // target's footprint.
  std::vector<Action> steps = play(move_[getDirection()], 0);
  steps.push_back(act::moveTo(distance / speed, corner + Point(half, -half)));
  // The target becomes the current cell only on arrival, so the next cycle measures its way from
  // there.
  steps.push_back(act::call([this] {
    current_ = target_;
    global().builderRow = current_.row;
    global().builderColumn = current_.col;
  }));
  return steps;
}

std::vector<Action> BuildingWorker::createHitAction() { return play(hit_[kBack], rounds(4)); }

std::vector<Action> BuildingWorker::createLeisureAction() { return play(leisure_[kBack], rounds(2)); }

void BuildingWorker::runAllAction() {
  // Has to come first, because the direction and the distance are read from the target while the
  // walk is being built.
  setRowAndColToMoveForWorker();
  runCycle(*this, {createMoveToAction(kWalkingSpeed), createHitAction(), createLeisureAction()},
           [this] { runAllAction(); });
}

bool BuildingWorkerAvart::init() {
  addSprite();
  if (!creatAnimates(TableHelper::IconPath(kIconWorker))) return false;
  runAllAction();
  return true;
}

bool BuildingWorkerAvart::creatAnimates(std::string_view imagePath) {
  return load(stay_, imagePath, "stay") && load(leisure_, imagePath, "leisure");
}

std::vector<Action> BuildingWorkerAvart::createStayAction() { return play(stay_[kFront], rounds(5)); }

// Plays once without looping; the wait lasts one length, and then the next cycle puts the standing
// animation in its place.
std::vector<Action> BuildingWorkerAvart::createLeisureAction() { return play(leisure_[kFront], 1, false); }

void BuildingWorkerAvart::runAllAction() {
  runCycle(*this, {createStayAction(), createLeisureAction()}, [this] { runAllAction(); });
}

void BuildingWorkerAvart::onExit() {
  child(kSpriteTag)->stopActions();
  CanActiveEntity::onExit();
}

}  // namespace game
