// The server's rules, asked by a bare client. The numbers are worked out by hand from the sample tables and
// the sample scenario; that the model arrives at the same ones is shown in tests/agreement.
#include <google/protobuf/text_format.h>

#include "Classes/Data/Table.h"
#include "Protocol/Stub.h"
#include "Saved.pb.h"
#include "engine/base/Clock.h"
#include "peer/rules/City.h"
#include "tests/peer/PeerFixture.h"

namespace peer::test {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

constexpr const char* kSampleScenario = "build/pack/scenario.txt";
// This player is also the lord's friend and neighbour, so gifts and near messages use the same id.
constexpr uint64_t kDeputy = 5000000002;
constexpr uint64_t kMember = 5000000004;
constexpr uint64_t kApplicant = 5000000005;

// Holds the clock at one on a Wednesday afternoon, local time.
struct Afternoon {
  // 15 May 2024 at 13:00, with months counted from 0 and years from 1900. Midnight is 11 hours
  // away, which the test of the daily allowances relies on.
  Afternoon() {
    std::tm time{.tm_hour = 13, .tm_mday = 15, .tm_mon = 4, .tm_year = 124, .tm_isdst = -1};
    engine::clock().set(std::chrono::seconds(std::mktime(&time)));
  }
};

// Afternoon is the first base so that the clock is set before the server loads the scenario.
class Rules : Afternoon, public PeerFixture {
 protected:
  Rules() : PeerFixture(kSampleScenario) {}

  // Makes a call written as "Method arguments" and gives the reply as text.
  std::string call(Client& caller, const std::string& request) {
    const size_t nameEnd = request.find(' ');
    // Without a space nameEnd is npos and substr takes the whole text as the name. The name must
    // be one that findMethod knows, since the result is used on the next line.
    const net::Method* method = net::findMethod("Game", request.substr(0, nameEnd));
    const std::unique_ptr<net::Message> arguments(method->arguments().New());
    if (nameEnd != std::string::npos) {
      EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(request.substr(nameEnd), arguments.get()));
    }
    return call(caller, *method, *arguments);
  }
  std::string call(const std::string& request) { return call(client, request); }

  std::string call(Client& caller, const net::Method& method, const net::Message& arguments) {
    std::string text;
    // The reply handler writes into a local string, so the exchanges in wait(0) must run before
    // the function returns. The text stays empty if no reply comes, and a test that looks for an
    // error code then fails.
    net::stub::call(caller, method, arguments,
                    [&](const net::Message& reply) { text = reply.ShortDebugString(); }, {});
    wait(0);
    return text;
  }

  void wait(int seconds) {
    engine::clock().advance(seconds);
    // Three exchanges instead of one leave room for what follows a reply, such as pushes to other
    // clients. Waiting 0 seconds only delivers messages and moves no time.
    for (int turn = 0; turn < 3; ++turn) exchange();
  }

  // Commands, and calls that must succeed, which begin with a capital.
  void given(const Texts& lines) {
    for (const std::string& line : lines) {
      // The first letter decides: "attribute PDT_GOLD 9" goes to the server as a command,
      // "QuitLeague" is called by the client. A call that fails is reported here, so a broken
      // preparation is not mistaken for the case under test.
      if (std::islower(line[0])) {
        server.command(line);
      } else {
        EXPECT_THAT(call(line), testing::ContainsRegex("ERR_OK|true")) << line;
      }
    }
    wait(0);
  }

  saved::World snapshot() {
    saved::World world;
    server.world().save(world);
    return world;
  }

  // Writes the saved players over the present ones in place, so references such as lord stay
  // valid. Leagues are replaced by id, so one founded in the meantime remains. Other parts of the
  // world, such as the boss, are not put back.
  void returnTo(const saved::World& start) {
    for (const saved::Player& player : start.players())
      *server.world().findPlayer(player.record().id()) = PlayerState(player);
    for (const DBLeague& league : start.leagues()) server.world().leagues.all[league.id()] = league;
    server.command("clock 0");
  }

  // A second client, who plays another of the scenario's players.
  Client& playing(uint64_t id) {
    // Points one test account at the wanted player and then signs in through it. Each call uses
    // that same account, so a later call repoints it to another player.
    server.world().accounts.byChannel("UC", "other").account->player = server.world().findPlayer(id);
    return signedIn("other");
  }

  int has(PlayerDataType type) { return lord.attribute(type); }
  // Seconds until the building's timer runs out, negative when that is past. A key is the row
  // times 10000 plus the column: row 9, column 14 gives 90014.
  int64_t secondsAhead(int key) { return lord.buildingAt(key)->lasttime() - server.world().now(); }

  Client& client = signedIn();
  // Bound once, directly after the sign-in, so it goes on meaning the first player when playing()
  // signs in another.
  PlayerState& lord = server.player();
};

TEST_F(Rules, TheSampleScenarioKeepsToTheTablesAndTheRules) {
  // The starter is kept apart from the list of players, so he has to be added by hand to be
  // checked.
  std::vector<PlayerState*> everyone{&server.world().starter};
  for (auto& [id, player] : server.world().players) everyone.push_back(&player);
  for (PlayerState* player : everyone) {
    SCOPED_TRACE(player->name());
    for (const DBBag& bag : player->record.bags()) {
      for (const DBItem& item : bag.items()) {
        const game::itemRecord* kind = GetTable().item.find(item.tableid());
        ASSERT_TRUE(kind) << item.tableid();
        // Heroes in use lie in a bag of their own, while the table files them under HERO. For the
        // other bags the two types must be equal.
        EXPECT_EQ(kind->bag, bag.type() == HEROUSED ? HERO : bag.type()) << item.tableid();
      }
    }
    for (const DBBuild& building : player->record.city().buildings()) {
      ASSERT_TRUE(GetTable().building.find(building.id())) << building.id();
      // The building itself is passed too, as it already occupies the place that is tested and
      // must not count as its own obstacle.
      EXPECT_TRUE(hasRoom(*player, buildingRow(building), building.row(), building.col(), &building))
          << building.id();
    }
    for (const PlayerDataType resource : {PDT_WOOD, PDT_STONE}) {
      EXPECT_LE(player->attribute(resource), storageLimit(*player, resource));
    }
  }
}

