// A new player follows the guide from a new home, and touches only where it points; and others, to whom
// something happens on the way. A few of those walk unless TUTORIAL_ALL is set.
#include <cstdlib>
#include <map>
#include <span>

#include "Classes/Data/Table.h"
#include "Classes/Layers/Campaign/Stages.h"
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/Campaign/TollGate2.h"
#include "Classes/Layers/Campaign/TollGate3.h"
#include "Classes/Layers/Common/Items/HeroItemNode.h"
#include "Classes/Layers/Hero/SelectFirstHeroLayer.h"
#include "Classes/Layers/Mission/LoginAward.h"
#include "Classes/Layers/Mission/MissionLayer.h"
#include "Classes/Layers/Mission/StoryMission.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/GuideSteps.h"
#include "Classes/Rules/Stages.h"
#include "Classes/Scene/City/BuildListLayer.h"
#include "Classes/Scene/City/HomeLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Scene/Fight/FightFailGuideLayer.h"
#include "Classes/Util/Format.h"
#include "engine/ui/MenuItem.h"
#include "host/desktop/Folders.h"
#include "host/desktop/tour/Newcomer.h"
#include "host/driver/Opening.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// The values are ids of rows in the stage table and are handed to stage() as they are. They are
// also counted through from kFirstStage upwards by actAlone.
enum Stage { kFirstStage = 0, kStageThatOpensTheCity = 1, kStageBeforeReinforcements = 2 };
// The names are tapped as they stand on the screen. enlist compares these pointers and not the
// letters, so a usual hero must be taken from this array.
constexpr const char* kFirstHeroes[] = {"关羽", "张辽", "孙策"};
// The order is that of the lesson, and walkTutorial compares it one by one with what it has seen.
// mishaps leaves out the first entry, which comes before the lesson proper.
constexpr int kStepsOfReinforcements[] = {kStepBeforeReinforcements, kFirstReinforcementStep,
                                          kReinforcementDraggingStep, kLastReinforcementStep};
constexpr GridCell kNewBuildingsPlace{10, 10};
// Bounds playUntil, so that a game that has got stuck fails with a message instead of running on.
constexpr int kMostMoments = 1200;
// Lets the screen beneath a new step finish what it is doing.
constexpr double kReadingSeconds = 4;

using Condition = std::function<bool()>;

// The steps from the first hero to the first feast. Unlike tips, they show the player what to touch.
std::vector<int> stepsOfTutorial(const Table& tables) {
  // The tables are a parameter because this is also called while the legs are being named, before
  // the game has any. A step counts if it has a light with some width and comes before the
  // reinforcements.
  std::vector<int> steps;
  for (const guideRecord& step : tables.guide)
    if (step.holeWidth > 0 && step.id < kFirstReinforcementStep) steps.push_back(step.id);
  return steps;
}

// These are the kinds of node that a player can touch. Without this choice the search would also
// stop at panels and pictures that happen to contain the light's middle.
bool isPointedAt(const Node& node) {
  return as<Button>(&node) || as<MenuItem>(&node) || as<HeroItemNode>(&node) || as<BuildNodeUI>(&node) ||
         as<BuildingEntity>(&node);
}

// How far the middle of a step's light lies from that of what it shows. A light of another height is meant to
// show less or more than that.
Point lightBesideTarget(const guideRecord& step) {
  constexpr float kFrame = 8;
  const Rect light(step.holeX, step.holeY, step.holeWidth, step.holeHeight);
  const Node* target = findShown(director().running(), [&](Node& node) {
    return isPointedAt(node) && node.worldBox().contains(light.center());
  });
  // A light over nothing touchable has no target to be measured against. It yields 0,0, which the
  // caller takes as well placed.
  if (!target) return {};
  const Rect box = target->worldBox();
  const Point beside = light.center() - box.center();
  // Sideways the distance always counts, but up and down only if the heights differ by less than
  // 8. A light 96 high on a button of 100 is measured both ways; one 60 high is measured only
  // sideways.
  return {beside.x, std::abs(light.height - box.height) < kFrame ? beside.y : 0};
}

