#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// The notices, the rankings, and the awards that wait to be claimed.
class ActivityCalls : public virtual PlayerLink {
 public:
  ActivityData GetActivityData(Int) override { return world().notices; }
  RankListMsg GetRankingList(Int) override;
  ActiveAwardMsg ReceiveActiveAward(Int awardRow) override;
  ErrorCodes ReceiveVIPAward(Int level) override;

 private:
  RankValue ranking(RankType type);
};

}  // namespace peer
