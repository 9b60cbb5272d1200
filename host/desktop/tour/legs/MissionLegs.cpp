// The mission screen, where its go-to buttons lead, the notice of a completed mission, and the sign-in award.
#include "Classes/Data/Table.h"
#include "Classes/Layers/Activity/ActiveLayer.h"
#include "Classes/Layers/Bag/BagLayer.h"
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/Common/ResourceBar/MissionMark.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Mission/EveryDayMission.h"
#include "Classes/Layers/Mission/GrowthAward.h"
#include "Classes/Layers/Mission/LoginAward.h"
#include "Classes/Layers/Mission/MissionCompleteLayer.h"
#include "Classes/Layers/Mission/MissionLayer.h"
#include "Classes/Layers/Mission/StoryMission.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Constants.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Scene/Fight/LevelUpLayer.h"
#include "engine/base/Clock.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

constexpr int kStrengtheningErrand = 11;

int gold() { return GetPlayer()->GetAttribute(PDT_GOLD); }

void openMissions(Tour& tour, Tour::Commands commands = {}) {
  tour.enterGame(commands);
  tour.tapRow(MainLayer::kMissionButton);
  tour.await<MissionLayer>();
}

void tapAndSettle(Tour& tour, int row) {
  tour.tapRow(row);
  tour.settle();
}

void story(Tour& tour) {
  openMissions(tour);
  tour.stop("list", "任务目标");
  tour.tapRow(StoryMission::kGoTo);
  tour.stop<TollGate1>("led-to-the-stage");
}

// Another mission is chosen by scrolling to it.
void choice(Tour& tour) {
  openMissions(tour, {"exdata AllEquipEnhance 0", "mission 11 0 3"});
  tour.awaitText("强化装备1次（0/1）");
  tour.drag({150, 80}, {150, 380});
  tour.advance(1.5);
  tour.stop("second", "通关神亭岭（0/1）");
}

// The lord follows a mission with that kind of destination.
void follow(Tour& tour, const missionRecord& errand) {
  tour.command("mission " + std::to_string(errand.id) + " 0 99");
  tour.settle();
  tour.tapRow(MainLayer::kMissionButton);
  tour.await<MissionLayer>();
  if (MissionModel::ofType(kStoryMissionType).front().missionId != errand.id) {
    tour.drag({150, 80}, {150, 380});
    tour.advance(1.5);
  }
  tour.tapRowBeside(errand.name.utf8(), StoryMission::kGoTo);
  tour.settle();
  tour.awaitGone<MissionLayer>();
}

void goTo(Tour& tour, int jumpKind) {
  const missionRecord* errand = nullptr;
  for (const missionRecord& row : GetTable().mission) {
    if (row.type == kStoryMissionType && row.jumpKind == jumpKind) errand = &row;
  }
  follow(tour, *errand);
}

// The sample's missions lead neither to the heroes nor to the bag, so one is sent there.
void toMarkedTab(Tour& tour, MissionJump jumpKind, int target, std::string_view tabName, int markerRow) {
  tour.enterGame({"exdata AllEquipEnhance 0"});
  auto& errand = const_cast<missionRecord&>(GetTable().mission.row(kStrengtheningErrand));
  errand.jumpKind = jumpKind;
  errand.jumpTarget = target;
  follow(tour, errand);
  const Node* tab = findChildByMissionMark(engine::director().running(), tabName);
  tour.require(tab && tab->child(kMissionMarkerTag), "the tab is marked");
  tour.awaitRow(markerRow);
  tour.snapshot("marked-tab");
}

void toBag(Tour& tour) { toMarkedTab(tour, kToBag, 2, "装备", kBagMarker); }
void toHeroes(Tour& tour) { toMarkedTab(tour, kToHeroes, 1, "强化", kHeroScreenMarker); }

void toFriends(Tour& tour) {
  tour.enterGame();
  goTo(tour, kToFriendSearch);
  tour.stop<SocialNetworkLayer>("search");
}

