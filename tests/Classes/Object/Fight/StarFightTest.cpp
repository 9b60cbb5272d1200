/*
 * Plays stage fights against a recording host to check what is reported, when it is settled and
 * how reinforcements enter. start() loads the tables and builds the fight through star_fight, and
 * the Listener notes each call as text and keeps the reply handler. A test takes the calls made so
 * far, sends the reply itself and takes the calls that follow, which shows what waits for the
 * answer. The last test checks the star conditions alone, without any fight.
 */
#include <gmock/gmock.h>

#include "Classes/Object/Fight/NewFight.h"
#include "tests/Classes/Object/Fight/SmallFight.h"

namespace game::test {
namespace {
using std::to_string;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kStage = 4;
// Enemies whose hero rows start() writes. The weakling and the doomed have a base of 1 hit point,
// and the doomed also carries a passive that hurts it when the fight begins.
constexpr int kWeakling = 10;
constexpr int kHerald = 11;
constexpr int kDoomed = 12;

// Notes all that it is told.
struct Listener : StarFightHost {
  void RemoveFightFriend(const FightFriends& friends) override {
    calls.push_back("release " + friends.ShortDebugString());
  }
  void Client_DoFuben(int stageId, int starMode, bool starMet,
                      std::function<void(const FubenResult&)> handler) override {
    calls.push_back("report " + to_string(stageId) + " " + to_string(starMode) +
                    (starMet ? " met" : " missed"));
    // The handler is kept and not called, which leaves the test to choose whether and when the
    // reply comes.
    onReply = std::move(handler);
  }
  // One flag at most counts as set, and SetExFlag does not change that: it only notes the call.
  bool GetExFlag(int flag) override { return flag == flagSet; }
  void SetExFlag(int flag) override { calls.push_back("flag " + to_string(flag)); }
  void countExData(int index) override { calls.push_back("count " + to_string(index)); }
  void spendStamina(int amount) override { calls.push_back("stamina " + to_string(amount)); }
  void receiveAward(const AwardList& award) override {
    calls.push_back("award " + to_string(award.itemlist(0).count()));
  }
  void onStage(int, int result) override { calls.push_back("result " + to_string(result)); }

  // Taking also clears the list, so each expectation covers only the calls since the one before.
  std::vector<std::string> take() { return std::exchange(calls, {}); }
  void reply(ErrorCodes error, int stars) {
    FubenResult result;
    result.set_error(error);
    result.set_starvalue(stars);
    result.mutable_award()->add_itemlist()->set_count(3);
    // The handler is moved out before it runs, so each report can be answered once; a second reply
    // would call an empty function and throw.
    std::exchange(onReply, {})(result);
  }

  std::vector<std::string> calls;
  std::function<void(const FubenResult&)> onReply;
  int flagSet = kNone;
};

class StarFight : public testing::Test {
 protected:
  // Drops an unanswered handler while the fixture's members still exist, and with it whatever the
  // handler holds.
  ~StarFight() override { host->onReply = nullptr; }

  // The second star wants no losses, the third more than one troop class.
  std::unique_ptr<Fight_Star> start(int enemy, const FriendInfo* guest = nullptr, int heroes = 1) {
    const std::string common = " troopType=101 growthGrade=8 side=1 ";
    // Equal bounds leave nothing to chance: the range 1 to 1 always costs 1 hit point, which the
    // reinforcement test can therefore expect exactly.
    loadSmallTables({.field = "..... ..... ..... .....",
                     .fight = "maxRounds=3 playerOrigin=0,1 boss1Positions=0,0 boss1=" + to_string(enemy),
                     .heroes = "id=10" + common + "hpBase=1\nid=11" + common +
                               "hpBase=50 defaultSkill0=1\nid=12" + common +
                               "hpBase=1 defaultSkill0=2\nid=13" + common + "hpBase=9000",
                     .skills = "id=1 passive=1 passiveBuff=1\nid=2 passive=1 passiveBuff=2",
                     .buffs = buffRow(1, {{kDamageRandom, on(kFightBegin), {0, 1, 1}}}) +
                              buffRow(2, {{kDamageRandom, on(kFightBegin), {0, 99, 99}}})});
    GetTable().stage.loadNamed(
        "id=4 sceneId=3 fightId=1 staminaCost=6 entriesExData=40 starCondition1=1 starCondition2=2 "
        "starFlag0=30 "
        "starFlag1=31 starFlag2=32");
    // Condition 1 asks for counter 1 to be below 1, condition 2 for counter 3 to be above 1.
    GetTable().star.loadNamed("id=1 counterIndex=1 compare=1 value=1\nid=2 counterIndex=3 compare=2 value=1");
    Lineup lineup;
    for (int i = 0; i < heroes; ++i)
      *lineup.heroes.add_items() = card(kSoldier, {1, 0, cellKey({i / 4, i % 4})});
    return star_fight(kStage, guest, 10002, lineup, host);
  }

  // Five steps outrun the limit of 3 rounds on purpose: the extra ones fall on a decided fight and
  // must not make it report again.
  static void playOut(Fight_Star& fight) {
    for (int round = 0; round < 5; ++round) fight._do_state();
  }

