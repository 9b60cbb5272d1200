/*
 * Plays a flight in which the flyer keeps its x while the course of cards slides left beneath it.
 * A first tap leads from Intro to Flying, where update() moves everything each frame until
 * CheckBox() reports an end. Stopped then covers the closing animation, after which Caught closes
 * on a touch and Fallen starts a new game. distance_ drives the rest: score, scrolling, speed, new
 * columns and the choice of heroes.
 */
#include "Classes/Layers/Activity/ActivityHeroBirdLayer.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Layers/Common/Items/HeroCard.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Rules/Limits.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

// Each is also its z. The flyer takes the hint's place.
enum Tag { kCourseTag = 1, kHintTag = 2, kFlyerTag = 2, kIntroTag = 3 };
enum Icon { kHintIcon = 2373, kIntroIcon = 2374 };
constexpr int kTextFallenOut = 1662;

constexpr Point kHintLow{282, 223}, kHintHigh{282, 323}, kIntroPlace{277, 131};
constexpr double kHintSeconds = 0.5;

constexpr int kFlyerItem = 10006, kFlyerPriority = 9998;
constexpr float kFlyerScale = 0.5f;
constexpr Point kFlyerStart{100, 300};
constexpr float kFloor = 80, kCeiling = 540;
constexpr float kFirstSpeed = 100, kFirstFallSpeed = 50;
constexpr float kTapLift = 10, kRiseLength = 50, kRiseSpeed = 100, kRiseHaste = 50;
// Every step of the distance makes the flight faster, and a fall steeper.
constexpr float kStepLength = 50, kSpeedPerStep = 0.5f, kFallSpeedPerStep = 10;

constexpr float kScreenWidth = 960, kFirstColumn = 600, kLeastColumnGap = 250;
constexpr int kColumnGapSpread = 50;
constexpr int kRows = 5, kGapStarts = 4, kLeastGapRows = 3;
constexpr float kTopRowY = 445, kRowHeight = 90;
constexpr float kCardScale = 0.13f, kCardNameScale = 8;
constexpr int kCardZ = 2;
constexpr int kLastStage = 6, kHeroesPerStage = 4;
constexpr double kBlinkSeconds = 0.8, kPauseAfterFall = 0.5, kPauseAfterCatch = 0.8;

void start(int number, const std::vector<int>& heroIds) {
  // An empty list would make createone() take a remainder by zero.
  if (!heroIds.empty()) showOnScene(ActivityHeroBirdLayer::create(heroIds, number), MiniGame::kZ);
}

const FillHooks fill([] { hook::startHeroBird = start; });

}  // namespace

bool ActivityHeroBirdLayer::init(const std::vector<int>& heroIds, int number) {
  MiniGame::init();
  heroIds_ = heroIds;
  number_ = number;
  score_ = rows_.add<Label>(kScore, rows_.add(kFrame));
  refeshpoint();
  course_ = Node::create();
  add(course_, kCourseTag, kCourseTag);
  addIcon(kHintIcon, kHintLow, {0.5, 0.5}, kHintTag, kHintTag)
      ->run(
          act::forever(act::seq{act::moveTo(kHintSeconds, kHintHigh), act::moveTo(kHintSeconds, kHintLow)}));
  addIcon(kIntroIcon, kIntroPlace, {}, kIntroTag, kIntroTag);
  return true;
}

bool ActivityHeroBirdLayer::onTouchBegan(Touch&) {
  // Closing and jumping react to the press, starting and restarting to the release, so the tap
  // that starts the flight is not also a jump.
  if (state_ == State::Caught) remove();
  if (state_ == State::Flying) Jump();
  return true;
}

void ActivityHeroBirdLayer::onTouchEnded(Touch&) {
  if (state_ == State::Intro) return gamestart();
  if (state_ != State::Fallen) return;
  // The new game is made first, while this layer and its hero list still exist.
  start(number_, heroIds_);
  remove();
}

void ActivityHeroBirdLayer::gamestart() {
  state_ = State::Flying;
  // The first column is placed by hand at 600, inside the screen. The next is due at 960, the
  // right edge, as soon as distance_ exceeds 0.
  nextColumn_ = kScreenWidth;
  speed_ = kFirstSpeed;
  fallSpeed_ = kFirstFallSpeed;
  removeChild(kIntroTag);
  removeChild(kHintTag);
  flyer_ = ItemNodeWithTouch::create(kFlyerItem, kFlyerPriority, 1);
  flyer_->setScale(kFlyerScale);
  rows_.add(kKite, flyer_, {.z = -1});
  addAt(*this, flyer_, kFlyerStart, {}, kFlyerTag, kFlyerTag);
  addColumn(kFirstColumn);
  everyFrame();
}

// A tap lifts the flyer 10 points at once and lets it rise for the next 50 points of distance. At
// the first speed, 100 plus 50 while rising, that lasts a third of a second and adds about 33
// points. Another tap restarts the length from the current distance; lengths do not add up.
void ActivityHeroBirdLayer::Jump() {
  flyer_->setY(flyer_->position().y + kTapLift);
  riseUntil_ = distance_ + kRiseLength;
}

