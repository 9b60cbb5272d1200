/*
 * Hands in missions, redraws the daily ones and pays out activity chests and sign-in awards. The
 * mission rules live in a Missions object made for each use from the world, the player and this
 * link. The award calls test their conditions first, then set the flag that marks the award as
 * received, and then grant it.
 */
#include "peer/calls/MissionCalls.h"

#include "Classes/Rules/Prices.h"
#include "peer/calls/Reply.h"
#include "peer/rules/Missions.h"
#include "peer/rules/SignIn.h"

namespace peer {
SubmitMissionResult MissionCalls::SubmitMission(Int missionId) {
  return replyWith<SubmitMissionResult>(Missions(world(), player(), this).handIn(missionId));
}

ErrorCodes MissionCalls::RefreshDailyMission(Int) {
  if (!Missions(world(), player(), this).hasOpenDaily()) return ERR_MISSION_NOT_EXIST;
  const int price = game::missionRefreshPrice(player().exData(DailyMissionRefreshCount));
  if (const ErrorCodes error = booked().charge(PDT_GOLD, price)) return error;
  // Raised after the charge, so this refresh is priced by the old count and the next one by the
  // new.
  booked().count(DailyMissionRefreshCount);
  Missions(world(), player(), this).drawDaily();
  return ERR_OK;
}

bool MissionCalls::GetHuoYueAward(Int chest) {
  if (chest < 1 || chest > game::kActivityChests || player().flag(ex_flag::chestOpened(chest))) return false;
  // Chests count from 1, so chest 3 needs three times the points of the first.
  if (player().exData(DayMissionScore) < chest * game::kPointsPerChest) return false;
  booked().setFlag(ex_flag::chestOpened(chest));
  booked().grant(awardsOf(game::awardOfChest(chest)), Ledger::kBeyondLimits);
  return true;
}

ActiveAwardMsg MissionCalls::ReceiveLoginAward(Int dailyRow, Int monthlyRow) {
  if (const ErrorCodes error = checkSignInAward(player(), dailyRow, monthlyRow, world().now())) {
    return replyWith<ActiveAwardMsg>(error);
  }
  AwardList awards;
  // The daily and the monthly row have a flag each; their awards are merged and granted together.
  for (const int id : {dailyRow, monthlyRow}) {
    const game::signactiveRecord& row = rowOf(GetTable().signAward, id);
    booked().setFlag(row.receivedFlag);
    awards.MergeFrom(awardsOf(row.award));
  }
  booked().grant(awards, Ledger::kBeyondLimits);
  pushed().setFlag(ex_flag::kSignInAwardDue, false);
  pushed().count(ex_data::kDaysSignedInThisMonth);
  auto reply = replyWith<ActiveAwardMsg>();
  *reply.mutable_items() = awards.itemlist();
  return reply;
}

}  // namespace peer
