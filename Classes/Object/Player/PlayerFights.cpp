/*
 * Sends fights and raids to the server and books what the answers bring in the player's model.
 * Campaign fights and sweeps meet in settleStage, raids on cities in bookRaid, and the other deeds
 * book in their own callbacks. The answer arrives after the method has returned, so the callbacks
 * carry copies of the arguments they still need. Whether `then` runs before or after the booking
 * differs between methods, so check the order before moving a line.
 */
#include "Classes/Object/Player/PlayerFights.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Fight/NewFight.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Rules/Raids.h"
#include "Classes/Rules/Stages.h"

namespace game {
namespace {

// What a fight or a sweep of the stage costs and brings. `stars` are the bits of a StarValue.
void settleStage(const fubenRecord& stage, int stars, const AwardList& award) {
  GamePlayer& player = *GetPlayer();
  player.addAttribute(PDT_PHYSICAL, -int64_t{stage.staminaCost});
  if (hasEntryLimit(stage)) player.addExData(stage.entriesExData, 1);
  // The first star's bit is added to whatever is passed in, so a settled stage has its first flag
  // set even if `stars` is 0. Flags are set and not cleared here, so a poorer repeat keeps the
  // stars won earlier.
  for (int star = 0; star < std::ssize(stage.starFlag); ++star)
    if (hasBit(stars | kFirstStar, star)) player.SetExFlag(stage.starFlag[star], true);
  player.Do_Award(&award);
}

// `sentAt` is when the server was asked, which may be a while before its answer comes.
void bookRaid(int sentAt) {
  GamePlayer& player = *GetPlayer();
  // Practice needs no rest, and the tent notes what is left in the camps.
  if (player.getTentLevel() == kPracticeTentLevel) return player.updateTentBuildingInfo();
  // Practice has returned by now, so it does not count towards the day's fights. Without a tent
  // the raid still counts, but no rest is booked.
  player.addExData(DayHomeFightTimes, 1);
  if (DBBuild* tent = player.getBuildByType(BT_TENT)) restAfterRaid(*tent, sentAt);
}

}  // namespace

int starsOf(const fubenRecord& stage) {
  return static_cast<int>(
      std::ranges::count_if(stage.starFlag, [](int flag) { return GetPlayer()->hasExFlag(flag); }));
}

void PlayerFights::FubenFight(int stage, const FightFriends& friends, Then<FubenResult> then,
                              std::function<void()> onOverdue) {
  const auto settle = [stage, then = std::move(then)](const FubenResult& reply) {
    const bool accepted = acceptedOrToast(reply.error());
    then(reply);
    // A lost fight is an accepted answer too, but it costs no stamina here and counts no entry.
    if (accepted && reply.fightreturn().resulttype() == kFightWon)
      settleStage(GetTable().stage.row(stage), reply.starvalue(), reply.award());
  };
  // keepWaiting() leaves the request open, so `settle` may still run after onOverdue and book the
  // fight. The handler in FightHome returns true instead and gives up.
  server().FubenFight(stage, friends, settle, [onOverdue = std::move(onOverdue)] {
    onOverdue();
    return keepWaiting();
  });
}

void PlayerFights::PassFuben(int stage, Then<FubenResult> then) {
  server().PassFuben(stage, [stage, then = std::move(then)](const FubenResult& reply) {
    // Unlike in FubenFight, the booking comes before `then`, which finds the stamina already
    // spent.
    if (acceptedOrToast(reply.error())) settleStage(GetTable().stage.row(stage), kFirstStar, reply.award());
    then(reply);
  });
}

void PlayerFights::ReceiveStageStarAward(int chapter, int box, Then<AwardList> then) {
  const sceneRecord& row = GetTable().chapter.row(chapter);
  // The server gets the number of stars the box asks for, not the index of the box. The callback
  // refers to the table row, so the table must outlive the request, and `box` must be a valid
  // index into the row's box arrays.
  server().ReceiveStageStarAward(chapter, row.boxStars[box],
                                 [&row, box, then = std::move(then)](const ErrorCodes& error) {
                                   // The answer is a bare error code, so the award is put together
                                   // from the table row.
                                   AwardList award;
                                   if (acceptedOrToast(error)) {
                                     ItemPair& item = *award.add_itemlist();
                                     item.set_type(row.boxItem[box]);
                                     item.set_count(row.boxItemCount[box]);
                                     item.set_level(row.boxItemLevel[box]);
                                     GetPlayer()->SetExFlag(row.boxFlag[box], true);
                                     GetPlayer()->Do_Award(&award);
                                   }
                                   then(award);
                                 });
}

void PlayerFights::LadderPK(int rank, const std::string& name, Then<FubenResult> then) {
  server().LadderPK(rank, name, [then = std::move(then)](const FubenResult& reply) {
    const bool accepted = acceptedOrToast(reply.error());
    then(reply);
    if (!accepted) return;
    GetPlayer()->Do_Award(&reply.award());
    hook::refreshResourceBar();
    // Only the server knows how long the arena rests now.
    GetPlayer()->RequestCityInfo();
  });
}

void PlayerFights::FightWorldBoss(int bossIndex, Then<FubenResult> then) {
  server().FightWorldBoss(bossIndex, [then = std::move(then)](const FubenResult& reply) {
    then(reply);
    if (reply.error() == ERR_OK) GetPlayer()->Do_Award(&reply.award());
  });
}

void PlayerFights::BuyLadderPKCount(int price, Then<ErrorCodes> then) {
  // When payOrToast answers false nothing is sent, and `then` does not run.
  if (!payOrToast(PDT_GOLD, price)) return;
  server().BuyLadderPKCount(1, [then = std::move(then)](const ErrorCodes& error) {
    acceptedOrToast(error);
    then(error);
  });
}

void PlayerFights::PvPLadderBuyCollDown(int createId, int minutes, Then<PvPLadderBuyCollDownResult> then) {
  server().PvPLadderBuyCollDown(
      minutes, [createId, then = std::move(then)](const PvPLadderBuyCollDownResult& reply) {
        if (acceptedOrToast(reply.error())) {
          GetPlayer()->setBuildLastTimeByCreateId(createId, 0);
          GetPlayer()->setBuildExdataByCreateIdAndIndex(createId, kArenaLockSlot, 0);
          // The price is taken from the answer, so no gold is booked until the server has agreed.
          spend(PDT_GOLD, reply.attr_1());
        }
        then(reply);
      });
}

void PlayerFights::GetAttackHomeList(Then<List_PlayerHomeFight> then) {
  server().GetAttackHomeList(
      0, [sentAt = global().now(), then = std::move(then)](const List_PlayerHomeFight& reply) {
        // sentAt was read when the request was made, so a slow answer does not move the shield's
        // time. A refusal leaves the shield alone.
        if (acceptedOrToast(reply.error())) GetPlayer()->setShieldTime(sentAt);
        then(reply);
      });
}

void PlayerFights::HomeFightRevenge(uint64_t attacker, Then<List_PlayerHomeFight> then) {
  server().HomeFightRevenge(
      attacker, [sentAt = global().now(), then = std::move(then)](const List_PlayerHomeFight& reply) {
        // A reply without a target is a refusal too.
        const int error =
            reply.error() == ERR_OK && reply.playerlist().empty() ? ERR_FIGHTHOME_TARGET_ERR : reply.error();
        // The substituted error serves the toast and the shield. `then` gets the reply untouched,
        // so with an empty list it still reads ERR_OK and has to look at the list itself.
        if (acceptedOrToast(error)) GetPlayer()->setShieldTime(sentAt);
        then(reply);
      });
}

void PlayerFights::FightHome(uint64_t target, const Int32Array& places, bool revenge, Then<CityFightMsg> then,
                             std::function<void()> onLost) {
  const auto book = [sentAt = global().now(), then = std::move(then)](const CityFightMsg& reply) {
    // The raid is booked before `then` runs, the other way round from FubenFight.
    if (acceptedOrToast(reply.error())) bookRaid(sentAt);
    then(reply);
  };
  const auto giveUp = [onLost = std::move(onLost)] {
    onLost();
    return true;
  };
  if (revenge)
    server().RevengeHome(target, places, book, giveUp);
  else
    server().FightHome(target, places, book, giveUp);
}

}  // namespace game
