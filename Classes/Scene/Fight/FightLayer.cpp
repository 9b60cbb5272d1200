#include "Classes/Scene/Fight/FightLayer.h"

#include <cstdlib>

#include "Classes/Core/Global.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Items/HeroCard.h"
#include "Classes/Layers/Common/Maps/MapNode.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Unit/BuildNode.h"
#include "Classes/Scene/Fight/ResultEffects.h"
#include "Classes/Scene/Fight/ScriptedFights.h"
#include "engine/base/PropertyList.h"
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

enum Music { kBattleMusic = 6, kSecondBattleMusic = 7, kBossMusic = 189 };
enum Sound { kCardLandsSound = 69, kLastShowVoice = 162 };
// The icons of the stages that have a boss.
constexpr int kBossIcons[] = {173, 175};
constexpr int kTextElapsed = 1688;
constexpr char kTimeTick[] = "timeTick";

constexpr int kMaskZ = 200, kStillGroundZ = -1;
constexpr engine::Color kPlainGround{159, 183, 102};

// The cards of the introduction.
constexpr char kLandingShake[] = "skillEffect/shake2.plist";
constexpr int kCardsPerRow = 4;
constexpr Point kFirstCard{240, 350}, kCardStep{160, -225};
constexpr float kFirstOfTwoRowsY = 450;
constexpr double kFirstCardDelay = 0.8, kCardInterval = 0.25, kPauseAfterCards = 0.8;
constexpr int kFirstCardTag = 100;

int randomBelow(size_t count) { return static_cast<int>(lrand48() % count); }

// For the attacked, those who came are the enemies.
void wearSideColors(Hero& unit) { unit.wearColorsOf(onPlayerSide(unit.getOwnerType()) ? Enemy : Player); }

}  // namespace

Ref<FightLayer> FightLayer::create(int stageId, const FubenResult* result, Completion completion,
                                   bool bossFight) {
  const auto layer = engine::construct<FightLayer>();
  layer->bossFight_ = bossFight;
  layer->init(stageId, result, std::move(completion));
  return layer;
}

FightLayer::FightLayer() : fightTimeline_(engine::Timeline::create()) {}

FightLayer::~FightLayer() { SkeletonAnimation::Dispose(); }

bool FightLayer::init(int stageId, const FubenResult* result, Completion completion) {
  Layer::init();
  stageId_ = stageId;
  initCommon(result);
  const bool keepsMusic = scripted_fight::isOfIntroduction(fightResult_.fightid());
  completion_ = [keepsMusic, completion = std::move(completion)](int stage, bool win) {
    if (!keepsMusic) global().sound().stopMusic();
    if (completion) completion(stage, win);
  };

  createGround();
  for (const HeroInfo& info : fightResult_.herolist()) addRecordUnit(info, true);
  createInfoLabel();
  playIntroduction();
  startMusic();
  return true;
}

void FightLayer::initCommon(const FubenResult* result) {
  setRecord((result ? *result : FubenResult::default_instance()).fightreturn());
  setTimeline(fightTimeline_);
  result_effects::loadAhead(*this);
}

void FightLayer::watchAsDefender() {
  isDefending_ = true;
  for (const auto& [index, hero] : heroesByIndex_) wearSideColors(*hero);
}

void FightLayer::setRecord(const FightResult& record) {
  fightResult_ = record;
  isWin_ = record.roundlist().empty() || record.resulttype() == kFightWon;
}

// A fight without a map is played on bare grass.
void FightLayer::createGround() {
  const std::string_view mapFile = GetTable().fight.row(fightResult_.fightid()).mapFile;
  const auto map = MapNode::create(mapFile);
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
  ground->setScale(battlefieldNode_->scaleX());
  addAt(*zoomNode_, ground, size().center(), {0.5f, 0.5f}, kStillGroundZ);
}

void FightLayer::createBattlefield(Size fieldSize, Size cellSize) {
  setSize(engine::director().visibleSize());
  cellSize_ = cellSize;
  zoomNode_ = Node::create();
  zoomNode_->setSize(size());
  add(zoomNode_);

  battlefieldNode_ = Node::create();
  battlefieldNode_->setTimeline(fightTimeline_);
  battlefieldNode_->setSize(fieldSize);
  battlefieldNode_->setScale(std::min(size().width / fieldSize.width, size().height / fieldSize.height));
  addAt(*zoomNode_, battlefieldNode_, size().center());

  const auto mask = engine::ColorLayer::create({0, 0, 0}, 0, fieldSize);
  mask->setVisible(false);
  battlefieldNode_->add(mask, kMaskZ, Hero::kMaskTag);
  setTouch(engine::TouchMode::Multi);
  // On the camera's own timeline, so that it also goes on while the fight is paused.
  zoomNode_->schedule("names", 0, [this] { fitNames(); });
}

bool FightLayer::isOnField(int row, int col) const {
  int movedRow = row, movedCol = col;
  moveOntoField(movedRow, movedCol);
  return movedRow == row && movedCol == col;
}

void FightLayer::moveOntoField(int& row, int& col) const {
  const auto last = [](float length, float cell) { return std::max(static_cast<int>(length / cell) - 1, 0); };
  row = std::clamp(row, 0, last(battlefieldNode_->size().height, cellSize_.height));
  col = std::clamp(col, 0, last(battlefieldNode_->size().width, cellSize_.width));
}

