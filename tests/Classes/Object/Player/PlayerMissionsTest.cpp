/*
 * Checks what the player is shown and paid as missions are accepted, completed or found changed in
 * a fetched list. Every status notice and popup is written to one list, shown, so the tests
 * compare their order as well as their content. Changes arrive either as single events through
 * missionChanged or as a whole list through updateMissions; an event that meets a stale list waits
 * for the fetch.
 */
#include "Classes/Core/Hooks/Guide.h"
#include "Classes/Core/Hooks/Mission.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Data/Table.h"
#include "engine/base/Notices.h"
#include "engine/base/Settings.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using testing::ElementsAre;

class Missions : public testing::Test {
 protected:
  // kStory has a story and an award, kGrowth is of type 1 and has an award, and kSilent has
  // neither story nor award.
  enum Mission { kStory = 1, kGrowth = 2, kSilent = 3 };

  Missions() {
    GetTable().mission.loadNamed("id=1 type=0 acceptStory=70 award=5\nid=2 type=1 award=5\nid=3 type=0");
    // Silver, action points, an entry without a count, a bag item and wood.
    GetTable().award.loadNamed(
        "id=5 awardItem0=0 awardCount0=500 awardItem1=2 awardCount1=10 awardItem2=1 awardCount2=-1 "
        "awardItem3=3000 awardCount3=1 awardItem4=9 awardCount4=1300");
    player.InitMissions({});
    hook::showStory = [this](int id) { pop("story " + std::to_string(id)); };
    hook::showMissionComplete = [this](int id) { pop("complete " + std::to_string(id)); };
    // The observer is handed no data and reads the settings, so they must be written before the
    // notice is sent.
    engine::notices().observe(&player, notice::kMissionStatus, [this] {
      shown.push_back("status " + std::to_string(engine::settings().integer(setting::kMissionId)) + ':' +
                      std::to_string(engine::settings().integer(setting::kMissionType)));
    });
  }

  // Reports the popup closed as soon as it is noted, since no one is there to close it.
  void pop(std::string what) {
    shown.push_back(std::move(what));
    global().popUpClosed();
  }

  static MissionInfo mission(int id, int progress = 0, bool completed = false) {
    MissionInfo info;
    info.set_missionid(id);
    info.set_missiondata(progress);
    info.set_iscompleted(completed);
    return info;
  }

  PlayerGame game;
  GamePlayer& player = *GetPlayer();
  std::vector<std::string> shown;
};

TEST_F(Missions, WhatAnEventShowsAndPays) {
  // Progress alone shows nothing, even on a completed mission. An accepted mission that is already
  // completed is treated as a completion, with status 2 and its award. Type 1 gets the status but
  // no popup and no silver.
  const struct {
    Mission id;
    DataChangedType event;
    bool completed;
    std::vector<std::string> shown;
    int silver;
  } cases[] = {
      {kStory, MissionData, true, {}, 0},
      {kStory, MissionAccept, false, {"status 1:0", "story 70"}, 0},
      {kStory, MissionAccept, true, {"status 1:2", "complete 1"}, 500},
      {kStory, MissionCompleted, true, {"status 1:2", "complete 1"}, 500},
      {kGrowth, MissionCompleted, true, {"status 2:2"}, 0},
      {kSilent, MissionAccept, false, {"status 3:0"}, 0},
      {kSilent, MissionCompleted, true, {"status 3:2", "complete 3"}, 0},
  };
  for (const auto& given : cases) {
    SCOPED_TRACE(&given - cases);
    // Starts each case from no silver, so the amount read afterwards is what that case paid.
    player.SetAttribute(PDT_MONEY, 0, false);
    player.missionChanged(mission(given.id, 0, given.completed), given.event);
    EXPECT_EQ(std::exchange(shown, {}), given.shown);
    EXPECT_EQ(player.GetAttribute(PDT_MONEY), given.silver);
  }
  // Seven events on three missions leave three entries: a mission already listed is updated, not
  // added again.
  EXPECT_EQ(player.GetMissionCount(), 3);
}

TEST_F(Missions, AnAwardThatComesByItselfIsPaidWhole) {
  const int full = player.GetMaxAttribute(PDT_PHYSICAL), gold = player.GetAttribute(PDT_GOLD);
  player.SetAttribute(PDT_PHYSICAL, full, false);
  player.SetAttribute(PDT_WOOD, player.GetMaxWoodCount(), false);
  player.missionChanged(mission(kStory), MissionCompleted);
  // The award goes past the maximum, as the action points and wood were already full.
  EXPECT_EQ(player.GetAttribute(PDT_PHYSICAL), full + 10);
  EXPECT_EQ(player.GetAttribute(PDT_WOOD), player.GetMaxWoodCount() + 1300);
  // The award's gold entry has the count -1 and must be skipped, not subtracted.
  EXPECT_EQ(player.GetAttribute(PDT_GOLD), gold);
}