TEST_F(Rules, WhatBreaksARuleIsRefusedAndChangesNothing) {
  // Each case prepares a state, makes one request and names the expected answer. Many stand one
  // step beyond a limit: 9 gold against a price of 10, 149 against 150, a mission score of 39.
  // Changing a price or limit in the tables means changing the neighbouring number here.
  const struct {
    Texts given;
    std::string request;
    std::string answer;
  } cases[] = {
      // Purchases
      {{}, "BuyObjects type: 1 param0: 1 param1: 9 param2: 0 param3: 10000", "ERR_COST_RESOURCE_DIFF"},
      {{}, "BuyObjects type: 1 param0: 0 param1: 10 param2: 0 param3: 10000", "ERR_COST_RESOURCE_DIFF"},
      {{}, "BuyObjects type: 1 param0: 1 param1: 10 param2: 0 param3: 20000", "ERR_BUY_RESOURCE_DIFF"},
      {{}, "BuyObjects type: 1 param0: 1 param1: 0 param2: 9 param3: -50", "ERR_BUY_RESOURCE_DIFF"},
      {{}, "BuyObjects type: 1 param0: 1 param1: 20 param2: 2 param3: 30", "ERR_BUY_LIMIT"},
      {{"exdata DayBuyPhysicalCount 4", "attribute PDT_PHYSICAL 0"},
       "BuyObjects type: 1 param0: 1 param1: 60 param2: 2 param3: 30",
       "ERR_BUY_DAY_COUNT"},
      {{"attribute PDT_GOLD 9"},
       "BuyObjects type: 1 param0: 1 param1: 10 param2: 0 param3: 10000",
       "ERR_NOT_ENOUGH_GOLD"},
      {{}, "BuyObjects type: 0 param0: 1 param1: 9 param2: 0 param3: 100", "ERR_MAX_BAG_COUNT"},
      // The fifth stage has two of its three entries left.
      {{"exdata 160 1"},
       "BuyObjects type: 2 param0: 1 param1: 20 param2: 5 param3: 1",
       "ERR_BUY_FUBEN_NOCOST"},
      {{"exdata BuyHomeFightTimes 0"},
       "BuyObjects type: 6 param0: 1 param1: 70",
       "ERR_FIGHT_HOME_BUY_COUNT_ERR"},
      {{"BuyObjects type: 7 param0: 1 param1: 50"},
       "BuyObjects type: 7 param0: 1 param1: 50",
       "ERR_CAN_NOT_BUY_BECAUSE_OF_CD"},
      // Bags and heroes
      {{}, "Move_item bagid1: 0 index1: 0 bagid2: 2 index2: 20", "false"},
      {{}, "UseGiftItem bagIndex: 4 itemGUID: 1", "ERR_ITEM_GUID_ERROR"},
      {{}, "UseGiftItem bagIndex: 9 itemGUID: 35", "ERR_LEVEL_NOT_ENOUGH"},
      {{"bag EQUIP 11 11"}, "UseGiftItem bagIndex: 7 itemGUID: 33", "ERR_BAG_NEED_ONE"},
      {{}, "SellItem itemUID: 26 itemCount: 13", "ERR_ARGUMNET_ERROR"},
      {{"HeroOnFight key: 0 row: 1 col: 1"}, "HeroOnFight key: 3 row: 1 col: 2", "ERR_HERO_SAMEHERO"},
      {{"HeroOnFight key: 0 row: 0 col: 0"}, "HeroOnFight key: 1 row: 1 col: 2", "ERR_HERO_BAG_FULL"},
      {{"attribute PDT_LEVEL 8"}, "HeroOnFight key: 2 row: 1 col: 2", "ERR_HERO_BAG_FULL"},
      {{"raze", "attribute PDT_LEVEL 14"}, "HeroOnFight key: 2 row: 1 col: 2", "ERR_HERO_MOVE_FAILED"},
      {{}, "QiangHua qhBagid: 2 qhIndex: 0 bagIndex { Values: [4, 4] }", "ERR_HERO_QIANGHUA_RESOURCE"},
      {{"HeroReset key: 0"}, "QiangHua qhBagid: 2 bagIndex { Values: 9 }", "ERR_HERO_ISDEFAULT"},
      {{"attribute PDT_MONEY 5"}, "QiangHua qhBagid: 3 bagIndex { Values: 0 }", "ERR_NOT_ENOUGH_MONEY"},
      {{}, "HeroEquipAction heroId: 5 itemUID: 17", "ERR_CONDITION_INCONFORMITY"},
      {{}, "HeroSelect selectId: 10002", "ERR_CONDITION_INCONFORMITY"},
      // The city
      {{}, "BuildingCreate buildingId: 61 row: 11 col: 16", "ERR_BUILDING_CREATE_FAILED"},
      {{}, "BuildingCreate buildingId: 61 row: 17 col: 14", "ERR_BUILDING_CREATE_FAILED"},
      {{}, "BuildingCreate buildingId: 62 row: 10 col: 10", "ERR_BUILDING_CREATE_FAILED"},
      {{}, "BuildingCreate buildingId: 81 row: 10 col: 10", "ERR_BUILDING_INCONFORMITY"},
      {{"attribute PDT_STONE 179"},
       "BuildingCreate buildingId: 61 row: 10 col: 10",
       "ERR_BUILDING_NOT_ENOUGH_RESOURCE"},
      {{"timer 9 5 9", "timer 9 21 9"},
       "BuildingUpgrade buildingKey: 60017",
       "ERR_BUILDING_NOT_ENOUGH_PHYSICAL"},
      {{"timer 9 5 9", "exdata DayClearBuildCDTimes 0"},
       "BuyBuilderRecoverTime buildingKey: 90005 nBuyType: 1",
       "ERR_DISCOUNT_TIME_OVER"},
      {{}, "BuildingUpgrade buildingKey: 90014", "ERR_LEVEL_INCONFORMITY"},
      {{}, "BuildingUpgrade buildingKey: 60011", "ERR_BUILDING_CANNOT_UPGRADE"},
      {{"building 124 10 10"}, "BuildingUpgrade buildingKey: 100010", "ERR_YOU_MUST_WIN_ALL_PVE_HOME_FIGHT"},
      {{}, "BuildingMoveTo buildingKey: 60011 row: 2 col: 13", "ERR_BUILDING_MOVE_FAILED"},
      {{}, "BuildingDelete buildingKey: 60011", "ERR_BUILDING_CANNOT_DELETE"},
      {{}, "BuildingSell buildingKey: 60011", "ERR_BUILDING_SELLED_FAILED"},
      {{"timer 9 14 -599"}, "CityImpose buildingKey: 90014", "ERR_BUILDING_IMPOSE_TIME_LIMIT"},
      {{"exdata DayCityImpose 5"}, "CityImpose buildingKey: 90014", "ERR_BUILDING_IMPOSE_COUNT"},
      {{"exdata DayCityImposeForce 5"},
       "CityImpose buildingKey: 90014 forceImpose: 1",
       "ERR_BUILDING_IMPOSE_COUNT"},
      {{"attribute PDT_WOOD 9400"}, "CityCollect buildingKey: 60007", "ERR_COLLECT_RESORCE_FULL"},
      {{"attribute PDT_PHYSICAL 61"}, "CityTea buildingKey: 30012", "ERR_EXCEED_THE_UP_LIMIT"},
      {{"exdata DayDrinkTeaCount 1"}, "CityTea buildingKey: 30012", "ERR_DAY_DRINK_TEA_COUNT_ENOUGH"},
      {{"clock 32400"}, "CityTea buildingKey: 30012", "ERR_BUILDING_NO_SERVICE"},
      {{"CityGuard buildingKey: 60021 heroBagId: 2"},
       "CityGuard buildingKey: 90023 heroBagId: 2",
       "ERR_HERO_POSITION"},
      {{"attribute PDT_LEVEL 15"},
       "EquipEnhance buildingKey: 60017 equipUID: 17",
       "ERR_ENHANCE_LEVEL_CAN_NOT_MORE_PLAYER_LEVEL"},
      {{"bag HERO 18 18"}, "CityWine buildingKey: 60011 cardId: 1", "ERR_BAG_NEED_TEN_HERO"},
      {{}, "ActivityWine activityID: 100", "ERR_NOT_EXIST_ACTIVITY_ID"},
      {{}, "ActivityWine activityID: 117", "ERR_THE_WINE_ACTIVITY_NOT_OPEN"},
      {{"clock 36000"}, "ActivityWine activityID: 119", "ERR_THE_WINE_ACTIVITY_NOT_OPEN"},
      {{"attribute PDT_GOLD 149"}, "ActivityWine activityID: 119", "ERR_NOT_ENOUGH_GOLD"},
      {{"attribute PDT_GOLD 29"}, "CityFish buildingKey: 130003 cardId: 3", "ERR_NOT_ENOUGH_GOLD"},
      {{"flag 28", "attribute PDT_MONEY 1999"}, "DoAstrology count: 1", "ERR_NOT_ENOUGH_MONEY"},
      // Among people
      {{}, "SendFriendRequestByUUID uuid: 5000000002", "ERR_FRIEND_EXIST"},
      {{}, "AcceptFriendRequest uuid: 5000000007 accept: 1", "ERR_FRIEND_NOT_EXIST"},
      {{"SendFriendPhysical uuid: 5000000002"},
       "SendFriendPhysical uuid: 5000000002",
       "ERR_FRIEND_GIFT_HAS_SENDED"},
      {{"exdata DayReceivePhysical 10"},
       "ReceiveFriendPhysical uuid: 5000000002",
       "ERR_FRIEND_RECEIVEPHYSICAL_FULL"},
      {{"FriendCollect uuid: 5000000002 key: 60009"},
       "FriendCollect uuid: 5000000002 key: 60009",
       "ERR_COLLECT_ONLY_ONCE_BUILDING"},
      {{"ReceiveMailItem mailId: 1 itemIndex: -1"}, "ReceiveMailItem mailId: 1", "ERR_ITEM_DO_NOT_EXIST"},
      {{"exdata DayDonateGold 500"},
       "LeagueDonation leagueScienceType: 5 donateGoldNum: 10",
       "ERR_LEAGUE_DONATE_GOLD_FULL"},
      {{}, "LeagueDonation leagueScienceType: 5 donateSilverNum: -10000", "ERR_ARGUMNET_ERROR"},
      {{}, "KickoutLeague uuid: 5000000002", "ERR_LEAGUE_POST_LIMIT"},
      {{}, "RequestJoinLeague leagueId: 2", "ERR_LEAGUE_IS_LEAGUE_MEMBER"},
      {{"QuitLeague"}, "RequestJoinLeague leagueId: 99", "ERR_LEAGUE_NOT_EXIST"},
      {{}, "LeagueDemotion uuid: 5000000004", "ERR_LEAGUE_POST_LIMIT"},
      {{}, "LeagueDemotion uuid: 5000000008", "ERR_LEAGUE_NOT_MEMBER"},
      {{"LeaguePromotion uuid: 5000000002"}, "LeagueDemotion uuid: 5000000003", "ERR_LEAGUE_POST_LIMIT"},
      {{"LeagueDemotion uuid: 5000000002", "LeagueDemotion uuid: 5000000002"},
       "LeaguePromotion uuid: 5000000004",
       "ERR_LEAGUE_POST_FULL"},
      {{"join 5000000007"}, "ModifyLeagueDeclaration declaration: 'Mine'", "ERR_LEAGUE_POST_LIMIT"},
      {{},
       "ModifyLeagueDeclaration declaration: 'One word more than the field of the game.'",
       "ERR_LEAGUE_DECLARATION_LENGTH_LIMIT"},
      {{"QuitLeague"}, "CreateLeague name: '铜雀台' declaration: 'Mine'", "ERR_LEAGUE_SAME_NAME_EXIST"},
      {{}, "SetCharacterName charName: '曹孟德'", "ERR_NAME_IN_USE"},
      {{"attribute PDT_GOLD 99"}, "SetCharacterName charName: '大耳'", "ERR_NOT_ENOUGH_GOLD"},
      // Awards
      {{}, "SubmitMission missionId: 1", "ERR_MISSION_NOT_EXIST"},
      {{"exdata DayMissionScore 39"}, "GetHuoYueAward index: 2", "false"},
      {{"ReceiveVIPAward VIPLevel: 2"}, "ReceiveVIPAward VIPLevel: 2", "ERR_VIPAWARD_HAVE_RECEIVED"},
  };
  // Taken once, before the first case, so that each case starts from the same players and leagues.
  const saved::World start = snapshot();
  for (const auto& each : cases) {
    SCOPED_TRACE(each.request);
    returnTo(start);
    given(each.given);
    // Any request lets the missions catch up with what was given.
    call("GetMissionInfo");
    // Taken after the preparation and after the missions have settled, so a later difference can
    // only come from the request or the time it is given to answer.
    const std::string before = snapshot().SerializeAsString();
    EXPECT_THAT(call(each.request), HasSubstr(each.answer));
    // Compares the whole saved world, so a refusal that has already taken its price is found.
    // Plain equality inside EXPECT_TRUE keeps the raw bytes out of the failure message.
    EXPECT_TRUE(snapshot().SerializeAsString() == before);
  }
}

