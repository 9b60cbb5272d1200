/*
 * Turns three client calls on tent research into two operations and wraps their error codes in a
 * city reply. Hastening and giving up share endResearch, since both need a running research.
 */
#pragma once

#include "peer/PlayerLink.h"
#include "peer/calls/Reply.h"

namespace peer {

// Starting, hastening and giving up the research of a raid technology.
class ResearchCalls : public virtual PlayerLink {
 public:
  BuildingOperateResult CityPlungerTecUp(Int key, Int levelId) override {
    return cityReply(startResearch(key, levelId));
  }
  BuildingOperateResult CityPlungerTecUpSpeed(Int key, Int branch) override {
    return cityReply(endResearch(key, branch, kPaidFor));
  }
  BuildingOperateResult CityPlungerTecUpCancel(Int key, Int branch) override {
    return cityReply(endResearch(key, branch, kGivenUp));
  }

 private:
  // kPaidFor completes the research at once for gold, kGivenUp stops it and pays a refund.
  enum Ending { kPaidFor, kGivenUp };

  ErrorCodes startResearch(int key, int levelId);
  ErrorCodes endResearch(int key, int branch, Ending ending);
};

}  // namespace peer
