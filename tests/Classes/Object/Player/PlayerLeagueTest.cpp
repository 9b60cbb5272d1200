/*
 * Checks that a league donation is charged at once on the client and still agrees with the server
 * once the reply is accepted, refused, late or damaged. An empty game.differences() means that
 * client and peer hold the same state, so it is read after the game has settled or advanced. The
 * last test leaves the fixture aside and lets a player join a league during play.
 */
#include "Classes/Object/Player/LeagueTecHelper.h"
#include "analytics/Analytics.h"
#include "tests/Classes/Object/Player/SmallGame.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The scenario's player leads a league.
class Donation : public testing::Test {
 protected:
  // The sample gives 20 points for 10000 silver, and 20 for 10 gold.
  static constexpr int kSilver = 10000, kGold = 10, kScore = 40;

  static void donate(int silver = kSilver, int gold = kGold) {
    me().onLeagueDonation(me().GetLeagueTecId(1), silver, gold, kScore);
  }

  static int reports() {
    const analytics::Call report{
        analytics::Call::Event, "league-donation", {{"silver", "10000"}, {"gold", "10"}}};
    return std::ranges::count(analytics::record(), report);
  }

  PlayerGame game;
};

TEST_F(Donation, IsPaidAtOnceAndThankedFor) {
  const int silver = me().GetAttribute(PDT_MONEY);
  // The empty donation must send nothing, as a single request is counted after both calls.
  donate(0, 0);
  donate();
  EXPECT_EQ(me().GetAttribute(PDT_MONEY), silver - kSilver);
  game.settle();
  EXPECT_EQ(game.peer().requests("LeagueDonation").size(), 1u);
  EXPECT_THAT(game.takeToasts(), ElementsAre(text(PlayerLeague::kTextScoreGained, kScore)));
  EXPECT_EQ(reports(), 1);
  EXPECT_EQ(game.differences(), "");
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST_F(Donation, ComesBackWhenRefused) {
  game.peer().command("refuse LeagueDonation ERR_LEAGUE_DONATE_GOLD_FULL");
  donate();
  game.settle();
  EXPECT_THAT(game.takeErrors(), ElementsAre(ERR_LEAGUE_DONATE_GOLD_FULL));
  // The report is made even for a refused donation, while the silver and gold are given back.
  EXPECT_EQ(reports(), 1);
  EXPECT_EQ(game.differences(), "");
}

TEST_F(Donation, IsRefusedUnpaidForATechnologyAtItsTop) {
  const int silver = me().GetAttribute(PDT_MONEY), begun = me().GetLeagueTecId(1);
  // Climbs to the first row without a cost, which marks the top level.
  int top = begun;
  while (GetTable().technology.row(top).costAmount > 0) ++top;
  // Another member's donation raises it while this one is chosen.
  me().leagueScienceLevelup(top);
  // The id passed is still the old one, so the refusal has to come from the level the league has
  // now.
  me().onLeagueDonation(begun, kSilver, kGold, kScore);
  EXPECT_THAT(game.takeErrors(), ElementsAre(ERR_LEAGUE_DONATE_MAX_LEVEL_ERR));
  EXPECT_EQ(me().GetAttribute(PDT_MONEY), silver);
  EXPECT_THAT(game.peer().requests("LeagueDonation"), IsEmpty());
}

TEST_F(Donation, StandsWhenItsReplyIsLateOrDamaged) {
  for (const char* fault : {"delay LeagueDonation 12", "damage LeagueDonation"}) {
    game.peer().command(fault);
    donate();
    // 13 goes past the delay of 12, so the late reply also arrives before the states are compared.
    game.advance(13);
    EXPECT_EQ(game.differences(), "") << fault;
  }
}

TEST(League, WhoeverIsAdmittedDuringPlayHasItsBonusesAtOnce) {
  PlayerGame game;
  peer::World& world = game.peer().world();
  DBLeague& league = *world.leagues.of(*world.findPlayer(5000000007));
  LeagueScience& levies = *peer::scienceOf(league, LS_IMPOSE_ADDITION);
  // The level is raised on the peer before the player joins, so the client can learn of it only by
  // the admission.
  levies.set_id(peer::nextLevelOf(league, levies)->id);
  game.peer().command("join 5000000007");
  game.advance(1);
  int silver = 1000;
  // Changes its argument in place: 1000 silver and 2 % make 1020.
  LeagueTecHelper::calLevyUp(silver);
  EXPECT_EQ(silver, 1020);
  EXPECT_EQ(game.differences(), "");
}

}  // namespace
}  // namespace game