TEST_F(Rules, WhatIsDoneShowsInTheNextAnswer) {
  const std::string apply = "RequestJoinLeague leagueId: 2";
  const std::string feast = "ActivityWine activityID: 119";
  // Here the calls succeed and the effect is read through another request. The feast costs 150, so
  // 1200 gold become 1050. A second application to the same league withdraws the first, and
  // founding a league of one's own clears it as well.
  const struct {
    Texts given;
    std::string request;
    testing::Matcher<std::string> answer;
  } cases[] = {
      {{}, feast, HasSubstr("ERR_OK Items { ItemList { Type: 10")},
      {{feast}, "GetPlayerAttributes", HasSubstr(" Values: 1050 ")},
      // What was owned once stays in the books.
      {{"SellItem bagType: 2 itemUID: 7 itemCount: 1"},
       "GetHadItemIDList nItemType: 10000",
       AllOf(HasSubstr("ItemIDs: 10034"), Not(HasSubstr("ItemIDs: 522")))},
      {{},
       "GetHadItemIDList nItemType: 1001",
       AllOf(HasSubstr("ItemIDs: 522"), Not(HasSubstr("ItemIDs: 10034")))},
      {{"QuitLeague", apply}, "GetLeagueMsg", HasSubstr("ApplyLeagueIds: 2")},
      {{"QuitLeague", apply, apply}, "GetLeagueMsg", Not(HasSubstr("ApplyLeagueIds"))},
      {{"QuitLeague", apply, "CreateLeague name: 'Mine' declaration: 'Mine'"},
       "GetLeagueMsg",
       Not(HasSubstr("ApplyLeagueIds"))},
      {{"LeagueDemotion uuid: 5000000002"}, "GetLeagueDetailMsg", HasSubstr("Id: 5000000002 Post: 2")},
      {{"LeagueDemotion uuid: 5000000003"}, "GetLeagueDetailMsg", HasSubstr("Id: 5000000003 Post: 10")},
      // Friends of levels 22 and 24 help whoever is within ten levels, strangers of 16 and 17 within three.
      {{"attribute PDT_LEVEL 13"},
       "GetFightFriendList",
       AllOf(HasSubstr("Id: 5000000002"), Not(HasSubstr("Id: 5000000003")), HasSubstr("Id: 5000000103"),
             Not(HasSubstr("Id: 5000000006")), Not(HasSubstr("Id: 5000000001")))},
  };
  const saved::World start = snapshot();
  for (const auto& each : cases) {
    // Puts players and leagues back, so the cases do not depend on their order.
    returnTo(start);
    given(each.given);
    EXPECT_THAT(call(each.request), each.answer) << each.request;
  }
}

