#include "peer/calls/MissionCalls.h"

#include "peer/calls/Reply.h"
#include "peer/rules/Missions.h"
#include "peer/rules/SignIn.h"

namespace peer {
namespace {

// The day's first refresh is free, and each costs this much more.
constexpr int kRefreshGoldStep = 50;
constexpr int kPointsPerChest = 20;
constexpr int kFirstChestAward = 2;

}  // namespace

SubmitMissionResult MissionCalls::SubmitMission(Int missionId) {
  return replyWith<SubmitMissionResult>(Missions(world(), player(), this).handIn(missionId));
}

ErrorCodes MissionCalls::RefreshDailyMission(Int) {
  if (!Missions(world(), player(), this).hasOpenDaily()) return ERR_MISSION_NOT_EXIST;
  const int64_t price = int64_t{kRefreshGoldStep} * player().exData(DailyMissionRefreshCount);
  if (const ErrorCodes error = booked().charge(PDT_GOLD, price)) return error;
  booked().count(DailyMissionRefreshCount);
  Missions(world(), player(), this).drawDaily();
  return ERR_OK;
}

bool MissionCalls::GetHuoYueAward(Int chest) {
  if (chest < 1 || chest > kActivityChests || player().flag(activityChestFlag(chest))) return false;
  if (player().exData(DayMissionScore) < chest * kPointsPerChest) return false;
  booked().setFlag(activityChestFlag(chest));
  booked().grant(awardsOf(kFirstChestAward + chest - 1));
  return true;
}

ActiveAwardMsg MissionCalls::ReceiveLoginAward(Int dailyRow, Int monthlyRow) {
  if (const ErrorCodes error = checkSignInAward(player(), dailyRow, monthlyRow, world().now())) {
    return replyWith<ActiveAwardMsg>(error);
  }
  AwardList awards;
  for (const int id : {dailyRow, monthlyRow}) {
    const game::signactiveRecord& row = rowOf(GetTable().signAward, id);
    booked().setFlag(row.receivedFlag);
    awards.MergeFrom(awardsOf(row.award));
  }
  booked().grant(awards);
  pushed().setFlag(kSignInAwardDue, false);
  pushed().count(kDaysSignedInThisMonth);
  auto reply = replyWith<ActiveAwardMsg>();
  *reply.mutable_items() = awards.itemlist();
  return reply;
}

}  // namespace peer
