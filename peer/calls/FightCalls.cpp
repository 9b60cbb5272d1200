/*
 * Decides who may enter a stage, runs or skips the fight, and settles the result. The stage calls
 * that pay an award pass checkEntry() first, which also catches an unknown stage, and then
 * settle(), which pays without checking again. Stars travel as bits, the lowest for the win, in
 * the same order as the stage's star flags and awards. The replay pays nothing, and the boss and
 * the invasion have their own checks and grant their awards themselves.
 */
#include "peer/calls/FightCalls.h"

#include "Classes/Object/Fight/Fight_PVE.h"
#include "Classes/Object/Fight/NewFight.h"
#include "Classes/Rules/Levels.h"
#include "Classes/Rules/Stages.h"
#include "peer/calls/Reply.h"
#include "peer/rules/Conditions.h"
#include "peer/rules/Fights.h"
#include "peer/rules/Guests.h"

namespace peer {
namespace {
using game::Fight_Base;
using game::Fight_PVE;
using game::fightReply;
using game::fubenRecord;
using game::kFirstStar;

// The player gets one of the cards after an invasion, and sees the others.
constexpr int kInvasionCardsMissed = 3;

bool isFreePlace(PlayerState& player, const FightFriendUnit& guest) {
  const auto placeOf = [](const DBItem& hero) { return extra(hero, HEDT_POSITION); };
  // The cell must lie in the formation and hold none of the player's own heroes in the lineup.
  return isFormationCell(guest.row(), guest.col()) &&
         !findBy(player.bag(HEROUSED).items(), cellKey(guest.row(), guest.col()), placeOf);
}

int starsWon(const Fight_Base& fight, const fubenRecord& stage) {
  if (!fight.won()) return 0;
  int stars = kFirstStar;
  // The win itself is star 0, so the conditions start at 1. A win that meets only condition 2
  // gives the first star and bit 2, and a defeat gives 0.
  for (size_t star = 1; star < stage.starCondition.size(); ++star) {
    stars |= fight.fightCount.meets(stage.starCondition[star]) << star;
  }
  return stars;
}

FubenResult withoutFight(int stars, const AwardList& award) {
  auto reply = replyWith<FubenResult>();
  reply.set_starvalue(stars);
  *reply.mutable_award() = award;
  return reply;
}
}  // namespace

ErrorCodes FightCalls::checkEntry(const fubenRecord* stage, Entry entry) {
  if (!stage) return ERR_DUNGEON_DO_NOT_EXIST;
  const bool cleared = player().flag(stage->starFlag[0]);
  // The flag of the first star marks a cleared stage. Such a stage is no longer held to its
  // opening condition, while kClearedStage refuses one that is not cleared, even if it is open.
  if (!cleared &&
      (entry == kClearedStage || !conditionHolds(player(), stage->openCondition, world().now()))) {
    return ERR_YOU_MUST_WIN_THE_FUBEN_BEFORE;
  }
  switch (game::entryState(*stage, figuresOf(player()))) {
    case game::EntryState::StaminaShort:
      return ERR_DUNGEON_NOT_ENOUGH_PHYSICAL;
    case game::EntryState::LevelTooLow:
      return ERR_LEVEL_NOT_ENOUGH;
    case game::EntryState::NoEntriesLeft:
      return ERR_FUBEN_COUNT_MAX;
    case game::EntryState::Ready:
      break;
  }
  return ERR_OK;
}

AwardList FightCalls::settle(const fubenRecord& stage, int stars) {
  AwardList award;
  addAward(award, PDT_EXPERIENCE,
           world().leagues.raised(player(), LS_EXP_ADDITION, game::stageExperience(stage)));
  addAward(award, PDT_MONEY, world().leagues.raised(player(), LS_MONEY_ADDITION, game::stageSilver(stage)));
  for (int star = 0; star < std::ssize(stage.starFlag); ++star) {
    // A star pays once. With bits 0 and 2 won and flag 0 already set, only star 2 is marked,
    // counted for the chapter and awarded.
    if (!game::hasBit(stars, star) || player().flag(stage.starFlag[star])) continue;
    booked().setFlag(stage.starFlag[star]);
    pushed().count(GetTable().chapter.row(stage.sceneId).starExData);
    addAward(award, stage.starAwardItem[star], stage.starAwardCount[star]);
  }
  drawSpoils(world().dice, stage.id, award);
  // Nothing is checked here: checkEntry() must have found enough stamina and a free entry before.
  booked().pay(PDT_PHYSICAL, stage.staminaCost);
  if (game::hasEntryLimit(stage)) booked().count(stage.entriesExData);
  pushed().count(AllStageFight);
  pushed().count(AllStageFightWin);
  booked().grant(award, Ledger::kBeyondLimits);
  return award;
}

FubenResult FightCalls::FubenFight(const int& stageId, const FightFriends& friends) {
  const fubenRecord* stage = GetTable().stage.find(stageId);
  if (const ErrorCodes error = checkEntry(stage, kAnyStage)) return replyWith<FubenResult>(error);
  if (!hasLineup(player())) return replyWith<FubenResult>(ERR_HERO_NOT_EXIST);

  seedFight(world().dice);
  Fight_Base fight(stage->fightId);
  for (const FightFriendUnit& guest : friends.friends()) {
    const PlayerState* lender = world().findPlayer(guest.id());
    // At most one guest may come, and he must be a known player other than this one who is not
    // resting.
    if (!lender || lender == &player() || friends.friends_size() > 1 ||
        isGuestResting(player(), guest.id(), world().now())) {
      return replyWith<FubenResult>(ERR_FIGHT_FRIEND_ERROR);
    }
    if (!isFreePlace(player(), guest)) return replyWith<FubenResult>(ERR_FIGHT_POS_ERROR);
    fight.FriendsHeroInit(lender->friendInfo(), game::kPlayerArea, cellKey(guest.row(), guest.col()));
    // The guest rests from now on whether the fight is won or lost.
    restGuest(player(), guest.id(), world().now());
  }
  // All heroes are placed before begin(), the guest already in the loop above.
  fight.Scene_Hero_Init(0);
  fight.Player_Hero_Init(lineupOf(player()), Player, game::kPlayerArea);
  fight.begin();
  fight.do_state(true);

  FubenResult reply = fightReply(fight, starsWon(fight, *stage));
  if (fight.won()) {
    *reply.mutable_award() = settle(*stage, reply.starvalue());
  } else {
    // A defeat costs no stamina and no entry. settle() counts the fight itself, so it is counted
    // here only when that is not called.
    pushed().count(AllStageFight);
  }
  return reply;
}

FubenResult FightCalls::Client_DoFuben(const int& stageId, const int& star, const bool& starMet) {
  const fubenRecord* stage = GetTable().stage.find(stageId);
  if (star != 2 && star != 3) return replyWith<FubenResult>(ERR_ARGUMNET_ERROR);
  if (const ErrorCodes error = checkEntry(stage, kClearedStage)) return replyWith<FubenResult>(error);
  // Star 2 is bit 1 and star 3 is bit 2. If star 3 is met, the result is the first star and bit 2;
  // if not, the first star alone.
  const int stars = kFirstStar | starMet << (star - 1);
  return withoutFight(stars, settle(*stage, stars));
}

FubenResult FightCalls::PassFuben(const int& stageId) {
  const fubenRecord* stage = GetTable().stage.find(stageId);
  if (const ErrorCodes error = checkEntry(stage, kClearedStage)) return replyWith<FubenResult>(error);
  if (!game::maySweep(*stage, figuresOf(player()), world().now()))
    return replyWith<FubenResult>(ERR_VIPLEVEL_NOT_ENOUGH);
  // A cleared stage has its first star already, so settle() pays no star award for a sweep.
  return withoutFight(kFirstStar, settle(*stage, kFirstStar));
}

// No fights are stored here: the replay shows the first player of the world who can win the stage.
FubenResult FightCalls::GetFubenVideo(const int& stageId) {
  const fubenRecord* stage = GetTable().stage.find(stageId);
  if (!stage) return replyWith<FubenResult>(ERR_DUNGEON_DO_NOT_EXIST);
  for (auto& [id, champion] : world().players) {
    if (champion.bag(HEROUSED).items().empty()) continue;
    game::MyRandom::getInstance(stageId);
    // The constructor runs the whole fight, so the result can be asked for at once.
    const Fight_PVE fight(stage->fightId, 0, lineupOf(champion));
    if (fight.won()) return fightReply(fight, starsWon(fight, *stage));
  }
  return replyWith<FubenResult>(ERR_FUBEN_VIDEO_DO_NOT_EXIST);
}

FubenResult FightCalls::FightWorldBoss(const int& bossIndex) {
  Boss& boss = world().boss;
  // Read once, so that the checks and the attack go by the same time.
  const int64_t now = world().now();
  if (const ErrorCodes error = boss.checkUp(now, bossIndex)) return replyWith<FubenResult>(error);
  if (boss.restLeft(player().id(), now) > 0) return replyWith<FubenResult>(ERR_WORLD_BOSS_CD);
  if (!hasLineup(player())) return replyWith<FubenResult>(ERR_HERO_NOT_EXIST);

  const FubenResult reply = boss.attack(player(), now, world().dice);
  booked().grant(reply.award(), Ledger::kBeyondLimits);
  return reply;
}

ActiveFubenResult FightCalls::SouthernerIntrusion(const int&) {
  ActiveFubenResult reply;
  FubenResult& result = *reply.mutable_fubenresult();
  // A later check overrides an earlier one: a player whose level is too low is told that, even if
  // he also has no lineup.
  ErrorCodes error = hasLineup(player()) ? ERR_OK : ERR_HERO_NOT_EXIST;
  if (player().exData(SouthernerIntrusionTimes) >= game::kInvasionsPerDay)
    error = ERR_YOU_HAVE_SUCCESS_PUT_DOWN_SOUTHERNER_INTRUSION;
  if (player().attribute(PDT_LEVEL) < game::kInvasionLevel)
    error = ERR_PLAYER_LEVEL_NOT_ENOUGH_TO_JOIN_SOUTHERNER_INTRUSION;
  if (error) {
    result = replyWith<FubenResult>(error);
    return reply;
  }

  seedFight(world().dice);
  const Fight_PVE fight(kInvasionFight, player().attribute(PDT_LEVEL), lineupOf(player()));
  result = fightReply(fight, 0);
  // A defeat returns before the count, so it does not use up one of the day's invasions.
  if (!fight.won()) return reply;
  const game::maincardRecord& prizes = rowOf(GetTable().card, kInvasionDraw);
  drawCard(world().dice, prizes, *result.mutable_award());
  // These cards are only shown. They go into the virtual award, which is not granted.
  for (int card = 0; card < kInvasionCardsMissed; ++card)
    drawCard(world().dice, prizes, *reply.mutable_virtualaward());
  booked().count(SouthernerIntrusionTimes);
  pushed().grant(result.award(), Ledger::kBeyondLimits);
  return reply;
}

}  // namespace peer
