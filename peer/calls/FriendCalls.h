/*
 * Declares the friend calls and answers the short ones inline through private helpers that they
 * share: requests by id and by name meet in request, and single and collected gifts in
 * receiveGift.
 */
#pragma once

#include "peer/PlayerLink.h"
#include "peer/calls/Reply.h"

namespace peer {

// Friends: finding and making them, their stamina gifts, visits to their cities, invitations, sharing.
class FriendCalls : public virtual PlayerLink {
 public:
  FriendListMsg GetFriendList(const unsigned&) override;
  FriendListMsg GetFriendRequestList(const unsigned&) override;
  FriendListMsg GetFightFriendList(const unsigned&) override;
  FriendListMsg GetRandomFriendList(Int) override;
  FriendListMsg FindFriendInfo(Text name) override;

  ErrorCodes SendFriendRequestByUUID(PlayerId id) override { return request(world().findPlayer(id)); }
  ErrorCodes SendFriendRequestByName(Text name) override { return request(world().findPlayer(name)); }
  ErrorCodes AcceptFriendRequest(PlayerId id, const unsigned& accept) override;
  ErrorCodes DeleteFriend(PlayerId id) override;

  ErrorCodes SendFriendPhysical(PlayerId id) override;
  // Books the single gift, whereas HandleAllFriendPhysical passes pushed() for those it takes.
  ErrorCodes ReceiveFriendPhysical(PlayerId id) override { return receiveGift(id, booked()); }
  ErrorCodes HandleAllFriendPhysical(Int) override;
  FriendCollectMsg FriendCollect(PlayerId id, Int key) override {
    return replyWith<FriendCollectMsg>(visit(id, key));
  }
  ErrorCodes SetInviteCode(PlayerId inviterId) override;
  ErrorCodes ReceiveShareToFriendAward(Int) override;

 private:
  // Null for anyone who is no friend.
  PlayerState* findFriend(uint64_t id);
  // Takes the result of a lookup as it is; null means that no such lord was found and gives
  // ERR_CHAR_NOT_EXIST.
  ErrorCodes request(PlayerState* other);
  ErrorCodes receiveGift(uint64_t id, Ledger ledger);
  ErrorCodes visit(uint64_t id, int key);
  FriendListMsg listOf(std::span<const uint64_t> playerIds);
  // The test sees neither the player himself nor lords without a default hero.
  FriendListMsg othersWho(const std::function<bool(const PlayerState&)>& fits);
};

}  // namespace peer
