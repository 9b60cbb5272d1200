/*
 * Checks the sums, permissions, prices and waits that the player computes for a city. The tests
 * build rows of the small table, set attributes, counters and times directly, and look at the
 * values on both sides of a limit. Permission checks go through refusal(), which also covers how a
 * refusal is shown. The last test runs on the sample's tables instead.
 */
#include "Classes/Data/TableHelper.h"
#include "tests/Classes/Object/Player/SmallCity.h"

namespace game {
namespace {

using testing::ElementsAre;

class CityServices : public SmallCity {
 protected:
  using Check = bool (PlayerCityServices::*)(int, bool) const;

  // The toast that explains a refusal; empty when the check passes.
  std::string refusal(Check check, int createId) {
    // The check runs twice: with false it must stay silent, with true it must give the same
    // verdict and, if it refuses, exactly one toast. The toasts are taken in between, so one from
    // the first call cannot pass for the second's.
    const bool passes = (player.*check)(createId, false);
    EXPECT_THAT(game.takeToasts(), testing::IsEmpty());
    EXPECT_EQ((player.*check)(createId, true), passes);
    const std::vector<std::string> toasts = game.takeToasts();
    EXPECT_EQ(toasts.size(), passes ? 0u : 1u);
    EXPECT_THAT(game.warnings(), testing::IsEmpty());
    return toasts.empty() ? "" : toasts.front();
  }

  int buildBase() {
    const int base = build(kBase1);
    // Gives the base exactly two slots; any that are added read 0.
    player.GetBuildingByCreateId(base)->mutable_exdata()->Resize(2, 0);
    return base;
  }