  std::shared_ptr<Listener> host = std::make_shared<Listener>();
};
constexpr int kMountain = 13;

TEST_F(StarFight, AWinIsReportedOnceAndSettledByTheReply) {
  FriendInfo guest;
  guest.mutable_info()->set_id(77);
  *guest.mutable_hero() = card(kRider, {1});
  const auto fight = start(kWeakling, &guest);
  playOut(*fight);
  EXPECT_EQ(fight->record.herolist(0).owner(), Friend);
  EXPECT_EQ(fight->record.herolist(1).level(), 3 * 2);
  EXPECT_THAT(host->take(),
              ElementsAre("release Friends { Id: 77 Row: 1 Col: 2 }", "flag 31", "report 4 2 met"));
  EXPECT_FALSE(fight->replyReceived());

  // The stars are bits: 1 | 4 grants the first and the third, hence the flags 30 and 32. Flag 31
  // was set by the fight itself before it reported.
  host->reply(ERR_OK, 1 | 4);
  EXPECT_THAT(host->take(),
              ElementsAre("stamina 6", "flag 30", "count 40", "flag 32", "award 3", "result 1"));
  EXPECT_TRUE(fight->replyReceived());
  EXPECT_EQ(fight->award().itemlist(0).count(), 3);
}

TEST_F(StarFight, AFightDecidedInItsOpeningReportsOnceAndMayBeGoneBeforeTheReply) {
  // With flag 31 already set the fight goes for the third star, so mode 3 is reported where the
  // win above reported 2. One soldier is a single troop class, so that star is missed.
  host->flagSet = 31;
  // The returned fight is discarded at once, and the reply below must still be settled through the
  // host.
  start(kDoomed);
  EXPECT_THAT(host->take(), ElementsAre("release ", "report 4 3 missed"));
  host->reply(ERR_OK, 1);
  EXPECT_THAT(host->take(), ElementsAre("stamina 6", "flag 30", "count 40", "award 3", "result 1"));
}

TEST_F(StarFight, ARefusedReportSettlesNothing) {
  const auto fight = start(kDoomed);
  host->take();
  // All three stars are sent along with the error, to show that they are ignored.
  host->reply(ERR_NOT_ENOUGH_GOLD, 7);
  EXPECT_THAT(host->take(), IsEmpty());
  EXPECT_EQ(fight->refusal(), ERR_NOT_ENOUGH_GOLD);
  EXPECT_THAT(fight->award().itemlist(), IsEmpty());
}

TEST_F(StarFight, ALossOnlyReleasesTheFriend) {
  const auto fight = start(kMountain, nullptr, 10);
  // Ten heroes are offered and eight take the field.
  EXPECT_EQ(fight->GetSelfHeroCount(), 8);
  playOut(*fight);
  EXPECT_THAT(host->take(), ElementsAre("release ", "result -1"));
}

TEST_F(StarFight, ReinforcementsOpenTheNextRoundAndActFirst) {
  const auto fight = start(kMountain);
  ASSERT_EQ(fight->record.roundlist_size(), 2);
  const DBItem herald = card(kHerald, {5});
  // The second stands on the enemy's cell and is refused. The first herald has a card and the
  // other newcomers have none, which matters for the class questions at the end.
  const Reinforcement placed[] = {
      {kHerald, 5, {3, 3}, &herald}, {kRider, 5, {0, 0}}, {kHerald, 5, {3, 4}}, {kSage, 5, {2, 4}}};
  EXPECT_EQ(fight->NextRound(placed), kBetweenRounds);

  const Round& round = fight->record.roundlist(1);
  EXPECT_EQ(fight->record.herolist_size(), 2);
  EXPECT_EQ(round.herolist_size(), 3) << "the enemy's cell takes nobody";
  EXPECT_TRUE(round.IsInitialized());
  EXPECT_EQ(told(round.roundbegin1()), "2 hurt 1, 3 hurt 1");
  std::vector<int> order;
  for (const HeroAction& action : round.actionlist2()) order.push_back(action.heroid());
  // The refused rider uses up no number: the enemy is 0, the first soldier 1 and the newcomers 2
  // to 4, so the latest arrival acts first.
  EXPECT_THAT(order, ElementsAre(4, 3, 2, 1));
  EXPECT_TRUE(fight->IsHaveHeroClass(kHerald + 2000));
  EXPECT_TRUE(fight->IsHaveHeroClass(kSoldier));
  EXPECT_FALSE(fight->IsHaveHeroClass(kSage)) << "it came without a card";
}

TEST(StarConditions, CompareACounter) {
  GetTable().star.loadNamed(
      "id=0 counterIndex=4 compare=0 value=5\nid=1 counterIndex=4 compare=1 value=5\n"
      "id=2 counterIndex=4 compare=2 value=5\nid=3 counterIndex=4 compare=3 value=5\nid=4 counterIndex=21");
  // Against the value 5, the count 4 meets only "below", 5 only "equal" and 6 only "above". The
  // unknown comparison 3 and the counter index 21 must never be met.
  for (const auto& [rounds, met] : {std::pair{4, 1}, {5, 0}, {6, 2}}) {
    Fight_Count count;
    count.values[4] = rounds;
    for (int id = 0; id <= 4; ++id)
      EXPECT_EQ(count.meets(id), id == met) << rounds << " rounds, condition " << id;
  }
}

}  // namespace
}  // namespace game::test
