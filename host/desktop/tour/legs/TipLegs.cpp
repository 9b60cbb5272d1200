// The adviser's single words after the tutorial: on a new kind of building, and after certain fights.
#include "Classes/Data/Table.h"
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/Campaign/TollGate2.h"
#include "Classes/Layers/Campaign/TollGate3.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/GuideSteps.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Stages.h"
#include "Classes/Scene/City/BuildListLayer.h"
#include "Classes/Scene/City/HomeLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "host/desktop/tour/Newcomer.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// The bound keeps readTip from waiting forever for a tip that does not come. After 400 moments the
// loop just ends, and the stop that follows is what reports the missing step.
constexpr int kMostMoments = 400;

// As for a player who is that far, its notice comes together with the tip.
void holdMission(Tour& tour, const std::function<bool(const missionRecord&)>& fits) {
  // The first mission in table order that fits is taken. When none fits, no command is sent and
  // the tip has to come without a mission's notice.
  const auto& missions = GetTable().mission;
  const auto mission = std::find_if(missions.begin(), missions.end(), fits);
  if (mission != missions.end()) tour.command("mission " + std::to_string(mission->id) + " 0 1");
}

// Whatever comes before the tip is sat through first. Then the expected step is photographed and
// obeyed once, and what follows is sat through too, so that the caller finds the screen free.
void readTip(Tour& tour, int step) {
  for (int moment = 0; guideStep(tour) == kNoGuideStep && moment < kMostMoments; ++moment) sitThrough(tour);
  tour.settle();
  tour.stop("step-" + std::to_string(step), [&] { return guideStep(tour) == step; });
  obeyGuide(tour);
  // A single obeyGuide must end the tip. A further step here would mean that a tip has started a
  // longer lesson.
  tour.require(guideStep(tour) == kNoGuideStep, "the tip has no sequel");
  while (sitThrough(tour)) continue;
}

void chooseCard(Tour& tour, std::string_view name) {
  constexpr int kMostDrags = 8;
  tour.tapRow(MainLayer::kBuildButton);
  tour.await<BuildListMainLayer>();
  // The card's text can be found while it is scrolled out of view or covered, and a tap would then
  // miss it. So the middle of its box must be exposed as well.
  const auto isInSight = [&] {
    const Node* card = tour.withText(name);
    return card && card->isExposedAt(card->worldBox().center());
  };
  // Each drag moves the list by 500 to the left and is given time to come to rest before the card
  // is looked for again. Eight drags cover 4000 at most.
  for (int drags = 0; !isInSight() && drags < kMostDrags; ++drags) {
    tour.drag({700, 250}, {200, 250}, 1.5);
    tour.advance(1.5);
  }
  tour.choose(name);
  // Some cards ask for a confirmation before the building can be placed, and others do not.
  if (tour.withText("确定")) tour.choose("确定");
}

