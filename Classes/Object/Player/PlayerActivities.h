#pragma once

#include <functional>

#include "Classes/Object/Player/PlayerData.h"

namespace game {

// The buttons of the activity centre, in their order. The model keeps a state for some of them.
enum ActivityType : int {
  kActivityNotices = 0,
  kActivityRanking = 1,
  kActivityWorldBoss = 2,
  kActivityMonthSign = 3,
  kActivitySaveStar = 4,
  kActivityAstrology = 5,
  kActivityStore = 6,
  kActivityRecruit = 7,
  kActivityGossip = 8,
  kActivitySouthernerIntrusion = 9,
  kActivityGiftCode = 10,
  // To `updateActivity` this means no button in particular.
  kActivityTypeCount = 11,
};

enum ActivityState : int { kActivityStateless = -1, kActivityDone = 0, kActivityWaiting = 1 };

// Which activities have something for the player to do, with the server's announcements, the rankings and
// the world boss.
class PlayerActivities {
 public:
  void InitActivity(const ActivityData& data);
  ActivityData& getActivity() { return playerData().activity; }
  int GetActivityCount() const { return playerData().activity.activityinfos_size(); }
  // Null beyond the list.
  ActivityInfo* GetActivity(int position) const;

  void InitRankList(const RankListMsg& list) { playerData().rankList = list; }
  RankListMsg& getRankList() { return playerData().rankList; }
  void InitWorldBoss(const WorldBoss& boss) { playerData().worldBoss = boss; }
  WorldBoss& getWorldBoss() { return playerData().worldBoss; }

  ActivityState getActivityState(int kind) const;
  // How many activities wait, of those that the player's level opens.
  int getAllShowActivitys() const;
  // The buttons read their states again.
  void refreshActivity();
  // The same, and the open screens show it.
  void updateActivity(int kind);

  // What the player does there. A refusal is told; the pages hear only of what the server has accepted.
  using OnAward = std::function<void(const ActiveAwardMsg& reply)>;
  // Lights the day's star.
  void saveStar(OnAward onAward);
  // Of the eight cards, the player turns three a day.
  int gossipPicks() const;
  bool hasPickedGossip(int place) const;
  void pickGossip(int place, OnAward onAward);
  // One of his heroes, by his id, vouches for a newcomer. False, with a toast, if he can't.
  bool recruitHero(int64_t sponsorId, OnAward onAward);
  void fightInvasion(std::function<void(const ActiveFubenResult& reply)> onFight);

  // Whether the player has opened his city.
  bool Islookhome() const;

  bool worldBossOpen = false;
};

}  // namespace game
