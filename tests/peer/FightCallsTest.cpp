/*
 * Fights stages, ladder rivals and the invasion through a signed-in client, and compares the
 * answers with the player's state and the loaded tables. The fixture gives both sides known
 * heroes, so who wins does not depend on the scenario. The tests set levels, star flags and
 * stamina directly to reach a given stage without playing up to it. Expected costs and awards are
 * mostly read from the tables instead of being written out.
 */
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Rules/Stages.h"
#include "tests/peer/PeerFixture.h"

namespace peer::test {
namespace {
using game::kFightLost;
using game::kFightWon;

// A level 1 player with two strong heroes before the first stage of the sample, and two other players.
class PeerFights : public PeerFixture {
 protected:
  static constexpr uint64_t kFriendId = 5000000002;

  // The client member is initialized before this body runs, so the player is already signed in
  // when it is changed.
  PeerFights() {
    GetTable().loadFolder("build/pack/config");
    // The heroes of the scenario are removed first; otherwise they would fight alongside the ones
    // placed here.
    rival().bag(HEROUSED).clear_items();
    rival().addHero(10022, 3, cellKey(1, 0));
    player().bag(HEROUSED).clear_items();
    player().addHero(10002, 30, cellKey(1, 0));
    player().addHero(10009, 30, cellKey(1, 2));
    player().setAttribute(PDT_PHYSICAL, 60);
  }

  PlayerState& player() { return server.player(); }
  PlayerState& rival() { return *server.world().findPlayer(kFriendId); }

  static FightFriends guest(uint64_t id, int row, int col) {
    FightFriends friends;
    FightFriendUnit& unit = *friends.add_friends();
    unit.set_id(id);
    unit.set_row(row);
    unit.set_col(col);
    return friends;
  }

  FubenResult fight(int stage, const FightFriends& friends = {}) {
    return ask(client, &Client::FubenFight, stage, friends);
  }

