#include "peer/calls/ActivityCalls.h"

#include "peer/calls/Reply.h"
#include "peer/rules/Conditions.h"

namespace peer {
namespace {

constexpr int kRanksShown = 50;
// Set while the box of VIP level 0 waits; the higher levels' flags follow.
constexpr int kFirstVipBoxFlag = VIP1Award - 1;

int standing(const PlayerState& player, RankType type) {
  if (type == RT_LEVEL) return player.attribute(PDT_LEVEL);
  if (type == RT_SWORD) return player.fightPower();
  return player.exData(type == RT_HOME ? CityProsperity : HomeFightPoint);
}

}  // namespace

RankListMsg ActivityCalls::GetRankingList(Int) {
  auto reply = replyWith<RankListMsg>();
  for (const RankType type : {RT_LEVEL, RT_SWORD, RT_HOME, RT_HOMEFIGHT_POINT})
    *reply.add_ranklist() = ranking(type);
  return reply;
}

// Ranks count from 1; a player with nothing to show has none.
RankValue ActivityCalls::ranking(RankType type) {
  std::multimap<int, const PlayerState*, std::greater<>> best;
  for (const auto& [id, each] : world().players) best.emplace(standing(each, type), &each);
  auto list = net::leastRecord<RankValue>();
  list.set_type(type);
  int rank = 0;
  for (const auto& [value, each] : best) {
    if (value <= 0) break;
    ++rank;
    if (each == &player()) {
      list.set_ownrank(rank);
      list.set_ownvalue(value);
    }
    if (rank > kRanksShown) continue;
    PlayerRankData& row = *list.add_rankdatalist();
    row.set_id(each->id());
    row.set_name(each->name());
    row.set_rank(rank);
    row.set_value(value);
    row.set_oldrank(rank);
  }
  return list;
}

ActiveAwardMsg ActivityCalls::ReceiveActiveAward(Int awardRow) {
  const game::signactiveRecord& row = rowOf(GetTable().signAward, awardRow);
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
  if (!player().flag(kFirstVipBoxFlag + level)) return ERR_VIPAWARD_HAVE_RECEIVED;
  AwardList box;
  for (size_t k = 0; k < std::size(vip->awardItem); ++k) addAward(box, vip->awardItem[k], vip->awardCount[k]);
  booked().setFlag(kFirstVipBoxFlag + level, false);
  booked().grant(box);
  return ERR_OK;
}

}  // namespace peer
