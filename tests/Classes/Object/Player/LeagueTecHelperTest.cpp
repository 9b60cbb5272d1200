/*
 * Checks how the technologies of a player's league raise amounts, and how the player's list of
 * them changes. The fixture loads a small table and puts the player into a league before each
 * test; the helpers then find the technologies through the global player.
 */
#include "Classes/Object/Player/LeagueTecHelper.h"

#include "Classes/Data/Table.h"
#include "tests/Classes/Object/Player/RecordText.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

class LeagueTechnology : public testing::Test {
 protected:
  LeagueTechnology() {
    // The bonus counts in ten-thousandths: 1500 makes 1234 into 1419.1, which is cut to 1419.
    // Technology 30 has a row but the league lacks it, and 999 is the reverse.
    GetTable().technology.loadNamed(R"(id=20 tecType=2 bonus=1500
id=21 tecType=2 bonus=5000
id=30 tecType=3 bonus=100
id=50 tecType=5 bonus=10000
id=60 tecType=6 bonus=500
id=61 tecType=6 bonus=700)");
    player.SetLeagueId(1);
    player.InitLeague(recordFrom<LeagueDetailMsg>(
        "League { Sciences: [{ ID: 999 }, { ID: 20 }, { ID: 21 }, { ID: 50 }, { ID: 60 }] }"));
  }

  // The helpers change their argument in place; the comma operator hands back the changed copy.
  static int raised(void (*raise)(int&), int value) { return raise(value), value; }

  PlayerGame game;
  GamePlayer& player = *GetPlayer();
};

TEST_F(LeagueTechnology, TheFirstTechnologyOfAKindRaisesItsGain) {
  const struct {
    void (*raise)(int&);
    int value, raised;
  } cases[] = {
      {LeagueTecHelper::calLevyUp, 1234, 1419},
      {LeagueTecHelper::calLevyUp, -1234, -1419},
      {LeagueTecHelper::calCollectUp, 200, 210},
      {LeagueTecHelper::calStrongUp, 300, 600},
      {LeagueTecHelper::calExpUp, 200, 200},
      // Single precision misses 33554434 by 2, and there is no int beyond the last.
      {LeagueTecHelper::calStrongUp, 16777217, 33554436},
      {LeagueTecHelper::calStrongUp, 2'000'000'000, std::numeric_limits<int>::max()},
  };
  for (const auto& given : cases) EXPECT_EQ(raised(given.raise, given.value), given.raised) << given.value;
}

TEST_F(LeagueTechnology, WhoeverHasLeftGainsExactlyTheBareAmount) {
  player.leagueChanged(0);
  EXPECT_TRUE(player.NeedUpdate(kUpdateLeague));
  // 16777217 has no exact single-precision form, so a detour through float would show even without
  // a bonus.
  EXPECT_EQ(raised(LeagueTecHelper::calLevyUp, 16777217), 16777217);
}

TEST_F(LeagueTechnology, ANewLevelReplacesTheTechnologyOfItsKind) {
  // 61 takes the place of 60, which has the same type. 30 finds none of its type and 998 has no
  // row, so neither changes the list.
  for (int id : {61, 30, 998}) player.leagueScienceLevelup(id);
  std::vector<int> ids;
  // Reads one past the end on purpose, which must give -1.
  for (int i = 0; i <= player.GetLeagueTecIdsCount(); ++i) ids.push_back(player.GetLeagueTecId(i));
  EXPECT_THAT(ids, testing::ElementsAre(999, 20, 21, 50, 61, -1));
}

}  // namespace
}  // namespace game
