/*
 * Covers the player's numeric attributes and what hangs on them: limits, levels, recovery over
 * time, prices and VIP privileges. The tests write through the model's own setters and read back
 * the stored value together with its side effects, such as bag places, saved settings, toasts and
 * hooked screens. The server matters in few of them, mainly to restore a known state by a fetch or
 * to supply new totals. Settings outlive such a fetch, so a test that checks one has to remove it
 * first.
 */
#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Object/Player/My_Buy.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "engine/base/Clock.h"
#include "engine/base/Settings.h"
#include "tests/Classes/Object/Player/SmallGame.h"

namespace game {
namespace {

using testing::ElementsAre;

// Gives 0 when nothing is stored, which tells "not written" from a real speed.
int storedFightSpeed() { return engine::settings().integer(setting::kFightSpeed, 0); }

TEST(PlayerAttributes, AWriteStopsAtTheLimits) {
  PlayerGame game;
  const int wood = me().GetMaxWoodCount(), stone = me().GetMaxStoneCount(),
            strength = me().getWorkerStrengthLimit();
  const int recovered = me().GetMaxAttribute(PDT_PHYSICAL);
  // The rows below need 79 to lie above the level at which recovery stops; otherwise the clamped
  // and the unclamped write would give the same result.
  ASSERT_LT(recovered, 79);
  // The clamp flag holds action points at the recovery level and wood, stone and worker strength
  // at their stores' limits. Without it those limits may be passed, but action points still stop
  // at 80, so 95 becomes 80.
  const struct {
    int type, value;
    bool clamp;
    int stored;
  } cases[] = {
      {PDT_PHYSICAL, 79, true, recovered},
      {PDT_PHYSICAL, 79, false, 79},
      {PDT_PHYSICAL, 95, false, 80},
      {PDT_WOOD, wood + 1, true, wood},
      {PDT_WOOD, wood + 1, false, wood + 1},
      {PDT_STONE, stone + 1, true, stone},
      {PDT_BUILDERPHYSICAL, strength + 1, true, strength},
      {PDT_BUILDERPHYSICAL, strength + 1, false, strength + 1},
      {PDT_MONEY, 2'000'000'000, true, 2'000'000'000},
  };
  for (const auto& each : cases) {
    me().SetAttribute(each.type, each.value, each.clamp);
    EXPECT_EQ(me().GetAttribute(each.type), each.stored) << each.type << " set to " << each.value;
  }
  // The last of the three writes went from 79 to 80, and the value before it is remembered.
  EXPECT_EQ(me().prevPhysical, 79);
  me().addAttribute(PDT_MONEY, 2'000'000'000);
  // The sum of 4,000,000,000 doesn't fit an int and stops at the maximum instead of wrapping
  // round.
  EXPECT_EQ(me().GetAttribute(PDT_MONEY), std::numeric_limits<int>::max());

  me().SetAttribute(PDT_WOOD, 7, true);
  me().SetAttribute(PDT_STONE, 9, true);
  // The base building carries the stored amounts in its own data, so a write to the attribute must
  // reach it too.
  EXPECT_EQ(me().getBuildByType(BT_BASE)->exdata(CapacityWoods), 7);
  EXPECT_EQ(me().getBuildByType(BT_BASE)->exdata(CapacityStones), 9);
}

TEST(PlayerAttributes, ExperienceTurnsIntoLevels) {
  SmallGame game;
  // The first level costs 100 and the second 120, so 250 gives level 3 with 30 left over. Level 3
  // is the last one here, and what is left over stops at 300. Each level adds a hero place, and
  // level 3 stores fight speed 2.
  const struct {
    int experience, level, left, places, fightSpeed;
  } cases[] = {{99, 1, 99, 2, 0}, {100, 2, 0, 3, 0}, {250, 3, 30, 4, 2}, {100'000, 3, 300, 4, 2}};
  for (const auto& each : cases) {
    // Back to level 1 for each row; the levels gained in the last one exist on the client alone.
    game.fetch();
    engine::settings().remove(setting::kFightSpeed);
    me().SetAttribute(PDT_EXPERIENCE, each.experience, false);
    EXPECT_THAT((std::array{me().level(), me().GetAttribute(PDT_EXPERIENCE), me().GetBagNowCount(HEROUSED),
                            storedFightSpeed()}),
                ElementsAre(each.level, each.left, each.places, each.fightSpeed));
  }

  // A level that needs nothing is not climbed without end.
  GetTable().level.loadNamed("id=1 expToNext=0\nid=2 expToNext=0");
  game.fetch();
  me().SetAttribute(PDT_EXPERIENCE, 5, false);
  EXPECT_EQ(me().level(), 1);
}

TEST(PlayerAttributes, TheScreensThatAreToldSeeTheNewValue) {
  SmallGame game;
  std::string told;
  const auto listener = [&](const char* name) {
    // The name must be captured by value, because the parameter is gone by the time the hook runs.
    return [&, name] { told += formatText("%s %d, ", name, me().level()); };
  };
  hook::rereadActivityStates = listener("activities");
  hook::refreshBuildingFrame = listener("frame");
  hook::refreshBuildList = listener("list");
  me().SetAttribute(PDT_LEVEL, 2, false);
  me().SetAttribute(PDT_GOLD, 5, false);
  // Each hook already reads level 2, so the value is stored before the screens are told. The gold
  // write skips the activities.
  EXPECT_EQ(told, "activities 2, frame 2, list 2, frame 2, list 2, ");
}

TEST(PlayerAttributes, ActionPointsComeBackWithTime) {
  SmallGame game;
  // A full step of 360 seconds gives 2 points. 1000 seconds are two steps and 280 seconds over, so
  // 30 becomes 34 and the 280 carry on. Recovery stops at 60 but doesn't lower a higher value, and
  // a step time in the future changes nothing.
  const struct {
    int points, secondsSinceStep, pointsAfter, secondsAfter;
  } cases[] = {{30, 359, 30, 359},  {30, 360, 32, 0},    {30, 1000, 34, 280},
               {59, 1000, 60, 280}, {70, 1000, 70, 280}, {30, -50, 30, -50}};
  const int now = global().now();
  for (const auto& each : cases) {
    me().SetAttribute(PDT_PHYSICAL, each.points, false);
    me().getUserInfo().set_lastrecoverphytime(now - each.secondsSinceStep);
    me().updateMoves();
    EXPECT_EQ(me().GetAttribute(PDT_PHYSICAL), each.pointsAfter) << each.secondsSinceStep;
    // The model reports the moment of the next step, which is the last step plus 360 seconds.
    EXPECT_EQ(me().Getxingdonglitime(), now - each.secondsAfter + 360) << each.secondsSinceStep;
  }

  int redraws = 0;
  hook::refreshCampaignStamina = [&] { ++redraws; };
  // A last step of 0 starts the timing afresh and is not taken as decades of recovery: the points
  // stay at 30.
  me().getUserInfo().set_lastrecoverphytime(0);
  me().startClocks();
  game.advance(1.1);
  EXPECT_EQ(me().GetAttribute(PDT_PHYSICAL), 30);
  // What was drawn during the start doesn't count; the step that follows must redraw exactly once.
  redraws = 0;
  engine::clock().advance(360);
  game.advance(2.2);
  EXPECT_EQ(me().GetAttribute(PDT_PHYSICAL), 32);
  EXPECT_EQ(redraws, 1);
}

TEST(PlayerAttributes, TotalsThatAreReadAgainAreSharedOutAmongTheStores) {
  PlayerGame game;
  for (const PlayerDataType resource : {PDT_WOOD, PDT_STONE}) {
    game.peer().player().setAttribute(resource, 9000);
    game.peer().player().followAttribute(resource);
  }
  me().RequestAttribute();
  game.settle();
  EXPECT_EQ(me().GetAttribute(PDT_WOOD), 9000);
  EXPECT_EQ(game.differences(), "");
}

TEST(PlayerAttributes, APaidRecruitGetsDearerInSteps) {
  SmallGame game;
  // 100, 110, 121, 133.1, 146.41 gold for five recruits each.
  for (const auto& [done, price] : {std::pair{0, 100}, {4, 100}, {5, 110}, {10, 120}, {15, 130}, {20, 150}}) {
    // The counter holds the recruits that are left and goes below zero after ten: 15 done is
    // stored as -5. The price depends on the number done, so it rises at 5, 10, 15 and 20, each
    // time rounded to the nearest ten: 121 gives 120 and 146.41 gives 150.
    me().SetExData(DayChargeRecruitTimes, 10 - done);
    EXPECT_EQ(me().GetConsume(Recruit), price) << done;
    EXPECT_EQ(me().GetCanBuyCount(DayChargeRecruitTimes), 10 - done);
  }
  EXPECT_EQ(me().GetConsume(BuyPhysical), 0);
  GetTable().consumption.loadNamed("id=12 param1=100 param2=0");
  EXPECT_EQ(me().GetConsume(Recruit), 0);
}

TEST(PlayerAttributes, ActionPointsAreOfferedWhileTheyLackAndMayBeBought) {
  SmallGame game;
  std::optional<My_Buy> offer;
  std::vector<std::string> lines;
  hook::showBuyDialog = [&](const My_Buy& purchase, auto price, auto amount, auto left) {
    offer = purchase;
    lines = {std::string(price), std::string(amount), std::string(left)};
  };
  // At 60 points nothing is lacking, so the call refuses without a toast. One point less brings
  // the offer.
  game.given({"attribute PDT_PHYSICAL 60", "exdata 43 1"});
  EXPECT_FALSE(me().BuyPhysic());
  EXPECT_THAT(game.takeToasts(), ElementsAre());

  me().SetAttribute(PDT_PHYSICAL, 59, false);
  ASSERT_TRUE(me().BuyPhysic());
  EXPECT_THAT(
      (std::array{offer->kind, offer->currency, offer->price, offer->target, offer->amount, offer->left}),
      ElementsAre(BT_ATTRIBUTE, PDT_GOLD, 30, PDT_PHYSICAL, 30, 1));
  EXPECT_THAT(lines, ElementsAre(text(1794, 30), text(1795, 30), testing::HasSubstr("1")));

  // Two buys are the daily limit at VIP level 0. The refusal now says why, because points are
  // lacking but can't be bought.
  me().SetExData(DayBuyPhysicalCount, 2);
  EXPECT_FALSE(me().BuyPhysic());
  EXPECT_THAT(game.takeToasts(), ElementsAre(text(1220)));

  me().SetAttribute(PDT_VIPLEVEL, 2, false);
  ASSERT_TRUE(me().BuyPhysic());
  // VIP level 2 has no limit, so a fixed text takes the place of the number of buys left.
  EXPECT_EQ(lines.back(), text(1549));
  EXPECT_THAT(game.warnings(), ElementsAre());
}

TEST(PlayerAttributes, EachVipLevelHasItsPrivileges) {
  SmallGame game;
  me().SetExData(DayBuyBuilderPhysicalValue, 5);
  // A level without privileges of its own, such as 7, gets the same values as level 0. The
  // unlimited buys of level 2 are a large number, 10,000,002, so code that subtracts from the
  // limit keeps working.
  const struct {
    int vipLevel, actionPointBuys;
    bool unlimited;
    int stageBuys;
    bool levy, ladder;
    float skillBonus;
    int speed;
  } cases[] = {{0, 2, false, 0, false, false, 0, 1},
               {1, 5, false, 2, true, false, 0.25f, 2},
               {2, 10'000'002, true, 0, false, true, 0, 3},
               {7, 2, false, 0, false, false, 0, 1}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.vipLevel);
    me().SetAttribute(PDT_VIPLEVEL, each.vipLevel, false);
    EXPECT_EQ(me().GetMaxBuyCount(DayBuyPhysicalCount), each.actionPointBuys);
    EXPECT_EQ(VIPHelper::IsNoLimit(DayBuyPhysicalCount), each.unlimited);
    EXPECT_EQ(me().GetFubenMaxBuyCount(), each.stageBuys);
    EXPECT_EQ(VIPHelper::IsCanImposeWithoutCD(), each.levy);
    EXPECT_EQ(VIPHelper::IsCanReleasePKCoolDown(), each.ladder);
    EXPECT_EQ(VIPHelper::GetSkillLevelupSuccessRateAddition(), each.skillBonus);
    EXPECT_EQ(VIPHelper::GetFightAccelerationLevel(), each.speed);
    EXPECT_EQ(me().getCanBuyPhysicalCount(), 0);
  }
  // The last row brings the speed itself back to 1, but the setting keeps the 3 that was reached
  // before.
  EXPECT_EQ(storedFightSpeed(), 3);
  EXPECT_EQ(VIPHelper::GetFightAccelerationLevel(3, 0), 2);
}

}  // namespace
}  // namespace game
