/*
 * Answers a client's questions about the player's state by copying parts of the stored record into
 * replies. GetCityInfo can also show another player's city, and GetBuildingInfo brings the shops
 * of a black market up to date first.
 */
#include "peer/calls/StateCalls.h"

#include "peer/calls/Reply.h"
#include "peer/rules/City.h"
#include "peer/rules/Market.h"

namespace peer {
namespace {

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
  // The type is unsigned, so a negative number from the client arrives as a very large one and is
  // refused here too.
  if (type >= BAGTYPECOUNT) return replyWith<BagMsg>(ERR_INVALID_BAG_TYPE);
  auto reply = replyWith<BagMsg>();
  *reply.mutable_bag() = player().bag(static_cast<PlayerBagType>(type));
  return reply;
}

CityInfoResult StateCalls::GetCityInfo(const int& isSelf, const unsigned long long& playerId) {
  // With isSelf set, playerId is ignored; otherwise an unknown id gives null and
  // ERR_CHAR_NOT_EXIST.
  const PlayerState* owner = isSelf ? &player() : world().findPlayer(playerId);
  if (!owner) return replyWith<CityInfoResult>(ERR_CHAR_NOT_EXIST);
  auto reply = replyWith<CityInfoResult>();
  reply.set_leadership(leadershipLimit(*owner));
  *reply.mutable_citydata() = owner->record.city();
  return reply;
}

BuildingInfo StateCalls::GetBuildingInfo(const int& key) {
  DBBuild* building = player().buildingAt(key);
  if (!building) return replyWith<BuildingInfo>(ERR_BUILDING_NOT_EXIST);
  // Restocked before the copy below, so that the reply carries the new goods.
  if (buildingRow(*building).buildType == BT_BLACKMARKET)
    restockDueShops(world().dice, *building, world().now());
  auto reply = replyWith<BuildingInfo>();
  *reply.mutable_building() = *building;
  return reply;
}

}  // namespace peer
