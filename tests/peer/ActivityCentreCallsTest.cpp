/*
 * Plays the daily activities through a signed-in client and checks both the answers and the
 * player's state on the server. The clock is held at a fixed time and moved by whole days, so the
 * tests decide when a new day begins. Where a call must be refused, the tests also check that
 * nothing was taken.
 */
#include <set>

#include "Saved.pb.h"
#include "engine/base/Clock.h"
#include "tests/peer/PeerFixture.h"

namespace peer::test {
namespace {

constexpr int kDay = 86'400;

struct HeldClock {
  HeldClock() { engine::clock().set(std::chrono::seconds(1'715'745'600)); }
};

// HeldClock stands first among the bases so that the time is set before the fixture builds its
// server.
class ActivityCentre : HeldClock, public PeerFixture {
 protected:
  ActivityCentre() : PeerFixture("build/pack/scenario.txt") { server.command("attribute PDT_LEVEL 40"); }

  void passDays(int days) {
    engine::clock().advance(days * kDay);
    exchange();
  }

  Client& client = signedIn();
  PlayerState& lord = server.player();
};

TEST_F(ActivityCentre, SevenStarsInARowPayAndAMissedDayPutsThemOut) {
  // Each pair gives the days that pass and the stars lit afterwards. Two days after the second
  // star the row restarts at 1, and after the seventh it starts over as well.
  for (const auto& [daysLater, lit] :
       {std::pair{0, 1}, {1, 2}, {2, 1}, {1, 2}, {1, 3}, {1, 4}, {1, 5}, {1, 6}, {1, 7}, {1, 1}}) {
    passDays(daysLater);
    // The comparison counts as 1 or 0: one item on the seventh day, none on the others.
    EXPECT_EQ(ask(client, &Client::SaveStar, 0).items_size(), lit == 7);
    EXPECT_EQ(lord.exData(ContinuousSaveStarDays), lit);
    EXPECT_EQ(ask(client, &Client::SaveStar, 0).error(), ERR_YOU_HAVE_ALREADY_SAVESTAR_TODAY);
  }
}

TEST_F(ActivityCentre, TheDaysAllowancesRunOutAndComeBackAtMidnight) {
  const long long sponsor = lord.bag(HEROUSED).items(1).id();
  // The second round repeats the same calls after midnight, so it passes only if what the first
  // used up has come back.
  for (int day = 0; day < 2; ++day, passDays(1)) {
    EXPECT_EQ(ask(client, &Client::GossipAward, 8).error(), ERR_GOSSIP_AWARD_POS_ERR);
    EXPECT_EQ(ask(client, &Client::GossipAward, 5).items_size(), 1);
    EXPECT_EQ(ask(client, &Client::GossipAward, 5).error(), ERR_GOSSIP_CAN_NOT_REPEAT_AWARD_AT_SAME_POS);
    EXPECT_EQ(ask(client, &Client::GossipAward, 0).items_size(), 1);
    // Position 7 pays six items at once, and after it position 1 pays nothing more.
    EXPECT_EQ(ask(client, &Client::GossipAward, 7).items_size(), 6);
    EXPECT_NE(ask(client, &Client::GossipAward, 1).error(), ERR_OK);

    EXPECT_EQ(ask(client, &Client::ReceiveRankListAward, 0).error(), ERR_OK);
    EXPECT_EQ(ask(client, &Client::ReceiveRankListAward, 0).error(), ERR_PLAYER_HAVE_RECEIVED_RANK_AWARD);

    server.command("attribute PDT_GOLD 49");
    EXPECT_EQ(ask(client, &Client::RecruitHero, sponsor).error(), ERR_OK);
    EXPECT_EQ(ask(client, &Client::RecruitHero, sponsor).error(), ERR_NOT_ENOUGH_GOLD);
    // Gold is still short here, yet the error names the recruit times, so these are checked first.
    server.command("exdata DayChargeRecruitTimes 0");
    EXPECT_EQ(ask(client, &Client::RecruitHero, sponsor).error(), ERR_HAVE_USED_ALL_RECRUIT_TIMES);
  }
}

TEST_F(ActivityCentre, AShopTakesNothingWhenItRefuses) {
  // One shard, where a hero costs dozens.
  server.command("item CARRY 406 1");
  const std::string before = lord.record.SerializeAsString();
  const std::pair<int, ErrorCodes> cases[] = {
      {0, ERR_SHOP_ITEM_NOT_EXIST}, {400, ERR_NOT_ENOUGH_GOLD}, {503, ERR_CURRENCY_SHORTAGE}};
  for (const auto& [key, error] : cases) EXPECT_EQ(ask(client, &Client::PlayerShopBuy, key), error) << key;
  // Compared as a plain truth value, so a failure does not print two binary records.
  EXPECT_TRUE(lord.record.SerializeAsString() == before);
  // Setting the capacity to the number of heroes held makes the bag full. This changes the record
  // itself, so from here on the gold is compared instead.
  lord.bag(HERO).set_count(lord.bag(HERO).items_size());
  EXPECT_EQ(ask(client, &Client::PlayerShopBuy, 403), ERR_BAG_NEED_ONE);
  EXPECT_EQ(lord.attribute(PDT_GOLD), 1200);
}

TEST_F(ActivityCentre, ARefreshExchangesTheOpenMissionsOfTheDayAndNoOthers) {
  const auto daily = [&] {
    const auto& ids = lord.missions.daymissionidlist();
    return std::set<int>(ids.begin(), ids.end());
  };
  const std::set<int> before = daily();
  EXPECT_EQ(ask(client, &Client::RefreshDailyMission, 0), ERR_OK);
  EXPECT_EQ(daily().size(), before.size());
  for (const int id : daily()) EXPECT_FALSE(before.contains(id)) << id;

  // With the missions completed there is none to exchange. The gold below has to be unchanged
  // after both calls, the successful one included.
  for (MissionInfo& mission : *lord.missions.mutable_missions()) mission.set_iscompleted(true);
  EXPECT_NE(ask(client, &Client::RefreshDailyMission, 0), ERR_OK);
  EXPECT_EQ(lord.attribute(PDT_GOLD), 1200);
}

TEST_F(ActivityCentre, ACodeStaysUsedOverARestart) {
  EXPECT_EQ(ask(client, &Client::ExchangeGift, "TAOYUAN").items().itemlist_size(), 3);
  saved::World saved;
  server.world().save(saved);
  World restarted;
  // The codes are handed over from the running world before the saved state is restored.
  restarted.activities.giftCodes = server.world().activities.giftCodes;
  restarted.restore(saved);
  AwardList gift;
  EXPECT_EQ(restarted.activities.redeem(lord.id(), "TAOYUAN", gift), ERR_REDEMPTION_CODE_USED);
  // Use is recorded per player, so another id may still redeem the same code.
  EXPECT_EQ(restarted.activities.redeem(lord.id() + 1, "TAOYUAN", gift), ERR_OK);
}

}  // namespace
}  // namespace peer::test
