/*
 * Runs buffs and skills in small fights and compares the recorded text, then checks the functions
 * that choose targets on their own. In that text "0 +1" means that buff 1 was put on unit 0, "0
 * -1" that it was taken off, and "0 *1" that it was stacked, refreshed or not kept. castBy()
 * serves the skill test: it builds the tables around one skill, plays some rounds and returns the
 * record.
 */
#include <gmock/gmock.h>

#include "Classes/Object/Fight/Targeting.h"
#include "tests/Classes/Object/Fight/SmallFight.h"

namespace game::test {
namespace {
constexpr int kOnAndOff = on(kBuffPutOn) | on(kBuffRemoved);
// Adds 100 to DAMAGE when the buff goes on and takes it back when it goes off, hence both events.
// kNone means that there is no second value to add a share of.
const Effect kPlus100{kModifyByValue, kOnAndOff, {DAMAGE, 100, kNone}};

TEST(Buffs, StackRefreshAndExcludeEachOther) {
  loadSmallTables({.buffs = buffRow(1, {kPlus100}, "duration=2 exclusionGroup=5 maxStacks=2") +
                            buffRow(2, {}, "duration=2 exclusionGroup=5 exclusiveAnyCaster=1") +
                            buffRow(3, {kPlus100}, "duration=0")});
  SmallFight fight;
  HeroFight& unit = fight.add(kSoldier, {0, 0}, Player);
  HeroFight& other = fight.add(kSoldier, {0, 1}, Player);
  struct Step {
    int buffId;
    HeroFight& caster;
    const char* recorded;
    int damage;
  };
  // Stacks count per caster: the third cast by unit meets maxStacks=2 and stays at 100 + 2 * 100 =
  // 300, while other starts a buff of its own. Buff 2 then drops the double stack, 400 - 200 =
  // 200, and leaves the buff 1 cast by other. Buff 3 has no duration and leaves no bonus.
  for (const Step& step : std::initializer_list<Step>{{1, unit, "0 +1", 200},
                                                      {1, unit, "0 *1", 300},
                                                      {1, unit, "0 *1", 300},
                                                      {1, other, "0 +1", 400},
                                                      {2, other, "0 -1, 0 +2", 200},
                                                      {3, unit, "0 *3", 200},
                                                      {kNone, unit, "", 200}}) {
    BuffResults list;
    unit.AddBuff(list, step.buffId, step.caster);
    EXPECT_EQ(told(list), step.recorded);
    EXPECT_EQ(unit.GetDataValue(DAMAGE), step.damage) << step.recorded;
  }
}

TEST(Buffs, RunOutWithTheHoldersTurnsAndLeaveNoBonusBehind) {
  // The parting blow reads DAMAGE while the buff still counts.
  const Effect partingBlow{kDamageByValue, on(kBuffRemoved), {0, DAMAGE, 1000}};
  loadSmallTables({.buffs = buffRow(1, {kPlus100, partingBlow}, "duration=2")});
  {
    SmallFight fight;
    HeroFight& unit = fight.add(kSoldier, {0, 0}, Player, kIdle);
    unit.buffs.AddBuff(1, unit);
    fight.playRounds(1);
    EXPECT_EQ(told(fight.record), "");
    fight.playRounds(1);
    // The blow is a tenth of DAMAGE, 20 out of 200. It would be 10 if the bonus had gone first.
    EXPECT_EQ(told(fight.record), "0 hurt 20, 0 -1");
    EXPECT_EQ(unit.GetDataValue(DAMAGE), 100);
    for (int i = 0; i < 201; ++i) unit.buffs.AddBuff(1, unit);
    EXPECT_EQ(GetBuffPool().size(), 300);
  }
  // The fight has to be gone by now, since its buffs return to the pool when it is destroyed.
  EXPECT_EQ(GetBuffPool().inUse(), 0);
}

TEST(Buffs, AHigherMaximumHealsNothingAndALowerOneCuts) {
  loadSmallTables({.buffs = buffRow(1, {{kModifyByValue, kOnAndOff, {MAXHP, 200, kNone}}}) +
                            buffRow(2, {{kModifyByValue, kOnAndOff, {MAXHP, -500, kNone}}})});
  SmallFight fight;
  HeroFight& unit = fight.add(kSoldier, {0, 0}, Player);
  fight.begin();
  BuffResults list;
  unit.AddBuff(list, 1, unit);
  // The maximum is 1000 while HP stays at 800. The second buff comes on top of the first, so the
  // maximum falls to 1000 - 500 = 500 and cuts HP to that.
  EXPECT_EQ(unit.missingHp(), 200);
  unit.AddBuff(list, 2, unit);
  EXPECT_EQ(unit.GetDataValue(MAXHP), 500);
  EXPECT_EQ(unit.GetDataValue(HP), 500);
}

std::string castBy(const std::string& skill, int rounds, const std::vector<Effect>& hindrance = {}) {
  std::string buffs = buffRow(9, hindrance);
  for (int id = 1; id <= 6; ++id) buffs += buffRow(id, {}, "duration=0");
  loadSmallTables({.heroes = "id=10 troopType=101 growthGrade=8 hpBase=50 defaultSkill0=7",
                   .skills = "id=7 category=4 " + skill,
                   .buffs = buffs});
  SmallFight fight;
  HeroFight& caster = fight.add(10, {1, 0}, Player, kIdle);
  // With range 1 the caster reaches only unit 1. A splash of 1 around it takes in units 2 and 3,
  // while unit 4 is three cells off and stays out.
  for (GridPos pos : {GridPos{1, 1}, {1, 2}, {0, 1}, {1, 4}}) fight.add(kSoldier, pos, Enemy, kIdle);
  caster.buffs.AddBuff(9, caster);
  fight.playRounds(rounds);
  return told(fight.record);
}

TEST(Skills, AreCastWhenReadyUnblockedAndWithATarget) {
  const std::string onSelf = "targetSide=1 range=1 targetBuff0=1";
  EXPECT_EQ(
      castBy("targetSide=2 range=1 splash=1 splashCount=9 casterBuffBefore=1 targetBuff0=2 targetBuff1=3 "
             "splashBuff0=4 splashBuff1=5 casterBuffAfter=6",
             1),
      "cast 7, 0 *1, 1 *2, 1 *3, 2 *4, 2 *5, 3 *4, 3 *5, 0 *6");
  // Cast in round 1, a skill with coolDown=2 is ready again in round 3.
  EXPECT_EQ(castBy(onSelf + " coolDown=2", 2), "cast 7, 0 *1");
  EXPECT_EQ(castBy(onSelf + " coolDown=2", 3), "cast 7, 0 *1, cast 7, 0 *1");
  EXPECT_EQ(castBy(onSelf + " passive=1", 3), "");
  // The mask has one bit for each category. castBy() gives the skill category 4, so bit 5 in the
  // next line does not block it.
  EXPECT_EQ(castBy(onSelf, 1, {{kDisable, kNone, {1 << 4}}}), "");
  EXPECT_EQ(castBy(onSelf, 1, {{kDisable, kNone, {1 << 5}}}), "cast 7, 0 *1");
  EXPECT_EQ(castBy(onSelf, 1, {{kConfusion}}), "");
  // Nobody fits, and the target is looked for before the first buff: not even casterBuffBefore is
  // put on.
  EXPECT_EQ(castBy("targetSide=4 range=9 casterBuffBefore=1", 1), "");
}

TEST(Skills, PickTargetsBySideAndOrder) {
  struct Pick {
    int side, order, count;
    std::vector<int> expected;
    int draws = 0;
  };
  // A random pick makes no draw when everyone fits into the count. An order by class draws a key,
  // the draw % 100, for each unit of that class and takes the lowest first, then the others as
  // they stand: 16838, 5758 and 10113 give units 3, 4 and 6 their keys. The keys are drawn even
  // for a count of 0. The unknown side 6 and order 10 pick nobody.
  const Pick picks[] = {
      {kAnyUnit, kAtRandom, 9, {0, 1, 2, 3, 4, 5, 6}},
      {kCasterOnly, kAtRandom, 1, {0}},
      {kLivingAllies, kAtRandom, 2, {0, 1}},
      {kWoundedAllies, kAtRandom, 2, {1}},
      {kFirstDeadAlly, kAtRandom, 2, {2}},
      {6, kAtRandom, 2, {}},
      // 16838 % 4, then 5758 % 3 among those left.
      {kLivingEnemies, kAtRandom, 2, {5, 4}, 2},
      {kLivingEnemies, kStrategistsFirst, 2, {5, 3}, 1},
      // Keys 38, 58 and 13.
      {kLivingEnemies, kWarriorsFirst, 3, {6, 3, 4}, 3},
      {kLivingEnemies, kCastersFirst, 0, {}, 1},
      {kLivingEnemies, kLeastHpFirst, 3, {4, 6, 3}},
      {kLivingEnemies, kMostWoundedFirst, 2, {6, 4}},
      {kLivingEnemies, kUnhurtFirst, 3, {3, 5, 4}},
      {kLivingEnemies, kHurtFirst, 3, {4, 6, 3}},
      {kLivingEnemies, kMostSpiritsFirst, 1, {5}},
      {kLivingEnemies, kMostDamageFirst, 2, {4, 3}},
      {kLivingEnemies, 10, 2, {}},
  };
  loadSmallTables();
  for (const Pick& pick : picks) {
    SmallFight fight;
    HeroFight& caster = fight.add(kSoldier, {0, 0}, Player);
    fight.add(kSoldier, {0, 1}, Friend).SetDataValue(HP, 799);
    fight.add(kSoldier, {0, 2}, Player).dead = true;
    fight.add(kSoldier, {1, 0}, Enemy);
    HeroFight& rider = fight.add(kRider, {1, 1}, Enemy);
    rider.SetDataValue(HP, 300);
    rider.SetDataValue(DAMAGE, 101);
    fight.add(kSage, {1, 2}, Enemy).SetDataValue(SPIRITS, 101);
    HeroFight& archer = fight.add(kArcher, {1, 3}, Enemy);
    archer.SetDataValue(MAXHP, 2000);
    archer.SetDataValue(HP, 400);

    HeroList units = Get_Area_Hero(fight, kEverywhere, caster.pos);
    // The side is filtered before the order is applied, otherwise units of the wrong side would
    // use up the count and change the draws.
    Get_Type_Hero(units, caster, pick.side);
    Get_Hero_Priority(units, pick.order, pick.count, fight.random);
    std::vector<int> picked;
    for (const HeroFight* unit : units) picked.push_back(unit->heroIndex);
    EXPECT_EQ(picked, pick.expected) << "side " << pick.side << ", order " << pick.order;
    EXPECT_EQ(fight.draws(), pick.draws) << "order " << pick.order;
  }
}

}  // namespace
}  // namespace game::test
