/*
 * Draws small battlefields as text, plays turns on them and compares what the record tells with
 * the expected words. loadField comes first and turns the picture into terrain; placeAll then puts
 * the units of the same picture on it. The player's unit is added before the others and so is 0 in
 * the record, while the rest count from 1 in reading order. Those others are idle, so the record
 * shows one unit's turn and the answers to it.
 */
#include <gmock/gmock.h>

#include "tests/Classes/Object/Fight/SmallFight.h"

namespace game::test {
namespace {

struct March {
  const char* name;
  // On open ground: S, A and G are the player's soldier, archer or giant, o an idle friend, E an enemy
  // soldier, w one with few hit points left and R a rider.
  std::string field;
  const char* expected;
};

// Places the units of a picture, the player's first.
HeroFight& placeAll(SmallFight& fight, const std::string& field) {
  // The space between rows counts as a column here: for "S#..E .#..." the width is 6, and index 7
  // is row 1, column 1.
  const int width =
      static_cast<int>(field.find(' ') == std::string::npos ? field.size() : field.find(' ')) + 1;
  const auto posOf = [&](size_t at) {
    return GridPos{static_cast<int>(at) / width, static_cast<int>(at) % width};
  };
  const size_t own = field.find_first_of("SAG");
  HeroFight& unit = fight.add(field[own] == 'S'   ? kSoldier
                              : field[own] == 'A' ? kArcher
                                                  : kGiant,
                              posOf(own), Player);
  for (size_t at = 0; at < field.size(); ++at) {
    if (field[at] == 'o') fight.add(kSoldier, posOf(at), Friend, kIdle);
    if (field[at] == 'E') fight.add(kSoldier, posOf(at), Enemy, kIdle);
    if (field[at] == 'R') fight.add(kRider, posOf(at), Enemy, kIdle);
    if (field[at] == 'w') fight.add(kSoldier, posOf(at), Enemy, kIdle).SetDataValue(HP, 50);
  }
  return unit;
}

void loadField(std::string field, const std::string& buffs = "") {
  // Unit letters become open ground. Only the copy is changed, so the caller's picture still has
  // them for placeAll.
  std::ranges::replace_if(
      field, [](char sign) { return sign != 'f' && sign != '#' && sign != ' '; }, '.');
  loadSmallTables({.field = field, .fight = "maxRounds=40", .buffs = buffs});
}

TEST(Movement, ChoosesPathAndTarget) {
  // A soldier has 3 points a turn, so in "Sf......E" the forest takes 2 and the next cell 1. In
  // "S..o....E" the third step would end on the friend, and the walk stops at 0,2. In "w...SE" the
  // unit leaves its neighbour, because a hit of 98 kills the one with 50 left.
  const March marches[] = {
      {"as far as the points go", "S.......E", "to 0,1, to 0,2, to 0,3"},
      {"a forest costs two", "Sf......E", "to 0,1, to 0,2"},
      {"through a friend", "So..E", "to 0,1, to 0,2, to 0,3, 2 hit 98, 0 hit 61"},
      {"but not onto one", "S..o....E", "to 0,1, to 0,2"},
      {"round a wall", "S#..E .#... .....", "to 1,0, to 2,0, to 2,1"},
      {"not through an enemy", "S.Ew", "to 0,1, 1 hit 98, 0 hit 61"},
      {"the shorter walk", "E..S.E", "to 0,4, 2 hit 98, 0 hit 61"},
      {"of equals the last found", "E.S.E", "to 0,3, 2 hit 98, 0 hit 61"},
      {"a kill above all", "w...SE", "to 0,3, to 0,2, to 0,1, 1 hit 98 (1 die)"},
      {"an archer steps back", ".AE", "to 0,0, 1 hit 98"},
      {"towards a cell to shoot from", "A......#E", "to 0,1, to 0,2, to 0,3"},
      {"as near as it gets", "S..#E", "to 0,1, to 0,2"},
      {"a giant strikes from any of its cells", "G.... ..E..", "1 hit 98, 0 hit 61"},
  };
  for (const March& march : marches) {
    loadField(march.field);
    SmallFight fight;
    placeAll(fight, march.field);
    fight.playPlayersTurns();
    EXPECT_EQ(told(fight.record), march.expected) << march.name;
  }
}

TEST(Movement, ARiderPrefersFootSoldiersToANearerTarget) {
  loadField("E....R");
  SmallFight fight;
  fight.add(kRider, {0, 4}, Player);
  fight.add(kSoldier, {0, 0}, Enemy);
  // This rider stands right beside the player's and could be struck without a step.
  fight.add(kRider, {0, 5}, Enemy);
  fight.playPlayersTurns();
  EXPECT_EQ(told(fight.record), "to 0,3, to 0,2, to 0,1, 1 hit 98, 0 hit 61");
}

TEST(Movement, UnspentPointsAddUpToALimit) {
  loadField("S#E");
  SmallFight fight;
  HeroFight& unit = placeAll(fight, "S#E");
  fight.playRounds(1);
  EXPECT_EQ(unit.GetDataValue(MOVES), 6);
  EXPECT_EQ(fight.draws(), 1) << "which enemy to head for";
  // Adding 3 a round would reach only 123 after 40 rounds. Doubling from 3 fits the 6 above and
  // passes a million in the 19th round, so by now the limit holds the value.
  fight.playRounds(39);
  EXPECT_EQ(unit.GetDataValue(MOVES), 1'000'000);
}

TEST(Movement, TheSearchForAWalledInEnemyEndsOnGroundThatCostsNothing) {
  std::string field = "E#" + std::string(28, '.');
  for (int row = 1; row < 20; ++row) field += " ##" + std::string(28, '.');
  field.back() = 'S';
  loadField(field);
  // On ground that costs 0 a path never runs out of points, so the search has to end by other
  // means. One turn leads from 19,29 to 0,2, the open cell nearest to the enemy in 0,0.
  GetTable().movement.loadNamed("id=1 moveCost0=0 moveCost2=-1");
  SmallFight fight;
  HeroFight& unit = placeAll(fight, field);
  fight.playPlayersTurns();
  EXPECT_EQ(unit.pos, (GridPos{0, 2}));
}

TEST(Movement, ARootedUnitStays) {
  loadField("S.E", buffRow(1, {{kDisable, kNone, {1}}}));
  SmallFight fight;
  HeroFight& unit = placeAll(fight, "S.E");
  unit.buffs.AddBuff(1, unit);
  fight.playPlayersTurns();
  EXPECT_EQ(told(fight.record), "");
  EXPECT_EQ(unit.GetDataValue(MOVES), 3);
}

std::string cellsOf(const Terrain& terrain, const HeroFight& unit) {
  std::string cells;
  for (int row = 0; row < terrain.rows(); ++row) {
    for (int col = 0; col < terrain.columns(); ++col) {
      const HeroFight* there = terrain.occupantAt({row, col});
      cells += there == &unit ? 'G' : there ? 'x' : '.';
    }
    cells += ' ';
  }
  return cells;
}

TEST(Movement, AGiantTakesItsWholeSquareAlongAndNobodyElsesCell) {
  const std::string field = "G.......E ....o....";
  loadField(field);
  SmallFight fight;
  HeroFight& giant = placeAll(fight, field);
  fight.playPlayersTurns();
  // The friend in 1,4 lies inside the square but keeps his cell, so the giant holds three of its
  // four. Its death frees only those three.
  EXPECT_EQ(cellsOf(fight.terrain, giant), "...GG...x ...Gx.... ");
  BuffResults list;
  fight.die(giant, list);
  EXPECT_EQ(cellsOf(fight.terrain, giant), "........x ....x.... ");

  // Only the anchor cell is on the field here, as the square reaches right and down from it. The
  // soldier below has his anchor outside and is not added at all.
  HeroFight& overTheEdge = fight.add(kGiant, {1, 8}, Enemy);
  EXPECT_EQ(cellsOf(fight.terrain, overTheEdge), "........x ....x...G ");
  EXPECT_EQ(fight.Add_Hero(kSoldier, 1, {-1, 0}, Enemy), nullptr);
}

}  // namespace
}  // namespace game::test
