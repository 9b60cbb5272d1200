#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// The notices, and the awards that wait to be claimed.
class ActivityCalls : public virtual PlayerLink {
 public:
  ActivityData GetActivityData(Int) override { return world().notices; }
  ActiveAwardMsg ReceiveActiveAward(Int awardRow) override;
  ErrorCodes ReceiveVIPAward(Int level) override;
};

}  // namespace peer
