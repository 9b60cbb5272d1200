// The city's sums, worked out by hand. That model and server apply them alike is shown in tests/agreement.
#include <gmock/gmock.h>

#include "Classes/Rules/Builders.h"
#include "Classes/Rules/Forge.h"
#include "Classes/Rules/Raids.h"
#include "Classes/Rules/Research.h"
#include "Classes/Rules/Services.h"
#include "Classes/Rules/Stores.h"
#include "tests/Classes/Rules/CityTables.h"

namespace game {
namespace {

using testing::ElementsAre;
using Slots = std::vector<int64_t>;

// Checks the rules for buildings against results worked out beforehand, with a fixed moment as the
// present so that no result hangs on the real clock. The fixture fills the global tables and holds
// an empty city. Its helpers add a building by table row and give it its first state; the tests
// then alter its time and slots and ask the rules again. The rules read their figures from the
// global tables, so a test that needs others loads them before it calls. What a building remembers
// lies in its last time and slots, so a forge or a research can be made anew for another moment.
constexpr int64_t kNow = 1'400'000'000;

class CityRules : public testing::Test, protected CityTables {
 protected:
  // gtest builds a new fixture for every test, so both city tables are back even after a test has
  // loaded its own. Constants, prices and technologies are not among them; a test that needs those
  // brings them itself.
  CityRules() { load(); }

  // In its first state.
  DBBuild& build(Row row) {
    // Tests keep these references while more buildings are added, so the container must leave its
    // elements where they are.
    DBBuild& building = *city.Add();
    building.set_id(row);
    // The id has to be set before this, because the first state depends on the row's type.
    giveFirstState(building, kNow);
    return building;
  }

  // For a house the last time is the moment its builder's rest ends, so a negative number gives a
  // rest that is already over.
  DBBuild& house(Row row, int64_t busySeconds) {
    DBBuild& building = build(row);
    building.set_lasttime(kNow + busySeconds);
    return building;
  }

  static Slots slotsOf(const DBBuild& building) {
    return {building.exdata().begin(), building.exdata().end()};
  }
  // The stored time is unsigned; the cast comes before the subtraction so that a rest in the past
  // gives a negative number.
  static int64_t restOf(const DBBuild& house) { return static_cast<int64_t>(house.lasttime()) - kNow; }

