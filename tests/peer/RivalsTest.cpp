// The ladder, the raids and the boss's hours, in the sample's world.
#include "Classes/Object/Fight/FightRules.h"
#include "Saved.pb.h"
#include "engine/base/Clock.h"
#include "peer/commands/CommandError.h"
#include "peer/rules/City.h"
#include "peer/rules/Research.h"
#include "peer/rules/Rivals.h"
#include "tests/peer/PeerFixture.h"

namespace peer::test {
namespace {

// Sets the engine's clock to nine in the morning of 15 May 2024, local time; months count from 0
// and years from 1900. The -1 leaves daylight saving to mktime. Midnight is 15 hours away, a
// number that the tests below rely on.
struct Morning {
  Morning() {
    std::tm time{.tm_hour = 9, .tm_mday = 15, .tm_mon = 4, .tm_year = 124, .tm_isdst = -1};
    engine::clock().set(std::chrono::seconds(std::mktime(&time)));
  }
};

// Morning stands first among the bases, so the clock is set before PeerFixture builds the server
// and loads the scenario. In the other order the world would start at another hour.
class Rivals : Morning, public PeerFixture {
 protected:
  Rivals() : PeerFixture("build/pack/scenario.txt") {}

  // Moves the engine's clock, which is not the network's clock in the fixture, and then gives the
  // server one turn to act on the new time.
  void wait(int seconds) {
    engine::clock().advance(seconds);
    exchange();
  }
  void strengthen() {
    for (DBItem& hero : *lord.bag(HEROUSED).mutable_items()) setExtra(hero, HEDT_LEVEL, 60);
  }
  LadderList ladder() { return ask(client, &Client::GetLadderInfo, 5); }
  // Sends the rank together with the name, so the server can notice that the list is out of date:
  // once places have changed, the same entry is refused.
  ErrorCodes challenge(const LadderUserInfo& rival) {
    return ask(client, &Client::LadderPK, rival.rank(), rival.name()).error();
  }
  static Int32Array places(std::initializer_list<int> cells) {
    Int32Array list;
    for (const int cell : cells) list.add_values(cell);
    return list;
  }
  static Int32Array everybody() { return places({40000, 60000, 80000, 100000, 120000}); }
  List_PlayerHomeFight targets() { return ask(client, &Client::GetAttackHomeList, 0); }
  CityFightMsg raid(uint64_t id, const Int32Array& cells = everybody()) {
    return ask(client, &Client::FightHome, id, cells);
  }

  // A rival who has both towers.
  PlayerState& fortress() {
    for (auto& [id, each] : server.world().players) {
      if (isRival(id) && firstBuildingOf(each, BT_STONETOWER) && firstBuildingOf(each, BT_TOWER)) return each;
    }
    throw std::runtime_error("no rival has both towers");
  }
  // With the same lots each time.
  static FightResult fightOut(const PlayerState& attacker, PlayerState& defender) {
    Dice dice;
    return fightRaid(attacker, usualPlacement(attacker), defender, {}, 0, dice).video().fightreturn();
  }