bool FightLayer::admit(HeroInfo& info) const {
  int row = info.row(), col = info.col();
  moveOntoField(row, col);
  info.set_row(row);
  info.set_col(col);
  return GetTable().hero[info.dataid()] && !unit(info.heroid());
}

void FightLayer::addRecordUnit(HeroInfo info, bool mayBeBuilding) {
  if (!admit(info)) return;
  if (mayBeBuilding && GetTable().hero.row(info.dataid()).figureBuilding >= 0) {
    addUnit(BuildNode::create(&info, battlefieldNode_, static_cast<int>(cellSize_.width)));
  } else {
    addUnit(Hero::create(&info, cellSize_, battlefieldNode_, fightResult_.fightid()));
  }
}

void FightLayer::addUnit(Hero* unit) {
  if (!heroesByIndex_.emplace(unit->getHeroIndex(), unit).second) return;
  battlefieldNode_->add(unit);
  if (isDefending_) wearSideColors(*unit);
  nameScale_ = 0;
}

void FightLayer::removeUnits() {
  hideActingUnit();
  heroCards_.clear();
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

void FightLayer::timeTick(float seconds) {
  elapsedTime_ += seconds;
  if (!timerLabel) return;
  timerLabel->setText(TableHelper::GetLocalDictUtf8Content(kTextElapsed, static_cast<int>(elapsedTime_)));
}

void FightLayer::playIntroduction() {
  std::vector<Hero*> own;
  std::vector<int> voices;
  for (const HeroInfo& info : fightResult_.herolist()) {
    Hero* hero = unit(info.heroid());
    if (!hero || hero->getOwnerType() != Player || std::ranges::count(own, hero) > 0) continue;
    own.push_back(hero);
    if (const int voice = GetTable().hero.row(hero->getHeroDataId()).voiceSound; voice != kNone) {
      voices.push_back(voice);
    }
  }
  int voice = voices.empty() ? kNone : voices[randomBelow(voices.size())];
  if (fightResult_.fightid() == scripted_fight::kSecond) voice = kNone;
  if (fightResult_.fightid() == scripted_fight::kLast) voice = kLastShowVoice;

  introductionTimeline_ = engine::Timeline::create();
  const auto introduction = Node::create();
  introduction->setTimeline(introductionTimeline_);
  add(introduction, 0, kIntroductionTag);

  const Point first(kFirstCard.x, std::ssize(own) > kCardsPerRow ? kFirstOfTwoRowsY : kFirstCard.y);
  double delay = kFirstCardDelay;
  for (int i = 0; i < std::ssize(own); ++i, delay += kCardInterval) {
    const Point place = first + Point(i % kCardsPerRow * kCardStep.x, i / kCardsPerRow * kCardStep.y);
    flyCardToUnit(*introduction, *own[i], place, delay);
  }
  introduction->run(act::seq{act::call([voice] { playSound(voice); }), act::wait(delay + kPauseAfterCards),
                             step([this] { runFightAction(0); }), act::removeSelf()});
}

void FightLayer::flyCardToUnit(Node& cards, Hero& hero, Point start, double delay) {
  hero.setVisible(false);
  const DBItem* item = GetPlayer()->GetUpHeroItem(hero.getHeroDataId());
  const auto card =
      create_hero_card(kHeroCardRow, hero.getHeroDataId(), item ? itemExNumber(*item, HEDT_EXPERIENCE) : 0,
                       item ? levelOf(*item) : 1);
  card->setScale(0.25f);
  card->setTimeline(introductionTimeline_);
  addAt(cards, card, start, {0.5f, 0.5f}, 0, saturate(int64_t{kFirstCardTag} + hero.getHeroIndex()));

  const auto script = engine::Property::read(kLandingShake);
  const Action shake = script ? act::seq(hero.createSkillEditorAction(*script, {})) : Action();
  const Point landing = battlefieldNode_->toWorld(hero.position());
  card->run(act::seq{act::wait(delay), act::sineOut(act::scaleTo(0.15, 0.3f)), act::wait(0.05),
                     act::sineIn(act::together{act::moveTo(0.4, landing), act::scaleTo(0.4, 0)}),
                     act::call([] { playSound(kCardLandsSound); }), act::on(&hero, act::show()), shake});
}

void FightLayer::startMusic() {
  const int fightId = fightResult_.fightid();
  const fubenRecord* stage = GetTable().stage.find(stageId_);
  int music = kBattleMusic + randomBelow(2);
  if (scripted_fight::isOfIntroduction(fightId)) {
    music = kSecondBattleMusic;
  } else if (fightId == scripted_fight::kLast || (stage && std::ranges::count(kBossIcons, stage->icon) > 0)) {
    music = kBossMusic;
  }
  global().sound().playMusic(music, true, false);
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

void FightLayer::completeFight() {
  const Ref<FightLayer> heldUntilTheEnd = this;
  unschedule(kTimeTick);
  stopActions();
  stopMarching();
  // A fight that is skipped while the cards still fly must not begin after all.
  if (Node* introduction = child(kIntroductionTag)) {
    introduction->remove();
    for (const auto& [index, hero] : heroesByIndex_) hero->setVisible(true);
  }
  if (const Completion completion = std::exchange(completion_, nullptr)) completion(stageId_, isWin_);
}

}  // namespace game