TEST_F(Rules, AnUpgradeTakesItsCostsAndABuilderWhoseRestTheHousesShorten) {
  // Both builders are made busy, so the upgrade has to pay gold to free one. The one with 601 s
  // left is the cheaper to free, and his timer at 90005 is then started anew.
  given({"timer 9 5 601", "timer 9 21 4000",
         "BuildingUpgrade buildingKey: 60017 useGold: 1 useDiscountTimesToBuyGold: 1"});
  // The key names the place and stays the same, while the id changes to that of the next level.
  EXPECT_EQ(lord.buildingAt(60017)->id(), 24);
  EXPECT_EQ(has(PDT_WOOD), 5200 - 740);
  EXPECT_EQ(has(PDT_STONE), 4600 - 980);
  // Three started steps of 2 gold, at half the price.
  EXPECT_EQ(has(PDT_GOLD), 1200 - 3);
  // The discount was used once by this upgrade, and 2 remain for the day.
  EXPECT_EQ(lord.exData(DayClearBuildCDTimes), 2);
  EXPECT_EQ(lord.exData(CityProsperity), 3900 + 160);
  // 280 s times 0.92 times 0.96; then the second house cuts another 4 of its 96.
  EXPECT_EQ(secondsAhead(90005), 247);
  given({"BuildingUpgrade buildingKey: 90021"});
  // The share of rest that is left falls from 96 to 92 in a hundred: 247 × 92 / 96 = 236.7, cut to
  // 236.
  EXPECT_EQ(secondsAhead(90005), 236);
  // The other builder's running timer is shortened by the same share: 4000 × 92 / 96 = 3833.3, cut
  // to 3833.
  EXPECT_EQ(secondsAhead(90021), 3833);
}

TEST_F(Rules, TheLeaguesTechnologiesRaiseWhatAStagePays) {
  constexpr int kLatestWithThreeStars = 10;
  for (const auto& [kind, paid] :
       {std::pair{LS_MONEY_ADDITION, PDT_MONEY}, {LS_EXP_ADDITION, PDT_EXPERIENCE}}) {
    // Clears the stage without a fight and returns the amount of the one kind of pay. The stage
    // must already have its three stars, and the award must contain that kind, as the result of
    // findBy is used directly.
    const auto sweep = [&] {
      const FubenResult swept = ask(client, &Client::PassFuben, kLatestWithThreeStars);
      return findBy(swept.award().itemlist(), static_cast<uint32_t>(paid), &ItemPair::type)->count();
    };
    const auto before = sweep();
    // A reference into the server's world, so raising the science below takes effect for the next
    // sweep without a call. The loop climbs until there is no further level.
    DBLeague& league = *server.world().leagues.of(lord);
    LeagueScience& science = *scienceOf(league, kind);
    while (const game::leaguetecRecord* next = nextLevelOf(league, science)) science.set_id(next->id);
    EXPECT_GT(sweep(), before) << kind;
  }
}

TEST_F(Rules, AHarvestFillsTheStoresAndLeavesTheRest) {
  given({"attribute PDT_WOOD 9000", "CityCollect buildingKey: 60007"});
  // The limit is the hall's 5100 plus the store's 4300, 9400 together. With 9000 in stock only 400
  // can be taken.
  EXPECT_EQ(has(PDT_WOOD), 9400);
  EXPECT_EQ(lord.buildingAt(90014)->exdata(CapacityWoods), 5100);
  // 60 minutes × 11 = 660 wood had grown; 400 were taken and 260 stay in the building for the next
  // harvest.
  EXPECT_EQ(lord.buildingAt(60005)->exdata(WoodsCapacity), 4300);
  // An hour at 11 a minute.
  EXPECT_EQ(lord.buildingAt(60007)->exdata(kStockSlot), 660 - 400);
}

TEST_F(Rules, ANewStoreTakesItsShareAtOnce) {
  given({"BuildingCreate buildingId: 61 row: 10 col: 10"});
  // Row 10, column 10 gives the key 100010. The wood already owned is spread again when the store
  // is built, without waiting for a harvest.
  EXPECT_GT(lord.buildingAt(100010)->exdata(WoodsCapacity), 0);
}

