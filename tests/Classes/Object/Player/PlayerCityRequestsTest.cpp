/*
 * Sends city requests through a scripted server and then compares the player's model with the
 * server's record. The model may change before the answer comes; the answer confirms the change,
 * takes it back or, when it is late or damaged, is replaced by a fresh read. A fault is a command
 * given to the peer before the action, simulated time brings the answer, and game.differences()
 * must then be empty. Building records what the listeners hear, and cityEvents() what analytics
 * was told.
 */
#include <ctime>

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Rules/Buildings.h"
#include "analytics/Analytics.h"
#include "engine/base/Clock.h"
#include "peer/rules/City.h"
#include "tests/Classes/Object/Player/SmallGame.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kEquipment = 501;
constexpr int kGuardCard = 10002;
// The fixture's eleven buildings stand eight to a row and reach only rows 2 and 5, so row 14 is
// empty.
constexpr int kFreeRow = 14;

// Returns a reference into the loaded table. A row of this type and level has to exist, since the
// search result is dereferenced directly.
const buildingRecord& rowFor(BuildType type, int level = 1) {
  return *std::ranges::find_if(GetTable().building, [=](const buildingRecord& row) {
    return row.buildType == type && row.level == level;
  });
}

// The type must stand in the city. Of the two smithies this gives the one that is free; coolForge
// takes the locked one from the end of the full list.
DBBuild& own(BuildType type) { return *me().getBuildByType(type); }
int keyOf(BuildType type) { return buildingKeyOf(own(type)); }
int yieldOf(BuildType type) { return functionRow(own(type).id()).param2; }

// Stands for the wine house, the smithy and the pond.
struct Building : engine::Object, WineListener, EnhanceListener, FishListener {
  void wineSuccess(const AwardList& awards) override { heard.push_back(awards.itemlist_size()); }
  void enhanceSuccess(int newLevel) override { heard.push_back(newLevel); }
  // Replaces the list, where the other two listeners append, so earlier entries are lost when a
  // catch comes in.
  void fishSuccess(const std::vector<int>& itemIds, int) override { heard = itemIds; }

  std::vector<int> heard;
};

void build(Building*) { EXPECT_GE(me().BuildingCreate(rowFor(BT_WOODS).id, kFreeRow, 2, {}), 0); }
void upgrade(Building*) { EXPECT_TRUE(me().BuildingUpgrade(keyOf(BT_STONES), {})); }
void move(Building*) { me().BuildingMoveTo(keyOf(BT_PUB), kFreeRow, 8); }
void levy(Building*) { EXPECT_EQ(me().CityImpose(keyOf(BT_BASE), false), yieldOf(BT_BASE)); }
void forceLevy(Building*) { EXPECT_EQ(me().CityImpose(keyOf(BT_BASE), true), yieldOf(BT_BASE)); }
void collect(Building*) { EXPECT_GT(me().CityCollect(keyOf(BT_MINES)), 0); }
void drinkTea(Building*) { EXPECT_EQ(me().CityTea(keyOf(BT_PAVILION)), yieldOf(BT_PAVILION)); }
void fillTower(Building*) { EXPECT_TRUE(me().TowerFillRes(keyOf(BT_TOWER))); }
void startResearch(Building*) { EXPECT_TRUE(me().CityPlungerTecUp(me().getTechnologies(PT_ATTACK).front())); }

void guard(Building*) {
  me().CityGuard(keyOf(BT_TOWER), HERO,
                 static_cast<int>(me().GetBagItemByItemId(HERO, kGuardCard)->bagindex()));
}

void drinkFirstWine(Building* wineHouse) {
  EXPECT_TRUE(me().CityWine(keyOf(BT_PUB), OneTime, {wineHouse, wineHouse}));
}

void cast(Building* pond, CardDefine kind) {
  EXPECT_TRUE(me().CityFish(keyOf(BT_FISHPONDS), kind, {pond, pond}));
}
void fishForFree(Building* pond) { cast(pond, FishSilver); }
void fishForGold(Building* pond) { cast(pond, FishGold); }

DBItem& equipment() { return *me().GetBagItemByItemId(EQUIP, kEquipment); }

void enhance(Building* smithy) {
  EXPECT_TRUE(me().EquipEnhance(keyOf(BT_SMITHY), static_cast<int64_t>(equipment().id()), {smithy, smithy}));
}