const fubenRecord& stage(int id) { return GetTable().stage.row(id); }
bool hasFeasted() { return GetPlayer()->hasExFlag(FirstWine); }

// Each call makes one tap and leaves the next to a later call, which looks at the city afresh.
// From the last branch to the first that gives the way: open the list of buildings, confirm the
// place, select the finished tavern, enter it.
void seeToTheTavern(Tour& tour, HomeBuildingContainer& grid) {
  const DBBuild* tavern = GetPlayer()->getBuildByType(BT_PUB);
  const Node* chosen = grid.getActivatedNode();
  if (tavern && chosen)
    tour.tapText("进入");
  else if (tavern)
    tour.tap(grid.child(tavern->createid())->worldBox().center());
  else if (chosen)
    tour.tapNode(chosen->child(BuildingEntity::kConfirmMenuTag)->children().front());
  else
    tour.tapRow(MainLayer::kBuildButton);
}

// One tap of a player whom nobody leads, and who wants that stage won and a feast in his tavern.
void actAlone(Tour& tour, int wanted) {
  // The order of these tries is the player's order of wishes. The fight buttons come first, the
  // later screen before the earlier one, and closing comes after them and the tavern's business,
  // or he would shut the screens he needs.
  const Node* next = tour.withRow(TollGate3::kRowFight);
  if (!next) next = tour.withRow(TollGate2::kRowFight);
  // Recruiting is wanted only until the first feast. After that the button is passed over, and the
  // tavern is closed like any other page.
  if (!next && !hasFeasted()) next = tour.withText("招募一次");
  if (!next && tour.find<BuildListMainLayer>()) next = tour.withText("酒馆");
  if (!next) next = frontmostCloseButton();
  if (!next) next = tour.withText("开启城池");
  if (next) return tour.tapNode(next);

  const bool won = isCleared(stage(wanted));
  if (tour.find<TollGate1>()) {
    // This finds the first stage not yet cleared, up to the wanted one. With 2 wanted and only
    // stage 0 cleared, it stops at 1 and that stage is tapped. Once the wanted stage is won, the
    // campaign is closed instead.
    int open = kFirstStage;
    while (open < wanted && isCleared(stage(open))) ++open;
    won ? tour.tapRow(TollGate1::kRowClose) : tour.tapText(stageName(stage(open)).utf8());
  } else if (!won) {
    tour.tapRow(MainLayer::kCampaignButton);
  } else if (HomeLayer* city = tour.find<HomeLayer>()) {
    seeToTheTavern(tour, *city->getHomeContainer());
  }
}

// It has the same form as obeyGuide, so playUntil can be given either to decide what happens at a
// lesson.
void skipGuide(Tour& tour) { tour.choose("跳过引导"); }

// He obeys whatever lesson comes, without taking time to read, and finds his own way where none does.
void playUntil(Tour& tour, const Condition& done, void (*onGuide)(Tour&) = obeyGuide,
               int wanted = kStageThatOpensTheCity) {
  // The condition is tested before each moment, so a step that is waited for is still untouched
  // when this returns. The player acts alone only after two moments in a row in which there was
  // nothing to sit through: idle goes from 0 to 1 to 2, then he taps once and it starts again at
  // 0.
  for (int moment = 0, idle = 0; !done(); ++moment) {
    tour.require(moment < kMostMoments, "the game can be played on");
    if (guideStep(tour) != kNoGuideStep) {
      onGuide(tour);
      idle = 0;
    } else if (idle == 2) {
      actAlone(tour, wanted);
      tour.settle();
      idle = 0;
    } else {
      idle = sitThrough(tour) ? 0 : idle + 1;
    }
  }
}

