#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// What the campaign asks beside its fights: the chapters' star awards, and the guests that have fought.
class CampaignCalls : public virtual PlayerLink {
 public:
  ErrorCodes ReceiveStageStarAward(Int chapterId, Int stars) override;
  ErrorCodes RemoveFightFriend(const FightFriends& friends) override;
};

}  // namespace peer
