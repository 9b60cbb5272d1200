/*
 * Creates units, places them on the battlefield and runs their looping poses, bar, name, boat and
 * marching sound. The variants of create share the same helpers, whose order is fixed: identity
 * first, then battlefield and cell size, then the unit's size and position, then the figure, and
 * last the bar and name, because each stage reads what the earlier ones stored. Afterwards standAt
 * moves the unit, and playDefaultAnimate chooses its pose and decides from the standing cell
 * whether it sits in a boat.
 */
#include "Classes/Object/Unit/Hero.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Unit/HpNode.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Util/Charset.h"
#include "Classes/Util/Format.h"
#include "DataContract.pb.h"
#include "engine/base/PropertyList.h"
#include "engine/draw/Label.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Point;
using engine::Ref;
using engine::Size;

constexpr char kAreaList[] = "ui/layers/FightLayer/area_config.plist";
constexpr char kBoatPicture[] = "ui/layers/FightLayer/ship.png";
// An areaIndex, which counts from 0. The terrain cells count from 1, so water appears there as 14.
constexpr int kWaterArea = 13;

constexpr float kStandardCell = 48;
// A figure's frame has room around it for weapons, and so is larger than the unit.
constexpr float kFigureOverhang = 1.5f;
constexpr float kFrameSeconds = 0.18f;
constexpr float kPreviewFrameSeconds = 0.36f;
// This figure has so many frames that it keeps the fight's pace in a preview.
constexpr char kLivelyFigure[] = "ci_pomel.png";
// Units on the boards have this as both current and maximum hit points, so their bar starts full
// and hidden.
constexpr int kBoardHp = 100;
constexpr float kNameSize = 16;

// The first of the three marching sounds of a troop type.
int firstMoveSound(int troopType) {
  switch (troopType) {
    case kFootmen:
    case kSpearmen:
      return 100;
    case kRiders:
      return 103;
    case kArchers:
      return 106;
    case kSages:
    case kHealers:
    case kEngineers:
      return 109;
    default:
      return SoundSystem::kNoSound;
  }
}

engine::Color nameColor(int owner) {
  if (owner == Enemy) return {255, 0, 0};
  if (owner == Friend) return {255, 255, 0};
  return owner == Player ? engine::Color(0, 255, 0) : engine::Color(0, 0, 0);
}

std::vector<AreaConfig> readAreaList() {
  std::vector<AreaConfig> areas;
  // Without a readable list there are no areas, and areaAt then answers kNowhere for each cell.
  const engine::Property list = engine::Property::read(kAreaList).value_or(engine::Property());
  for (const engine::Property& entry : list.items()) {
    areas.push_back({entry.text("name"), static_cast<int>(entry["moveSoundType"].integer()),
                     static_cast<int>(areas.size())});
  }
  return areas;
}

}  // namespace

Ref<Hero> Hero::create(const HeroInfo* info, Size cellSize, Node* battlefield, int fightId) {
  const auto hero = engine::construct<Hero>();
  hero->initFromRecord(*info, cellSize, battlefield, fightId, GetTable().hero.row(info->dataid()).footprint);
  return hero;
}

// Loads only the front standing pose and chooses no sounds, unlike a unit made from a record.
Ref<Hero> Hero::create(int heroDataId, int row, int col, int ownerType, Size cellSize, Node* battlefield,
                       int fightId) {
  const auto hero = engine::construct<Hero>();
  hero->heroDataId_ = heroDataId;
  hero->name_ = hero->heroRow().name.utf8();
  hero->row_ = row;
  hero->col_ = col;
  hero->ownerType_ = ownerType;
  hero->hp_ = hero->hpMax_ = kBoardHp;
  hero->fightId_ = fightId;
  hero->attachTo(battlefield, cellSize);
  hero->place(hero->heroRow().footprint);
  hero->addFigure(false);
  hero->addBarAndName();
  return hero;
}

Ref<Hero> Hero::create(int heroDataId) {
  const auto hero = engine::construct<Hero>();
  hero->heroDataId_ = heroDataId;
  const std::string_view figure = TableHelper::IconPath(hero->heroRow().figureIcon);
  // Must be settled before addFigure, which hands the delay to the animations.
  hero->animateDelay_ = figure.find(kLivelyFigure) == figure.npos ? kPreviewFrameSeconds : kFrameSeconds;
  hero->setSize({kStandardCell, kStandardCell});
  hero->addFigure(false);
  return hero;
}

Hero::~Hero() { stopMarching(); }

void Hero::initFromRecord(const HeroInfo& info, Size cellSize, Node* battlefield, int fightId,
                          int cellsAcross) {
  readIdentity(info);
  fightId_ = fightId;
  attachTo(battlefield, cellSize);
  place(cellsAcross);
  addFigure(true);
  chooseSounds();
  addBarAndName();
}

