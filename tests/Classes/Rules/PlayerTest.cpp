// What a player pays, gains and may do, worked out by hand.
#include <gmock/gmock.h>
#include <stdlib.h>

#include "Classes/Rules/LeagueFunHelper.h"
#include "Classes/Rules/Levels.h"
#include "Classes/Rules/Prices.h"
#include "Classes/Rules/Privileges.h"
#include "Classes/Rules/Recovery.h"
#include "Classes/Rules/Stages.h"

namespace game {
namespace {

// Checks what a player pays, gains and may do by calling rule functions with small tables written
// for each test. Prices, selling, league rights and stages are read from rows that a test loads
// just before it asks. Where a rule needs the player, the test hands over a PlayerFigures, three
// functions that answer for attributes, extra data and flags, so no real player is involved. Many
// cases sit on either side of a limit, and where several obstacles apply at once they also fix
// which one is answered.
TEST(Prices, RiseWithWhatWasBoughtToday) {
  GetTable().consumption.loadNamed(R"(id=0 param1=1 param2=100 param3=1
id=2 param1=30 param2=20 param3=10
id=4 param1=100 param2=2
id=5 param1=50 param2=2
id=7 param1=10 param2=5
id=8 param1=2
id=12 param1=100 param2=5 param3=110
id=15 param1=20 param2=10)");
  // The price starts at 20 and rises by 10 with each ration already bought: 20 + 3 * 10.
  EXPECT_EQ(nextRation(BuyPhysical, 3).price, 50);
  EXPECT_EQ(nextRation(BuyPhysical, 3).amount, 30);
  // By the other's row: 25 wood and 50 stone for a gold.
  EXPECT_EQ(materialPrice(PDT_WOOD, 51), 3);
  // 51 is one more than a gold buys, so a second one is due; for wood, 51 / 25 is rounded up to 3.
  EXPECT_EQ(materialPrice(PDT_STONE, 51), 2);
  // One gold a point, and one more after each hundred.
  EXPECT_EQ(builderStrengthPrice(0, 107), 114);
  // The first 107 points cost 100 + 7 * 2 = 114, and 250 cost 100 + 200 + 50 * 3 = 450. Points
  // bought later cost the difference, so splitting a purchase saves nothing.
  EXPECT_EQ(builderStrengthPrice(107, 143), 450 - 114);
  // 20 gold with five raids left and 10 more for each one fewer. None left gives 70, and a
  // negative number is treated as none.
  for (const auto& [left, gold] : {std::pair{5, 20}, {3, 40}, {-1, 70}})
    EXPECT_EQ(raidPrice(left), gold) << left;
  EXPECT_EQ(challengePrice(30), 10);
  // Three challenges at once cost what they would one after another, each 5 dearer than the last.
  EXPECT_EQ(challengePrice(29, 3), 15 + 20 + 25);
  // Each started minute costs 2 gold.
  for (const auto& [seconds, gold] : {std::pair{0, 0}, {60, 2}, {61, 4}}) EXPECT_EQ(restPrice(seconds), gold);
  // 100, 110, 121, 133.1, 146.41 gold for five recruits each, in tens.
  GetTable().constant.loadNamed("id=5 value=30");
  for (const auto& [paid, gold] : {std::pair{4, 100}, {5, 110}, {10, 120}, {15, 130}, {20, 150}})
    EXPECT_EQ(recruitPrice(/*vipLevel=*/0, 30 - paid), gold) << paid;
}

// Both ends of the range are paid for: indices 20 to 22 are three slots, each one dearer than the
// slot before.
TEST(Prices, ABagsSlotsCostByTheirNumber) {
  GetTable().bag.loadNamed("id=2 slotPriceOffset=15");
  // The twenty-first to the twenty-third.
  EXPECT_EQ(bagSlotsPrice(HERO, 20, 22), 4 + 5 + 6);
}

TEST(Prices, HeroesSellByTheirLevelAndEquipmentInHundreds) {
  GetTable().item.loadNamed(
      "id=1 sellPrice=30 type=10000\nid=2 sellPrice=130 type=1001\nid=3 sellPrice=7\nid=4 sellPrice=-1");
  // A hero's price is multiplied by the level, 30 * 4. Equipment comes out in whole hundreds, and
  // from level 9 to 10 the same 130 goes from 200 to 300. An item of another type keeps its price
  // at any level, and -1 must come back unchanged.
  for (const auto& [item, level, price] :
       {std::array{1, 4, 120}, {2, 9, 200}, {2, 10, 300}, {3, 50, 7}, {4, 50, -1}})
    EXPECT_EQ(sellingPrice(GetTable().item.row(item), level), price) << item;
}

TEST(Privileges, TheFirstTechnologyOfAKindRaisesAGainInSinglePrecision) {
  GetTable().technology.loadNamed(
      "id=20 tecType=2 bonus=1500\nid=21 tecType=2 bonus=5000\nid=50 tecType=5 bonus=10000");
  LeagueSciences sciences;
  // 999 has no row and must be skipped. 20 and 21 are of the same kind, and the first in the list
  // counts: 1234 * 1.15 is 1419.1, cut to 1419, where the second would have given half as much
  // again.
  for (const int id : {999, 20, 21, 50}) sciences.Add()->set_id(id);
  const struct {
    // 16777217 is the first whole number that single precision can't hold. Without a technology of
    // its kind it must return untouched, so that path may not go through a float. Doubling
    // 2'000'000'000 stops at the largest int.
    int kind, amount, raised;
  } cases[] = {
      {LS_IMPOSE_ADDITION, 1234, 1419},
      {LS_IMPOSE_ADDITION, -1234, -1419},
      {LS_EXP_ADDITION, 16777217, 16777217},
      // Single precision misses 33554434 by 2, and there is no int beyond the last.
      {LS_ENHANCE_ADDITION, 16777217, 33554436},
      {LS_ENHANCE_ADDITION, 2'000'000'000, std::numeric_limits<int>::max()},
  };
  for (const auto& given : cases) EXPECT_EQ(raisedByLeague(sciences, given.kind, given.amount), given.raised);
}

TEST(LeagueRights, FollowThePostsOfBothMembers) {
  GetTable().leagueRights.loadNamed(
      "id=0 canPromoteMember=1 canPromoteElite=1 canPromoteElder=1 canPromoteDeputyChief=1 canDemoteMember=1 "
      "canDemoteElite=1 canDemoteElder=1 canDemoteDeputyChief=1\n"
      "id=1 canPromoteMember=1 canPromoteElite=2 canDemoteMember=1 canDemoteElite=1 canDemoteElder=1\n"
      "id=2 canPromoteMember=1 canDemoteElite=1\n"
      "id=10");
  // From the lowest post up: whom the viewer may promote, demote and expel.
  const struct {
    int viewer;
    // Expelling follows the right to demote a member: the elder has no such right and expels
    // nobody. A member already holds the lowest post, so even the chief can't demote one. A right
    // of 2, as the deputy has for the elite, counts like 1.
    std::vector<int> promotes, demotes, expels;
  } cases[] = {{LeagueChief, {10, 3, 2, 1}, {3, 2, 1}, {10}},
               {LeagueDeputyChief, {10, 3}, {3, 2}, {10}},
               {LeagueElder, {10}, {3}, {}},
               {LeagueMember, {}, {}, {}},
               {7, {}, {}, {}}};
  for (const auto& given : cases) {
    const auto those = [&](bool (*right)(int viewer, int target)) {
      // 7 is a post without a row and 0 is the chief; no viewer may do anything to either.
      std::vector<int> posts{10, 7, 3, 2, 1, 0};
      std::erase_if(posts, [&](int target) { return !right(given.viewer, target); });
      return posts;
    };
    EXPECT_EQ(those(LeagueFunHelper::haveProm), given.promotes) << given.viewer;
    EXPECT_EQ(those(LeagueFunHelper::haveDemote), given.demotes) << given.viewer;
    EXPECT_EQ(those(LeagueFunHelper::haveKickOut), given.expels) << given.viewer;
  }
}

TEST(Stages, OpenToWhoeverHasEntriesLevelAndStamina) {
  // Level 4 grants two purchases of entries, level 0 none.
  GetTable().vip.loadNamed("id=0\nid=4 exDataKey0=49 exDataAddition0=2");
  GetTable().condition.loadNamed("id=1 requiredFlags0=702");
  GetTable().stage.loadNamed(
      "id=1 dailyEntries=3 entriesExData=160 minLevel=5 staminaCost=8 sweepCondition=1 starFlag0=700");
  const fubenRecord& stage = GetTable().stage.row(1);
  const struct {
    // The obstacles are asked in the order entries, level, stamina, as the third and fourth cases
    // show. Sweeping ignores all three: it is open to whoever has the condition's flag 702, or the
    // star flag 700 at VIP 4 but not at VIP 0.
    int stamina, level, vipLevel, counter, boughtToday, flag;
    EntryState state;
    EntryOffer offer;
    bool sweeps;
  } cases[] = {
      {8, 5, 0, 2, 0, 700, EntryState::Ready, kNothingToBuy, false},
      {7, 5, 0, 2, 0, 702, EntryState::StaminaShort, kNothingToBuy, true},
      {7, 4, 4, 2, 0, 700, EntryState::LevelTooLow, kNothingToBuy, true},
      {7, 4, 4, 3, 1, 701, EntryState::NoEntriesLeft, kEntryForSale, false},
      // One that was bought is an entry less.
      {8, 5, 4, 3 + kEntryBought, 1, 0, EntryState::Ready, kNothingToBuy, false},
      {8, 5, 4, 3 + kEntryPurchaseUnit, 2, 0, EntryState::NoEntriesLeft, kNoPurchaseLeft, false},
      {8, 5, 0, 3, 0, 0, EntryState::NoEntriesLeft, kNoPurchaseLeft, false},
  };
  for (const auto& given : cases) {
    SCOPED_TRACE(&given - cases);
    const PlayerFigures player{
        .attribute =
            [&](int type) {
              // Any type other than these two is answered with the VIP level, so a rule that asks
              // for a further attribute needs a branch here.
              return type == PDT_PHYSICAL ? given.stamina : type == PDT_LEVEL ? given.level : given.vipLevel;
            },
        .exData = [&](int slot) { return slot == 160 ? given.counter : given.boughtToday; },
        .flag = [&](int number) { return number == given.flag; }};
    EXPECT_EQ(entryState(stage, player), given.state);
    EXPECT_EQ(entryOffer(stage, player), given.offer);
    EXPECT_EQ(maySweep(stage, player, 0), given.sweeps);
  }
}

TEST(Levels, AllowOneMoreReinforcementEveryTenUpToEight) {
  // 3 + level / 10 in whole numbers, cut off at 8: level 49 gives 7, level 50 gives 8.
  for (const auto& [level, count] : {std::pair{1, 3}, {9, 3}, {10, 4}, {49, 7}, {50, 8}, {80, 8}})
    EXPECT_EQ(reinforcementsAllowed(level), count) << level;
}

TEST(Recovery, KeepsWhatIsLeftOfAStep) {
  // 1000 seconds hold two steps of 360. The clock moves on by 720 and not to the present, so the
  // other 280 count towards the next step.
  const auto [steps, lastStep] = recoveredSince(1000, 2000, 360);
  EXPECT_EQ(steps, 2);
  EXPECT_EQ(lastStep, 1720);
  // A clock set back leaves the last step where it was, and a step of zero seconds recovers
  // nothing instead of dividing by zero.
  EXPECT_EQ(recoveredSince(1000, 900, 360).lastStep, 1000);
  EXPECT_EQ(recoveredSince(1000, 2000, 0).steps, 0);
}

TEST(Conditions, AnswerTheirFirstFailure) {
  // The masks are compared with local time, so the zone is fixed before the first check; otherwise
  // day and hour would depend on the machine.
  setenv("TZ", "UTC", 1);
  tzset();
  const PlayerFigures player{.attribute = [](int type) { return type == PDT_GOLD ? 50 : 0; },
                             .exData = [](int slot) { return slot == 7 ? 3 : 0; },
                             .flag = [](int number) { return number == 600; }};
  // Wednesday, 15 May 2024, 06:00.
  constexpr std::time_t kNow = 1715752800;
  // Mask bits count from zero: May is bit 4 (16), the 15th is bit 14 (16384), Wednesday is bit 3
  // (8) and six o'clock is bit 6 (64). A mask left at zero sets no bound. Several rows fail twice
  // to show that the earlier check gives the answer.
  const std::pair<const char*, int> cases[] = {
      {"", 1},
      {"attrType3=1 attrMin3=50 attrMax3=50", 1},
      // A bound of -1 is none.
      {"attrType0=1 attrMin0=1 attrMax0=-1", 1},
      {"attrType3=1 attrMin3=51", -1},
      {"attrType0=1 attrMax0=49 hourMask=1", -1},
      {"exDataIndex1=7 exDataMin1=4 requiredFlags0=599", -2},
      {"exDataIndex0=7 exDataMax0=2", -2},
      {"requiredFlags0=600 forbiddenFlags0=599", 1},
      {"requiredFlags3=599 forbiddenFlags0=600", -3},
      {"forbiddenFlags3=600 monthMask=1", -4},
      {"monthMask=16 dayMask=16384 weekdayMask=8 hourMask=64", 1},
      {"monthMask=32 dayMask=1", -5},
      {"dayMask=32768 weekdayMask=1", -6},
      {"weekdayMask=4 hourMask=1", -7},
      {"hourMask=16", -8},
  };
  for (const auto& [row, answer] : cases) {
    // Loading replaces row 1 completely; bounds left over from the case before would spoil the
    // next one.
    GetTable().condition.loadNamed(std::string("id=1 ") + row);
    EXPECT_EQ(checkCondition(1, player, kNow), answer) << row;
  }
  // An id of -1 stands for no condition and holds, while an id without a row must not pass as
  // fulfilled.
  EXPECT_EQ(checkCondition(-1, player, kNow), kConditionHolds);
  EXPECT_EQ(checkCondition(2, player, kNow), kConditionUnknown);
}

}  // namespace
}  // namespace game