  static std::string text(int id) { return TableHelper::GetLocalDictUtf8Content(id); }
  static std::string text(const char* key) { return TableHelper::GetLocalString(key); }
};

TEST_F(CityServices, OutputStorageAndStrengthAreSummedOverTheCity) {
  for (Row row :
       {kBase1, kMine, kMine, kLumberYard, kSmallWoodStore, kLargeWoodStore, kStoneStore, kHouse1, kHouse2}) {
    build(row);
  }
  EXPECT_EQ(player.getStoneOutPutPerHour(), 840);
  EXPECT_EQ(player.getWoodOutPutPerHour(), 180);
  // What waits in a mine is no storage.
  EXPECT_EQ(player.GetMaxWoodCount(), 900);
  EXPECT_EQ(player.GetMaxStoneCount(), 250);
  EXPECT_EQ(player.getWorkerStrengthLimit(), 1500);
  EXPECT_EQ(player.getWorkerStrengthOneRecoverCount(), 15);
}

TEST_F(CityServices, ALevyNeedsTheBaseAFreeTurnAndAPause) {
  GetTable().vip.loadNamed("id=0\nid=1 levyWithoutCooldown=1");
  const int base = build(kBase1);
  EXPECT_EQ(refusal(&GamePlayer::canLevy, build(kMine)), text(1541));
  // The pause is over at exactly 600 seconds. VIP level 1 waives it but not the limit of 5 levies,
  // so the last case is refused although its pause has passed.
  const struct {
    int secondsAgo, levies, vip;
    std::string refusal;
  } cases[] = {
      {599, 0, 0, text("homelayer_levy_time_not_cd")},
      {600, 4, 0, ""},
      {0, 0, 1, ""},
      {600, 5, 1, text("homelayer_normal_levy_count_full")},
  };
  for (const auto& given : cases) {
    player.setBuildLastTimeByCreateId(base, now() - given.secondsAgo);
    player.SetExData(DayCityImpose, given.levies);
    player.SetAttribute(PDT_VIPLEVEL, given.vip, false);
    EXPECT_EQ(refusal(&GamePlayer::canLevy, base), given.refusal) << given.secondsAgo;
  }
}

TEST_F(CityServices, TeaIsServedFromNoonToTenToThoseWhoNeedIt) {
  GetTable().vip.loadNamed("id=0\nid=1 exDataKey0=48 exDataAddition0=1");
  const int pavilion = build(kPavilion);
  EXPECT_EQ(refusal(&GamePlayer::canTea, build(kMine)), text(1542));
  const std::string closed = text("homelayer_is_not_time_to_drink");
  // Open from 12:00 up to but not including 22:00. The fifth and sixth cases have both drunk one
  // cup, and only the extra cup of VIP level 1 lets the fifth pass. With 74 action points tea is
  // still served, with 75 it is not.
  const struct {
    int hour, minute, cups, vip, actionPoints;
    std::string refusal;
  } cases[] = {
      {11, 59, 0, 0, 10, closed},    {12, 0, 0, 0, 10, ""}, {21, 59, 0, 0, 74, ""},
      {22, 0, 0, 0, 10, closed},     {15, 0, 1, 1, 10, ""}, {15, 0, 1, 0, 10, text("homelayer_have_drink")},
      {15, 0, 0, 0, 75, text(1837)},
  };
  for (const auto& given : cases) {
    setNow(todayAt(given.hour, given.minute));
    player.SetExData(DayDrinkTeaCount, given.cups);
    player.SetAttribute(PDT_VIPLEVEL, given.vip, false);
    player.SetAttribute(PDT_PHYSICAL, given.actionPoints, false);
    EXPECT_EQ(refusal(&GamePlayer::canTea, pavilion), given.refusal) << given.hour << ':' << given.minute;
  }
}

TEST_F(CityServices, ALockedForgeRefuses) {
  const int smithy = build(kSmithy);
  EXPECT_EQ(refusal(&GamePlayer::isEnhanceTimeCD, smithy), "");
  player.SetBuildngExData(smithy, 0, 1);
  EXPECT_EQ(refusal(&GamePlayer::isEnhanceTimeCD, smithy), text("homelayer_enhance_not_cd"));
}

TEST_F(CityServices, EachKindOfFishingHasItsOwnPriceAndWait) {
  GetTable().card.loadNamed("id=0 costAmount=1\nid=2 costAmount=1000\nid=3 costAmount=10\nid=4 costAmount=0");
  GetTable().constant.loadNamed("id=16 value=1\nid=17 value=2\nid=18 value=24");
  player.SetAttribute(PDT_MONEY, 2999, false);
  player.SetAttribute(PDT_GOLD, 95, false);
  const auto byKind = [this](auto question) {
    return std::vector{(player.*question)(FishSilver), (player.*question)(FishGold),
                       (player.*question)(FishNet), (player.*question)(OneTime)};
  };
  // Whole casts that the purse pays for: 2999 / 1000 = 2 and 95 / 10 = 9. The net costs 0 and must
  // give 0 instead of a division by zero.
  EXPECT_THAT(byKind(&GamePlayer::canFishCount), ElementsAre(2, 9, 0, 0));
  // Without a pond the answer is -1; with one it is the number of seconds until a free cast.
  EXPECT_THAT(byKind(&GamePlayer::isFishFree), testing::Each(-1));

  build(kPond);
  EXPECT_THAT(byKind(&GamePlayer::isFishFree), ElementsAre(0, 7200, 86400, 0));
  setNow(now() + 7200);
  for (int kind : {FishSilver, FishNet}) player.useFreeCast(kind);
  // Silver starts its hour again and gold has waited out its two. The net goes on with 86400 -
  // 7200 = 79200, so using it does not restart its wait.
  EXPECT_THAT(byKind(&GamePlayer::isFishFree), ElementsAre(3600, 0, 79200, 0));
}

TEST_F(CityServices, ABuildingCostsSilverTooAndRaisesTheProsperity) {
  GetTable().consumption.loadNamed("id=14 param1=3");
  player.SetAttribute(PDT_MONEY, 1000, false);
  player.SetAttribute(PDT_STONE, 100, false);
  player.SetExData(CityProsperity, -1);
  player.deleteNeedResources(kBase2);
  EXPECT_EQ(player.GetAttribute(PDT_MONEY), 700);
  EXPECT_EQ(player.GetAttribute(PDT_STONE), 60);
  // The counter's -1 counts as 0, so the first 21 points give 21 and not 20.
  EXPECT_EQ(player.addCityProsperity(kBase2), 21);
  player.addCityProsperity(kBase2);
  EXPECT_EQ(player.GetExData(CityProsperity), 42);
}

TEST_F(CityServices, OnlyTheCertainContentsOfAGiftCanOverflow) {
  buildBase();
  build(kHouse1);
  // The amounts lie just below their limits. Reaching a limit exactly is allowed: 70 + 10 action
  // points fit and 70 + 11 do not, 250 + 50 wood fits and 250 + 51 does not.
  for (const auto& [type, amount] :
       {std::pair{PDT_PHYSICAL, 70}, {PDT_WOOD, 250}, {PDT_STONE, 150}, {PDT_BUILDERPHYSICAL, 490}}) {
    player.SetAttribute(type, amount, false);
  }
  // With bag=-1 an item stands for a resource, and bagMask is then the number of the attribute it
  // raises. Item 50 is the gift, whose linkId leads to the contents.
  GetTable().item.loadNamed(R"(id=2 bag=-1 bagMask=2
id=9 bag=-1 bagMask=9
id=10 bag=-1 bagMask=10
id=11 bag=-1 bagMask=11
id=20 bag=1 bagMask=2
id=50 linkId=1)");
  // Only contents with allGiven=10000 are certain, so the 9999 row passes. Entries of one item are
  // added up wherever they stand: 30 + 21 = 51 wood is one too many. When stone and wood both
  // overflow, the entry listed first is named.
  const struct {
    const char* contents;
    int cityResource, builderStrength;
  } cases[] = {
      {"allGiven=10000 entryItem0=2 entryCount0=10 entryItem1=9 entryCount1=50", -1, -1},
      {"allGiven=10000 entryItem0=2 entryCount0=11", PDT_PHYSICAL, -1},
      {"allGiven=9999 entryItem0=2 entryCount0=11 entryItem1=11 entryCount1=11", -1, -1},
      {"allGiven=10000 entryItem0=9 entryCount0=30 entryItem5=9 entryCount5=21", PDT_WOOD, -1},
      {"allGiven=10000 entryItem0=10 entryCount0=51 entryItem1=9 entryCount1=51", PDT_STONE, -1},
      {"allGiven=10000 entryItem0=11 entryCount0=11", -1, PDT_BUILDERPHYSICAL},
      // This item's mask of bags only looks like the number of the action points.
      {"allGiven=10000 entryItem0=20 entryCount0=99", -1, -1},
  };
  for (const auto& given : cases) {
    GetTable().giftContents.loadNamed(std::string("id=1 ") + given.contents);
    int resource = -1, strength = -1;
    EXPECT_EQ(player.IsCityResFull(50, resource), given.cityResource != -1) << given.contents;
    EXPECT_EQ(player.IsBuilderPhysicalFull(50, strength), given.builderStrength != -1) << given.contents;
    EXPECT_EQ(std::pair(resource, strength), std::pair(given.cityResource, given.builderStrength));
  }
}

TEST_F(CityServices, StrengthRecoversFromTheEarliestHouseTime) {
  GetTable().constant.loadNamed("id=22 value=300");
  for (int time : {0, now() - 100, now() - 250, now() + 50})
    player.setBuildLastTimeByCreateId(build(kHouse1), time);
  // The house that has waited longest decides: 300 - 250 = 50. The time 0 is passed over, although
  // it is the smallest number.
  EXPECT_EQ(player.getWorkerStrengthRecoverTime(), 50);
}

TEST(SampleCity, EveryBuildingThatFightsGrowsStrongerWithItsLord) {
  PlayerGame game;
  for (const buildingRecord& row : GetTable().building) {
    if (row.fighterHeroId < 0) continue;
    // Goes back to level 1, since the row before left the lord at 30.
    GetPlayer()->SetAttribute(PDT_LEVEL, 1, false);
    const int atFirst = GetPlayer()->GetBuildHp(row.id);
    GetPlayer()->SetAttribute(PDT_LEVEL, 30, false);
    EXPECT_GT(atFirst, 0) << row.id;
    EXPECT_GT(GetPlayer()->GetBuildHp(row.id), atFirst) << row.id;
  }
  EXPECT_THAT(game.warnings(), testing::IsEmpty());
}

}  // namespace
}  // namespace game