void Hero::readIdentity(const HeroInfo& info) {
  heroDataId_ = info.dataid();
  heroIndex_ = info.heroid();
  row_ = info.row();
  col_ = info.col();
  ownerType_ = info.owner();
  hp_ = info.hp();
  // A record without a maximum takes the current hit points as the maximum, so the unit counts as
  // unhurt.
  hpMax_ = info.hpmax() > 0 ? info.hpmax() : info.hp();
  name_ = heroRow().name.utf8();
}

// The search starts above the battlefield and stops at the nearest layer, so the battlefield must
// already have its parent or fightLayer_ stays empty. Without a battlefield the unit keeps its own
// timeline.
void Hero::attachTo(Node* battlefield, Size cellSize) {
  battlefield_ = battlefield;
  cellSize_ = cellSize;
  animateDelay_ = kFrameSeconds;
  if (!battlefield) return;
  setTimeline(&battlefield->timeline());
  for (Node* above = battlefield->parent(); above && !fightLayer_; above = above->parent()) {
    fightLayer_ = engine::as<engine::Layer>(above);
  }
}

const heroRecord& Hero::heroRow() const { return GetTable().hero.row(heroDataId_); }

void Hero::place(int cellsAcross) {
  setSize(cellSize_ * std::max(cellsAcross, 1));
  // Anchored at the feet, so figureScale makes the unit grow upwards from its cell.
  setAnchor({0.5f, 0});
  if (heroRow().figureScale > 0) setScale(heroRow().figureScale);
  standAt(row_, col_);
  // Rows count from the top, so a unit further down is drawn in front of those above it.
  setZ(row_);
}

// Changes the standing cell only; row_ and col_ may already be ahead of it.
void Hero::standAt(int row, int col) {
  standRow_ = row;
  standCol_ = col;
  setPosition(standingPoint(row, col));
}

// Needs the unit's size: 48 by 48 gives a figure of 72 by 72. With no icon path no poses are
// loaded, and loop then leaves the figure alone.
void Hero::addFigure(bool allPoses) {
  const Size figureSize = size() * kFigureOverhang;
  poses_ = UnitAnimations(figureSize, animateDelay_);
  if (const std::string path = TableHelper::IconPath(heroRow().figureIcon); !path.empty()) {
    allPoses ? poses_.creatAnimates(path) : poses_.createStayFrontAnimates(path);
  }
  figure_ = engine::Sprite::create();
  figure_->setPicture(poses_.stayFrontFrame);
  stretchTo(*figure_, figureSize);
  figure_->setPosition(size().center());
  keepPace(*figure_);
  add(figure_, 0, kFigureTag);
  playDefaultAnimate(kFront);
}

void Hero::chooseSounds() {
  if (const int first = firstMoveSound(heroRow().troopType); first != kNoSound) {
    // The three sounds have consecutive ids, for riders 103, 104 and 105.
    moveSounds_ = {first, first + 1, first + 2};
  }
  attackSound_ = heroRow().attackSound;
}

void Hero::addBarAndName() {
  const auto hpBar = HpNode::create(static_cast<OwnerType>(ownerType_));
  keepPace(*hpBar);
  addAt(*this, hpBar, {size().width / 2, 0}, {0.5f, 0}, 1, kBarTag);
  if (hp_ < hpMax_) showHp();
  hpBar->setVisible(hp_ < hpMax_);

  const auto name = engine::Label::create(
      name_,
      {.font = getDefaultFont(), .size = kNameSize, .color = nameColor(ownerType_), .outline = {.width = 3}});
  keepPace(*name);
  addAt(*this, name, {size().width / 2, size().height + 2}, {0.5f, 1}, 1, kNameTag);
  fitNameTo(battlefield_ ? battlefield_->scaleX() : 1);
}

void Hero::fitNameTo(float scale) {
  Node* name = child(kNameTag);
  if (name && scaleX() * scale > 0) name->setScale(1 / (scaleX() * scale));
}

void Hero::wearColorsOf(int owner) {
  if (bar()) bar()->setOwner(static_cast<OwnerType>(owner));
  if (Node* name = child(kNameTag)) name->setColor(nameColor(owner));
}

HpNode* Hero::bar() const { return child<HpNode>(kBarTag); }

void Hero::showHp() {
  if (!bar()) return;
  // The float factor comes first to avoid integer division: 45 of 60 gives 75. A maximum of zero
  // shows a full bar.
  bar()->setPercentage(hpMax_ > 0 ? 100.0f * hp_ / hpMax_ : 100);
  bar()->setVisible(true);
}