void toCity(Tour& tour) {
  tour.enterGame();
  goTo(tour, kToCity);
  tour.awaitRow(MainLayer::kMissionButton);
}

void toHub(Tour& tour) {
  tour.enterGame();
  goTo(tour, kToDailyHub);
  tour.stop<ActiveLayer>("hub");
}

void growth(Tour& tour) {
  openMissions(tour);
  tour.tapRow(MissionLayer::kGrowthButton);
  tour.stop("list", "主公达到15级");
  const int before = gold();
  tour.tapRowBeside("主公达到15级", GrowthAward::kClaim);
  tour.settle();
  tour.require(gold() == before + 60, "the award is paid once");
  tour.stop("next-of-the-series", "主公达到20级");
  tour.tapRow(MissionLayer::kClose);
  tour.awaitGone<MissionLayer>();
}

void daily(Tour& tour) {
  openMissions(tour, {"exdata DayMissionScore 70"});
  tour.tapRow(MissionLayer::kDailyButton);
  tour.stop("chests-wait", "本次免费");
  tapAndSettle(tour, EveryDayMission::kFirstOpenChest + 1);
  tapAndSettle(tour, EveryDayMission::kRefresh);
  tour.awaitToastsGone();
  tour.stop("claimed", "50");
  const int before = gold();
  tour.tapRow(EveryDayMission::kRefresh);
  tour.tapText("确定");
  tour.settle();
  tour.require(gold() == before - 50, "the second refresh costs gold");
}

// Its experience raises the lord, who hears of that next.
void completed(Tour& tour) {
  tour.enterGame({"exdata AllEquipEnhance 0", "mission 11 0 3", "attribute PDT_EXPERIENCE 2100"});
  tour.command("exdata AllEquipEnhance 3");
  GetPlayer()->RequestExFlag();
  tour.stop<MissionCompleteLayer>("notice");
  tour.require(!tour.find<LevelUpLayer>(), "the notice comes first");
  tour.awaitGone<MissionCompleteLayer>();
  tour.stop<LevelUpLayer>("level-up");
  tour.advance(2);
  tour.tap({480, 40});
  tour.awaitGone<LevelUpLayer>();
}

void nothingLeft(Tour& tour) {
  tour.enterGame();
  playerData().missions.clear();
  tour.tapRow(MainLayer::kMissionButton);
  tour.stop("story", "主线任务都已完成");
  tour.tapRow(MissionLayer::kGrowthButton);
  tour.stop("growth", "成长奖励都已领完");
  GetPlayer()->stateReader.doubt(kFetchMissions);
  tour.settle();
}

void signIn(Tour& tour) {
  tour.enterGame({"flag 303"});
  tour.stop<LoginAward>("panel");
  engine::clock().advance(kSecondsInDay);
  tour.hurry(1);
  tour.settle();
  tour.stop<LoginAward>("next-day");
  const int before = gold();
  tour.tapText("领取");
  tour.settle();
  tour.advance(0.4);
  tour.snapshot("coins");
  tour.awaitGone<LoginAward>();
  tour.require(gold() == before + 10, "the award is paid once");
}

const EnlistLeg storyLeg{{"mission-story", story}};
const EnlistLeg choiceLeg{{"mission-choice", choice}};
const EnlistLeg bagLeg{{"mission-bag", toBag}};
const EnlistLeg heroesLeg{{"mission-heroes", toHeroes}};
const EnlistLeg friendsLeg{{"mission-friends", toFriends}};
const EnlistLeg cityLeg{{"mission-city", toCity}};
const EnlistLeg hubLeg{{"mission-hub", toHub}};
const EnlistLeg growthLeg{{"mission-growth", growth}};
const EnlistLeg dailyLeg{{"mission-daily", daily}};
const EnlistLeg doneLeg{{"mission-done", completed}};
const EnlistLeg nothingLeftLeg{{"mission-none", nothingLeft}};
const EnlistLeg signInLeg{{"mission-sign-in", signIn}};

}  // namespace
}  // namespace desktop
