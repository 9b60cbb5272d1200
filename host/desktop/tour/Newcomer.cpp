/*
 * Plays a new game from the launch through its guided lessons. arrive leads to the first hero, and
 * followTutorial then repeats followLesson until the player has the FirstWine flag. A lesson has
 * two phases: sitThrough clears away what comes before it until a guide shows, then obeyGuide
 * carries out one step after another until the guide is gone. The waits in these loops are counted
 * in moments, so that a game that is stuck fails the tour instead of hanging it.
 */
#include "host/desktop/tour/Newcomer.h"

#include "Classes/Core/PopUpHold.h"
#include "Classes/Core/RowMark.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Bag/BagLayer.h"
#include "Classes/Layers/City/DrinkAnimation.h"
#include "Classes/Layers/Guide/StoryLayer.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Layers/Hero/SelectFirstHeroLayer.h"
#include "Classes/Layers/Mission/LoginAward.h"
#include "Classes/Layers/Mission/MissionCompleteLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/GuideSteps.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "Classes/Scene/Fight/LevelUpLayer.h"
#include "engine/ui/Widget.h"
#include "host/driver/Opening.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

constexpr Point kGoOnButtonCentre{60, 50}, kBesideEverything{5, 300};
// The steps that want a hero or a building dragged, and where their hand or arrow ends.
constexpr std::pair<int, Point> kDrags[] = {{kDraggingStep, YindaoLayer::kDragEnd},
                                            {kFirstBuildingStep, {230, 254}},
                                            {kReinforcementDraggingStep, {864, 288}}};
constexpr double kMomentSeconds = 0.5;
// The longest that a step may ignore the finger: a building rises, or a hero is strengthened.
constexpr int kMomentsOfPatience = 16;
// At half a second a moment, ten minutes of game time.
constexpr int kMomentsBetweenLessons = 1200;

void touchWherePointed(Tour& tour, const guideRecord& step) {
  // The record gives the button's corner: one at (700, 100) is tapped at (760, 150). Without a
  // button the centre of the hole is touched, and dragged from if the step stands in kDrags.
  if (step.buttonPicture >= 0) return tour.tap(Point(step.buttonX, step.buttonY) + kGoOnButtonCentre);
  const Point hole = Rect(step.holeX, step.holeY, step.holeWidth, step.holeHeight).center();
  const auto drag = std::ranges::find(kDrags, step.id, &std::pair<int, Point>::first);
  drag == std::end(kDrags) ? tour.tap(hole) : tour.drag(hole, drag->second, 1);
}

}  // namespace

void arrive(Tour& tour, std::string_view firstHero) {
  beginNewGame(tour);
  passOpening(tour);
  nameLord(tour);
  chooseFirstHero(tour, firstHero);
}

void beginNewGame(Tour& tour) {
  tour.peer();
  tour.bootToLogin();
  tour.command("seed 1");
  srand48(1);
  tour.setPace(Tour::Hasty);
  tour.tapText("进入游戏");
}

void nameLord(Tour& tour) {
  tour.write("请输入名字", "新主公");
  tour.tapText("踏入乱世");
  tour.await<SelectFirstHeroLayer>();
}

void chooseFirstHero(Tour& tour, std::string_view name) {
  tour.choose(name);
  tour.advance(1.5);
  tour.tapText("就是他了");
  tour.settle();
}

int guideStep(Tour& tour) {
  const YindaoLayer* guide = tour.find<YindaoLayer>();
  return guide ? guide->step() : kNoGuideStep;
}

// Call it only while a guide shows, since the step serves as a row of the guide's table. The touch
// is repeated every moment until the step's number changes or the guide goes.
void obeyGuide(Tour& tour) {
  const int step = guideStep(tour);
  for (int moment = 0; guideStep(tour) == step; ++moment) {
    tour.require(moment < kMomentsOfPatience, "step " + std::to_string(step) + " goes on");
    touchWherePointed(tour, GetTable().guide.row(step));
    tour.advance(kMomentSeconds);
    tour.settle();
  }
}

// Makes at most one touch in a call, for the first case that fits, so the order of the cases
// decides which of two open layers goes first. With nothing to touch it is still busy while
// pop-ups are held.
bool sitThrough(Tour& tour) {
  const Widget* skipFight = tour.named("skip_button");
  bool busy = true;
  if (tour.withRow(StoryLayer::kRowSkip))
    tour.tapRow(StoryLayer::kRowSkip);
  else if (const Node* ok = tour.named("ok_button"))
    tour.tapNode(ok);
  else if (tour.find<FightResultLayer>() || tour.find<LevelUpLayer>() || tour.find<MissionCompleteLayer>() ||
           tour.find<DrinkAnimation>())
    tour.tap(kBesideEverything);
  else if (tour.find<LoginAward>() && tour.withText("领取"))
    tour.tapText("领取");
  else if (skipFight && skipFight->isBright())
    tour.tapNode(skipFight);
  else
    busy = PopUpHold::isHeld();
  // Time must pass in the idle case too, or the loops that call this would use up their moments
  // without the game moving on.
  tour.advance(kMomentSeconds);
  return busy;
}

void fightToTheEnd(Tour& tour) {
  for (int moment = 0; sitThrough(tour); ++moment) {
    tour.require(moment < kMomentsBetweenLessons, "the fight ends");
    const Node* goOn = tour.withText("继续战斗");
    if (goOn) tour.tap(goOn->worldBox().center());
  }
}

const Node* frontmostCloseButton() {
  const std::string_view picture = GetTable().component.row(BagLayer::kRowClose).image.c_str();
  // Pages have close buttons of their own rows, so they are known by sharing the picture of the
  // bag's. A node without a row gives a null pointer here and is passed over.
  return findShown(director().running(), [&](Node& node) {
    const int* row = std::get_if<int>(node.attribute(kRowAttribute));
    return row && GetTable().component.row(*row).image.c_str() == picture;
  });
}

void followLesson(Tour& tour, const std::function<void(int)>& onStep) {
  for (int moment = 0; guideStep(tour) == kNoGuideStep; ++moment) {
    tour.require(moment < kMomentsBetweenLessons, "a lesson begins");
    sitThrough(tour);
  }
  while (guideStep(tour) != kNoGuideStep) {
    if (onStep) onStep(guideStep(tour));
    obeyGuide(tour);
  }
}

void followTutorial(Tour& tour, const std::function<void(int)>& onStep) {
  while (!GetPlayer()->hasExFlag(FirstWine)) followLesson(tour, onStep);
}

}  // namespace desktop
