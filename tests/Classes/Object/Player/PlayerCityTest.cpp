/*
 * Pins how the player's list of buildings is searched and edited, and which limits and prices
 * follow from it. A building is reached by its create id, by a key made from its place, or by its
 * position in the list. Looking for one that is missing gives -1, null or empty text, and trying
 * to change it leaves the city as it was.
 */
#include "tests/Classes/Object/Player/RecordText.h"
#include "tests/Classes/Object/Player/SmallCity.h"

namespace game {
namespace {

using testing::ElementsAre;
using City = SmallCity;

TEST_F(City, BuildingsAreFoundByCreateIdKeyAndType) {
  player.AddBuilding(kBase1, 12, 5, 0);
  player.AddBuilding(kHouse1, 3, 3, 4);
  player.AddBuilding(kHouse2, 3, 6, 2);

  // The key is the first coordinate times 10000 plus the second: 12 and 5 give 120005. With the
  // two swapped, as in 50012 below, nothing is found.
  EXPECT_EQ(player.getBuildKeyByCreateId(0), 120005);
  EXPECT_EQ(player.getBuildNameByCreateId(0), "帅府");
  EXPECT_EQ(player.getBuildCreateIdByKey(30006), 2);
  EXPECT_EQ(player.getBuildIndexByKey(50012), -1);
  // First means list order, so 4 comes before the lower create id 2.
  EXPECT_EQ(player.getFirstBuildCreateIdByType(BT_HOMES), 4);
  EXPECT_EQ(player.getBuildByType(BT_HOMES, 0), nullptr);
  int highest = -1;
  EXPECT_EQ(player.getBuildMaxLevelByType(BT_HOMES, &highest), 2);
  EXPECT_EQ(highest, kHouse2);

  player.MoveBuilding(4, 7, 8);
  player.SetBuildingId(4, kHouse2);
  // The index returned here is the building's row id, not its position in the list.
  EXPECT_EQ(player.getBuildIndexByKey(70008), kHouse2);
  EXPECT_EQ(player.getBuildLevelSelectByCreateId(4), 2);
}

TEST_F(City, AMissingBuildingReadsAsNoneAndCannotBeChanged) {
  build(kHouse1);
  const std::string before = player.getCityInfo().ShortDebugString();
  constexpr int kMissing = 9;

  EXPECT_THAT(
      (std::vector{player.getBuildTypeByCreateId(kMissing), player.getBuildLevelSelectByCreateId(kMissing),
                   player.getBuildKeyByCreateId(kMissing), player.getBuildLastTimeByCreateId(kMissing),
                   player.getBuildExdataByCreateIdAndIndex(kMissing, 0),
                   player.getBuildMaxLevelByType(BT_BASE)}),
      testing::Each(-1));
  EXPECT_EQ(player.getBuildNameByCreateId(kMissing), "");
  EXPECT_EQ(player.GetBuildingByIndex(1), nullptr);

  player.MoveBuilding(kMissing, 1, 1);
  player.SetBuildingId(kMissing, kMine);
  player.setBuildLastTimeByCreateId(kMissing, 5);
  player.setBuildExdataByCreateIdAndIndex(kMissing, 0, 5);
  player.ResetBuilding(recordFrom<BuildingInfo>("building { CreateId: 9 }"));
  // An absent building would read as create id 0.
  player.ResetBuilding({});
  EXPECT_EQ(player.getCityInfo().ShortDebugString(), before);
  EXPECT_THAT(game.warnings(), testing::IsEmpty());
}

TEST_F(City, OnlyTreesGoAndTheirCreateIdIsUsedAgain) {
  EXPECT_EQ(build(kBase1), 0);
  player.AddBuilding(kTree, 9, 9, 7);
  player.AddBuilding(kHouse1, 5, 5, 1);
  // One more than the highest create id in use: 8 after 7, and 2 once the tree is gone.
  EXPECT_EQ(player.GenBuildingCreateId(), 8);
  EXPECT_FALSE(player.deleteBuilding(1));
  EXPECT_TRUE(player.deleteBuilding(7));
  EXPECT_EQ(player.GenBuildingCreateId(), 2);
  // Positions close up after a removal, so the house moves from 2 to 1 while its create id stays.
  EXPECT_EQ(player.GetBuildingByIndex(1)->id(), kHouse1);
}

TEST_F(City, AMissingSlotIsIgnoredByOneWriterAndAppendedByTheOther) {
  const int tower = build(kTower);
  // Too big for 32 bits, so it shows that a slot keeps a 64-bit value whole.
  constexpr int64_t kGuard = 5'000'000'001;
  player.SetBuildngExData(tower, 0, kGuard);
  player.SetBuildngExData(tower, 2, 8);
  player.setBuildExdataByCreateIdAndIndex(tower, -1, 8);
  player.setBuildExdataByCreateIdAndIndex(tower, 5, 9);
  // The tower has two slots, so the write to index 2 is dropped, as is the one to -1. The write to
  // index 5 lands right behind the last slot, as slot 2, with no filling in between.
  EXPECT_THAT(slots(tower), ElementsAre(kGuard, 15, 9));
}

TEST_F(City, TheBaseLevelLimitsWhatMayBeBuilt) {
  std::string rules = "id=5 maxCount1=1 maxCount2=2 maxCount10=4 category=9\nid=7 maxCount1=0 maxCount2=1";
  // These types get 0, so that only mines and houses can add to the count.
  for (int type : {0, 3, 6, 8, 9, 10, 11, 12, 14, 17, 18})
    rules += "\nid=" + std::to_string(type) + " maxCount10=0";
  GetTable().buildingRules.loadNamed(rules);
  EXPECT_EQ(player.getBuildMaxCountByIndex(BT_MINES), -1);
  EXPECT_EQ(player.getCanBuildStyleCount(), 0);

  const int base = build(kBase1);
  EXPECT_EQ(player.getCanBuildStyleCount(), 1);
  build(kMine);
  EXPECT_EQ(player.getCanBuildStyleCount(), 0);
  player.SetBuildingId(base, kBase2);
  // A second mine and a house, whose row of level 2 is not in the list.
  EXPECT_EQ(player.getCanBuildStyleCount(), 2);
  player.SetBuildingId(base, kBase12);
  EXPECT_EQ(player.getBuildMaxCountByIndex(BT_MINES), 4);
}

TEST_F(City, TheSecondToFourthHouseCostGold) {
  GetTable().constant.loadNamed(
      "id=33 value=1\nid=34 value=100\nid=35 value=200\nid=36 value=400\nid=37 value=1");
  for (int price : {0, 100, 200, 400, 0}) {
    // The price depends on the houses already standing: the first is free, the second costs 100,
    // and the fifth needs no gold again.
    EXPECT_EQ(player.getCreateBuildNeedGoldCount(kHouse1), price);
    EXPECT_EQ(player.getCreateBuildNeedGoldCount(kMine), 0);
    build(kHouse1);
  }
}

}  // namespace
}  // namespace game