void buildings(Tour& tour) {
  // What the building's own page says, which opens under the tip.
  const struct {
    // The step is the tip that the building must bring, and the page is a text that shows its own
    // page has opened.
    int tableId, step;
    const char *name, *page;
  } cases[] = {{kSmithyWithTip, kSmithyTip, "铁匠铺", "强化装备"},
               {kStoneStoreWithTip, kStoneStoreTip, "石仓", "本仓存放的石料"},
               {kArrowTowerWithTip, kArrowTowerTip, "箭塔", "箭塔1级"},
               {kHouseWithTip, kHouseTip, "民居", "民居1级"},
               {kPavilionWithTip, kPavilionTip, "凉亭", "凉亭"},
               {kPondWithTip, kPondTip, "鱼塘", "本次免费"},
               {kTentWithTip, kTentTip, "军帐", "军帐1级"}};
  constexpr double kBuilderRestSeconds = 120;
  // The home is razed and given just two buildings, so the row of sites used below is free. The
  // wood and stone are granted once and have to last for all seven cases.
  tour.enterGame(
      {"raze", "building 8 2 2", "building 112 2 6", "attribute PDT_WOOD 5000", "attribute PDT_STONE 5000"});
  // The grid is kept by reference for the whole loop, so nothing in the loop may leave the home
  // scene.
  HomeBuildingContainer& grid = *tour.await<HomeLayer>().getHomeContainer();
  for (int place = 0; const auto& [tableId, step, name, page] : cases) {
    // The building's mission is found through its flag: the mission whose first target is that
    // flag is the one to hold while the tip comes.
    const int flag = GetTable().building.row(tableId).missionFlag;
    holdMission(tour, [&](const missionRecord& row) { return row.targets[0] == flag; });
    chooseCard(tour, name);
    // Choosing the card has left the new building active in the grid but not yet placed. It is
    // dereferenced at once, so chooseCard has to have succeeded.
    const Node& ghost = *grid.getActivatedNode();
    // The first value stays 8 and the second grows by 2 with each case: 9, 11, 13 and so on to 21
    // for the seventh. That keeps each building clear of the one before.
    const Point site = grid.getPositionByPointRowAndColInContainer({8, 9 + 2 * place++});
    tour.drag(ghost.worldBox().center(), grid.toWorld(site));
    tour.tapNode(ghost.child(BuildingEntity::kConfirmMenuTag)->children().front());
    readTip(tour, step);
    tour.awaitText(page);
    // More than one page may lie open after the tip. All are closed from the front, because the
    // next case has to reach the build button beneath them.
    while (const Node* close = frontmostCloseButton()) {
      tour.tapNode(close);
      tour.advance(1);
    }
    tour.step(kBuilderRestSeconds);
    tour.advance(1);
  }
}

// The way to a fight leads from the chapter to the stage and through two more screens with a fight
// button each. The campaign screen must be open or about to open; the caller taps its button.
void march(Tour& tour, const fubenRecord& stage) {
  tour.await<TollGate1>();
  tour.choose(GetTable().chapter.row(stage.sceneId).name.utf8());
  tour.choose(stageName(stage).utf8());
  tour.tapRow(TollGate2::kRowFight);
  tour.tapRow(TollGate3::kRowFight);
}

void fights(Tour& tour) {
  const struct {
    int stageId, step;
    // The order of the cases matters: the first sets flag 1754 and the last puts it back to 0.
    const char* command;
  } cases[] = {{4, kForgeTip, "flag 1754"}, {8, kStarsTip, "exdata 110 2"}, {3, kFriendsTip, "flag 1754 0"}};
  tour.enterGame();
  // The campaign is opened once for all cases. Later rounds rely on the campaign screen being back
  // after readTip, and march waits for it.
  tour.tapRow(MainLayer::kCampaignButton);
  for (const auto& [stageId, step, command] : cases) {
    const fubenRecord& stage = GetTable().stage.row(stageId);
    // The stage's first star is taken away before the fight, so that winning it is news again.
    tour.command("flag " + std::to_string(stage.starFlag[0]) + " 0");
    tour.command(command);
    holdMission(tour, [&](const missionRecord& row) {
      return row.jumpKind == kToStage && row.jumpTarget == stage.id;
    });
    march(tour, stage);
    readTip(tour, step);
  }
}

// The lesson comes in the first pause, so not even the strongest riders may win before it.
void lateReinforcements(Tour& tour) {
  tour.enterGame({"flag 601 0", "attribute PDT_LEVEL 40", "hero 13003 80 1 0", "hero 13010 80 0 0"});
  tour.tapRow(MainLayer::kCampaignButton);
  march(tour, GetTable().stage.row(0));
  // Nothing is sat through here; the fight simply runs until this very step shows. followLesson
  // then takes the lesson from there, and the fight is played out so that the leg does not end in
  // the middle of it.
  tour.runUntil([&] { return guideStep(tour) == kFirstReinforcementStep; }, "the lesson on reinforcements");
  followLesson(tour);
  fightToTheEnd(tour);
}

const EnlistLeg reinforcementsLeg{{"tips-reinforcements", lateReinforcements}};
const EnlistLeg buildingsLeg{{"tips-buildings", buildings}};
const EnlistLeg fightsLeg{{"tips-fights", fights}};

}  // namespace
}  // namespace desktop