TEST_F(Rules, ACityThatCommandsBuildIsOneThatCouldHaveGrown) {
  // The guard is posted before everything is razed, so that the end of the test can show that his
  // bonus has gone with the tower.
  given({"CityGuard buildingKey: 60021 heroBagId: 2", "raze", "building 5 9 14"});
  const DBBuild& hall = *lord.buildingAt(90014);
  // He owns 5200 wood but the hall alone holds 5100, so it is filled to its limit. The 4600 stone
  // fit completely.
  EXPECT_THAT(hall.exdata(), testing::ElementsAre(5100, 4600));
  given({"building 63 6 5"});
  // The store receives the 100 wood that found no place in the hall.
  EXPECT_EQ(lord.buildingAt(60005)->exdata(WoodsCapacity), 5200 - 5100);
  EXPECT_EQ(extra(*lord.itemAt(HERO, 0), HEDT_DEFENCE), PlayerState::kNone) << "his tower has gone";
}

TEST_F(Rules, TheForgeLocksAfterTwelveStrokesAndGoldCoolsIt) {
  // The level goes up first because a piece cannot be enhanced beyond the level of its owner. The
  // money is ample, so neither of these limits can stop the twelve strokes.
  given({"attribute PDT_LEVEL 80", "attribute PDT_MONEY 1000000", "equipment 504 0"});
  // The id is read from the bag after the equipment command has put the piece there, at index 11.
  const std::string stroke =
      "EquipEnhance buildingKey: 60017 equipUID: " + std::to_string(lord.itemAt(EQUIP, 11)->id());
  // Makes twelve equal calls, each of which must succeed; the thirteenth, on the next line, is the
  // first to be refused.
  given(Texts(12, stroke));
  EXPECT_THAT(call(stroke), HasSubstr("ERR_BUILDING_STRENGTHEN_COUNT"));
  wait(1150);
  // After 1150 s a part of the lock is still left, and ending it costs 5 gold. The stroke after it
  // proves that the forge works again.
  given({"RecoverStrengthenCount buildingKey: 60017", stroke});
  EXPECT_EQ(has(PDT_GOLD), 1200 - 5);
}

TEST_F(Rules, EveryTenthGuestOfTheTavernIsViolet) {
  given({"attribute PDT_GOLD 100000", "bag HERO 100 100"});
  for (int round = 0; round < 8; ++round) {
    // With 9 on the counter the next guest is the tenth. Setting it in each round tests the rule
    // eight times, since a single violet card could also come by chance.
    server.command("exdata WineOpenCardCount 9");
    const GotGiftMsg reply = ask(client, &Client::CityWine, 60011, OneTime);
    EXPECT_EQ(GetTable().item.row(reply.items().itemlist(0).type()).quality, Purple);
    // The counter starts again from 0 after the tenth guest.
    EXPECT_EQ(lord.exData(WineOpenCardCount), 0);
    wait(0);
  }
}

TEST_F(Rules, WhatFindsNoRoomComesByMailAndStaysThereUntilItDoes) {
  // All 14 places of the bag are taken, so the award cannot go there and is sent by mail instead.
  given({"bag CARRY 14 100", "ReceiveVIPAward VIPLevel: 2"});
  // The newest mail is the last one. The reference looks into the live mailbox, so the lines below
  // see its attachments change.
  const Email& mail = *lord.mailbox.mails().rbegin();
  const std::string wine = "Objects { ObjectId: 202 Count: 2 Level: 0 }";
  EXPECT_EQ(mail.attachments().ShortDebugString(), wine);
  const std::string take = "ReceiveMailItem itemIndex: -1 mailId: " + std::to_string(mail.id());
  // The call answers with the wine still attached: what finds no room is neither lost nor handed
  // out.
  EXPECT_THAT(call(take), HasSubstr(wine));
  // A fifteenth place, index 14, makes room, and the same call now empties the mail.
  given({"bag CARRY 15 100", take});
  EXPECT_EQ(lord.itemAt(CARRY, 14)->count(), 2u);
  EXPECT_THAT(mail.attachments().objects(), IsEmpty());
}

TEST_F(Rules, TimeBringsStrengthBackAndMidnightTheAllowances) {
  given({"attribute PDT_PHYSICAL 30", "attribute PDT_BUILDERPHYSICAL 0", "CityImpose buildingKey: 90014",
         "SendFriendPhysical uuid: 5000000002", "exdata BuyHomeFightTimes 0"});
  // Drops the pushes of the preparation, so that the list can be compared as a whole below.
  client.events.clear();
  wait(1000);
  // One point comes every 360 s: 1000 s make two whole steps, 30 + 2 = 32. The remaining 280 s are
  // not lost, since 80 s more complete the third.
  EXPECT_EQ(has(PDT_PHYSICAL), 32);
  // The client counts stamina itself.
  EXPECT_EQ(client.events, Texts{"Type: 3 Data { Type: 11 Value: 192 }"});
  wait(80);
  EXPECT_EQ(has(PDT_PHYSICAL), 33);

  // 1000 + 80 + 11 × 3600 - 1081 is one second less than eleven hours, so it is 23:59:59 and the
  // daily counts still stand.
  wait(11 * 3600 - 1081);
  EXPECT_EQ(lord.exData(DayCityImpose), 1);
  wait(1);
  EXPECT_THAT(client.events, Contains("Type: 9"));
  // Eleven hours would bring 110 points, but strength stops growing at 60.
  EXPECT_EQ(has(PDT_PHYSICAL), 60);
  EXPECT_EQ(lord.exData(DayCityImpose), 0);
  // The count of all time goes on across midnight; only the daily one above was cleared.
  EXPECT_EQ(lord.exData(AllCityImpose), 1);
  EXPECT_EQ(lord.exData(BuyHomeFightTimes), 5);
  // The gift to the same friend is possible again, as the mark for the day has gone.
  given({"SendFriendPhysical uuid: 5000000002"});
}

TEST_F(Rules, MailIsKeptForThirtyDays) {
  // Makes the new mail one second younger than those of the scenario, so that they expire at
  // different moments.
  wait(1);
  given({"mail Steward Later Text"});
  wait(30 * 24 * 3600 - 2);
  // One second is still missing from the thirty days of the older mails, so all three are there.
  EXPECT_EQ(lord.mailbox.mails_size(), 3);
  client.events.clear();
  wait(1);
  // At exactly thirty days the older mails go, while the younger one still has a second left.
  EXPECT_THAT(lord.mailbox.mails(), testing::ElementsAre(testing::Property(&Email::title, "Later")));
  EXPECT_THAT(client.events, Contains("Type: 4"));
}