  // The sign-in runs while the members are initialized, before the body of a test. The declaration
  // order matters: the client comes first and the player is fetched after it.
  Client& client = signedIn();
  PlayerState& lord = server.player();
};

TEST_F(Rivals, AWinnerFromBelowChangesPlacesAndBothFindTheRecord) {
  // The first test needs victories, so his heroes are raised before the fight.
  strengthen();
  const LadderList before = ladder();
  ASSERT_EQ(before.ladderinfo_size(), 5);
  const LadderUserInfo best = before.ladderinfo(0);
  EXPECT_EQ(best.rank(), before.myladder() - 5);
  // This entry comes from another request than the list of five, and its rank is out of his reach.
  // The refusal must come before any fight, as the ladder is expected to be unchanged below.
  EXPECT_EQ(challenge(ask(client, &Client::GetLadderBefore, 1).ladderinfo(0)), ERR_PVPLADDER_RANGE_OUT);

  EXPECT_EQ(challenge(best), ERR_OK);
  EXPECT_EQ(ladder().myladder(), best.rank());
  EXPECT_EQ(server.world().findPlayer(best.name())->ladderRank, before.myladder());
  // The winner now holds the rank in this entry, so the old pair of rank and name no longer fits.
  EXPECT_EQ(challenge(best), ERR_PVPLADDER_RANK_CHANGE);

  const NetPVPLadder_List records = ask(client, &Client::GetPvPLadderVideoInfo, 0);
  // One record is from the scenario and one from the fight above. They are counted from 0 in order
  // of time, so video 1 is the new fight and video 2 does not exist.
  ASSERT_EQ(records.count(), 2);
  EXPECT_EQ(records.pvpladderinfo(0).type(), 1) << "the scenario's rival challenged him";
  EXPECT_EQ(records.pvpladderinfo(1).name(), best.name());
  EXPECT_EQ(ask(client, &Client::GetPvPLadderVideo, 1).fightreturn().resulttype(), game::kFightWon);
  EXPECT_EQ(ask(client, &Client::GetPvPLadderVideo, 2).error(), ERR_FUBEN_VIDEO_DO_NOT_EXIST);
}

TEST_F(Rivals, ChallengesRunOutAndHeatTheArenaAndGoldMendsBoth) {
  server.command("exdata PvPLadderLastCount 3");
  // Each round asks for the ladder again, because a victory would make the former entry out of
  // date.
  for (int fight = 0; fight < 3; ++fight) EXPECT_EQ(challenge(ladder().ladderinfo(4)), ERR_OK);
  EXPECT_EQ(challenge(ladder().ladderinfo(4)), ERR_PVPLADDER_CD_TIME);
  // One gold too few is refused as a wrong price, not as a lack of gold: the client must name the
  // exact sum, here 12.
  EXPECT_EQ(ask(client, &Client::PvPLadderBuyCollDown, 11).error(), ERR_COST_RESOURCE_DIFF);
  const int gold = lord.attribute(PDT_GOLD);
  EXPECT_EQ(ask(client, &Client::PvPLadderBuyCollDown, 12).attr_1(), 12);
  EXPECT_EQ(challenge(ladder().ladderinfo(4)), ERR_OK) << "his VIP level adds one";
  EXPECT_EQ(challenge(ladder().ladderinfo(4)), ERR_PVPLADDER_COUNT_NOT_ENOUGH);
  EXPECT_EQ(ask(client, &Client::BuyLadderPKCount, 2), ERR_OK);
  // 12 for cooling the arena and 10 + 15 for the two challenges bought, 37 gold together. The
  // refused offer of 11 has cost nothing.
  EXPECT_EQ(lord.attribute(PDT_GOLD), gold - 12 - 10 - 15);
  EXPECT_EQ(challenge(ladder().ladderinfo(4)), ERR_OK);
}

TEST_F(Rivals, TheLaddersAwardIsPaidOnceADay) {
  lord.ladderRank = 0;
  // Nine in the morning plus 15 hours is midnight, when the next award falls due.
  EXPECT_EQ(ask(client, &Client::GetCanPvPLadderAward, 0).time(), server.world().now() + 15 * 3600);
  EXPECT_EQ(ask(client, &Client::GetPvPLadderAward, 0).error(), ERR_OK);
  EXPECT_EQ(ask(client, &Client::GetPvPLadderAward, 0).error(), ERR_LADDER_AWARD_ALREADY_RECEIVE);
  EXPECT_EQ(lord.attribute(PDT_GOLD), 1200 + 200);
  wait(15 * 3600);
  EXPECT_EQ(ask(client, &Client::GetPvPLadderAward, 0).error(), ERR_OK);
  // The first command puts the server's time a day back and the second returns it. Neither may
  // open the award again, so an earlier day does not count as a new one.
  for (const char* clock : {"clock -86400", "clock 0"}) {
    server.command(clock);
    EXPECT_EQ(ask(client, &Client::GetPvPLadderAward, 0).error(), ERR_LADDER_AWARD_ALREADY_RECEIVE) << clock;
  }
}

TEST_F(Rivals, ARaidMovesLootAndPointsAndThenTheTentRests) {
  // Wood starts empty so that the loot fits, and stone starts full so that none can be taken. One
  // raid thus shows both cases.
  server.command("attribute PDT_WOOD 0");
  server.command("attribute PDT_STONE 9999999");
  const List_PlayerHomeFight list = targets();
  ASSERT_EQ(list.playerlist_size(), 8);
  const One_PlayerHomeFight target = list.playerlist(0);
  const PlayerState& victim = *server.world().findPlayer(target.id());
  const int hisWood = victim.attribute(PDT_WOOD), hisStone = victim.attribute(PDT_STONE);
  // Refused placements: no cell at all, negative numbers, numbers that name no usable cell, cells
  // too close together, and six cells where everybody() has five. The fight must not start for
  // these, as the first valid raid below meets no cool-down.
  for (const Int32Array& bad : {places({}), places({-1}), places({50005}), places({0, 1}), places({190000}),
                                places({-7}), places({0, 2, 4, 6, 8, 10})}) {
    EXPECT_EQ(raid(target.id(), bad).error(), ERR_FIGHT_POS_ERROR) << bad.ShortDebugString();
  }
  EXPECT_EQ(raid(lord.id()).error(), ERR_FIGHTHOME_TARGET_ERR);

  const CityFightRecord record = raid(target.id()).fightdata();
  EXPECT_GT(record.star(), 0) << "the scenario's lord can beat those who are offered to him";
  EXPECT_EQ(record.canwood(), target.wood());
  EXPECT_GT(record.nowwood(), 0);
  EXPECT_EQ(lord.attribute(PDT_WOOD), record.nowwood());
  // What the lord gains is what the victim loses, so wood is moved and not created.
  EXPECT_EQ(victim.attribute(PDT_WOOD), hisWood - record.nowwood());
  EXPECT_EQ(record.nowstone(), 0) << "full stores take nothing";
  EXPECT_EQ(victim.attribute(PDT_STONE), hisStone);
  // The points follow the stars: with 3 stars it would be 160 + 15 = 175.
  EXPECT_EQ(lord.exData(HomeFightPoint), 160 + 5 * record.star());
  EXPECT_EQ(raid(target.id()).error(), ERR_FIGHT_HOME_IN_COOL_DOWN);
  // The cool-down has to be over first, or its error would hide the one for the daily count.
  wait(300);
  server.command("exdata DayHomeFightTimes 5");
  EXPECT_EQ(raid(target.id()).error(), ERR_FIGHT_HOME_COUNT_ERR);
}

TEST_F(Rivals, ATowerPaysForEachVolleyAndFallsSilentWithoutAmmunition) {
  // A copy, so lowering the heroes to level 1 leaves the signed-in player as he was.
  PlayerState novice = lord;
  for (DBItem& hero : *novice.bag(HEROUSED).mutable_items()) setExtra(hero, HEDT_LEVEL, 1);
  const auto volleysWith = [&](BuildType type, int stock) {
    // A fresh copy for each stock, as the fight itself writes the remaining ammunition into the
    // defender's tower.
    PlayerState city = fortress();
    // Alone in the city, it is what the raiders come for.
    const DBBuild built = *firstBuildingOf(city, type);
    // The tower was copied before this line because firstBuildingOf gives a pointer into the list
    // that is cleared here.
    city.record.mutable_city()->clear_buildings();
    DBBuild& tower = *city.record.mutable_city()->add_buildings() = built;
    setSlot(tower, kAmmunitionSlot, stock);
    const FightResult fight = fightOut(novice, city);
    const int unit = findBy(fight.herolist(), buildingRow(tower).fighterHeroId, &HeroInfo::dataid)->heroid();
    int volleys = 0;
    for (const Round& round : fight.roundlist()) {
      // A turn counts as a volley when the tower's unit attacks or uses a skill in it. Turns in
      // which it does neither cost nothing and are left out.
      for (const HeroAction& turn : round.actionlist3())
        volleys += turn.heroid() == unit && turn.attacklist_size() + turn.skilllist_size() > 0;
    }
    // One unit of ammunition for each volley: with a stock of 100 and 6 volleys, 94 would remain.
    // A stock of 1 allows one volley and a stock of 0 none.
    EXPECT_EQ(slotOf(tower, kAmmunitionSlot), stock - volleys);
    return volleys;
  };
  for (const BuildType type : {BT_TOWER, BT_STONETOWER}) {
    EXPECT_GT(volleysWith(type, 100), 1);
    EXPECT_EQ(volleysWith(type, 1), 1);
    EXPECT_EQ(volleysWith(type, 0), 0);
  }
}

TEST_F(Rivals, AGuardStrengthensHisTower) {
  PlayerState city = fortress();
  DBBuild& tower = *firstBuildingOf(city, BT_TOWER);
  const auto health = [&] {
    return findBy(fightOut(lord, city).herolist(), buildingRow(tower).fighterHeroId, &HeroInfo::dataid)->hp();
  };
  // Measured before the guard is taken away. Both fights draw the same lots, so a difference in
  // health comes from the guard.
  const auto guarded = health();
  setSlot(tower, kGuardSlot, PlayerState::kNone);
  EXPECT_GT(guarded, health());
}

TEST_F(Rivals, EveryTechnologyCountsInARaidOnItsOwnSideOnly) {
  PlayerState city = fortress();
  // The defender needs a tent too, because taught() writes the technology into the first tent that
  // it finds.
  erect(city, buildingRow(*firstBuildingOf(lord, BT_TENT)), 15, 24, 0);
  // The defender is taken by value, so the traces of one fight do not reach the next. The
  // serialized result serves as a fingerprint of the whole fight.
  const auto course = [](const PlayerState& attacker, PlayerState defender) {
    return fightOut(attacker, defender).SerializeAsString();
  };
  const std::string plain = course(lord, city);
  int tried = 0;
  for (const game::leaguetecRecord& top : GetTable().technology) {
    // Leaves out rows of branch 0 and rows that still have a time for a further upgrade.
    if (top.branch == 0 || top.upgradeHours >= 0) continue;
    const bool attacks = top.branch == PT_ATTACK;
    const auto taught = [&](PlayerState player) {
      // The slot is the start of the branch's range plus the technology's type; what is stored
      // there is the id of the row.
      const int start = attacks ? BDPT_ATTACK_UPGRADING_START : BDPT_DEFEND_UPGRADING_START;
      setSlot(*firstBuildingOf(player, BT_TENT), start + top.tecType, top.id);
      return player;
    };
    // The same technology is given first to the attacker and then to the defender. An attacking
    // one must change the fight only in the first case, any other only in the second.
    EXPECT_EQ(course(taught(lord), city) != plain, attacks) << top.name.utf8();
    EXPECT_EQ(course(lord, taught(city)) != plain, !attacks) << top.name.utf8();
    ++tried;
  }
  // Without this the test would pass if the filter above let no row through.
  EXPECT_GT(tried, 0);
}

TEST_F(Rivals, TheyRestockOvernightAlsoForARevenge) {
  const uint64_t id = ask(client, &Client::GetFightHomeVideoInfo, 0).fighthomevideo(0).id();
  // Asks the server again on each use, so it shows the wood at that moment and not a stored
  // figure.
  const auto wood = [&] { return ask(client, &Client::HomeFightRevenge, id).playerlist(0).wood(); };
  const int full = wood();
  PlayerState& rival = *server.world().findPlayer(id);
  DBBuild& tower = *firstBuildingOf(rival, BT_TOWER);
  rival.setAttribute(PDT_WOOD, 0);
  setSlot(tower, kAmmunitionSlot, 0);
  EXPECT_EQ(wood(), 0);
  // A whole day passes, so a midnight lies in it at whatever hour the test began.
  wait(24 * 3600);
  EXPECT_EQ(wood(), full);
  EXPECT_EQ(slotOf(tower, kAmmunitionSlot), functionRow(tower).ammoCapacity);
}

TEST_F(Rivals, ARaidIsAvengedOnceAndARevengeNotAtAll) {
  const NET_Fight_Home_One suffered = ask(client, &Client::GetFightHomeVideoInfo, 0).fighthomevideo(0);
  EXPECT_EQ(suffered.type(), HFRT_DEFENCE);
  EXPECT_EQ(suffered.canrevenge(), 1);
  // This rival has no raid on the lord to be avenged, so he is not a valid target.
  EXPECT_EQ(ask(client, &Client::HomeFightRevenge, kFirstRivalId).error(), ERR_FIGHTHOME_TARGET_ERR);
  EXPECT_EQ(ask(client, &Client::HomeFightRevenge, suffered.id()).playerlist(0).name(), suffered.name());
  EXPECT_EQ(ask(client, &Client::RevengeHome, suffered.id(), everybody()).error(), ERR_OK);
  // Lets the cool-down of 300 s pass, so the refusal that follows is about the raid already
  // avenged.
  wait(300);
  EXPECT_EQ(ask(client, &Client::RevengeHome, suffered.id(), everybody()).error(), ERR_FIGHTHOME_TARGET_ERR);
  EXPECT_EQ(ask(client, &Client::GetFightHomeVideoInfo, 0).fighthomevideo(1).type(), HFRT_REVENGE);
  EXPECT_EQ(server.world().raids.unavenged(suffered.id(), lord.id()), nullptr);
}

TEST_F(Rivals, ARivalWearsHisLeadersFaceAndGuardsEveryTower) {
  constexpr int kLuBu = 10028;
  EXPECT_THROW(server.command("rivals 20 20 Nobody:101"), CommandError) << "a foe has no card";
  server.command("rivals 20 20 Rider:10028");
  PlayerState& rival = *server.world().findPlayer("Rider");
  EXPECT_EQ(rival.record.avatarid(), kLuBu);
  for (const BuildType type : {BT_TOWER, BT_STONETOWER}) {
    // Stops here if there is no such tower, since the loop below would pass over an empty list.
    ASSERT_FALSE(buildingsOf(rival, type).empty());
    for (const DBBuild* tower : buildingsOf(rival, type))
      EXPECT_TRUE(rival.heroById(slotOf(*tower, kGuardSlot)));
  }
}

TEST_F(Rivals, TheCampsFallOneAfterTheOtherAndAreNotRestocked) {
  DBBuild& tent = *firstBuildingOf(lord, BT_TENT);
  // With this building in place of his tent the lord is offered the five camps instead of the
  // eight players of the other test.
  tent.set_id(124);
  const List_PlayerHomeFight camps = targets();
  ASSERT_EQ(camps.playerlist_size(), 5);
  // The second camp is closed as long as the first stands.
  EXPECT_EQ(raid(camps.playerlist(1).id()).error(), ERR_FIGHTHOME_TARGET_ERR);
  for (int number = 0; number < 5; ++number) {
    const CityFightRecord record = raid(camps.playerlist(number).id()).fightdata();
    // The slots for victories and for stars lie one after another, so the camp's number is the
    // offset from the first.
    EXPECT_EQ(slotOf(tent, HFPVE_BE_WIN_1 + number), 1) << number;
    EXPECT_EQ(slotOf(tent, HFPVE_STAR_1 + number), record.star());
    // The list is fetched anew and must show what the raid left: a camp with 1000 wood that lost
    // 300 would show 700.
    EXPECT_EQ(targets().playerlist(number).wood(), camps.playerlist(number).wood() - record.nowwood());
  }
  EXPECT_EQ(lord.exData(DayHomeFightTimes), 0);
}

TEST_F(Rivals, TheBossPaysOnceWhenHeLeavesAndComesAgainAtHisHour) {
  const WorldBoss first = ask(client, &Client::GetWorldBoss, 0);
  EXPECT_EQ(first.damagelist_size(), 5);
  EXPECT_GT(first.hp(), first.maxhp() / 3);
  ASSERT_EQ(ask(client, &Client::FightWorldBoss, first.bossindex()).error(), ERR_OK);
  const int mails = lord.mailbox.mails_size();
  wait(7200);
  // 9:00 plus 7200 s plus 7199 s is 12:59:59, one second before the boss comes at one o'clock. The
  // first boss has left and paid by then.
  wait(7199);
  EXPECT_EQ(lord.mailbox.mails_size(), mails + 1);
  EXPECT_FALSE(ask(client, &Client::AskHaveWorldBoss, 0));
  wait(1);
  const WorldBoss second = ask(client, &Client::GetWorldBoss, 0);
  EXPECT_EQ(second.bossindex(), first.bossindex() + 1);
  // Nobody has struck the new boss yet, and -1 stands for no rank.
  EXPECT_EQ(second.selfrank(), -1);
}

TEST_F(Rivals, ABossWhoIsReplacedByACommandPaysFirst) {
  for (const char* command : {"boss 0 1000000 600", "bosses 0 1000000 600"}) {
    // The second round strikes the boss that the first command brought, so the rest after an
    // attack must not carry over from one boss to the next.
    ASSERT_EQ(ask(client, &Client::FightWorldBoss, server.world().boss.index()).error(), ERR_OK);
    const int mails = lord.mailbox.mails_size();
    server.command(command);
    EXPECT_EQ(lord.mailbox.mails_size(), mails + 1) << command;
  }
}

TEST_F(Rivals, TheSignInAwardIsPaidOnceADayAndIsTheOneThatTheMonthsPageShows) {
  // The daily row has the number of the weekday and the monthly row is 10 plus the day: the fifth
  // award is row 15.
  constexpr int kWednesday = 3, kBeforeTheFirst = 10;
  const auto claim = [&](int daily, int monthly) {
    return ask(client, &Client::ReceiveLoginAward, daily, monthly).error();
  };
  const int next = lord.exData(150) + 1;
  const auto monthly = [&](int day) { return kBeforeTheFirst + day; };
  // Row 3 is a weekday's row and not one of the month's, hence the other error.
  EXPECT_EQ(claim(kWednesday, kWednesday), ERR_NOT_EXIST_ACTIVITY_ID);
  EXPECT_EQ(claim(kWednesday + 1, monthly(next)), ERR_CONDITION_INCONFORMITY);
  EXPECT_EQ(claim(kWednesday, monthly(next + 1)), ERR_CONDITION_INCONFORMITY);
  EXPECT_EQ(claim(kWednesday, monthly(next)), ERR_OK);
  // The following award is refused on the same day, although its number is now the right one.
  EXPECT_EQ(claim(kWednesday, monthly(next + 1)), ERR_CONDITION_INCONFORMITY);
  EXPECT_EQ(lord.attribute(PDT_GOLD), 1210);
  for (const game::monthactiveRecord& day : GetTable().monthDay) {
    const game::signactiveRecord& paid = GetTable().signAward.row(monthly(day.day));
    // The month's page and the paid award are separate tables, and this keeps them in step for
    // every day listed.
    EXPECT_EQ(GetTable().award.row(paid.award).awardItem[0], day.itemId) << day.day;
  }
  // The daily row must fit the weekday, so the next claim is made a week later, on Wednesday 22
  // May.
  wait(7 * 24 * 3600);
  EXPECT_EQ(claim(kWednesday, monthly(next + 1)), ERR_OK);
  EXPECT_EQ(lord.exData(150), next + 1);
  // Another 14 days lead to 5 June, and the count of the month starts again at 0.
  wait(14 * 24 * 3600);
  EXPECT_EQ(lord.exData(150), 0);
}

TEST_F(Rivals, RecordsAwardsAndTheBossOutlastARestart) {
  ask(client, &Client::GetPvPLadderAward, 0);
  ask(client, &Client::FightWorldBoss, server.world().boss.index());
  saved::World saved;
  server.world().save(saved);
  World next;
  // Only what was saved can reach the new world, so a field that save() forgets shows up in the
  // comparisons below.
  next.restore(saved);
  EXPECT_EQ(next.ladder.duelsOf(lord.id()).size(), 1u);
  EXPECT_EQ(next.ladder.checkAward(lord, next.now()), ERR_LADDER_AWARD_ALREADY_RECEIVE);
  EXPECT_EQ(next.raids.recordsOf(lord.id()).size(), 1u);
  EXPECT_EQ(next.boss.shownTo(lord.id(), next).DebugString(),
            ask(client, &Client::GetWorldBoss, 0).DebugString());
}

}  // namespace
}  // namespace peer::test
