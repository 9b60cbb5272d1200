/*
 * Drives the builders, the tent, the raid counter and the lottery clock of one player in a small
 * city with hand-set time. A house acts as a builder: its last time is the moment it becomes free,
 * and slot 0 holds the row it works on. The tests write those fields, move the clock and read back
 * the seconds left.
 */
#include "Classes/Core/Hooks/Model.h"
#include "tests/Classes/Object/Player/SmallCity.h"

namespace game {
namespace {

class Builders : public SmallCity {
 protected:
  int buildBusy(Row house, int secondsLeft) {
    const int id = build(house);
    player.setBuildLastTimeByCreateId(id, now() + secondsLeft);
    player.SetBuildngExData(id, 0, kSmithy);
    return id;
  }
};

TEST_F(Builders, WorkGoesToAnIdleBuilderOrElseToTheOneWhoIsFreeFirst) {
  player.setHouseBuildBusy(kMine);
  EXPECT_EQ(player.GetBuildingCount(), 0);

  const int busy = buildBusy(kHouse2, 900);
  const int idle = build(kHouse1);
  EXPECT_EQ(player.getMinCDTimeHouseBuilding()->createid(), busy);
  player.setHouseBuildBusy(kMine);
  // 0.9 * 0.95 is just below 0.855 in single precision.
  EXPECT_EQ(player.getHouseRetRecTime(idle), 854);
  EXPECT_EQ(slots(idle)[0], kMine);
  EXPECT_EQ(player.getIdleHouseBuilding(), nullptr);

  setNow(now() + 50);
  // Nobody is idle now. The first builder has 854 - 50 = 804 seconds left against 850, so he is
  // chosen, and his new work counts from this moment instead of being added to the 804.
  player.setHouseBuildBusy(kMine);
  EXPECT_EQ(player.getHouseRetRecTime(idle), 854);
  EXPECT_EQ(player.getHouseRetRecTime(busy), 850);
}

TEST_F(Builders, InHisLastSecondABuilderIsIdleButNotYetChosenAsSuch) {
  const int house = buildBusy(kHouse1, 0);
  EXPECT_TRUE(player.isHouseIdle(house));
  // This finder wants an end strictly before now, while isHouseIdle also accepts an end equal to
  // now.
  EXPECT_EQ(player.getIdleHouseBuilding(), nullptr);
  EXPECT_NE(player.getMinCDTimeHouseBuilding(), nullptr);
  setNow(now() - 1);
  EXPECT_FALSE(player.isHouseIdle(house));
}

TEST_F(Builders, ABetterHouseShortensTheWorkUnderWay) {
  const int best = buildBusy(kHouse2, 1000);
  const int upgraded = build(kHouse1);
  build(kHouse1);
  const float before = player.getHouseAccRate();
  EXPECT_FLOAT_EQ(before, 0.81225f);
  EXPECT_FLOAT_EQ(player.getAfterHouseLevelUpAccRate(upgraded), 0.729f);
  EXPECT_FLOAT_EQ(player.getAfterHouseLevelUpAccRate(best), before);

  player.SetBuildingId(upgraded, kHouse2);
  player.resetBuilderBusyTime(before);
  // The rate falls from 0.81225 to 0.9 * 0.9 * 0.95 = 0.7695, so 1000 seconds become 1000 * 0.7695
  // / 0.81225, cut to 947.
  EXPECT_EQ(player.getHouseRetRecTime(best), 947);
  EXPECT_EQ(player.getBuildLastTimeByCreateId(upgraded), 0);
}

TEST_F(Builders, TheTentAndTheArenaCountDown) {
  const auto timers = [this] {
    return std::vector{player.getInvaderCDTime(), player.getShieldTime(), player.getChanllengePrizeCDTime()};
  };
  global().ladderAwardTime = now() + 500;
  player.setShieldTime(now() + 300);
  EXPECT_THAT(timers(), testing::ElementsAre(0, 0, -1));

  build(kArena);
  const int tent = build(kTent2);
  // Keeps only the slots before the shield's, so the shield reads 0 and the later setShieldTime
  // has to make the slot itself.
  player.GetBuildingByCreateId(tent)->mutable_exdata()->Truncate(HF_EDF_SHIELD);
  player.setBuildLastTimeByCreateId(tent, now() + 100);
  EXPECT_THAT(timers(), testing::ElementsAre(100, 0, 500));
  player.setShieldTime(now() + 300);
  setNow(now() + 200);
  EXPECT_THAT(timers(), testing::ElementsAre(0, 100, 300));
}

TEST_F(Builders, BoughtRaidsAddToTheDailyOnes) {
  GetTable().constant.loadNamed("id=23 value=3");
  // The second number is what is still for sale out of 5, so 3 + (5 - 1) - 2 = 5 raids are left. A
  // -1 counts as 0, and the result stops at 0.
  for (const auto& [done, forSale, left] : {std::array{0, 5, 3}, {2, 1, 5}, {10, 1, 0}, {0, -1, 8}}) {
    player.SetExData(DayHomeFightTimes, done);
    player.SetExData(BuyHomeFightTimes, forSale);
    EXPECT_EQ(player.getCanInvaderCount(), left) << done << ' ' << forSale;
  }
}

TEST_F(Builders, TheClockAnnouncesAndOpensTheFirstLotteryWhoseConditionHolds) {
  GetTable().condition.loadNamed("id=1\nid=2 requiredFlags0=2000\nid=3 requiredFlags0=2001");
  GetTable().signAward.loadNamed(R"(id=10 kind=3 showCondition=1 condition=1
id=11 kind=4 showCondition=1
id=12 kind=4 showCondition=2 condition=3
id=13 kind=4 showCondition=1 condition=2)");
  const auto afterASecond = [this] {
    game.advance(1.1);
    return std::pair(player.getWinhouseCurShowActId(), player.getWinhouseCurDoActId());
  };
  hook::initWinHouseActivityLottory();
  player.startClocks();
  // Row 10 is of another kind, row 11 names no condition, and row 12 waits for flag 2000. That
  // flag then shows 12 but opens 13, since 12 itself needs 2001.
  EXPECT_EQ(afterASecond(), std::pair(13, -1));
  player.SetExFlag(2000, true);
  EXPECT_EQ(afterASecond(), std::pair(12, 13));
}

}  // namespace
}  // namespace game
