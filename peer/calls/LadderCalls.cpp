/*
 * Runs the arena: its rank lists, duels, records, sales and daily award. Ranks and duels are kept
 * in world().ladder, while the player's cool-down is kept in his BT_ARENA building, whose lasttime
 * is the moment the rest ends. isLocked works out the lock from it and stores it there, so it is
 * called again after lasttime changes. A duel passes checkChallenge first, then is fought by the
 * ladder, and only then costs a challenge and brings silver.
 */
#include "peer/calls/LadderCalls.h"

#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Prices.h"
#include "Classes/Rules/Privileges.h"
#include "Classes/Rules/Yields.h"
#include "peer/calls/Reply.h"
#include "peer/rules/Awards.h"
#include "peer/rules/City.h"
#include "peer/rules/Conditions.h"
#include "peer/rules/Fights.h"

namespace peer {
namespace {

constexpr int kMostPlacesListed = 100;

// Such a player gets no rest added in LadderPK, and isLocked opens his arena whatever rest is
// left.
bool isSparedCoolDown(const PlayerState& player) {
  return game::isSparedArenaRest(player.attribute(PDT_VIPLEVEL));
}

// A day and a half after a midnight lies in the next day, also when the clocks are changed.
int64_t nextMidnight(int64_t now) { return startOfDay(startOfDay(now) + 36 * kSecondsInHour); }

FriendInfo withEquipment(const PlayerState& owner, const game::Lineup& lineup, const DBItem& hero) {
  FriendInfo info;
  *info.mutable_info() = owner.userInfo();
  *info.mutable_hero() = hero;
  // A piece that is not worn is null, and its field in the message stays unset.
  const auto [weapon, armor, assist] = lineup.allWorn(hero);
  if (weapon) *info.mutable_weapon() = *weapon;
  if (armor) *info.mutable_armor() = *armor;
  if (assist) *info.mutable_assist() = *assist;
  return info;
}

}  // namespace

// Between zero and the constant the stored lock stays as it is. If the constant were 1800, a rest
// that has grown to 900 leaves the arena open, but one that has shrunk from 1800 to 900 leaves it
// locked until it reaches 0.
bool LadderCalls::isLocked(DBBuild& arena) {
  const int64_t coolDown = static_cast<int64_t>(arena.lasttime()) - world().now();
  if (isSparedCoolDown(player()) || coolDown <= 0)
    setSlot(arena, kArenaLockSlot, 0);
  else if (coolDown >= constant(kArenaLockSeconds))
    setSlot(arena, kArenaLockSlot, 1);
  return slotOf(arena, kArenaLockSlot) == 1;
}

LadderList LadderCalls::GetLadderInfo(Int opponents) {
  DBBuild* arena = firstBuildingOf(player(), BT_ARENA);
  if (!arena) return replyWith<LadderList>(ERR_BUILDING_NOT_EXIST);
  // Called for its effect on the stored lock, which may have run out since the last call.
  isLocked(*arena);
  Ladder& ladder = world().ladder;
  // Has to come before the rank and the opponents are read, as both rest on the player's place on
  // the ladder.
  ladder.enrol(world(), player());
  auto reply = replyWith<LadderList>();
  reply.set_myladder(player().ladderRank);
  reply.set_count(player().exData(PvPLadderLastCount));
  reply.set_lasttime(arena->lasttime());
  reply.set_sword(player().fightPower());
  // The number asked for is clamped, so a negative one lists nobody and a large one no more than
  // kArenaOpponents.
  for (const PlayerState* rival :
       Ladder::opponentsOf(world(), player(), std::clamp(opponents, 0, game::kArenaOpponents))) {
    *reply.add_ladderinfo() = ladder.describe(world(), *rival);
  }
  return reply;
}

LadderBeforeList LadderCalls::GetLadderBefore(Int count) {
  auto reply = replyWith<LadderBeforeList>();
  for (const PlayerState* each : Ladder::ranked(world())) {
    // A count of 250 stops at 100, and one of 0 or less gives an empty list.
    if (reply.ladderinfo_size() >= std::min(count, kMostPlacesListed)) break;
    *reply.add_ladderinfo() = world().ladder.describe(world(), *each);
  }
  return reply;
}

LadderTopUserInfo LadderCalls::GetLadderTopUserInfo(Int rank) {
  const std::vector<PlayerState*> all = Ladder::ranked(world());
  // The list holds pointers and findBy returns a pointer to one of them, hence the double
  // dereference below.
  PlayerState* const* holder = findBy(all, rank, &PlayerState::ladderRank);
  if (!holder) return replyWith<LadderTopUserInfo>(ERR_LADDER_NO_PLAYER);
  auto reply = replyWith<LadderTopUserInfo>();
  *reply.mutable_baseinfo() = world().ladder.describe(world(), **holder);
  const game::Lineup lineup = lineupOf(**holder);
  for (const DBItem& hero : lineup.heroes.items()) {
    *reply.add_usedheroinfo() = withEquipment(**holder, lineup, hero);
  }
  return reply;
}

ErrorCodes LadderCalls::checkChallenge(const PlayerState* rival, int rank) {
  // A negative rank marks a lord who has no place on the ladder.
  if (!rival || rival == &player() || rival->ladderRank < 0) return ERR_PVPLADDER_NO_PLAYER;
  DBBuild* arena = firstBuildingOf(player(), BT_ARENA);
  if (!arena) return ERR_BUILDING_NOT_EXIST;
  if (!hasLineup(player())) return ERR_HERO_NOT_EXIST;
  // The client sends the rank it was shown; if the rival has moved since, the player is told
  // instead of fighting for another place.
  if (rival->ladderRank != rank) return ERR_PVPLADDER_RANK_CHANGE;
  world().ladder.enrol(world(), player());
  // The offer is worked out afresh, so a rival the ladder does not offer now is refused even if
  // the client still shows him.
  const std::vector<PlayerState*> offered = Ladder::opponentsOf(world(), player(), game::kArenaOpponents);
  if (!findBy(offered, rival)) return ERR_PVPLADDER_RANGE_OUT;
  if (allowanceLeft(player(), PvPLadderLastCount) < 1) return ERR_PVPLADDER_COUNT_NOT_ENOUGH;
  return isLocked(*arena) ? ERR_PVPLADDER_CD_TIME : ERR_OK;
}

FubenResult LadderCalls::LadderPK(Int rank, Text name) {
  PlayerState* rival = world().findPlayer(name);
  if (const ErrorCodes error = checkChallenge(rival, rank)) return replyWith<FubenResult>(error);
  const Ladder::Duel& duel = world().ladder.challenge(world(), player(), *rival, world().dice);
  // Dereferenced without a test because checkChallenge has already found this building.
  DBBuild& arena = *firstBuildingOf(player(), BT_ARENA);
  // New rest is added to what is left: with 300 per challenge at time 1000, a lasttime of 1200
  // becomes 1500, while a past one of 800 becomes 1300.
  if (!isSparedCoolDown(player()))
    arena.set_lasttime(std::max<int64_t>(arena.lasttime(), world().now()) +
                       constant(kArenaSecondsPerChallenge));
  isLocked(arena);
  pushed().count(PvPLadderLastCount, -1);
  pushed().count(AllPK);
  if (duel.challengerWon()) pushed().count(AllPKWin);
  // A copy, so the award goes into this reply and not into the duel that the ladder keeps for
  // replay.
  FubenResult reply = duel.fight;
  const int silver = game::challengeSilver(functionRow(arena));
  // A lost challenge still pays: if the arena yields 500, the loser gets 500 and the winner 1000.
  addAward(*reply.mutable_award(), PDT_MONEY, duel.challengerWon() ? 2 * silver : silver);
  booked().grant(reply.award());
  return reply;
}

NetPVPLadder_List LadderCalls::GetPvPLadderVideoInfo(Int) {
  NetPVPLadder_List reply;
  for (const Ladder::Duel* duel : world().ladder.duelsOf(player().id())) {
    const bool challenged = duel->challenger == player().id();
    const PlayerState* other = world().findPlayer(challenged ? duel->defender : duel->challenger);
    NetPVPLadder_One& line = *reply.add_pvpladderinfo();
    line.set_type(challenged ? game::kWasChallenger : game::kWasChallenged);
    line.set_time(duel->time);
    line.set_name(other ? other->name() : "");
    // Turns the result to the player's side: for a defender, a challenger who lost gives false ==
    // false, a win.
    line.set_win(duel->challengerWon() == challenged);
  }
  reply.set_count(reply.pvpladderinfo_size());
  return reply;
}

FubenResult LadderCalls::GetPvPLadderVideo(Int index) {
  const std::vector<const Ladder::Duel*> duels = world().ladder.duelsOf(player().id());
  // The index counts along the same duelsOf list that GetPvPLadderVideoInfo sends, so both must
  // keep its order.
  if (index < 0 || index >= std::ssize(duels)) return replyWith<FubenResult>(ERR_FUBEN_VIDEO_DO_NOT_EXIST);
  return duels[index]->fight;
}

ErrorCodes LadderCalls::BuyLadderPKCount(Int count) {
  const int left = player().exData(PvPLadderLastBuyCount);
  if (count < 1 || count > std::min(left, game::kChallengesForSalePerDay))
    return ERR_BUY_PVPLADDER_COUNT_ERROR;
  // The price depends on how many are still for sale, so it is taken before that number goes down.
  if (const ErrorCodes error = booked().charge(PDT_GOLD, game::challengePrice(left, count))) return error;
  pushed().count(PvPLadderLastBuyCount, -count);
  pushed().count(PvPLadderLastCount, count);
  // The page shows the new count when the reply comes.
  pushBeforeReply();
  return ERR_OK;
}

// The cool-down shrinks while the player thinks; he pays for the minutes that are still left.
PvPLadderBuyCollDownResult LadderCalls::PvPLadderBuyCollDown(Int minutes) {
  using Result = PvPLadderBuyCollDownResult;
  DBBuild* arena = firstBuildingOf(player(), BT_ARENA);
  if (!arena) return replyWith<Result>(ERR_BUILDING_NOT_EXIST);
  const int rest = saturate(static_cast<int64_t>(arena->lasttime()) - world().now());
  if (rest <= 0) return replyWith<Result>(ERR_BUY_CD_NOT_NEED);
  // The client's minutes must cover the rest left now, but the price is worked out from the rest
  // itself.
  if (minutes < startedSteps(rest, kSecondsInMinute)) return replyWith<Result>(ERR_COST_RESOURCE_DIFF);
  const int price = game::restPrice(rest);
  if (const ErrorCodes error = booked().charge(PDT_GOLD, price)) return replyWith<Result>(error);
  arena->set_lasttime(0);
  // With lasttime at 0 this clears the stored lock.
  isLocked(*arena);
  auto reply = replyWith<Result>();
  reply.set_attr_1(price);
  return reply;
}

NET_Ladder_Award LadderCalls::GetCanPvPLadderAward(Int) {
  auto reply = replyWith<NET_Ladder_Award>(world().ladder.checkAward(player(), world().now()));
  reply.set_time(nextMidnight(world().now()));
  return reply;
}

GotGiftMsg LadderCalls::GetPvPLadderAward(Int) {
  // Asked before the award is taken, so that the error describes the state in which the player
  // made the call.
  const ErrorCodes error = world().ladder.checkAward(player(), world().now());
  const AwardList award = world().ladder.takeAward(player(), world().now());
  pushed().grant(award, Ledger::kBeyondLimits);
  // The client redraws its resource bar when the reply comes.
  pushBeforeReply();
  return giftReply(error, award);
}

}  // namespace peer