void walkTutorial(Tour& tour, const char* hero) {
  std::vector<int> seen;
  // It is called for each step of a lesson, before the player obeys. The step is noted for the
  // later comparison, the screen gets time to settle, and then the picture is taken and the light
  // measured.
  const auto read = [&](int step) {
    seen.push_back(step);
    tour.advance(kReadingSeconds);
    const std::string name = "step-" + std::to_string(step);
    tour.snapshot(name);
    // The light may be off by less than 6 in either direction. The larger of the two distances
    // decides.
    constexpr float kFarthest = 6;
    const Point beside = lightBesideTarget(GetTable().guide.row(step));
    tour.require(std::max(std::abs(beside.x), std::abs(beside.y)) < kFarthest,
                 formatText("%s lights up its target, not %.0f,%.0f beside it", name, beside.x, beside.y));
  };
  arrive(tour, hero);
  followTutorial(tour, read);
  // Each step must have come exactly once, but in no fixed order. The exchange also empties the
  // list, so that the steps of the reinforcements can be compared on their own later.
  tour.require(std::ranges::is_permutation(std::exchange(seen, {}), stepsOfTutorial(GetTable())),
               "every step has come");
  const DBItem& first = *GetPlayer()->GetBagItem(HEROUSED, 0);
  tour.require(itemExNumber(first, HEDT_LEVEL) > 1, "the first hero is stronger");
  tour.require(PlayerBags::GetItemExData(&first, HEDT_EQUIP_ARMOR) > 0, "he wears his armour");
  const int tavern = static_cast<int>(GetPlayer()->getBuildByType(BT_PUB)->id());
  // The grid is asked whether a building of the tavern's kind would fit at 10,10. The answer is
  // kFree only if nothing built during the tutorial stands in the way.
  tour.require(tour.find<HomeLayer>()->getHomeContainer()->collideCheck(-1, tavern, kNewBuildingsPlace) ==
                   HomeBuildingContainer::kFree,
               "the next building has room where it appears");

  // He now plays on by himself, and the next lesson of whatever kind ends it. Stage 2 is wanted
  // because winning up to there brings the reinforcements.
  playUntil(
      tour, [&] { return guideStep(tour) != kNoGuideStep; }, obeyGuide, kStageBeforeReinforcements);
  followLesson(tour, read);
  tour.stop<LoginAward>("first-sign-in");
  // This is checked before the fight, so that the star found at the end must come from it.
  tour.require(!hasStar(stage(kFirstStage), 1), "the first stage has a star left to fight for");
  // The condition does work of its own here: each test sits through one more thing, and the first
  // moment with nothing left ends the loop.
  playUntil(tour, [&] { return !sitThrough(tour); });
  tour.choose(stageName(stage(kFirstStage)).utf8());
  tour.tapRow(TollGate2::kRowFight);
  tour.tapRow(TollGate3::kRowFight);
  followLesson(tour, read);
  // Here the order counts as well, and the list holds just the steps since it was emptied.
  tour.require(std::ranges::equal(seen, kStepsOfReinforcements), "reinforcements are taught");
  fightToTheEnd(tour);
  tour.require(hasStar(stage(kFirstStage), 1), "the lent hero has won the star");
}

// It is the mission that tells him of the city.
void walkWithoutGuide(Tour& tour, const char* hero) {
  arrive(tour, hero);
  // The button that opens the city is only waited for, not tapped, since the mission is to lead
  // him there.
  playUntil(
      tour, [&] { return tour.withText("开启城池") != nullptr; }, skipGuide);
  tour.tapRow(MainLayer::kMissionButton);
  tour.stop("mission", "广纳贤才");
  tour.tapRow(StoryMission::kGoTo);
  tour.awaitGone<MissionLayer>();
  playUntil(tour, hasFeasted, skipGuide);
}

// ---- What happens on the way. Each ends where the player plays on.

void playToStep(Tour& tour, const char* hero, int step) {
  // It returns with the step on the screen and not yet obeyed, so that the caller can skip it or
  // close the game right there.
  arrive(tour, hero);
  playUntil(tour, [&] { return guideStep(tour) == step; });
}

