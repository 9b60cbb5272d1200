/*
 * Pays out awards that a player claims, each guarded by a flag in his state. Both calls refuse
 * before they change anything, then switch the flag and grant the items. The flags have opposite
 * senses: an activity award's flag is set once it is received, a VIP box's flag is set while it
 * waits.
 */
#include "peer/calls/ActivityCalls.h"

#include "peer/calls/Reply.h"
#include "peer/rules/Conditions.h"

namespace peer {
namespace {

// Set while the box of VIP level 0 waits; the higher levels' flags follow.

}  // namespace

ActiveAwardMsg ActivityCalls::ReceiveActiveAward(Int awardRow) {
  const game::signactiveRecord& row = rowOf(GetTable().signAward, awardRow);
  // A negative flag number marks a row that cannot be claimed, and must not reach flag().
  if (row.receivedFlag < 0) return replyWith<ActiveAwardMsg>(ERR_NOT_EXIST_ACTIVITY_ID);
  if (player().flag(row.receivedFlag)) return replyWith<ActiveAwardMsg>(ERR_INVITECODE_HAD_AWARD);
  if (!conditionHolds(player(), row.condition, world().now())) {
    return replyWith<ActiveAwardMsg>(ERR_CONDITION_INCONFORMITY);
  }
  const AwardList awards = awardsOf(row.award);
  booked().setFlag(row.receivedFlag);
  booked().grant(awards, Ledger::kBeyondLimits);
  auto reply = replyWith<ActiveAwardMsg>();
  *reply.mutable_items() = awards.itemlist();
  return reply;
}

ErrorCodes ActivityCalls::ReceiveVIPAward(Int level) {
  const game::vipRecord* vip = GetTable().vip.find(level);
  if (!vip) return ERR_VIPLEVEL_ERR;
  if (player().attribute(PDT_VIPLEVEL) < level) return ERR_VIPLEVEL_NOT_ENOUGH;
  // The flags lie in a row by level: level 3 uses kFirstVipBox + 3.
  if (!player().flag(ex_flag::kFirstVipBox + level)) return ERR_VIPAWARD_HAVE_RECEIVED;
  AwardList box;
  for (size_t k = 0; k < std::size(vip->awardItem); ++k) addAward(box, vip->awardItem[k], vip->awardCount[k]);
  booked().setFlag(ex_flag::kFirstVipBox + level, false);
  booked().grant(box, Ledger::kBeyondLimits);
  return ERR_OK;
}

}  // namespace peer