void ActivityHeroBirdLayer::update(float seconds) {
  if (state_ != State::Flying) return;
  // Tests the positions left by the previous frame, before anything moves.
  if (CheckBox()) {
    state_ = State::Stopped;
    return;
  }
  const bool rising = distance_ < riseUntil_;
  // Each rise resets the fall speed, so the next fall starts gently however steep the last one had
  // become.
  if (rising) fallSpeed_ = kFirstFallSpeed;
  distance_ += (rising ? speed_ + kRiseHaste : speed_) * seconds;
  flyer_->setY(flyer_->position().y + (rising ? kRiseSpeed : -fallSpeed_) * seconds);
  // A column is added when its x reaches the right edge of the view. The following one lies 250 to
  // 299 points further on.
  if (distance_ + kScreenWidth > nextColumn_) {
    addColumn(nextColumn_);
    nextColumn_ += kLeastColumnGap + static_cast<float>(lrand48() % kColumnGapSpread);
  }
  course_->setX(-distance_);
  DownSpeedAdd(static_cast<int>(distance_ / kStepLength));
  refeshpoint();
}

void ActivityHeroBirdLayer::DownSpeedAdd(int step) {
  // Acts only when a new step is reached: at distance 49 the step is still 0, at 50 it becomes 1
  // and the speed goes from 100 to 100.5.
  if (std::exchange(steps_, step) >= step) return;
  speed_ += kSpeedPerStep;
  fallSpeed_ += kFallSpeedPerStep;
}

void ActivityHeroBirdLayer::refeshpoint() { score_->setText(std::to_string(static_cast<int>(distance_))); }

void ActivityHeroBirdLayer::addColumn(float x) {
  std::vector<int> rows;
  randindex(rows);
  for (const int row : rows) createone(row, x);
}

void ActivityHeroBirdLayer::randindex(std::vector<int>& rows) {
  // The gap may start in rows 0 to 3 and spans 3 or 4 rows. Start 0 with length 3 puts cards in
  // rows 3 and 4. Start 3 runs past the last row, leaving rows 3 and 4 open and cards in 0 to 2.
  // Every column holds at least one card.
  const long gapStart = lrand48() % kGapStarts;
  const long gapEnd = gapStart + kLeastGapRows + lrand48() % 2;
  for (int row = 0; row < kRows; ++row) {
    if (row < gapStart || row >= gapEnd) rows.push_back(row);
  }
}

void ActivityHeroBirdLayer::createone(int row, float x) {
  const int stage = std::min(static_cast<int>(distance_ / kScreenWidth), kLastStage);
  // At distance 2000 the stage is 2, so the hero comes from places 2 to 5. The last stage draws
  // from 6 to 9, and the remainder wraps round in a shorter list.
  const int heroId = heroIds_[(stage + lrand48() % kHeroesPerStage) % heroIds_.size()];
  const auto card = create_hero_card(kHeroCardRow, heroId, 0, 1, kCardNameScale);
  card->setScale(kCardScale);
  // The hero's id serves as the tag, from which catchHero() learns who was caught.
  addAt(*course_, card, {x, kTopRowY - kRowHeight * static_cast<float>(row)}, {}, kCardZ, heroId);
  // The wait is the time to cross the screen at the present speed plus a second. Speed never drops
  // during a flight, so the column has moved on by more than a screen when it is removed.
  card->run(act::seq{act::wait(kScreenWidth / speed_ + 1), act::removeSelf()});
}

bool ActivityHeroBirdLayer::CheckBox() {
  // World boxes are compared because the cards sit in the moving course and the flyer does not.
  // Leaving the bounds is tested first and wins over a touched card.
  const Rect box = flyer_->worldBox();
  if (box.y < kFloor || box.y + box.height > kCeiling) {
    fallOut();
    return true;
  }
  const auto card = std::ranges::find_if(course_->children(),
                                         [&](const Node* each) { return each->worldBox().intersects(box); });
  if (card == course_->children().end()) return false;
  catchHero(**card);
  return true;
}

Action ActivityHeroBirdLayer::become(State state) {
  // The state changes only when the running sequence gets to this action.
  return act::call(guard(this, [this, state] { state_ = state; }));
}

void ActivityHeroBirdLayer::fallOut() {
  const auto tell = [] { toast(kTextFallenOut); };
  // Touches do nothing for the 0.8 seconds of blinking and the 0.5 of pause, until Fallen is set.
  flyer_->run(
      act::seq{blink(kBlinkSeconds), act::call(tell), act::wait(kPauseAfterFall), become(State::Fallen)});
}

void ActivityHeroBirdLayer::catchHero(Node& card) {
  // This also cancels each card's timed removal, which could otherwise take the caught card away
  // in mid-animation.
  for (const Ref<Node>& each : course_->children()) each->stopActions();
  flyer_->run(blink(kBlinkSeconds));
  NetGiveItem(card.tag());
  card.run(act::seq{blink(kBlinkSeconds), flyHero(card.tag(), &card), act::wait(kPauseAfterCatch),
                    become(State::Caught)});
}

void ActivityHeroBirdLayer::NetGiveItem(int heroId) const {
  // The place in the list goes to the server along with the id; for a hero listed twice it is the
  // first place.
  const int index = static_cast<int>(std::ranges::find(heroIds_, heroId) - heroIds_.begin());
  if (index >= kKiteGameHeroes) return;
  server().HeroBirdResult(index, heroId, static_cast<int>(distance_),
                          distance_ >= kKiteDoubleDistance ? 2 : 1);
}

}  // namespace game
