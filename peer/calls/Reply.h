#pragma once

#include "DataContract.pb.h"
#include "Protocol/DefaultReply.h"

namespace peer {

// A complete reply record with that outcome, to be filled in or sent as it is.
template <typename Record>
Record replyWith(ErrorCodes error = ERR_OK) {
  auto reply = net::leastRecord<Record>();
  reply.set_error(error);
  return reply;
}

// The same with what an action gave.
inline GotGiftMsg giftReply(ErrorCodes error, const AwardList& awards) {
  auto reply = replyWith<GotGiftMsg>(error);
  if (error == ERR_OK) *reply.mutable_items() = awards;
  return reply;
}

inline BuildingOperateResult cityReply(ErrorCodes error) { return replyWith<BuildingOperateResult>(error); }

}  // namespace peer
