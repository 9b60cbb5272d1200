#pragma once

#include <cstdint>
#include <string>

#include "Classes/Object/Player/PlayerData.h"
#include "Classes/Rules/Conditions.h"

namespace game {

// The groups of the player's state that can go stale: the bits of the update mask.
enum NetWorkDataDefine : int {
  kUpdateAttributes = 0,
  kUpdateExData = 1,
  kUpdateExFlag = 2,
  kUpdateMissions = 3,
  kUpdateFriends = 4,
  kUpdateFriendRequests = 5,
  kUpdateMail = 6,
  kUpdateLeague = 7,
  // One bit for each PlayerBagType from here on.
  kUpdateFirstBag = 9,
  kUpdateActivity = 15,
  kUpdateFightFriends = 16,
};

// Who the player is, which of his data is stale, his counters and flags, and the conditions on them.
class PlayerCore {
 public:
  // Everything is stale but friend requests, mail and league, which only a push makes so.
  static constexpr uint32_t kFirstUpdateMask = 0xFFFFFF1F;

  // Takes the sign-in's reply and sets the server's clock. Nothing happens for an account without a player.
  void InitUserInfo(const UserInfoMsg& message);
  // The same for a player who is in the game already, and who asked for it at `askedAt`.
  void updateUserInfo(const UserInfoMsg& message, int askedAt);
  UserInfoMsg& getUserInfo() { return playerData().userInfo; }
  void SetFirstLogin(bool first) { firstLogin = first; }

  int64_t GetUUID() const { return static_cast<int64_t>(info().id()); }
  const std::string& GetName() const { return info().name(); }
  void SetName(const std::string& name) { mutableInfo().set_name(name); }
  int64_t GetDefaultHeroUID() const { return static_cast<int64_t>(info().defaultherouid()); }
  void SetDefaultHeroUID(int64_t id) { mutableInfo().set_defaultherouid(id); }
  int GetAvatarId() const { return static_cast<int>(info().avatarid()); }
  void SetAvatarId(int id) { mutableInfo().set_avatarid(id); }
  int GetLeadShip() const { return playerData().city.leadership(); }
  void SetLeadShip(int value) { playerData().city.set_leadership(value); }

  // A screen that needs a stale group fetches it first; storing a fresh copy clears its bit.
  void SetUpdate(int bit, bool on);
  bool NeedUpdate(int bit) const;
  void SetUpdateBag(int bagType, bool on);
  bool NeedUpdateBag(int bagType) const;
  static bool CheckBagTypeValid(int bagType) { return bagType >= 0 && bagType < BAGTYPECOUNT; }

  // Counters by ExDataDefine. An index out of range reads 0 and is not written.
  void InitExData(const Int32ArrayResult& reply);
  int GetExData(int index) const;
  void SetExData(int index, int value);
  void addExData(int index, int64_t change);
  // All of them at once.
  Int32Array& getExData() { return playerData().exData; }
  void RequestExData();

  // Flags by ExFlagDefine. GetExFlag answers 1, 0, or -1 for an index out of range.
  void InitExFlag(const Int32ArrayResult& reply);
  int GetExFlag(int index) const { return playerData().exFlags.GetFlag(index); }
  bool hasExFlag(int index) const { return GetExFlag(index) == 1; }
  void SetExFlag(int index, bool on);
  // All of them at once.
  BitFlag& getExFlag() { return playerData().exFlags; }
  void RequestExFlag();

  // Fetches the rankings and refreshes their activity button.
  void requestRankList();

  PlayerFigures figures() const;
  // A ConditionResult for a row of the condition table; the id -1 always holds.
  int CheckConditionById(int id) const;
  bool meetsCondition(int id) const { return CheckConditionById(id) == kConditionHolds; }

  // The account has never logged in before.
  bool firstLogin = true;
  uint32_t updateMask = kFirstUpdateMask;

 private:
  static const UserInfo& info() { return playerData().userInfo.info(); }
  static UserInfo& mutableInfo() { return *playerData().userInfo.mutable_info(); }
};

}  // namespace game
