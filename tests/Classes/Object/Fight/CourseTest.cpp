/*
 * Follows fights from the placing of their units through the rounds to the result. The setup tests
 * compare the units listed in the record and, for the scene's own units, the number of draws,
 * because one draw more or less shifts all that come after it. The course tests check when a fight
 * ends, who has won and how many rounds are recorded. The last test drives a Fight_Self by hand,
 * round by round, where the death of a leader decides.
 */
#include <gmock/gmock.h>

#include "Classes/Object/Fight/Fight_PVE.h"
#include "Classes/Object/Fight/NewFight.h"
#include "tests/Classes/Object/Fight/SmallFight.h"

namespace game::test {
namespace {
using testing::ElementsAre;

std::string listed(const google::protobuf::RepeatedPtrField<HeroInfo>& units) {
  std::ostringstream text;
  for (const HeroInfo& unit : units) {
    text << unit.heroid() << ": hero " << unit.dataid() << " level " << unit.level() << " at " << unit.row()
         << "," << unit.col() << " of " << unit.owner() << "; ";
  }
  return text.str();
}

// Seed 1 draws 16838, 5758, 10113, 17515.
TEST(SetUp, DrawsInItsOrder) {
  struct Case {
    const char* columns;
    const char* expected;
    int draws;
  };
  // A draw picks an entry by its remainder: 16838 % 3 = 2 takes the third position, 0,2. The upper
  // level is left out, so 5 to 8 gives 5 + 5758 % 3 = 6, on top of the 10 passed in. Equal bounds
  // cost no draw, a list with a single position does. The second boss shares the level of the
  // first and does not come without it. Each of the 16 slots draws its hero, but not from an empty
  // list, and a slot whose cell is taken places nobody.
  const Case cases[] = {
      {"boss1=6 boss1Positions=0,0;0,1;0,2 bossLevelMin=5 bossLevelMax=8 boss2=1 boss2Positions=1,0;1,1",
       "0: hero 6 level 16 at 0,2 of -2; 1: hero 1 level 16 at 1,1 of -1; ", 3 + 16},
      {"boss1=6 boss1Positions=0,0 bossLevelMin=5 bossLevelMax=5", "0: hero 6 level 15 at 0,0 of -2; ",
       1 + 16},
      {"boss2=6 boss2Positions=0,0", "", 16},
      {"slotHeroes0=-1,1,6 slotPositions0=0,0;0,1;0,2 slotLevelMin=1 slotLevelMax=3",
       "0: hero 6 level 12 at 0,1 of -2; ", 2 + 16},
      {"slotHeroes0=6 slotPositions0=-1 slotLevelMax=3", "", 1 + 16},
      {"slotHeroes0=6 slotPositions0=0,0 slotHeroes1=1 slotPositions1=0,0 slotHeroes2=2 slotPositions2=0,1",
       "0: hero 6 level 10 at 0,0 of -2; 1: hero 2 level 10 at 0,1 of -1; ", 3 + 16},
      {"boss1=6 slotHeroes0= slotHeroes1=6", "", 15},
  };
  for (const Case& each : cases) {
    loadSmallTables({.fight = each.columns});
    SmallFight fight;
    fight.Scene_Hero_Init(10);
    fight.begin();
    EXPECT_EQ(listed(fight.record.herolist()), each.expected) << each.columns;
    EXPECT_EQ(fight.draws(), each.draws) << each.columns;
  }
}

TEST(SetUp, PlacesFormationsAtTheirOriginAndCountsThePlayers) {
  loadSmallTables({.fight = "playerOrigin=1,2 altOrigin=-1"});
  Lineup lineup;
  // A position is row * 10000 + column, counted from the origin: 10001 from 1,2 gives 2,3. The
  // 20000 of the rider would be 3,2, and it is left out.
  for (const DBItem& hero : {card(kSoldier, {3, 0, 10001}), card(kSage, {4, 0, 0}), card(kSoldier, {5, 0, 1}),
                             card(kRider, {6, 0, 20000})}) {
    *lineup.heroes.add_items() = hero;
  }
  SmallFight fight;
  // An origin of -1 places nobody, so the players' units still start at index 0.
  fight.Player_Hero_Init(lineup, Enemy, kAlternativeArea);
  fight.Player_Hero_Init(lineup, Player, kPlayerArea);
  fight.begin();
  EXPECT_EQ(listed(fight.record.herolist()),
            "0: hero 1 level 3 at 2,3 of 0; 1: hero 3 level 4 at 1,2 of 0; 2: hero 1 level 5 at 1,3 of 0; ");
  EXPECT_THAT(fight.fightCount.values,
              ElementsAre(0, 0, 0, 2, 0, 2, 0, 0, 0, 0, 1, 0, 0, 0, 0, 3, 0, 0, 0, 0, 0));
}

TEST(Course, IsLostAtTheRoundLimit) {
  loadSmallTables({.fight = "maxRounds=3"});
  SmallFight fight;
  fight.add(kSoldier, {0, 0}, Player, kIdle);
  fight.add(kSoldier, {0, 1}, Enemy, kIdle);
  fight.playRounds(9);
  EXPECT_EQ(fight.record.roundlist_size(), 3);
  EXPECT_EQ(fight.record.resulttype(), kFightLost);
  EXPECT_TRUE(fight.timedOut());
  // A finished fight stays finished, even if its state is set back by hand.
  fight.change_state(kPlayerActs);
  EXPECT_EQ(fight.do_state(false), kFightFinished);
}

TEST(Course, EndsWithTheTurnThatDecidesIt) {
  // The heal would show in the record if the end of the round, or another round, still followed
  // the deciding blow.
  loadSmallTables({.buffs = buffRow(1, {{kHealRandom, on(kRoundEnd) | on(kRoundBegin), {1, 1}}})});
  SmallFight fight;
  HeroFight& own = fight.add(kSoldier, {2, 2}, Player);
  fight.add(kSoldier, {0, 0}, Friend);
  fight.add(kSoldier, {0, 1}, Enemy).SetDataValue(HP, 1);
  own.buffs.AddBuff(1, own);
  own.SetDataValue(HP, 300);
  fight.playRounds(9);
  EXPECT_EQ(told(fight.record), "2 hit 98 (2 die)");
  EXPECT_EQ(fight.record.roundlist_size(), 1);
  EXPECT_TRUE(fight.won());
  // 300 of 800 is 37.5 percent, cut to 37.
  EXPECT_EQ(fight.fightCount.values[Fight_Count::kLowestHpPercent], 37);
  EXPECT_EQ(fight.fightCount.values[Fight_Count::kVictoryRound], 1);
}

TEST(Course, AWinAtTheEndOfTheLastRoundStands) {
  // The enemy dies of its own buff at the end of round 1. With a limit of 1 the win must count
  // before the limit does; with 5 the fight notices it only in a second round.
  for (const auto& [limit, rounds] : {std::pair{1, 1}, {5, 2}}) {
    loadSmallTables({.fight = "maxRounds=" + std::to_string(limit),
                     .buffs = buffRow(1, {{kDamageRandom, on(kRoundEnd), {0, 800, 800}}})});
    SmallFight fight;
    fight.add(kSoldier, {0, 0}, Player, kIdle);
    HeroFight& enemy = fight.add(kSoldier, {0, 1}, Enemy, kIdle);
    enemy.buffs.AddBuff(1, enemy);
    fight.playRounds(9);
    EXPECT_TRUE(fight.won());
    EXPECT_EQ(fight.record.roundlist_size(), rounds) << "before the limit an empty round follows";
  }
}

TEST(Course, MissingRowsLeaveAnEmptyFight) {
  const FubenResult reply = client_fight(77, {});
  // Holds only if every required field of the message is set, also in a reply without a fight.
  EXPECT_TRUE(reply.IsInitialized());
  EXPECT_EQ(reply.fightreturn().resulttype(), kFightLost);
}

TEST(SelfFight, IsDecidedByItsLeadersWhileEnemiesKeepComing) {
  std::string enemies;
  for (int id = 13001; id <= 13015; ++id)
    enemies += "id=" + std::to_string(id) + " troopType=104 growthGrade=8 hpBase=1\n";
  loadSmallTables({.field = "......... #..#..... .........",
                   .fight = "maxRounds=9 boss1=6 boss1Positions=0,0 boss2=1 boss2Positions=0,8",
                   .heroes = enemies});
  for (const auto& [leader, result] : {std::pair{0, kFightWon}, {1, kFightLost}}) {
    MyRandom::getInstance(1);
    Fight_Self fight(1, 0, std::make_shared<Lineup>());
    ASSERT_EQ(fight.state(), kBetweenRounds);
    EXPECT_THAT(fight.GetEnemyFreeList(), ElementsAre(GridPos{1, 1}, GridPos{1, 2}));
    // Seeded again so that the draws of NextRound() do not depend on how many the constructor
    // made. The second draw then gives 5758 % 15 = 13, which is hero 13014 of the fifteen.
    MyRandom::getInstance(1);
    const Reinforcement placed[] = {{kRider, 8, fight.GetFreeList().back()}};
    fight.NextRound(placed);
    EXPECT_EQ(listed(fight.record.roundlist(1).herolist()),
              "2: hero 13014 level 15 at 1,1 of -2; 3: hero 2 level 8 at 1,8 of 0; ");
    BuffResults list;
    // Unit 0, the first boss, leads the enemies and unit 1, the second, the players' side. The
    // result is there as soon as die() returns, without another round.
    fight.die(*fight.heroes[leader], list);
    EXPECT_EQ(fight.record.resulttype(), result);
  }
}

}  // namespace
}  // namespace game::test