TEST_F(Missions, WhatThePlayerHasMissedIsToldOnceAndPaidByTheReadingAlone) {
  const auto read = [&](std::vector<MissionInfo> listed) {
    MissionMsg reply;
    reply.mutable_missions()->Assign(listed.begin(), listed.end());
    player.updateMissions(reply);
    return std::exchange(shown, {});
  };
  player.AddMission(mission(kSilent));
  player.AddMission(mission(kGrowth));
  const int silver = player.GetAttribute(PDT_MONEY);
  // Mission 3 is gone from the reply and so counts as completed, 2 is listed as completed, and 1
  // is new and so accepted. The same reply a second time has nothing more to tell.
  EXPECT_THAT(read({mission(kGrowth, 9, true), mission(kStory)}),
              ElementsAre("status 3:2", "complete 3", "status 2:2", "status 1:0", "story 70"));
  EXPECT_THAT(read({mission(kGrowth, 9, true), mission(kStory)}), ElementsAre());
  // Completions found by reading a list add no silver here; mission 2 has an award, yet it is not
  // paid on top.
  EXPECT_EQ(player.GetAttribute(PDT_MONEY), silver);

  player.missionChanged(mission(kStory), MissionCompleted);
  EXPECT_THAT(std::exchange(shown, {}), ElementsAre("status 1:2", "complete 1"));
  // Mission 1 is gone from the list now, but its completion was already told by the event.
  EXPECT_THAT(read({mission(kGrowth, 9, true)}), ElementsAre());
}

TEST_F(Missions, AnEventWaitsForAStaleListAndSurvivesItsRefusal) {
  game.peer().command(
      "reply GetMissionInfo Error: ERR_OK DayMissionIdList: 8 "
      "Missions { MissionId: 2 MissionData: 1 IsCompleted: 0 NeedValue: 9 }");
  player.SetUpdate(kUpdateMissions, true);
  player.missionChanged(mission(kGrowth, 4), MissionData);
  // The event is held back while the list is stale. Once the list has come it is applied on top,
  // so its progress of 4 replaces the 1 in the reply.
  EXPECT_EQ(player.GetMissionCount(), 0);
  game.settle();
  ASSERT_EQ(player.GetMissionCount(), 1);
  EXPECT_EQ(player.GetMission(0)->missiondata(), 4);
  EXPECT_EQ(player.GetDayMissionId(0), 8);
  EXPECT_FALSE(player.NeedUpdate(kUpdateMissions));

  game.peer().command("refuse GetMissionInfo ERR_UNKNOWN");
  player.SetUpdate(kUpdateMissions, true);
  player.missionChanged(mission(kSilent), MissionData);
  game.settle();
  EXPECT_THAT(game.takeErrors(), ElementsAre(ERR_UNKNOWN));
  // After a refusal the old list stays and the waiting event is still applied, which adds kSilent.
  // The mark stays set, so the list will be fetched again. Position 2 is past the end and gives
  // -1.
  EXPECT_THAT((std::array{player.GetMissionId(0), player.GetMissionId(1), player.GetMissionId(2)}),
              ElementsAre(kGrowth, kSilent, -1));
  EXPECT_TRUE(player.NeedUpdate(kUpdateMissions));
}

TEST_F(Missions, AListThatComesLateOrDamagedStaysStaleUntilTheNextFetch) {
  int runs = 0;
  player.SetUpdate(kUpdateMissions, true);
  for (const char* fault : {"delay GetMissionInfo 12", "damage GetMissionInfo"}) {
    game.peer().command(fault);
    // The callback runs only when a list has arrived. A failed fetch must not block the next one,
    // which is why the plain call after the loop succeeds.
    player.getMyMissions([&] { ++runs; });
    game.advance(13);
    EXPECT_EQ(runs, 0) << fault;
    EXPECT_TRUE(player.NeedUpdate(kUpdateMissions)) << fault;
  }
  player.getMyMissions([&] { ++runs; });
  game.settle();
  EXPECT_EQ(runs, 1);
  EXPECT_EQ(player.GetMissionCount(), game.peer().player().missions.missions_size());
}

TEST_F(Missions, AMissionListedTwiceIsChangedAndDeletedTwice) {
  for (Mission id : {kStory, kGrowth, kStory}) player.AddMission(mission(id));
  player.ResetMission(mission(kStory, 6));
  // Position 2 holds the second entry of kStory, so a change that stopped at the first match would
  // fail here.
  EXPECT_EQ(player.GetMission(2)->missiondata(), 6);
  player.DeleteMission(kStory);
  EXPECT_FALSE(player.HasMission(kStory));
  EXPECT_EQ(player.GetMissionId(0), kGrowth);
}

}  // namespace
}  // namespace game
