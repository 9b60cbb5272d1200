#pragma once

#include <array>
#include <string>
#include <utility>
#include <vector>

#include "Classes/Rules/Kinds.h"

namespace game {

struct missionRecord;

// How far a growth award has come, and how far it must. Any other mission, and null, reads 0 of 1.
int getCurrentData(const missionRecord* row, int serverValue);
int getTargetData(const missionRecord* row);

// How many growth awards the player can claim.
int waitingGrowthAwards();

// One of the player's missions as the lists show it. All texts are UTF-8.
struct MissionModel {
  // The player's missions of a type, in his order. One whose row or award the tables lack is left out.
  static std::vector<MissionModel> ofType(MissionType type);

  // Null changes nothing.
  void Copy(const MissionModel* other) {
    if (other) *this = *other;
  }

  int missionId = -1;
  std::string name, typeName, description;
  // What is to be done, and behind it how far that has come.
  std::string goalText;
  int progressKind = 0;
  std::array<int, 4> params{};
  // Item and count for each slot of the award, (-1, -1) for an empty one; none without an award.
  std::vector<std::pair<int, int>> awards;
  bool completed = false;
  int curValue = 0;
  int needValue = 1;
  int remainTimes = 0;
};

}  // namespace game
