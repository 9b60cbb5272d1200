#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// The missions, the chests that a day's missions fill, and the award for signing in.
class MissionCalls : public virtual PlayerLink {
 public:
  MissionMsg GetMissionInfo(Int) override { return player().missions; }
  SubmitMissionResult SubmitMission(Int missionId) override;
  ErrorCodes RefreshDailyMission(Int) override;
  bool GetHuoYueAward(Int chest) override;
  ActiveAwardMsg ReceiveLoginAward(Int dailyRow, Int monthlyRow) override;
};

}  // namespace peer