// The second smithy is locked for 90 seconds, which is two started minutes.
void coolForge(Building*) {
  const int gold = me().GetAttribute(PDT_GOLD);
  EXPECT_TRUE(me().RecoverStrengthenCount(buildingKeyOf(*me().getBuildByTypeAll(BT_SMITHY).back())));
  // The gold is read again before the game has taken a step, so the price must leave the model
  // with the call itself.
  EXPECT_EQ(gold - me().GetAttribute(PDT_GOLD), 2);
}

// A city with everything, at tea time, on the sample's tables and known to both sides.
class CityRequests : public testing::Test {
 protected:
  CityRequests() {
    // The clock is shifted first, because the times written below are taken from the server's
    // clock.
    setClockToTeaTime();
    const int64_t now = game.peer().world().now();
    remote().record.mutable_city()->clear_buildings();
    int place = 0;
    const auto erect = [&](BuildType type, int level = 1) -> DBBuild& {
      const int cell = place++;
      // Places are three cells apart: the ninth building, cell 8, stands at 5, 2 and the last,
      // cell 10, at 5, 8.
      return peer::erect(remote(), rowFor(type, level), 2 + cell / 8 * 3, 2 + cell % 8 * 3, now);
    };
    erect(BT_BASE, 5);
    for (BuildType type :
         {BT_HOMES, BT_PUB, BT_STONES, BT_PAVILION, BT_TOWER, BT_FISHPONDS, BT_SMITHY, BT_TENT}) {
      erect(type);
    }
    // Ten minutes of output wait in the mine, so that collect has something to gather.
    erect(BT_MINES).set_lasttime(now - 600);
    peer::firstBuildingOf(remote(), BT_TOWER)->set_exdata(peer::kAmmunitionSlot, 0);
    DBBuild& lockedSmithy = erect(BT_SMITHY);
    lockedSmithy.set_exdata(ExDataStrengthenCount, 1);
    lockedSmithy.set_exdata(ExDataFirstStrengthenTime, now);
    lockedSmithy.set_exdata(ExDataTotalTime, 90);
    for (const char* command :
         {"attribute PDT_PHYSICAL 10", "attribute PDT_WOOD 2000", "attribute PDT_STONE 2000",
          "flag FirstWine 0", "equipment 501 3", "hero 10002 1"}) {
      game.peer().command(command);
    }
    game.fetch();
    // The set-up leaves its own requests and analytics calls behind; the tests must see only
    // theirs.
    game.peer().clearRequests();
    analytics::clearRecord();
  }

  void setClockToTeaTime() {
    const std::time_t now = engine::clock().seconds();
    // Goes forward to the next hour 15 and keeps the minutes: at 16:20 it gives (15 - 16 + 24) %
    // 24 = 23 hours, at 15:40 it gives 0. Without the + 24 the remainder could be negative.
    const int hoursAhead = (15 - std::localtime(&now)->tm_hour + 24) % 24;
    game.peer().command("clock " + std::to_string(hoursAhead * 3600));
    game.fetch();
  }

  peer::PlayerState& remote() { return game.peer().player(); }

  // Each as "name key=value".
  static std::vector<std::string> cityEvents() {
    std::vector<std::string> events;
    for (const analytics::Call& call : analytics::record()) {
      if (!call.name.starts_with("city-")) continue;
      events.push_back(call.name);
      for (const auto& [key, value] : call.parameters) events.back() += ' ' + key + '=' + value;
    }
    return events;
  }

  PlayerGame game;
  engine::Ref<Building> building = engine::construct<Building>();
};

// One row of the parameterized tests. The method is the request's name as the fault commands take
// it, the event is null where analytics hears nothing, and refusal tells whether the player gets
// to see the error.
struct Action {
  const char* name;
  const char* method;
  void (*perform)(Building*);
  const char* event;
  enum { kSilently, kWithToast } refusal;
};

const Action kActions[] = {
    {"Build", "BuildingCreate", build, "city-building-create id=61", Action::kWithToast},
    {"Upgrade", "BuildingUpgrade", upgrade, "city-building-upgrade id=72", Action::kSilently},
    {"Move", "BuildingMoveTo", move, "city-building-move", Action::kSilently},
    {"Levy", "CityImpose", levy, "city-impose force=0", Action::kSilently},
    {"ForceLevy", "CityImpose", forceLevy, "city-impose force=1", Action::kSilently},
    {"Collect", "CityCollect", collect, "city-collect", Action::kWithToast},
    {"Tea", "CityTea", drinkTea, "city-tea", Action::kWithToast},
    {"FillTower", "TowerFillRes", fillTower, nullptr, Action::kWithToast},
    {"Research", "CityPlungerTecUp", startResearch, nullptr, Action::kWithToast},
    {"Guard", "CityGuard", guard, nullptr, Action::kWithToast},
    {"FirstWine", "CityWine", drinkFirstWine, "city-wine card=0", Action::kWithToast},
    {"FreeCast", "CityFish", fishForFree, "city-fish card=2", Action::kSilently},
    {"PaidCast", "CityFish", fishForGold, "city-fish card=3", Action::kSilently},
    {"Enhance", "EquipEnhance", enhance, "city-enhance", Action::kWithToast},
    {"CoolForge", "RecoverStrengthenCount", coolForge, "city-recover-enhance", Action::kWithToast},
};