TEST_F(Rules, AMessageWaitsForANeighbourWhoIsAwayAndComesOnce) {
  // The receiver is not signed in yet, so the message has to be kept by the server.
  client.SendMessage2WorkerByAreaPlayer(kDeputy, "Plums are ripe");
  wait(0);
  Client& neighbour = playing(kDeputy);
  neighbour.GetNearData(0);
  // The second request is there to show that a delivered message is not sent again.
  neighbour.GetNearData(0);
  wait(0);
  EXPECT_THAT(neighbour.events, Contains(HasSubstr("Plums are ripe")).Times(1));
}

TEST_F(Rules, AStoryMissionPaysOnceWhenFulfilledAndTheNextFollows) {
  const auto isStory = [](const MissionInfo& info) {
    return GetTable().mission.row(info.missionid()).type == 0;
  };
  // Takes the first mission of type 0 from his list. The list must contain one, as the result is
  // used without a test.
  const game::missionRecord& mission =
      GetTable().mission.row(findBy(lord.missions.missions(), true, isStory)->missionid());
  EXPECT_THAT(call("SubmitMission missionId: " + std::to_string(mission.id)),
              HasSubstr("ERR_MISSION_UNCOMPLETED"));
  // The fifteenth stage.
  given({"flag 742", "GetMissionInfo", "GetMissionInfo"});
  // 50000 + 1000 + 300 × 14 = 55200, the sum for a single payment.
  EXPECT_EQ(has(PDT_MONEY), 50000 + 1000 + 300 * 14);
  EXPECT_TRUE(lord.flag(mission.doneFlag));
  EXPECT_THAT(client.events,
              Contains(HasSubstr("Type: 2 Mission { MissionId: " + std::to_string(mission.id))).Times(1));
  EXPECT_THAT(client.events,
              Contains(HasSubstr("Type: 0 Mission { MissionId: " + std::to_string(mission.id + 1))));
}

TEST_F(Rules, DonationsRaiseATechnologyForAllMembers) {
  Client& deputy = playing(kDeputy);
  given({"LeagueDonation leagueScienceType: 5 donateSilverNum: 25000 donateGoldNum: 240"});
  // 25000 silver count as 2 × 20 = 40 and 240 gold as 24 × 20 = 480, so the score is 300 + 520 =
  // 820.
  EXPECT_EQ(has(PDT_LEAGUESCORE), 300 + 2 * 20 + 24 * 20);
  // The deputy made no call of his own, so this push shows that the other members are told of the
  // new level.
  EXPECT_THAT(deputy.events, Contains("Type: 13 Data { Type: 0 Value: 6 }"));
  // The 520 points lift the technology to ID 6, and the 20 that are left over count towards the
  // next level.
  EXPECT_THAT(call("GetLeagueDetailMsg"), HasSubstr("Sciences { ID: 6 HasDonatedFunds: 20 }"));
  given({"CityImpose buildingKey: 90014"});
  // The hall's 5700, and 2 % more.
  EXPECT_EQ(has(PDT_MONEY), 25000 + 5814);
}

TEST_F(Rules, ALeagueKeepsItsExperienceAsItRisesAndItsLevelLimitsItsTechnologies) {
  given({"standing 0 990 1", "LeagueDonation leagueScienceType: 5 donateGoldNum: 10"});
  const DBLeague& league = *server.world().leagues.of(lord);
  EXPECT_EQ(league.level(), 1);
  // 990 + 20 = 1010: rising to level 1 does not subtract the experience that the level needed.
  EXPECT_EQ(league.exp(), 1010);

  given({"standing 0 0 1", "LeagueDonation leagueScienceType: 5 donateSilverNum: 25000 donateGoldNum: 240"});
  const LeagueScience& technology = league.sciences(1);
  // A copied number, while technology is a reference that follows the league, so the two can be
  // compared later.
  const int reached = technology.id();
  // The gold and the day's allowance are renewed, as the earlier donation has used up a part of
  // both. Without that the call could be refused for another reason than the one tested.
  given({"standing 0 0 1", "attribute PDT_GOLD 400", "exdata DayDonateGold 0",
         "LeagueDonation leagueScienceType: 6 donateGoldNum: 400"});
  EXPECT_EQ(technology.id(), reached);
  // It has what it needs once the league has grown.
  given({"standing 5 0 1", "LeagueDonation leagueScienceType: 10 donateSilverNum: 10000"});
  EXPECT_GT(technology.id(), reached);
}

TEST_F(Rules, ALeagueAdmitsExpelsAndAlwaysHasOneChief) {
  Client& applicant = playing(kApplicant);
  DBLeague& league = *server.world().leagues.of(lord);
  given({"AcceptLeagueRequest uuid: 5000000005 accept: 1"});
  // The newcomer has no post, so he cannot expel anybody. This is asked while he is still a
  // member.
  EXPECT_THAT(call(applicant, "KickoutLeague uuid: 5000000004"), HasSubstr("ERR_LEAGUE_POST_LIMIT"));
  given({"KickoutLeague uuid: 5000000005"});
  // The value 1 reports that he was admitted and 0 that he is out. The whole list is compared, so
  // no other push may have reached him.
  EXPECT_EQ(applicant.events,
            (Texts{"Type: 5 Data { Type: 0 Value: 1 }", "Type: 5 Data { Type: 0 Value: 0 }"}));

  given({"LeaguePromotion uuid: 5000000004"});
  EXPECT_EQ(memberOf(league, kMember)->post(), LeagueElite);
  // Promoting the deputy passes on the chief's post itself: the lord falls to an ordinary member,
  // and the league never has two chiefs.
  given({"LeaguePromotion uuid: 5000000002"});
  EXPECT_EQ(league.chiefid(), kDeputy);
  EXPECT_EQ(memberOf(league, lord.id())->post(), LeagueMember);
  // The chief leaves with members behind him. The league must name a successor at once, and the
  // lord, now of the lowest rank, is not the one.
  EXPECT_THAT(call(playing(kDeputy), "QuitLeague"), HasSubstr("ERR_OK"));
  EXPECT_EQ(memberOf(league, league.chiefid())->post(), LeagueChief);
  EXPECT_NE(league.chiefid(), lord.id());
}

