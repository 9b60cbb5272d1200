#include "peer/calls/StateCalls.h"

#include "peer/calls/Reply.h"

namespace peer {
namespace {

constexpr int64_t kSecondsPerDay = 24 * 3600;

Int32ArrayResult arrayReply(const Int32Array& values) {
  auto reply = replyWith<Int32ArrayResult>();
  *reply.mutable_data() = values;
  return reply;
}

}  // namespace

Int32ArrayResult StateCalls::GetPlayerAttributes(const int&) {
  return arrayReply(player().record.attributes());
}

Int32ArrayResult StateCalls::GetPlayerExData(const int&) { return arrayReply(player().record.exdata()); }

Int32ArrayResult StateCalls::GetPlayerExFlag(const int&) { return arrayReply(player().record.exdataflag()); }

BagMsg StateCalls::GetBagInfo(const unsigned& type) {
  if (type >= BAGTYPECOUNT) return replyWith<BagMsg>(ERR_INVALID_BAG_TYPE);
  auto reply = replyWith<BagMsg>();
  *reply.mutable_bag() = player().bag(static_cast<PlayerBagType>(type));
  return reply;
}

CityInfoResult StateCalls::GetCityInfo(const int& isSelf, const unsigned long long& playerId) {
  const PlayerState* owner = isSelf ? &player() : world().findPlayer(playerId);
  if (!owner) return replyWith<CityInfoResult>(ERR_CHAR_NOT_EXIST);
  auto reply = replyWith<CityInfoResult>();
  reply.set_leadership(owner->leadership);
  *reply.mutable_citydata() = owner->record.city();
  return reply;
}

BuildingInfo StateCalls::GetBuildingInfo(const int& key) {
  const DBBuild* building = player().buildingAt(key);
  if (!building) return replyWith<BuildingInfo>(ERR_BUILDING_NOT_EXIST);
  auto reply = replyWith<BuildingInfo>();
  *reply.mutable_building() = *building;
  return reply;
}

MailListMsg StateCalls::RecieveMail(const int&) {
  auto reply = replyWith<MailListMsg>();
  *reply.mutable_mails() = player().mailbox;
  return reply;
}

FriendListMsg StateCalls::GetFriendList(const unsigned&) {
  const DBPlayer& record = player().record;
  FriendListMsg reply = listOf(record.friends());
  *reply.mutable_sendgiftidlist() = record.sendgiftidlist();
  *reply.mutable_receivegiftidlist() = record.receivegiftidlist();
  *reply.mutable_friendcollectidlist() = record.friendcollectidlist();
  return reply;
}

FriendListMsg StateCalls::GetFriendRequestList(const unsigned&) {
  return listOf(player().record.friendreqlist());
}

LeagueDetailMsg StateCalls::GetLeagueDetailMsg(const int&) {
  return replyWith<LeagueDetailMsg>(ERR_LEAGUE_NOT_EXIST);
}

NET_Ladder_Award StateCalls::GetCanPvPLadderAward(const int&) {
  auto reply = replyWith<NET_Ladder_Award>(ERR_LADDER_NO_AWARD);
  reply.set_time(world().now() + kSecondsPerDay);
  return reply;
}

RankListMsg StateCalls::GetRankingList(const int&) {
  auto reply = replyWith<RankListMsg>();
  for (const RankType type : {RT_LEVEL, RT_SWORD, RT_HOME, RT_HOMEFIGHT_POINT}) {
    RankValue& list = *reply.add_ranklist() = net::leastRecord<RankValue>();
    list.set_type(type);
  }
  return reply;
}

FriendListMsg StateCalls::listOf(const google::protobuf::RepeatedField<uint64_t>& playerIds) {
  auto reply = replyWith<FriendListMsg>();
  for (const uint64_t id : playerIds) {
    if (const PlayerState* other = world().findPlayer(id)) *reply.add_info() = other->friendInfo();
  }
  return reply;
}

}  // namespace peer