float Hero::sizeFactor() const { return size().width / kStandardCell; }

// Rows run downwards but y runs upwards, hence the subtraction from the field's height. With cells
// of 48 on a field 480 high, a unit 96 wide and high at row 2, column 3 has its centre at (192,
// 336).
Point Hero::convertRowColToPoint(int row, int col) const {
  const float top = battlefield_ ? battlefield_->size().height : 0;
  return {col * cellSize_.width + size().width / 2, top - row * cellSize_.height - size().height / 2};
}

// Moves from the centre to the anchor's height: an anchor at the feet lies half the unit's height
// lower, while one at 0.5 leaves the point unchanged.
Point Hero::standingPoint(int row, int col) const {
  return convertRowColToPoint(row, col) + Point(0, (anchor().y - 0.5f) * size().height);
}

int Hero::getDirection(int row, int col) const {
  // Widened first so that the difference of two extreme cells cannot overflow.
  const int64_t up = int64_t{row_} - row, left = int64_t{col_} - col;
  if (up == 0 && left == 0) return direction_;
  // An exact diagonal counts as sideways. From (5, 5) to (3, 4), up is 2 and left is 1, so the
  // unit faces kBack.
  if (std::abs(left) < std::abs(up)) return up > 0 ? kBack : kFront;
  return left > 0 ? kLeft : kRight;
}

// An unknown fight, a cell outside the terrain or a kind outside the list gives kNowhere, whose
// areaIndex is -1. The results are static objects, so the references stay valid, and the area list
// is read just once, when a cell first needs it.
const AreaConfig& Hero::areaAt(int row, int col) const {
  static const AreaConfig kNowhere;
  const fightRecord* fight = GetTable().fight.find(fightId_);
  if (!fight || row < 0 || row >= std::ssize(fight->terrain)) return kNowhere;
  const IntList kinds = fight->terrain[row];
  if (col < 0 || col >= std::ssize(kinds)) return kNowhere;
  static const std::vector<AreaConfig> areas = readAreaList();
  return kinds[col] >= 1 && kinds[col] <= std::ssize(areas) ? areas[kinds[col] - 1] : kNowhere;
}

void Hero::loop(const Pose& pose) {
  if (!pose) return;
  // The old loop has to stop first, or two endless animations would drive the same figure.
  figure_->stopActions();
  figure_->run(act::forever(*pose));
}

void Hero::playDefaultAnimate(int direction) {
  // A direction outside the range keeps the last one, so the index below stays valid.
  if (direction >= kFront && direction <= kBack) direction_ = direction;
  // Strictly below a quarter: 24 of 100 kneels, 25 does not. A preview has zero for both values
  // and therefore stands.
  loop((hp_ * 4 < hpMax_ ? poses_.death : poses_.stay)[direction_]);
  // The logical cell is where the unit will be at the end of the round.
  showBoat(getCurrAreaConfig().areaIndex == kWaterArea);
}

void Hero::playMoveAnimate(int direction) { loop(poses_.move.at(direction)); }
void Hero::playSuccessAnimate() { loop(poses_.success); }
void Hero::playFailAnimate() { loop(poses_.death[kFront]); }

// The boat is made when first needed and kept for later crossings; having a parent is what marks
// it as shown.
void Hero::showBoat(bool shown) {
  if (shown && !boat_) boat_ = engine::Sprite::create(kBoatPicture);
  if (!boat_ || shown == (boat_->parent() != nullptr)) return;
  if (!shown) return boat_->remove();
  stretchTo(*boat_, size());
  boat_->setPosition(size().center());
  add(boat_, 0);
}

void Hero::stopMarching() {
  // Clearing the id at once makes a second call harmless. The check for Global matters because the
  // destructor also comes through here, possibly after Global is gone.
  const int sound = std::exchange(marchingSound_, kNoSound);
  if (sound != kNoSound && Global::exists()) global().sound().stopSound(sound);
}

// Reports the standing cell, which can lag behind the logical one while a round plays.
std::string Hero::getTestLog() const {
  std::string buffs;
  for (int id : buffIds_) buffs += (buffs.empty() ? "" : ",") + std::to_string(id);
  return formatText("%s Row:%d,Col:%d HP:%d BuffId:[%s] ", name_, standRow_, standCol_, hp_, buffs);
}

void Hero::playTest(std::string_view text) {
  const auto label = engine::Label::create(GBK2Utf8(text), {.font = "impact", .size = 12});
  // On the unit's timeline, the one second before the label is removed follows the fight's speed
  // and pause.
  keepPace(*label);
  addAt(*this, label, {size().width / 2, size().height}, {0.5f, 0});
  label->run(act::seq{act::wait(1), act::removeSelf()});
}

}  // namespace game