TEST_F(Rules, TwoPlayersBefriendEachOtherAndExchangeGiftsMailAndMessages) {
  Client& stranger = playing(5000000007);
  // Directly after the second sign-in server.player() gives the stranger, while lord still refers
  // to the first player.
  PlayerState& other = server.player();
  given({"SendFriendRequestByName name: '曹孟德'"});
  EXPECT_THAT(call(stranger, "AcceptFriendRequest uuid: 5000000001 accept: 1"), HasSubstr("ERR_OK"));
  given({"SendFriendPhysical uuid: 5000000007", "SendMailByUUID uuid: 5000000007 content: 'Wine?'"});
  client.SendMessage2WorkerByAreaPlayer(other.id(), "Plums are ripe");
  EXPECT_THAT(call(stranger, "ReceiveFriendPhysical uuid: 5000000001"), HasSubstr("ERR_OK"));
  // He had no strength before, so the gift of one point is the whole value.
  EXPECT_EQ(other.attribute(PDT_PHYSICAL), 1);
  EXPECT_EQ(other.mailbox.mails(0).content(), "Wine?");
  // The exact order of the pushes is required, and no further one may appear, such as a second
  // notice for the same gift.
  EXPECT_THAT(stranger.events,
              testing::ElementsAre("Type: 12", "Type: 6", "Type: 4", HasSubstr("Plums are ripe")));

  given({"DeleteFriend uuid: 5000000007"});
  // The lord ended the friendship, yet it is gone from the other player's list as well.
  EXPECT_THAT(other.record.friends(), IsEmpty());
}

TEST_F(Rules, AnInvitationCountsForTheInviterAndItsAwardIsPaidOnce) {
  // Searches the tables for the award whose condition reads the count of invited friends, so the
  // test keeps working when the row gets another id.
  const auto forOneFriend = [](const game::signactiveRecord& row) {
    return GetTable().condition.row(row.condition).exDataIndex[0] == InviteFriendCount;
  };
  const std::string claim =
      "ReceiveActiveAward ActiveId: " + std::to_string(findBy(GetTable().signAward, true, forOneFriend)->id);
  EXPECT_THAT(call(claim), HasSubstr("ERR_CONDITION_INCONFORMITY"));
  Client& guest = playing(kApplicant);
  EXPECT_THAT(call(guest, "SetInviteCode uuid: 5000000001"), HasSubstr("ERR_OK"));
  // A guest can name an inviter once. A second count for the same guest would bring further
  // awards.
  EXPECT_THAT(call(guest, "SetInviteCode uuid: 5000000001"), HasSubstr("ERR_INVITECODE_HAS_SETTED"));
  EXPECT_THAT(client.events, Contains("Type: 10 Data { Type: 103 Value: 1 }"));
  EXPECT_THAT(call(claim), HasSubstr("ERR_OK Items {"));
  // The condition is still met, but the award has been taken, which has an error of its own.
  EXPECT_THAT(call(claim), HasSubstr("ERR_INVITECODE_HAD_AWARD"));
}

TEST_F(Rules, TheListsShowTheOtherPlayers) {
  EXPECT_THAT(call("GetRankingList"),
              HasSubstr("RankList { Type: 0 OwnRank: 20 OwnValue: 20 RankDataList { Id: 5500000001"));
  EXPECT_EQ(ask(client, &Client::GetRandomFriendList, 0).info_size(), 20);
  EXPECT_EQ(ask(client, &Client::FindFriendInfo, "小乔").info(0).hero().tableid(), 10026u);
  client.GetNearData(0);
  wait(0);
  EXPECT_THAT(client.events, Contains(AllOf(HasSubstr("Id: 5000000002"), Not(HasSubstr("Id: 5000000003")))));
}

class BossRules : public Rules {
 protected:
  // Without the scenario's boss and his hours.
  BossRules() {
    // Puts an empty boss in place, lets the notices of this change arrive and then drops them.
    // Tests that compare the list of events thus start from nothing.
    server.world().boss = {};
    exchange();
    client.events.clear();
  }

  WorldBoss boss() { return ask(client, &Client::GetWorldBoss, 0); }
  // Every attack has the same luck.
  ErrorCodes attack(Client& attacker) {
    // The seed is set before each blow, so equal conditions give equal damage. The comparisons of
    // damage below depend on it.
    server.command("seed 1");
    return ask(attacker, &Client::FightWorldBoss, server.world().boss.index()).error();
  }
  ErrorCodes endRest(int price) {
    // The price comes from the caller, because the server refuses a sum that differs from its own
    // reckoning.
    return ask(client, &Client::BuyObjects, BT_BOSS_CD, PDT_GOLD, price, 0, 1);
  }
  ErrorCodes encourage(int currency, int price, int index) {
    // The index names the appearance of the boss that the offer is meant for, so an offer for an
    // earlier one can be refused.
    return ask(client, &Client::BuyObjects, BT_BOSS_BUFF, currency, price, index, 1);
  }
};

TEST_F(BossRules, HeComesAndGoesAndNothingIsSoldWithoutHim) {
  // Used before the boss comes and after he has left, so both states must look the same to a
  // client.
  const auto expectNoBoss = [&] {
    EXPECT_FALSE(ask(client, &Client::AskHaveWorldBoss, 0));
    EXPECT_EQ(boss().bossindex(), -1);
    EXPECT_EQ(attack(client), ERR_WORLD_BOSS_NOT_HAVE);
    EXPECT_EQ(endRest(8), ERR_WORLD_BOSS_NOT_HAVE);
    EXPECT_EQ(encourage(PDT_GOLD, 50, server.world().boss.index()), ERR_WORLD_BOSS_NOT_HAVE);
  };
  expectNoBoss();
  given({"boss 0 900000 60"});
  EXPECT_THAT(call("GetWorldBoss"), HasSubstr("CdTime: 0 SelfDamage: 0 SelfRank: -1 MaxHp: 900000"));
  EXPECT_EQ(attack(client), ERR_OK);
  // He stays for 60 s: after 59 he is still there, and the next second ends his visit.
  wait(59);
  EXPECT_TRUE(ask(client, &Client::AskHaveWorldBoss, 0));
  wait(1);
  expectNoBoss();
  EXPECT_EQ(client.events, (Texts{"boss 0", "Type: 4", "boss 1"})) << "his pay comes by mail";
  // The refused purchases took nothing, and the pay lies in the mail until it is fetched.
  EXPECT_EQ(has(PDT_GOLD), 1200);
}