// GoogleTest finds this by the argument's namespace; without it the struct would be printed as raw
// bytes.
void PrintTo(const Action& action, std::ostream* out) { *out << action.name; }

class CityAction : public CityRequests, public testing::WithParamInterface<Action> {
 protected:
  // The fault hits the next request of that name and is then used up, so it has to be set before
  // the action, and a second try goes through.
  void performWith(const std::string& fault, const std::string& details = "") {
    game.peer().command(fault + ' ' + GetParam().method + ' ' + details);
    GetParam().perform(building);
  }

  // The request times out, and the model reads what became of it.
  void expectNoAnswerButAgreement() {
    game.step();
    game.step();
    // Thirteen seconds outlast the delay of 12, so the late answer has come in before the checks
    // and is seen to do nothing.
    for (int second = 0; second < 13; ++second) game.step(1);
    game.settle();
    EXPECT_THAT(cityEvents(), IsEmpty());
    EXPECT_THAT(building->heard, IsEmpty());
    EXPECT_THAT(game.takeErrors(), IsEmpty());
    EXPECT_EQ(game.differences(), "");
  }
};

TEST_P(CityAction, IsTakenBackWhenRefusedAndThenGoesThrough) {
  performWith("refuse", "ERR_BUILDING_NO_SERVICE");
  game.settle();
  EXPECT_EQ(game.differences(), "");
  // The comparison serves as a count of 1 or 0, hence one error or an empty vector.
  EXPECT_EQ(game.takeErrors(),
            std::vector<int>(GetParam().refusal == Action::kWithToast, ERR_BUILDING_NO_SERVICE));
  EXPECT_THAT(cityEvents(), IsEmpty());
  EXPECT_THAT(building->heard, IsEmpty());

  // The same action must work now, which shows that the refusal left nothing spent or blocked.
  GetParam().perform(building);
  game.settle();
  EXPECT_EQ(game.differences(), "");
  EXPECT_THAT(game.takeErrors(), IsEmpty());
  EXPECT_EQ(cityEvents(),
            GetParam().event ? std::vector<std::string>{GetParam().event} : std::vector<std::string>{});
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST_P(CityAction, IgnoresALateReply) {
  performWith("delay", "12");
  expectNoAnswerButAgreement();
}

TEST_P(CityAction, IgnoresADamagedReply) {
  performWith("damage");
  expectNoAnswerButAgreement();
}

INSTANTIATE_TEST_SUITE_P(, CityAction, testing::ValuesIn(kActions));

TEST_F(CityRequests, AHarvestThatTheServerCountsByAnotherClockIsReadAgain) {
  for (const int serverIsAhead : {60, -300}) {
    game.step(1200);
    game.settle();
    // Only the server's clock moves and the model is not told, so the two count different
    // harvests. The shifts add up: +60 in the first round, -240 in the second.
    game.peer().world().clockOffset += serverIsAhead;
    collect(building);
    game.settle();
    EXPECT_EQ(game.differences(), "") << serverIsAhead;
  }
}

TEST_F(CityRequests, TheBuildingHearsWhatTheServerGave) {
  NoticeCount guideCloses(notice::kGuideClose);
  game.peer().command("reply CityFish Error: ERR_OK Datas: [10002, 0, 501, 10002]");
  fishForFree(building);
  game.settle();
  EXPECT_THAT(std::exchange(building->heard, {}), ElementsAre(10002, 0, 501, 10002));
  // Four ids cause one read for the hero's bag and one for the equipment's. The 0 and the repeated
  // 10002 add no request, though the listener gets all four.
  EXPECT_THAT(game.peer().requests("GetBagInfo"), ElementsAre("typemask: 2", "typemask: 4"));
  EXPECT_EQ(guideCloses.take(), 1);

  game.peer().command("reply EquipEnhance Error: ERR_OK Datas: 7");
  enhance(building);
  drinkFirstWine(building);
  game.settle();
  EXPECT_THAT(building->heard, ElementsAre(7, 1));
}

TEST_F(CityRequests, TheModelGainsEvenIfTheBuildingHasGoneBeforeTheReply) {
  for (auto perform : {enhance, drinkFirstWine, fishForFree}) perform(building);
  // The answers are still on their way. They can no longer be told to the building, yet the level
  // and the used cast belong to the player and must arrive.
  building.reset();
  game.settle();
  EXPECT_GT(GamePlayer::GetItemExData(&equipment(), EEDT_ENHANCELEVEL), 3);
  EXPECT_GT(me().isFishFree(FishSilver), 0);
  EXPECT_EQ(game.differences(), "");
}

TEST_F(CityRequests, AnEnhancementWithoutALevelKeepsTheOldOneAndAsksAgain) {
  game.peer().command("reply EquipEnhance Error: ERR_OK");
  enhance(building);
  game.settle();
  // An answer can report success and still lack its data. 3 is the level the fixture gave, and it
  // must not be overwritten by a default.
  EXPECT_EQ(GamePlayer::GetItemExData(&equipment(), EEDT_ENHANCELEVEL), 3);
  EXPECT_THAT(building->heard, IsEmpty());
  EXPECT_THAT(game.takeErrors(), ElementsAre(ERR_UNKNOWN));
  EXPECT_THAT(game.peer().requests("GetBagInfo"), ElementsAre("typemask: 4"));
}

TEST_F(CityRequests, ARefusedGuardFromTheFieldIsRelieved) {
  game.peer().command("refuse CityGuard ERR_UNKNOWN");
  me().CityGuard(keyOf(BT_TOWER), HEROUSED, 0);
  // Proves that the model had changed before the answer, so the agreement below comes from undoing
  // it.
  ASSERT_NE(game.differences(), "");
  game.settle();
  EXPECT_EQ(game.differences(), "");
}

TEST_F(CityRequests, AFailedFetchKeepsTheCity) {
  // The second answer reports success but carries no city; taking it over would wipe out the
  // buildings.
  for (const char* fault : {"refuse GetCityInfo ERR_UNKNOWN", "reply GetCityInfo Error: ERR_OK"}) {
    game.peer().command(fault);
    me().RequestCityInfo();
    game.settle();
    EXPECT_EQ(game.differences(), "") << fault;
  }
}

TEST_F(CityRequests, TheTentIsReadWhateverBecomesOfItsRequest) {
  int shieldEnd = global().now() + 3600;
  for (const char* fault :
       {"", "refuse GetBuildingInfo ERR_UNKNOWN", "delay GetBuildingInfo 12", "damage GetBuildingInfo"}) {
    // The end moves by one second in each round, so a value left from the round before cannot
    // pass.
    peer::firstBuildingOf(remote(), BT_TENT)->set_exdata(HF_EDF_SHIELD, ++shieldEnd);
    game.peer().command(fault);
    me().updateTentBuildingInfo();
    game.advance(13);
    EXPECT_EQ(me().getShieldTime(), shieldEnd - global().now()) << fault;
    EXPECT_EQ(global().waitingCount(), 0) << fault;
  }
  // The answer tells of the tent as it was before.
  me().updateTentBuildingInfo();
  // Sent after the question, so the older answer must not put the tent back at its former place.
  me().BuildingMoveTo(keyOf(BT_TENT), kFreeRow, 8);
  game.settle();
  EXPECT_EQ(game.differences(), "");
}

TEST_F(CityRequests, ASaleIsSentAndChangesNothingWhateverBecomesOfItsAnswer) {
  for (const char* fault : {"", "delay BuildingSell 12", "damage BuildingSell"}) {
    SCOPED_TRACE(fault);
    // The pub stays in the model and each round sends the same key, so the log has to be emptied
    // to show one sale per round.
    game.peer().clearRequests();
    game.peer().command(fault);
    me().BuildingSell(keyOf(BT_PUB));
    game.advance(13);
    EXPECT_THAT(game.peer().requests("BuildingSell"),
                ElementsAre(testing::EndsWith(std::to_string(keyOf(BT_PUB)))));
    EXPECT_THAT(game.peer().requests("GetCityInfo"), IsEmpty());
    EXPECT_THAT(game.takeErrors(), IsEmpty());
    EXPECT_EQ(game.differences(), "");
  }
}

}  // namespace
}  // namespace game