  Client& client = signedIn();
};

int countOf(int itemId, const AwardList& award) {
  int count = 0;
  // An item may be listed more than once, so its counts are added up. One that is absent gives 0.
  for (const ItemPair& item : award.itemlist())
    count += static_cast<int>(item.type()) == itemId ? item.count() : 0;
  return count;
}

TEST_F(PeerFights, AWonStageCostsStaminaPaysAndOpensTheNext) {
  const game::fubenRecord& stage = GetTable().stage.row(0);
  // The level is raised first, so that the refusal below is due to the unwon stage and not to the
  // level.
  player().setAttribute(PDT_LEVEL, 20);
  EXPECT_EQ(fight(1).error(), ERR_YOU_MUST_WIN_THE_FUBEN_BEFORE);

  const FubenResult won = fight(0, guest(kFriendId, 0, 0));
  EXPECT_EQ(won.fightreturn().resulttype(), kFightWon);
  EXPECT_EQ(won.fightreturn().herolist(0).dataid(), rival().friendInfo().hero().tableid());
  // Stars are bits: 1 | 4 is the first and the third. The player's count further down therefore
  // grows by 2, not by 5.
  EXPECT_EQ(won.starvalue(), 1 | 4) << "the second star waits for the lesson on reinforcements";
  // The spoils may add silver to the stage's own, so this is a lower bound.
  EXPECT_GE(countOf(PDT_MONEY, won.award()), game::stageSilver(stage));
  EXPECT_EQ(player().attribute(PDT_PHYSICAL), 60 - stage.staminaCost);
  EXPECT_EQ(player().exData(GetTable().chapter.row(0).starExData), 2);
  EXPECT_EQ(fight(1).error(), ERR_OK);
  EXPECT_EQ(ask(client, &Client::GetFubenVideo, 1).fightreturn().resulttype(), kFightWon);
}

TEST_F(PeerFights, ALostStageCostsAndPaysNothing) {
  const game::fubenRecord& last = GetTable().stage.row(29);
  player().setAttribute(PDT_LEVEL, last.minLevel);
  // The first star of the stage before stands for its victory. With the level set as well, the
  // fight is admitted and is lost on strength alone.
  player().setFlag(GetTable().stage.row(28).starFlag[0], true);
  const FubenResult lost = fight(last.id);
  EXPECT_EQ(lost.fightreturn().resulttype(), kFightLost);
  EXPECT_FALSE(lost.has_award());
  EXPECT_FALSE(player().flag(last.starFlag[0]));
  EXPECT_EQ(player().attribute(PDT_PHYSICAL), 60);
}

TEST_F(PeerFights, StarReportsAndSweepsNeedAClearedStageAndPayAStarOnce) {
  const game::fubenRecord& boss = GetTable().stage.row(5);
  player().setAttribute(PDT_LEVEL, 20);
  EXPECT_EQ(ask(client, &Client::Client_DoFuben, boss.id, 2, true).error(),
            ERR_YOU_MUST_WIN_THE_FUBEN_BEFORE);
  // Marks the stage as won without a fight. The report above was refused for want of this flag.
  player().setFlag(boss.starFlag[0], true);
  // The sweep is refused here but succeeds after the star reports, with no change of the VIP level
  // in between. The one after that exceeds the count.
  EXPECT_EQ(ask(client, &Client::PassFuben, boss.id).error(), ERR_VIPLEVEL_NOT_ENOUGH);
  EXPECT_EQ(ask(client, &Client::Client_DoFuben, boss.id, 40, true).error(), ERR_ARGUMNET_ERROR);

  const FubenResult first = ask(client, &Client::Client_DoFuben, boss.id, 3, true);
  const FubenResult again = ask(client, &Client::Client_DoFuben, boss.id, 3, true);
  EXPECT_EQ(first.starvalue(), 1 | 4);
  EXPECT_EQ(countOf(boss.starAwardItem[2], first.award()), boss.starAwardCount[2]);
  // The award for the third star comes with the first report; the second reports the same stars
  // and pays nothing for it.
  EXPECT_EQ(countOf(boss.starAwardItem[2], again.award()), 0);
  EXPECT_EQ(ask(client, &Client::PassFuben, boss.id).error(), ERR_OK);
  EXPECT_EQ(ask(client, &Client::PassFuben, boss.id).error(), ERR_FUBEN_COUNT_MAX);
}

TEST_F(PeerFights, AStageLeavesWhatNamesItAsItsSourceAndNothingElse) {
  constexpr int kSiShuiPass = 7, kIron = 301, kRecruit = 3000, kHuaXiong = 10034, kHuLaoPass = 10,
                kLuBusSoul = 20028;
  const auto spoilsOf = [&](int stage) {
    AwardList spoils;
    // 200 wins are gathered in one list, which makes it very unlikely that an item with a fair
    // chance is missing.
    for (int wins = 0; wins < 200; ++wins) drawSpoils(server.world().dice, stage, spoils);
    for (const ItemPair& item : spoils.itemlist())
      EXPECT_THAT(GetTable().dropList.row(GetTable().item.row(item.type()).dropList).stage,
                  testing::Contains(stage));
    return spoils;
  };
  const AwardList early = spoilsOf(kSiShuiPass), later = spoilsOf(kHuLaoPass);
  // The total matches one for each of the 200 wins, while the items below need only turn up at
  // all.
  EXPECT_EQ(countOf(kRecruit, early), 200);
  EXPECT_GT(countOf(kIron, early), 0);
  EXPECT_GT(countOf(kHuaXiong, early), 0);
  EXPECT_GT(countOf(kLuBusSoul, later), 0);
  // The soul is found at this stage, but the item it links to must not be.
  EXPECT_EQ(countOf(GetTable().item.row(kLuBusSoul).linkId, later), 0);
}

TEST_F(PeerFights, RefusesWhatCannotBeFought) {
  EXPECT_EQ(fight(-5).error(), ERR_DUNGEON_DO_NOT_EXIST);
  EXPECT_EQ(fight(0, guest(17, 0, 0)).error(), ERR_FIGHT_FRIEND_ERROR);
  // The player's own hero already stands at row 1, column 0, so the guest cannot be placed there.
  EXPECT_EQ(fight(0, guest(kFriendId, 1, 0)).error(), ERR_FIGHT_POS_ERROR);
  EXPECT_EQ(fight(0, guest(kFriendId, 0, 4)).error(), ERR_FIGHT_POS_ERROR);
  EXPECT_EQ(ask(client, &Client::LadderPK, 0, std::string("nobody")).error(), ERR_PVPLADDER_NO_PLAYER);
  // Stamina is taken away last, so that the refusals above cannot be caused by its lack.
  player().setAttribute(PDT_PHYSICAL, 0);
  EXPECT_EQ(fight(0).error(), ERR_DUNGEON_NOT_ENOUGH_PHYSICAL);
}

TEST_F(PeerFights, ALadderWinTakesTheRivalsPlace) {
  rival().ladderRank = 4;
  server.command("building 103 3 3");
  // Leaves two challenges, as many as are made below.
  server.command("exdata PvPLadderLastCount 2");
  const FubenResult won = ask(client, &Client::LadderPK, 4, rival().name());
  // The value carries the rank reached: the player now holds the rival's place, 4.
  EXPECT_EQ(won.starvalue(), 4);
  EXPECT_EQ(won.fightreturn().herolist(0).owner(), Enemy);
  // The rival's hero was placed in column 0 and appears in column 4, because his side is turned
  // round to face the player.
  EXPECT_EQ(won.fightreturn().herolist(0).col(), 4) << "his front column faces the player";

  rival().bag(HEROUSED).clear_items();
  // Without heroes the rival is beaten at once. Challenging for place 5 leaves the player at 4, so
  // a win never lowers the rank already held.
  const FubenResult unopposed = ask(client, &Client::LadderPK, 5, rival().name());
  EXPECT_EQ(unopposed.fightreturn().resulttype(), kFightWon);
  EXPECT_EQ(unopposed.starvalue(), 4);
}

TEST_F(PeerFights, TheInvasionIsPutDownOnceADay) {
  EXPECT_EQ(ask(client, &Client::SouthernerIntrusion, 0).fubenresult().error(),
            ERR_PLAYER_LEVEL_NOT_ENOUGH_TO_JOIN_SOUTHERNER_INTRUSION);
  server.command("attribute PDT_LEVEL 40");
  // Joins the two heroes of the fixture in cells that are still free.
  player().addHero(13005, 80, cellKey(0, 0));
  player().addHero(13028, 80, cellKey(2, 0));
  const ActiveFubenResult won = ask(client, &Client::SouthernerIntrusion, 0);
  EXPECT_EQ(won.fubenresult().award().itemlist_size(), 1);
  EXPECT_EQ(won.virtualaward().itemlist_size(), 3);
  // The clock has not moved to another day, so the second attempt is refused because of the
  // victory.
  EXPECT_EQ(ask(client, &Client::SouthernerIntrusion, 0).fubenresult().error(),
            ERR_YOU_HAVE_SUCCESS_PUT_DOWN_SOUTHERNER_INTRUSION);
}

}  // namespace
}  // namespace peer::test