TEST_F(BossRules, AnAttackerRestsUnlessHePays) {
  given({"boss 0 900000 3600"});
  // Before the first attack there is no rest to end, and that is checked before the price.
  EXPECT_EQ(endRest(2), ERR_BUY_CD_NOT_NEED);
  EXPECT_EQ(attack(client), ERR_OK);
  EXPECT_EQ(boss().cdtime(), server.world().now() + 180);
  wait(120);
  EXPECT_EQ(attack(client), ERR_WORLD_BOSS_CD);
  // After 120 of the 180 s a full minute is left, and 2 gold is not the price. One second later,
  // with 59 s left, it is.
  EXPECT_EQ(endRest(2), ERR_COST_RESOURCE_DIFF);
  wait(1);
  EXPECT_EQ(endRest(2), ERR_OK);
  EXPECT_EQ(has(PDT_GOLD), 1198);
  EXPECT_EQ(attack(client), ERR_OK);
  // The attack that followed the purchase started a new rest of 180 s, which runs out here without
  // payment.
  wait(180);
  EXPECT_EQ(attack(client), ERR_OK);
}

TEST_F(BossRules, EncouragementIsSoldOnceForEachAppearanceAndAddsAFifth) {
  given({"boss 0 900000 3600", "attribute PDT_MONEY 200000"});
  attack(client);
  const WorldBoss first = boss();
  ASSERT_GT(first.selfdamage(), 0);
  // Fifty is the price in gold and not in money, so the currency and the sum are checked together.
  EXPECT_EQ(encourage(PDT_MONEY, 50, first.bossindex()), ERR_COST_RESOURCE_DIFF);
  EXPECT_EQ(encourage(PDT_GOLD, 50, first.bossindex()), ERR_OK);
  // One encouragement for each appearance, whichever currency pays for it.
  EXPECT_EQ(encourage(PDT_MONEY, 200000, first.bossindex()), ERR_BUY_LIMIT);
  EXPECT_EQ(has(PDT_GOLD), 1150);
  // The player's record joins the appearance and the mark in one number: appearance 3 would give
  // 30001. Under a new index the old mark no longer counts.
  EXPECT_EQ(lord.exData(Reserved0), first.bossindex() * 10000 + 1);
  wait(180);
  attack(client);
  // The second blow has a fifth more: after 1000 it is 1200, together 2200. The equal seed makes
  // the two comparable.
  EXPECT_EQ(boss().selfdamage(), first.selfdamage() + first.selfdamage() * 6 / 5);

  given({"boss 0 900000 3600"});
  attack(client);
  // A new boss meets the plain blow again, so neither the encouragement nor the earlier damage is
  // carried over.
  EXPECT_EQ(boss().selfdamage(), first.selfdamage());
  // The index of the former boss is refused, although another one is present.
  EXPECT_EQ(encourage(PDT_MONEY, 200000, first.bossindex()), ERR_WORLD_BOSS_NOT_HAVE);
  const int silver = has(PDT_MONEY);
  EXPECT_EQ(encourage(PDT_MONEY, 200000, boss().bossindex()), ERR_OK);
  EXPECT_EQ(has(PDT_MONEY), silver - 200000);
}

TEST_F(BossRules, AllPlayersWearHimDownAndAreRankedByTheirDamage) {
  given({"boss 0 900000 3600"});
  attack(client);
  // The blow is measured on a boss with ample health, and the next boss is then made just 7 points
  // stronger than it.
  const int blow = boss().selfdamage();
  given({"boss 0 " + std::to_string(blow + 7) + " 3600"});
  attack(client);
  EXPECT_EQ(boss().hp(), 7);
  Client& deputy = playing(kDeputy);
  // The deputy's blow counts only for the 7 points that were left, not for its full strength.
  EXPECT_EQ(attack(deputy), ERR_OK);
  EXPECT_THAT(
      call(deputy, "GetWorldBoss"),
      AllOf(HasSubstr(" Hp: 0 "), HasSubstr("SelfDamage: 7 SelfRank: 1"),
            testing::ContainsRegex("Damage: " + std::to_string(blow) + " . DamageList .* Damage: 7 ")));
  EXPECT_EQ(boss().damagelist(0).name(), lord.name());
  // The lord is still resting from his own attack, but the answer that the boss is dead comes
  // first.
  EXPECT_EQ(attack(client), ERR_WORLD_BOSS_DIE);
  // Between them comes the mail that pays for the blow at the first boss.
  EXPECT_EQ(client.events, (Texts{"boss 0", "Type: 4", "boss 1"}));
}

// Under the sanitizers: no argument may reach beyond a list, overflow a sum or leave a debt.
TEST_F(Rules, NoArgumentsHarmTheServer) {
  // A fixed seed, so a failure appears again with the same arguments in the next run.
  std::mt19937 dice(1);
  // Ordinary small numbers, valid keys of the sample city, the limits of int and a player's id
  // that does not fit into 32 bits.
  const int64_t values[] = {0,  1,     2,     3,     4,     5,      9,       -1,      -2,        61,
                            17, 10000, 60017, 60021, 90014, 130003, INT_MAX, INT_MIN, 5000000002};
  const std::set<std::string_view> left = {"AskLogout",          "DoCommand", "FubenFight",
                                           "GetFubenVideo",      "LadderPK",  "FightWorldBoss",
                                           "SouthernerIntrusion"};
  for (const net::Method& method : net::allMethods()) {
    if (method.service != std::string_view("Game") || method.kind != net::MethodKind::Call ||
        left.contains(method.name))
      continue;
    const std::unique_ptr<net::Message> arguments(method.arguments().New());
    const int fields = arguments->GetDescriptor()->field_count();
    // The rounds grow with the square of the fields, as more fields allow more combinations: three
    // fields give 72 rounds, and a method without fields is not called.
    for (int round = 0; round < 8 * fields * fields; ++round) {
      for (int k = 0; k < fields; ++k) {
        const auto* field = arguments->GetDescriptor()->field(k);
        const int64_t value = values[dice() % std::size(values)];
        const auto* access = arguments->GetReflection();
        // Larger values are narrowed here, so 5000000002 arrives as 705032706. Fields of other
        // types than these three integers keep their defaults.
        if (field->cpp_type() == field->CPPTYPE_INT32) access->SetInt32(arguments.get(), field, value);
        if (field->cpp_type() == field->CPPTYPE_INT64) access->SetInt64(arguments.get(), field, value);
        if (field->cpp_type() == field->CPPTYPE_UINT64) access->SetUInt64(arguments.get(), field, value);
      }
      call(client, method, *arguments);
      // Each call must be answered, whatever its arguments; a callback still waiting would mean
      // that the server dropped the request.
      ASSERT_EQ(client.GetWaitingCallbackCount(), 0) << method.name;
      // Checked after each call, so a negative attribute is reported with the method that caused
      // it.
      ASSERT_THAT(lord.record.attributes().values(), testing::Each(testing::Ge(0))) << method.name;
    }
  }
}

}  // namespace
}  // namespace peer::test