void playIntoFight(Tour& tour, int stageId) {
  // Both parts are needed: the fight screen alone would also match the fight of another stage or
  // the one in the opening.
  playUntil(tour, [&] { return now_fuben == stageId && tour.find<FightLayer>(); });
}

// For a player who had no name yet when the game was closed: he goes through the opening again
// from the start. Whoever has been named comes back with signInAgain instead and keeps what he has
// done.
void startOver(Tour& tour, const char* hero) {
  tour.bootAgain();
  tour.setPace(Tour::Hasty);
  tour.tapText("进入游戏");
  passOpening(tour);
  nameLord(tour);
  chooseFirstHero(tour, hero);
}

void closeInTheOpening(Tour& tour, const char* hero) {
  beginNewGame(tour);
  tour.await<StoryLayer>();
  while (!tour.find<FightLayer>()) sitThrough(tour);
  tour.advance(kReadingSeconds);
  startOver(tour, hero);
}

void closeAtTheNaming(Tour& tour, const char* hero) {
  beginNewGame(tour);
  passOpening(tour);
  startOver(tour, hero);
}

void closeAtTheFirstHero(Tour& tour, const char* hero) {
  beginNewGame(tour);
  passOpening(tour);
  nameLord(tour);
  // The lord has his name by now, so after signing in again only the choice of the hero is still
  // to be made.
  tour.signInAgain();
  chooseFirstHero(tour, hero);
}

void closeInTheFirstStory(Tour& tour, const char* hero) {
  arrive(tour, hero);
  tour.await<StoryLayer>();
  tour.signInAgain();
}

// The stage is a template argument, so that each instance has the plain two parameters of a Walk
// and can stand in the list of mishaps.
template <int kStage>
void closeInFight(Tour& tour, const char* hero) {
  arrive(tour, hero);
  playIntoFight(tour, kStage);
  tour.advance(kReadingSeconds);
  tour.signInAgain();
}

template <int kStage>
void loseFight(Tour& tour, const char* hero) {
  arrive(tour, hero);
  // The stage is made to be won, but not in one round. The server fights with the game's own tables.
  auto& fight = const_cast<fightRecord&>(GetTable().fight.row(stage(kStage).fightId));
  // One round is too short to win. The old number is kept and put back as soon as the fight is
  // lost, because the walk goes on until the feast and needs this stage won.
  const int fair = std::exchange(fight.maxRounds, 1);
  playUntil(tour, [&] { return tour.find<FightFailGuideLayer>() != nullptr; });
  fight.maxRounds = fair;
  tour.require(!isCleared(stage(kStage)), "the fight is lost");
}

// The lesson cannot be skipped, but the game can be closed.
void closeInReinforcements(Tour& tour, const char* hero, int step) {
  // This starts from the main layer and therefore has to follow a sign-in. The first stage is
  // fought again, and the lesson is obeyed up to the wanted step.
  const auto fightAgainUntil = [&](int wanted) {
    tour.tapRow(MainLayer::kCampaignButton);
    tour.choose(stageName(stage(kFirstStage)).utf8());
    playUntil(tour, [&] { return guideStep(tour) == wanted; });
  };
  arrive(tour, hero);
  playUntil(tour, [] { return isCleared(stage(kFirstStage)); });
  tour.signInAgain();
  // The game is closed at the given step and then once more at the last one, so the lesson has to
  // begin again after each break. If the given step is the last, the same break simply happens
  // twice.
  fightAgainUntil(step);
  tour.signInAgain();
  fightAgainUntil(kLastReinforcementStep);
  tour.signInAgain();
}

using Walk = std::function<void(Tour&, const char* hero)>;
// The name becomes the end of the leg's name and is also the key under which its usual hero is
// found.
struct Mishap {
  std::string name;
  Walk happen;
};

