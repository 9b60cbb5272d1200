#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// The missions, and the chests that a day's missions fill.
class MissionCalls : public virtual PlayerLink {
 public:
  MissionMsg GetMissionInfo(Int) override { return player().missions; }
  SubmitMissionResult SubmitMission(Int missionId) override;
  ErrorCodes RefreshDailyMission(Int) override;
  bool GetHuoYueAward(Int chest) override;
};

}  // namespace peer
