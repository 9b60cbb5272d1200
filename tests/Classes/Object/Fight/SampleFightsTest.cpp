/*
 * Plays fights on the packed game tables to check the balance of the stages and the stored fights
 * of the introduction. The fixture loads those tables for each test and records the log, and
 * wins() plays one line-up over a run of seeds, passing each finished fight through Replay so that
 * its record is verified as well. The introduction is read from files instead and replayed without
 * a live fight to compare with.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "Classes/Object/Fight/Damage.h"
#include "engine/base/Log.h"
#include "tests/Classes/Object/Fight/Replay.h"
#include "tests/Classes/Object/Fight/SmallFight.h"
#include "tools/fightrun/FightSeries.h"

namespace game::test {
namespace {

class SampleFights : public testing::Test {
 protected:
  SampleFights() {
    GetTable().loadFolder("build/pack/config");
    setHitLogging(false);
  }
  // The recorder is a member, so it exists before the constructor's body loads the tables: a
  // warning from loading fails the test just as one from a fight does.
  ~SampleFights() override { EXPECT_THAT(log.lines(engine::LogLevel::Warning), testing::IsEmpty()); }

  // How many of `seeds` fights the heroes win. They fill the formation from its front column.
  static int wins(int stageId, const std::vector<int>& heroes, int level, int seeds) {
    auto lineup = std::make_shared<Lineup>();
    // Three heroes share a column: the fifth, with i = 4, stands in row 1 of column 1.
    for (int i = 0; i < std::ssize(heroes); ++i) {
      *lineup->heroes.add_items() = card(heroes[i], {level, 0, cellKey({i % 3, i / 3})});
    }
    const FightSeries series{.id = GetTable().stage.row(stageId).fightId, .lineup = lineup};
    int won = 0;
    for (int seed = 0; seed < seeds; ++seed) {
      // The fight is examined inside the callback, and the win is counted there too, so nothing of
      // it is kept.
      series.play(seed, [&](const Fight_Base& fight, bool) {
        const Replay replay(fight);
        won += fight.won();
      });
    }
    return won;
  }

  engine::LogRecorder log;
};

TEST_F(SampleFights, TheFirstStageIsWonWithAnyFamousHeroAlone) {
  constexpr int kLeadershipOfTheFamous = 10;
  for (const heroRecord& hero : GetTable().hero) {
    // Integer division keeps the ids 10000 to 10999.
    if (hero.id / 1000 != 10 || hero.leadership < kLeadershipOfTheFamous) continue;
    EXPECT_EQ(wins(0, {hero.id}, 1, 3), 3) << hero.name.utf8();
  }
}

TEST_F(SampleFights, TheCampaignYieldsToAPartyThatKeepsUpAndNotToOneThatStopped) {
  const std::vector<int> parties[] = {{10002, 10001, 10043},
                                      {10002, 10012, 10007, 10043},
                                      {11002, 10012, 10007, 10025, 10044},
                                      {11002, 11027, 11007, 11025, 10029, 10020},
                                      {11002, 11027, 11007, 11025, 11029, 11017, 11034}};
  // The scene picks the party, so sceneId must stay within the five listed. The level grows with
  // the stage in whole numbers: stage 11 gives 5 + 77 / 5 = 20, where the check after the loop
  // sends the first party at level 6.
  for (const fubenRecord& stage : GetTable().stage) {
    EXPECT_GE(wins(stage.id, parties[stage.sceneId], 5 + stage.id * 7 / 5, 5), 3) << "stage " << stage.id;
  }
  EXPECT_EQ(wins(11, parties[0], 6, 5), 0);
}

TEST_F(SampleFights, TheSpeakersOfTheIntroductionCastOrRise) {
  struct Cue {
    int step, unit, casts, revivals;
  };
  // The counts are lower limits, so a 0 demands nothing: the cue for unit 3 asks for a revival and
  // no cast.
  for (const Cue& cue : {Cue{0, 6, 1, 0}, {1, 2, 1, 0}, {1, 3, 0, 1}, {2, 2, 1, 0}}) {
    std::ifstream file("build/pack/" + GetTable().opening.row(cue.step).fightFile.str(), std::ios::binary);
    FubenResult stored;
    ASSERT_TRUE(stored.ParseFromIstream(&file));
    EXPECT_EQ(stored.fightreturn().resulttype(), kFightWon);
    const Replay::Unit unit = Replay(stored.fightreturn()).units.at(cue.unit);
    EXPECT_GE(unit.casts, cue.casts) << "step " << cue.step
                                     << ": choose another seed in sample/CMakeLists.txt";
    EXPECT_GE(unit.revivals, cue.revivals) << "step " << cue.step;
  }
}

}  // namespace
}  // namespace game::test
