#pragma once

#include <functional>

#include "Classes/Object/Player/PlayerData.h"

namespace game {

// The player's missions, and what he sees and gains when the server reports on one.
class PlayerMissions {
 public:
  void InitMissions(const MissionMsg& reply);
  // The same for a player who is in the game already: he is told of what he has missed.
  void updateMissions(const MissionMsg& reply);
  // Runs `done` at once unless the missions are stale and have to be fetched first; also after a refusal.
  void getMyMissionsAndDayMissionIds(std::function<void()> done);
  void getMyMissions(std::function<void()> done) { getMyMissionsAndDayMissionIds(std::move(done)); }

  // Null or -1 beyond the list.
  int GetMissionCount() const { return static_cast<int>(playerData().missions.size()); }
  MissionInfo* GetMission(int position) const;
  int GetMissionId(int position) const;
  int GetDayMissionIdCount() const { return static_cast<int>(playerData().dayMissionIds.size()); }
  int GetDayMissionId(int position) const;

  bool HasMission(int id) const;
  void AddMission(const MissionInfo& mission) { playerData().missions.push_back(mission); }
  void ResetMission(const MissionInfo& mission);
  void DeleteMission(int id);

  // The server's push; `event` is MissionAccept, MissionData or MissionCompleted.
  void missionChanged(const MissionInfo& mission, int event);

  // Hears whether the server accepted the deed.
  using OnAnswer = std::function<void(bool accepted)>;
  // Hands in a mission that is done, and books its award.
  void submitMission(int id, OnAnswer done);
  // The chests that a day's missions open count from 1.
  bool isActivityChestOpened(int chest) const;
  void openActivityChest(int chest, OnAnswer done);
  // Exchanges the day's open missions for others. The first time is free.
  int dailyRefreshPrice() const;
  bool hasOpenDayMission() const;
  void refreshDayMissions();
};

}  // namespace game