// Eight mishaps are fixed, two are added for each step given, and three for the reinforcements.
// With the usual two steps that makes 8 + 4 + 3 = 15.
std::vector<Mishap> mishaps(const std::vector<int>& steps) {
  std::vector<Mishap> all{{"close-in-opening", closeInTheOpening},
                          {"close-at-naming", closeAtTheNaming},
                          {"close-at-first-hero", closeAtTheFirstHero},
                          {"close-in-first-story", closeInTheFirstStory},
                          {"close-in-fight-0", closeInFight<kFirstStage>},
                          {"close-in-fight-1", closeInFight<kStageThatOpensTheCity>},
                          {"lose-fight-0", loseFight<kFirstStage>},
                          {"lose-fight-1", loseFight<kStageThatOpensTheCity>}};
  for (const int step : steps) {
    // The step is captured by value, since the walk runs long after this list and its loop are
    // gone.
    all.push_back({"skip-at-" + std::to_string(step), [step](Tour& tour, const char* hero) {
                     playToStep(tour, hero, step);
                     skipGuide(tour);
                   }});
    all.push_back({"close-at-" + std::to_string(step), [step](Tour& tour, const char* hero) {
                     playToStep(tour, hero, step);
                     tour.signInAgain();
                   }});
  }
  for (const int step : std::span(kStepsOfReinforcements).subspan(1)) {
    all.push_back({"close-at-" + std::to_string(step),
                   [step](Tour& tour, const char* hero) { closeInReinforcements(tour, hero, step); }});
  }
  return all;
}

// With TUTORIAL_ALL each walk is there once for each first hero.
void enlist(const std::string& name, const Walk& walk, const char* usualHero) {
  // Without a usual hero nothing is enlisted here, and the walk exists only with TUTORIAL_ALL. The
  // walk and the hero are copied into the leg, which outlives this call.
  if (usualHero) EnlistLeg{{name, [=](Tour& tour) { walk(tour, usualHero); }}};
  if (!std::getenv("TUTORIAL_ALL")) return;
  for (int number = 0; const char* hero : kFirstHeroes) {
    // The count goes on for the usual hero too, so a number always means the same hero. For 关羽 as
    // the usual one the legs are the plain name, then -hero2 and -hero3.
    ++number;
    if (hero != usualHero)
      EnlistLeg{{name + "-hero" + std::to_string(number), [=](Tour& tour) { walk(tour, hero); }}};
  }
}

// The initializer runs before main and enlists all walks; the bool only gives it something to
// initialize. It may rely on the arrays above because they are constants from the start.
const bool enlisted = [] {
  // The keys must match the names that mishaps builds, so they are put together from the same
  // steps. Four of the mishaps walk by default; a name without an entry here gets a null hero.
  const std::map<std::string, const char*> usual{
      {"skip-at-" + std::to_string(kDraggingStep), kFirstHeroes[1]},
      {"close-at-first-hero", kFirstHeroes[2]},
      {"close-at-" + std::to_string(kFirstBuildingStep), kFirstHeroes[0]},
      {"lose-fight-1", kFirstHeroes[1]}};
  std::vector<int> steps{kDraggingStep, kFirstBuildingStep};
  if (std::getenv("TUTORIAL_ALL")) {
    // The legs are named before the game loads its tables.
    Table tables;
    tables.loadFolder(findPack() + "/config");
    steps = stepsOfTutorial(tables);
  }
  enlist("tutorial", walkTutorial, kFirstHeroes[0]);
  enlist("tutorial-skipped", walkWithoutGuide, kFirstHeroes[2]);
  for (const auto& [name, happen] : mishaps(steps)) {
    // Each mishap is followed by play until the first feast, which proves that the game can still
    // be carried on after it.
    const auto walk = [happen](Tour& tour, const char* hero) {
      happen(tour, hero);
      playUntil(tour, hasFeasted);
    };
    enlist("tutorial-" + name, walk, usual.contains(name) ? usual.at(name) : nullptr);
  }
  return true;
}();

}  // namespace
}  // namespace desktop