  Buildings city;
};

// The number and meaning of the slots depend on the type. Producers start their clock at the
// present moment, the pond keeps two clocks in its slots, and the tower's 15 is the ammoCapacity
// of its function row.
TEST_F(CityRules, ANewBuildingStartsWithTheStateOfItsType) {
  const struct {
    Row row;
    int64_t lastTime;
    Slots slots;
  } cases[] = {
      {kBase1, 0, {0, 0}},         {kMine, kNow, {0}},    {kLumberYard, kNow, {0}},
      {kSmithy, 0, {0, 0, 0}},     {kHouse1, 0, {-1}},    {kTower, 0, {-1, 15}},
      {kPond, 0, {0, kNow, kNow}}, {kStoneStore, 0, {0}}, {kPavilion, 0, {}},
  };
  for (const auto& expected : cases) {
    const DBBuild& building = build(expected.row);
    EXPECT_EQ(building.lasttime(), expected.lastTime) << expected.row;
    EXPECT_EQ(slotsOf(building), expected.slots) << expected.row;
  }
}

TEST_F(CityRules, ANewTentKnowsLevelZeroOfEachRaidTechnology) {
  GetTable().technology.loadNamed(R"(id=100 branch=1 tecType=2
id=101 branch=1 tecType=2 level=1
id=200 branch=2 tecType=3
id=300 branch=0 tecType=4
id=400 branch=2 tecType=33
id=401 branch=1 tecType=-2)");
  // The vector starts as 54 zeros, so the comparison also proves that the other rows leave no
  // trace: a technology of level 1, one of branch 0, and the types 33 and -2, which have no slot
  // to go to.
  Slots expected(54);
  expected[3] = 100;
  expected[24] = 200;
  EXPECT_EQ(slotsOf(build(kTent1)), expected);
}

TEST_F(CityRules, ARowAsksForALevelOfTheHallOrTheLord) {
  // This hall is of level 2, and the lord below is of level 7. Both bounds are inclusive: 2 and 7
  // pass, 3 and 8 do not. An unknown kind or a negative level forbids the building altogether
  // instead of letting it through.
  build(kBase2);
  const struct {
    int kind, level;
    Obstacle obstacle;
  } cases[] = {{0, 2, Obstacle::None},        {0, 3, Obstacle::HallLevel}, {1, 7, Obstacle::None},
               {1, 8, Obstacle::PlayerLevel}, {2, 0, Obstacle::Forbidden}, {0, -1, Obstacle::Forbidden}};
  for (const auto& [kind, level, obstacle] : cases) {
    buildingRecord row;
    row.requireKind = kind;
    row.requireLevel = level;
    EXPECT_EQ(obstacleTo(row, city, /*playerLevel=*/7), obstacle) << kind << " " << level;
  }
}

TEST_F(CityRules, ABuildingStandsInsideTheAreaAndClearOfOthers) {
  buildingRecord kind;
  kind.size = 3;
  // The standing building gets its size from the table by its id, while the new one brings its own
  // row. Both cover 3 by 3 cells.
  GetTable().building.loadNamed("id=1 size=3");
  DBBuild& other = *city.Add();
  other.set_id(1);
  other.set_row(8);
  other.set_col(8);
  // The grid has 20 rows and 30 columns, and two on each side are kept free.
  const struct {
    // A site is named by its lowest row and column. From row 15 the building covers 15 to 17 and
    // fits; from 16 it would reach the free strip at 18. The other one covers 8 to 10, so 11 and,
    // on the near side, columns 5 to 7 just touch it. The largest int must count as outside
    // without overflowing when the size is added.
    int row, col;
    Site site;
  } cases[] = {{2, 2, Site::Free},     {1, 2, Site::Outside},
               {15, 25, Site::Free},   {16, 2, Site::Outside},
               {2, 26, Site::Outside}, {std::numeric_limits<int>::max(), 2, Site::Outside},
               {10, 10, Site::Taken},  {11, 8, Site::Free},
               {6, 6, Site::Taken},    {8, 5, Site::Free}};
  for (const auto& [row, col, site] : cases)
    EXPECT_EQ(siteAt(row, col, kind, city), site) << row << "," << col;
  // A building that is being moved is passed along, so that its own old cells don't block it.
  EXPECT_EQ(siteAt(10, 10, kind, city, &other), Site::Free);
}

TEST_F(CityRules, ATentRisesOnceEachCampIsBeaten) {
  DBBuild& tent = build(kTent1);
  for (int slot = HFPVE_BE_WIN_1; slot <= HFPVE_BE_WIN_5; ++slot) {
    EXPECT_TRUE(awaitsPractice(tent));
    setSlot(tent, slot, 1);
  }
  EXPECT_FALSE(awaitsPractice(tent));
  // A tent of level 2 waits for nothing, though none of its camps has been marked as beaten.
  EXPECT_FALSE(awaitsPractice(build(kTent2)));
}

TEST_F(CityRules, WoodFillsTheHallAndIsSharedAmongTheStores) {
  // The large store is added before the small one on purpose: the small one must still be served
  // first.
  const DBBuild& hall = build(kBase1);
  const DBBuild &large = build(kLargeWoodStore), &small = build(kSmallWoodStore),
                &last = build(kLargeWoodStore);
  EXPECT_EQ(storageLimit(city, PDT_WOOD), 300 + 100 + 500 + 500);
  const struct {
    int total;
    // In the order hall, small, large, last. Of 1000 the hall takes 300; a third of the other 700
    // is more than the small store's 100, so it is filled and the two large ones halve 600. Of
    // 311, 11 remain: 3 each, and the last store also takes the 2 left over. With 2000 the last
    // store gets 1100, beyond its 500, so that nothing of the total is lost.
    Slots parts;
  } cases[] = {
      {1000, {300, 100, 300, 300}},  {250, {250, 0, 0, 0}}, {311, {300, 3, 3, 5}},
      {2000, {300, 100, 500, 1100}}, {-5, {0, 0, 0, 0}},
  };
  for (const auto& [total, parts] : cases) {
    spreadOverStores(city, PDT_WOOD, total);
    EXPECT_EQ((Slots{slotOf(hall, 0), slotOf(small, 0), slotOf(large, 0), slotOf(last, 0)}), parts) << total;
  }
  // There is no stone store, so the hall stops at its 200 and 60 find no place. Its wood slot
  // keeps the 0 from the case before.
  spreadOverStores(city, PDT_STONE, 260);
  EXPECT_THAT(slotsOf(hall), ElementsAre(0, 200));
}

TEST_F(CityRules, StoresFollowATotalThatTheyDoNotHold) {
  DBBuild &hall = build(kBase1), &store = build(kLargeWoodStore);
  setSlot(hall, CapacityWoods, 10);
  setSlot(store, kStockSlot, 340);
  // 10 and 340 already add up to 350, so nothing is moved although the hall has room for 290 more.
  // At 400 the sum no longer fits and everything is spread afresh, the hall first.
  matchStores(city, PDT_WOOD, 350);
  EXPECT_EQ(slotOf(store, kStockSlot), 340) << "however it lies there";
  matchStores(city, PDT_WOOD, 400);
  EXPECT_EQ(slotOf(hall, CapacityWoods), 300);
  EXPECT_EQ(slotOf(store, kStockSlot), 100);
}

TEST_F(CityRules, AMineProducesInWholeMinutesUpToItsStore) {
  // The mine yields 7 a minute and holds 100. After 839 seconds 13 whole minutes count, 5 + 91 =
  // 96; after 840 it would be 103, which the store cuts to 100.
  DBBuild& mine = build(kMine);
  setSlot(mine, kStockSlot, 5);
  // A clock that was set back takes nothing of what lies there.
  for (const auto& [seconds, amount] : {std::pair{59, 5}, {60, 12}, {839, 96}, {840, 100}, {-600, 5}}) {
    mine.set_lasttime(kNow - seconds);
    EXPECT_EQ(readyToCollect(mine, kNow), amount) << seconds;
  }
  GetTable().constant.loadNamed("id=12 value=15");
  EXPECT_EQ(visitorsShare(mine), 15);
}

TEST_F(CityRules, HousesShortenARestInSinglePrecision) {
  EXPECT_EQ(nextBuilder(city, kNow), nullptr);
  // The houses take 10 and 5 percent off a rest, and their factors are multiplied: 0.9 * 0.95.
  DBBuild &busy = house(kHouse2, 900), &idle = house(kHouse1, -1);
  // 0.9 * 0.95 is just below 0.855 there.
  EXPECT_EQ(restSeconds(GetTable().building.row(kMine), restFactor(city)), 854);
  // With a row given, the factor is the one after a house of that row has reached its next level:
  // 0.9 * 0.9.
  EXPECT_FLOAT_EQ(restFactor(city, kHouse1), 0.81f);
  EXPECT_EQ(nextBuilder(city, kNow), &idle);
  employ(idle, GetTable().building.row(kMine), restFactor(city), kNow);
  EXPECT_EQ(slotOf(idle, kJobSlot), kMine);
  // Its new rest of 854 seconds ends before the other's 900, so it is still next. A resting
  // builder may be the answer; the one whose rest ends first is chosen.
  EXPECT_EQ(nextBuilder(city, kNow), &idle);
  idle.set_lasttime(kNow + 901);
  EXPECT_EQ(nextBuilder(city, kNow), &busy);

  // This has to be read before the id changes, since the factor is computed from the houses'
  // present rows.
  const float before = restFactor(city);
  idle.set_id(kHouse2);
  rescaleRests(city, before, kNow);
  // 900 and 901 times 0.81 / 0.855.
  EXPECT_THAT((std::vector{restOf(busy), restOf(idle)}), ElementsAre(852, 853));
}

TEST_F(CityRules, WakingABuilderCostsGoldForEveryStartedStep) {
  // A started step of 600 seconds costs 5 gold, and favour halves the sum and rounds up: 1250
  // seconds are three steps, 15 gold, or 8 instead of 7.5.
  GetTable().consumption.loadNamed("id=16 param1=600 param2=5");
  GetTable().constant.loadNamed("id=37 value=5000");
  for (const auto& [left, gold, favour] :
       {std::array{-5, 0, 0}, {0, 0, 0}, {1, 5, 3}, {600, 5, 3}, {601, 10, 5}, {1250, 15, 8}}) {
    const DBBuild& resting = house(kHouse1, left);
    EXPECT_EQ(wakingPrice(resting, false, kNow), gold) << left;
    EXPECT_EQ(wakingPrice(resting, true, kNow), favour) << left;
  }
  // A step of zero seconds must give a price of 0 and not a division by zero.
  GetTable().consumption.loadNamed("id=16 param1=0 param2=5");
  EXPECT_EQ(wakingPrice(house(kHouse1, 600), false, kNow), 0);
}

TEST_F(CityRules, TheForgeLocksWhenItHasNoSecondsToSpare) {
  // That is from 250 seconds on.
  GetTable().constant.loadNamed("id=14 value=100\nid=15 value=50");
  DBBuild& smithy = build(kSmithy);
  // Each call makes a new Forge, so the heat must be carried from blow to blow by the smithy's
  // slots. A blow adds 100 seconds to what is left: 90 + 100 at second 10, 180 + 100 at second 20.
  // At second 30, 270 are left and it is locked.
  const auto strikeAt = [&](int second) {
    Forge forge(smithy, kNow + second);
    if (forge.isLocked()) return -1;
    forge.strike(/*spareBlows=*/2);
    return forge.secondsLeft();
  };
  EXPECT_THAT((std::vector{strikeAt(0), strikeAt(10), strikeAt(20), strikeAt(30)}),
              ElementsAre(100, 190, 280, -1));
  // It cools all at once, or for gold.
  EXPECT_EQ(Forge(smithy, kNow + 299).secondsLeft(), 1);
  // 240 seconds are left here and 50 in the next line, and less than a minute costs nothing.
  EXPECT_EQ(Forge(smithy, kNow + 60).quenchingPrice(), 5);
  EXPECT_EQ(Forge(smithy, kNow + 250).quenchingPrice(), 0);
  EXPECT_EQ(strikeAt(300), 100);
  Forge(smithy, kNow + 300).quench();
  EXPECT_THAT(slotsOf(smithy), ElementsAre(0, 0, 0));
}

TEST_F(CityRules, TheForgeCoolsInWholeStepsAndUnlocksAllAtOnce) {
  GetTable().constant.loadNamed("id=14 value=120");
  DBBuild& smithy = build(kSmithy);
  const struct {
    int locked, elapsed, heat, isLocked, heatAfter, gold;
  } cases[] = {
      {0, 250, 500, false, 260, 5}, {0, 119, 500, false, 500, 7}, {0, 500, 500, false, 0, 0},
      {1, 210, 500, true, 500, 5},  {1, 441, 500, true, 500, 0},  {1, 500, 500, false, 0, 0},
  };
  for (const auto& given : cases) {
    // The slots hold the lock, the time from which the heat is counted, and the heat in seconds.
    const int64_t slots[] = {given.locked, kNow - given.elapsed, given.heat};
    smithy.mutable_exdata()->Assign(std::begin(slots), std::end(slots));
    // Making the object already cools the smithy, hence the check of its slot afterwards. After
    // 250 seconds two steps of 120 are gone and 260 remain; after 119 none is. The price still
    // goes by the exact seconds, 381 in that case. A locked smithy keeps its full heat until the
    // whole time is over.
    const Forge forge(smithy, kNow);
    EXPECT_EQ(forge.isLocked(), given.isLocked) << given.elapsed;
    EXPECT_EQ(slotOf(smithy, ExDataTotalTime), given.heatAfter) << given.elapsed;
    EXPECT_EQ(forge.quenchingPrice(), given.gold) << given.elapsed;
  }
}

TEST_F(CityRules, AResearchEndsByTheClockOrForGold) {
  GetTable().technology.loadNamed(R"(id=100 branch=1 tecType=1 upgradeHours=2 costAmount=31
id=101 branch=1 tecType=1 level=1
id=200 branch=2 tecType=1)");
  GetTable().consumption.loadNamed("id=13 param1=3600 param2=4");
  DBBuild& tent = build(kTent2);
  Research attack(tent, PT_ATTACK);
  EXPECT_THAT(attack.technologies(), ElementsAre(100));
  const leaguetecRecord& first = GetTable().technology.row(100);
  attack.start(first, kNow);
  EXPECT_EQ(attack.running(), &first);
  EXPECT_EQ(Research(tent, PT_DEFEND).running(), nullptr);
  // 7199 seconds are two started hours at 4 gold, and exactly 3600 are one. The refund is half of
  // the 31 paid, rounded down.
  EXPECT_EQ(attack.endingPrice(kNow + 1), 8);
  EXPECT_EQ(attack.endingPrice(kNow + 3600), 4);
  EXPECT_EQ(researchRefund(first), 15);

  finishDueResearch(tent, kNow + 7199);
  EXPECT_EQ(attack.secondsLeft(kNow + 7199), 1);
  // The two hours are over to the second, so the row of level 1 takes the place of level 0. One
  // second earlier nothing may change.
  finishDueResearch(tent, kNow + 7200);
  EXPECT_EQ(attack.running(), nullptr);
  EXPECT_THAT(attack.technologies(), ElementsAre(101));
  EXPECT_THAT(Research(tent, PT_DEFEND).technologies(), ElementsAre(200));
}

TEST_F(CityRules, EachKindOfFishingHasAFreeCastOfItsOwn) {
  GetTable().constant.loadNamed("id=16 value=1\nid=17 value=2\nid=18 value=24");
  DBBuild& pond = build(kPond);
  // The silver cast's slot starts at 0, which puts its next free cast far in the past; the maximum
  // turns that into no wait. The other two wait their 2 and 24 hours from the day the pond was
  // built.
  const auto waits = [&] {
    std::vector<int64_t> seconds;
    for (const int card : {FishSilver, FishGold, FishNet})
      seconds.push_back(std::max<int64_t>(nextFreeCast(pond, card) - kNow, 0));
    return seconds;
  };
  EXPECT_THAT(waits(), ElementsAre(0, 7200, 86400));
  useFreeCast(pond, FishSilver, kNow);
  EXPECT_THAT(waits(), ElementsAre(3600, 7200, 86400));
}

TEST_F(CityRules, AShieldBeginsWhereThePresentOneEnds) {
  GetTable().constant.loadNamed("id=28 value=24\nid=29 value=48\nid=31 value=36\nid=32 value=100");
  DBBuild& tent = build(kTent2);
  raiseShield(tent, HFBSCDT_ONEDAY, kNow);
  raiseShield(tent, HFBSCDT_TWODAY, kNow + 3600);
  // The second shield is raised after an hour but is added to the end of the first, which gives 72
  // hours and not 49. The pauses count from the raising instead: 100 hours from hour 1 end at 101.
  EXPECT_EQ(slotOf(tent, HF_EDF_SHIELD) - kNow, (24 + 48) * 3600);
  EXPECT_EQ(shieldPauseEnd(tent, HFBSCDT_ONEDAY) - kNow, 36 * 3600);
  EXPECT_EQ(shieldPauseEnd(tent, HFBSCDT_TWODAY) - kNow, 101 * 3600);
}

// The sanitizers end the test where a sum overflows.
TEST_F(CityRules, NoNumberOfTheServersOverflows) {
  GetTable().building.loadNamed("id=1 funcId=1");
  GetTable().buildingFunction.loadNamed("id=1 param2=2147483647 storeAmount0=2147483647 ammoCapacity=9");
  // The id equals the largest int, so in the round that fills the slots with that number they name
  // an existing technology, whose hours no longer fit an int once turned into seconds.
  GetTable().technology.loadNamed("id=2147483647 upgradeHours=2147483647");
  using Long = std::numeric_limits<int64_t>;
  using Int = std::numeric_limits<int>;
  for (const int64_t number : {Long::min(), Long::max(), int64_t{Int::min()}, int64_t{Int::max()}}) {
    DBBuild building;
    building.set_id(1);
    building.set_lasttime(static_cast<uint64_t>(number));
    // Every slot gets the extreme number, whichever of them a rule reads.
    for (int slot = 0; slot < BDPT_MAX; ++slot) building.add_exdata(number);
    EXPECT_GE(readyToCollect(building, kNow), 0);
    EXPECT_GE(Research(building, PT_ATTACK).secondsLeft(kNow), 0);
    // No result is checked from here on; the calls only have to come through without an overflow.
    wakingPrice(building, false, kNow);
    addAmmunition(building, 1);
    Forge(building, kNow).strike(1);
  }
}

}  // namespace
}  // namespace game
