/*
 * Runs whole fights in random worlds and checks properties that hold for the rules altogether. Two
 * tests pin digests of the outcome, one compares a single thread with three, one replays each
 * record against its fight, and the last spoils the tables and asks only for an end and a readable
 * record. Each test loads its world into the global tables before it plays, so worlds must be
 * played one after another.
 */
#include <gmock/gmock.h>

#include <cstdlib>
#include <cstring>
#include <random>

#include "Classes/Object/Fight/Damage.h"
#include "Classes/Object/Fight/Fight_Star.h"
#include "engine/base/Log.h"
#include "tests/Classes/Object/Fight/RandomWorld.h"
#include "tests/Classes/Object/Fight/Replay.h"

namespace game::test {
namespace {

// When one of these changes, the rules have changed. To see how, write the world out with
// RandomWorld::writeTo and compare what `fightrun --dump` prints before and after.
TEST(WholeFights, KeepTheirDigests) {
  struct Pinned {
    RandomWorld::Richness richness;
    int starMode;
    const char* digest;
  };
  const Pinned pinned[] = {
      {RandomWorld::kPlain, 0, "f69fa0741613d8f97dbf60be9abfb042"},
      {RandomWorld::kSkills, 0, "7986a138d0b359312cccdeb1d5c234c6"},
      {RandomWorld::kSkillsAndPassives, 0, "3c4edf630fff168b3ab4a04043727c88"},
      {RandomWorld::kSkillsAndPassives, 3, "a59b70d7c211c8ec2fae1eef7aa23209"},
  };
  for (const Pinned& each : pinned) {
    SeriesTotals totals;
    for (uint32_t number = 0; number < 8; ++number) {
      // Seeds 1 to 4 in each of 8 worlds put 32 fights into one digest. A single thread is enough
      // here, as another test covers the number of threads.
      const RandomWorld world(number, each.richness);
      world.load();
      totals.add(world.series(each.starMode).run(1, 4, 1));
    }
    EXPECT_EQ(totals.digest.ToString(), each.digest);
  }
}

TEST(WholeFights, KeepTheirDigestWithReinforcements) {
  const RandomWorld world(3, RandomWorld::kSkillsAndPassives);
  world.load();
  const FightSeries series = world.series(2);
  std::string bytes;
  for (uint32_t seed = 1; seed <= 5; ++seed) {
    MyRandom::getInstance(seed);
    Fight_Star fight(series.id, 2, series.fightFriend, series.friendPosition, series.lineup, nullptr);
    // Sends each hero of the line-up in again, one per round at level 12, to the first free cell.
    // Once the fight is over no more may be placed; if it is not, the loop below plays it to its
    // end.
    for (const DBItem& hero : world.lineup.heroes.items()) {
      const Reinforcement placed[] = {{tableIdOf(hero), 12, fight.GetFreeList().at(0), &hero}};
      if (fight.NextRound(placed) == kFightFinished) break;
    }
    while (!fight.finished()) fight._do_state();
    const Replay replay(fight);
    // The generator's state goes in as well, so a draw more or less changes the digest even where
    // the record stays the same.
    bytes += fight.record.SerializePartialAsString() + std::to_string(fight.random.state());
  }
  EXPECT_EQ(MD5(bytes).ToString(), "35c91e28f965261dc1300d653ed75338");
}

TEST(WholeFights, AreTheSameOnAnyNumberOfThreads) {
  const RandomWorld world(5, RandomWorld::kSkills);
  world.load();
  std::ostringstream alone, together;
  // The range ends at the greatest 32-bit number, where a loop that counts until the seed exceeds
  // the last would wrap to 0 and never stop.
  const uint32_t last = std::numeric_limits<uint32_t>::max();
  const SeriesTotals one = world.series().run(last - 35, last, 1, &alone);
  const SeriesTotals three = world.series().run(last - 35, last, 3, &together);
  EXPECT_EQ(three.fights, 36);
  EXPECT_EQ(one.digest, three.digest);
  // Compared as a truth value so that a failure does not print both outputs in full.
  EXPECT_TRUE(alone.str() == together.str());
}

// FIGHT_WORLDS=1000 makes a soak of the next two tests.
int worldsToTry(int usually) {
  // The value is read as a plain number; a text that is none gives 0 and so no worlds.
  const char* asked = std::getenv("FIGHT_WORLDS");
  return asked ? std::atoi(asked) : usually;
}

TEST(WholeFights, TellWhatHappened) {
  constexpr uint32_t kSeedsPerWorld = 5;
  setHitLogging(false);
  for (int number = 0; number < worldsToTry(40) && !HasFailure(); ++number) {
    const RandomWorld world(number, RandomWorld::kSkillsAndPassives);
    world.load();
    for (uint32_t seed = 0; seed < kSeedsPerWorld; ++seed) {
      SCOPED_TRACE("world " + std::to_string(number) + ", seed " + std::to_string(seed));
      // Even seeds play in mode 0 and odd ones in mode 3, so each world is tried without and with
      // the friend.
      world.series(seed % 2 * 3).play(seed, [](const Fight_Base& fight, bool) {
        const Replay replay(fight);
      });
    }
    // Checked once the world's fights are gone: a buff still in use has not been given back by its
    // fight.
    EXPECT_EQ(GetBuffPool().inUse(), 0);
  }
}

// Replaces some of the numbers, but for the round limit, by ones that no sane table holds.
std::string spoiled(const std::string& rows, std::mt19937& dice) {
  constexpr const char* kAwkward[] = {"-2147483648", "2147483647", "-1", "-2",     "0",
                                      "1",           "7",          "32", "1000000"};
  constexpr int kOneIn = 25;
  std::string result;
  for (size_t at = 0; at < rows.size();) {
    // A number starts right after "=", "," or ";". The round limit is spared because a huge one
    // would keep a fight going almost without end.
    const bool startsNumber = at > 0 && std::strchr("=,;", rows[at - 1]) && !result.ends_with("maxRounds=");
    if (startsNumber && dice() % kOneIn == 0) {
      result += kAwkward[dice() % std::size(kAwkward)];
      // Skips the old number, and the separator after it is copied as usual: "cells=0,1" can
      // become "cells=-1,1".
      at = rows.find_first_not_of("-0123456789", at);
    }
    result += rows[at++];
  }
  return result;
}

TEST(WholeFights, EndWithAReadableRecordWhateverTheTablesHold) {
  setHitLogging(false);
  engine::setLogLevel(engine::LogLevel::Error);
  for (int number = 0; number < worldsToTry(30); ++number) {
    RandomWorld world(number, RandomWorld::kSkillsAndPassives);
    std::mt19937 dice(number);
    for (auto& [table, rows] : world.rows) rows = spoiled(rows, dice);
    world.load();
    // Nothing is asked about the winner or the course of the fight. Parsing fails on a record that
    // lacks a required field or nests too deeply, and that is what is tested.
    world.series(2).play(number, [&](const Fight_Base& fight, bool) {
      EXPECT_TRUE(FightResult().ParseFromString(fight.completeRecord().SerializeAsString())) << number;
    });
  }
}

}  // namespace
}  // namespace game::test
