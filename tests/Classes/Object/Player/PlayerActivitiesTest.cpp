/*
 * Checks when the activities of a small city count as waiting or done, and how the main screen
 * hears of it. The states are worked out from flags, counters, rankings, buildings and the clock,
 * so each test sets these on the player directly and asks for the state. The last test replaces
 * the screen hooks and records the order in which an update calls them.
 */
#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "tests/Classes/Object/Player/SmallCity.h"

namespace game {
namespace {

using Activities = SmallCity;

TEST_F(Activities, ARankAwardWaitsForEveryRankingThatThePlayerIsIn) {
  build(kBase1);
  const int tent = build(kTent1);
  // Flags 22 and 23 are needed in each case, even without any rank. Flag 24 matters when flag 9 is
  // set and the third rank is not 0; flag 25 matters when the tent is kTent2 and there is a fourth
  // rank. Cases 3 and 4 differ in flag 9 alone, cases 6 and 7 in the tent alone.
  const struct {
    std::vector<int> flags, ownRanks;
    Row tent;
    ActivityState state;
  } cases[] = {
      {{22, 24, 25}, {}, kTent1, kActivityWaiting},
      {{23, 24, 25}, {}, kTent1, kActivityWaiting},
      {{9, 22, 23, 24, 25}, {1, 1, 1, 1}, kTent2, kActivityDone},
      {{9, 22, 23, 25}, {0, 0, 4}, kTent1, kActivityWaiting},
      {{22, 23, 25}, {0, 0, 4}, kTent1, kActivityDone},
      {{9, 22, 23, 25}, {1, 1, 0}, kTent1, kActivityDone},
      {{22, 23, 24}, {0, 0, 0, 7}, kTent2, kActivityWaiting},
      {{22, 23, 24}, {0, 0, 0, 7}, kTent1, kActivityDone},
      {{22, 23, 24}, {1, 1, 1}, kTent2, kActivityDone},
  };
  for (const auto& given : cases) {
    // Writes all five flags, set or cleared, so that nothing is left over from the case before.
    for (int flag : {9, 22, 23, 24, 25}) player.SetExFlag(flag, std::ranges::count(given.flags, flag));
    RankListMsg ranks;
    for (int rank : given.ownRanks) ranks.add_ranklist()->set_ownrank(rank);
    player.InitRankList(ranks);
    player.SetBuildingId(tent, given.tent);
    EXPECT_EQ(player.getActivityState(kActivityRanking), given.state) << "case " << &given - cases;
  }
}

TEST_F(Activities, DailyActivitiesFollowTheirCounters) {
  // 16:00 UTC, when the stars' day begins in every time zone.
  constexpr int kStarDayBegins = 19'800 * 86'400 + 16 * 3600;
  // This is the last second of the star day. A save at its first second is still done, and one a
  // second earlier belongs to the day before.
  setNow(kStarDayBegins + 86'399);
  const struct {
    ActivityType kind;
    ExDataDefine counter;
    int waiting, done;
  } cases[] = {
      {kActivitySaveStar, LastSaveStarTime, kStarDayBegins - 1, kStarDayBegins},
      {kActivityGossip, GossipItem1_Pos, 8, 7},
      {kActivityGossip, GossipItem3_Pos, 9, 0},
      {kActivitySouthernerIntrusion, SouthernerIntrusionTimes, 0, 1},
  };
  // Everything starts as done, so in the loop below a single gossip slot at 8 or 9 is enough to
  // make the activity wait. The second slot has no row and is cleared by hand.
  for (const auto& given : cases) player.SetExData(given.counter, given.done);
  player.SetExData(GossipItem2_Pos, 0);
  for (const auto& given : cases) {
    player.SetExData(given.counter, given.waiting);
    EXPECT_EQ(player.getActivityState(given.kind), kActivityWaiting) << given.counter;
    player.SetExData(given.counter, given.done);
    EXPECT_EQ(player.getActivityState(given.kind), kActivityDone) << given.counter;
  }
}

TEST_F(Activities, TheMainScreenCountsThoseThatWaitAndAreOpen) {
  player.SetExData(GossipItem2_Pos, 8);
  player.SetExData(SouthernerIntrusionTimes, 1);
  std::string calls;
  hook::canExpandActivity = [](int kind) { return kind != kActivitySaveStar; };
  hook::rereadActivityStates = [&] { calls += "reread "; };
  hook::redrawActivityButton = [&](int kind) { calls += "button" + std::to_string(kind) + ' '; };
  hook::refreshActivityCount = [&] { calls += "count" + std::to_string(player.getAllShowActivitys()) + ' '; };
  player.updateActivity(kActivityGossip);
  player.updateActivity(kActivityTypeCount);
  // The states are reread before the button and the count are drawn, so that both see current
  // values. kActivityTypeCount is no activity and has no button, but the count is still refreshed.
  EXPECT_EQ(calls, "reread button8 count2 reread count2 ");
}

}  // namespace
}  // namespace game
