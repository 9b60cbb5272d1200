#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Classes/Object/Player/PlayerData.h"

namespace game {

// The player's friends, those who ask to be, those who lend a hero for a fight, and what he has exchanged
// with them today. An `int` is a position in a list, a 64-bit number a player's id; null means there is none.
class PlayerFriends {
 public:
  void InitFriends(const FriendListMsg& list);
  FriendListMsg& getFriends() { return playerData().friends; }
  int GetFriendsCount() const { return playerData().friends.info_size(); }
  FriendInfo* GetFriend(int position) const;
  FriendInfo* GetFriend(uint64_t id) const;
  FriendInfo* GetFriend(int64_t id) const { return GetFriend(static_cast<uint64_t>(id)); }
  FriendInfo* GetFriendbyName(std::string_view name) const;
  // Nobody is listed twice.
  void AddFriend(const FriendInfo* entry);
  void DeleteFriend(uint64_t id);

  // Gifts of action points: sent today, and waiting to be taken.
  bool CheckHasSendPhysical(uint64_t id) const;
  int GetFriendSendPhysicalCount() const { return playerData().friends.sendgiftidlist_size(); }
  void AddFriendSendPhysical(uint64_t id);
  bool CheckHasReceivePhysical(uint64_t id) const;
  int GetFriendReceivePhysicalCount() const { return playerData().friends.receivegiftidlist_size(); }
  void DeleteFriendReceivePhysical(uint64_t id);

  void InitFriendRequest(const FriendListMsg& list);
  FriendListMsg& getFriendRequest() { return playerData().friendRequests; }
  int GetFriendRequestCount() const { return playerData().friendRequests.info_size(); }
  FriendInfo* GetRequestFriend(int position) const;
  FriendInfo* GetRequestFriend(uint64_t id) const;
  FriendInfo* GetRequestFriend(int64_t id) const { return GetRequestFriend(static_cast<uint64_t>(id)); }
  void DeleteRequestFriend(uint64_t id);
  // The server's push: somebody asks.
  void friendRequest();

  void InitFightFriends(const FriendListMsg& list);
  FriendListMsg& getFightFriends() { return playerData().fightFriends; }
  int GetFightFriendsCount() const { return playerData().fightFriends.info_size(); }
  FriendInfo* GetFightFriend(int position) const;
  void DeleteFightFriend(int position);
  // Friends before strangers, and among each the stronger hero first.
  void SortFightFrineds();

  // Today's collections in friends' cities.
  void freshFriendCollectListMsg(uint64_t friendId, int createId);
  int GetCollectFriendCount() const;
  // Negative when the server has recorded more than the day allows.
  int GetCanCollectFriendCount() const;
  // Also true for no building and for a stranger: there is nothing to collect.
  bool CheckBuildingHasCollected(uint64_t friendId, int createId) const;

  // The player's own invitation code, and that of whoever invited him (empty for nobody).
  std::string GetInviteCode() const;
  std::string GetWhoInviteMe() const;
  void SetWhoInviteMe(uint64_t id) { playerData().userInfo.mutable_info()->set_whoinviteme(id); }

  // The position last touched in a list of fight friends, or -1.
  int selectedFightFriend = -1;
};

}  // namespace game
