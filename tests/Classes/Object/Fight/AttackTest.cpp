/*
 * Checks the random generator and single calls of Attack() against fixed numbers. exchange() sets
 * up two neighbours, lets one strike and returns the record as text, such as "1 hit 98" for 98
 * damage to unit 1. The fights draw from the one generator behind MyRandom::getInstance(), so the
 * seed settles the outcome, and the order and number of the draws are part of what is tested.
 */
#include <gmock/gmock.h>

#include "Classes/Object/Fight/Attack.h"
#include "Classes/Object/Fight/Damage.h"
#include "engine/base/Log.h"
#include "tests/Classes/Object/Fight/SmallFight.h"

namespace game::test {
namespace {

TEST(Random, GivesTheKnownRows) {
  // Seed 12345 gives the row of seed 0 without its first draw.
  const std::pair<uint32_t, std::vector<int>> rows[] = {
      {1, {16838, 5758, 10113, 17515, 31051}}, {0, {0, 21468, 9988}}, {12345, {21468, 9988}}};
  for (const auto& [seed, values] : rows) {
    MyRandom::getInstance(seed);
    for (int value : values) EXPECT_EQ(MyRandom::getInstance().next(), value) << seed;
  }
}

// The first seed whose draws pass `test`.
template <class Test>
uint32_t seedWhere(Test test) {
  // Each seed gets a generator of its own, so the search leaves the shared one alone. There is no
  // upper end: with a test that no seed passes this never returns.
  for (uint32_t seed = 0;; ++seed) {
    if (MyRandom random(seed); test(random)) return seed;
  }
}

// One exchange between two neighbours, of which the second cannot strike back.
std::string exchange(uint32_t seed, int damage, int explosive, int targetExplosive = 10, int targetHp = 800) {
  SmallFight fight(seed);
  HeroFight& attacker = fight.add(kSoldier, {0, 0}, Player);
  HeroFight& target = fight.add(kArcher, {0, 1}, Enemy);
  attacker.SetDataValue(DAMAGE, damage);
  attacker.SetDataValue(EXPLOSIVE, explosive);
  target.SetDataValue(EXPLOSIVE, targetExplosive);
  // Setting MAXHP alone fills the target up too: with 5000 it outlives 1477 + 1242 = 2719 damage.
  target.SetDataValue(MAXHP, targetHp);
  HeroAction action;
  Attack(attacker, action, target.pos);
  return told(action);
}

TEST(Attack, GivesTheKnownHits) {
  loadSmallTables();
  EXPECT_EQ(exchange(1, 100, 10), "1 hit 98");
  EXPECT_EQ(exchange(1, 1000, 40, 10, 5000), "1 critical 1477, 1 critical 1242");
  EXPECT_EQ(exchange(1, 1000, 40), "1 critical 1477, 1 critical 1242 (1 die)");
  // The first draw of seed 0 is 0, which is below every chance but none.
  EXPECT_EQ(exchange(0, 100, 0, 0), "1 hit 98");
}

TEST(Attack, SpreadsDamageInSinglePrecisionMultiplyingFirst) {
  loadSmallTables();
  for (const auto [base, draw, damage] : {std::array{2500, 983, 2406}, {1000, 25804, 1022}}) {
    // An attack draws for a critical hit, then for hit or miss, then for its strength. The third
    // draw is the wanted one, and the second must stay a hit.
    const uint32_t seed = seedWhere([wanted = draw](MyRandom& random) {
      random.next();
      return random.fraction() < 0.95f && random.next() == wanted;
    });
    EXPECT_EQ(exchange(seed, base, 0, 10, 5000), "1 hit " + std::to_string(damage));
  }
}

TEST(Attack, AMissTakesNoDrawForItsStrength) {
  loadSmallTables();
  const uint32_t seed =
      seedWhere([](MyRandom& random) { return random.fraction() > 0.5f && random.fraction() > 0.96f; });
  EXPECT_EQ(exchange(seed, 100, 10), "1 miss");
  MyRandom replay(seed);
  replay.next();
  replay.next();
  EXPECT_EQ(MyRandom::getInstance().state(), replay.state());
}

TEST(Attack, MagicIsNotCounteredAndACounterIsAlwaysPhysical) {
  loadSmallTables();
  SmallFight fight;
  HeroFight& soldier = fight.add(kSoldier, {0, 0}, Player);
  HeroFight& sage = fight.add(kSage, {0, 1}, Enemy);
  // A counter based on SPIRITS would come out far above 61, as the 295 of the spell shows.
  sage.SetDataValue(SPIRITS, 300);
  HeroAction blow, spell, secondBlow;
  Attack(soldier, blow, sage.pos);
  EXPECT_EQ(told(blow), "1 hit 98, 0 hit 61");
  MyRandom::getInstance(1);
  Attack(sage, spell, soldier.pos);
  EXPECT_EQ(told(spell), "0 hit 295");
  // The same seed again gives the same three draws, so the blow must do 98 as before.
  MyRandom::getInstance(1);
  Attack(soldier, secondBlow, sage.pos);
  EXPECT_EQ(told(secondBlow), "1 hit 98") << "one counter between two turns";
}

TEST(Attack, ThresholdsWorkForAWorldBoss) {
  loadSmallTables({.buffs = buffRow(1, {{99, on(kHpChange), {0, 5000, 2}}}) + buffRow(2, {})});
  SmallFight fight;
  HeroFight& attacker = fight.add(kSoldier, {0, 0}, Player);
  HeroFight& boss = fight.add(kArcher, {0, 1}, Enemy);
  boss.buffs.AddBuff(1, boss);
  boss.SetDataValue(MAXHP, 2'000'000'000);
  // The hit leaves 999,999,952, just under half of the maximum (5000 ten-thousandths). HP times
  // 10000 would not fit into 32 bits.
  boss.SetDataValue(HP, 1'000'000'050);
  HeroAction action;
  Attack(attacker, action, boss.pos);
  EXPECT_EQ(told(action), "1 hit 98 (1 +2)");
}

TEST(Attack, LogsEveryHitUnlessSwitchedOff) {
  loadSmallTables();
  const engine::LogRecorder log;
  exchange(1, 100, 10);
  setHitLogging(false);
  exchange(1, 100, 10);
  EXPECT_EQ(log.count("[1]->[4] Attack damage=98"), 1);
}

}  // namespace
}  // namespace game::test
