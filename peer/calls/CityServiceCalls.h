/*
 * Maps the calls on city buildings to private methods that return an error code, which the
 * overrides wrap into a BuildingOperateResult; TowerFillRes returns its code bare.
 */
#pragma once

#include "peer/PlayerLink.h"
#include "peer/calls/Reply.h"

namespace peer {

// What the city's buildings do for their lord: levies, harvests, tea, the towers and the smithy.
class CityServiceCalls : public virtual PlayerLink {
 public:
  BuildingOperateResult CityImpose(Int key, Int forced) override { return cityReply(levy(key, forced != 0)); }
  BuildingOperateResult CityCollect(Int key) override;
  BuildingOperateResult CityTea(Int key) override { return cityReply(drinkTea(key)); }
  BuildingOperateResult CityGuard(Int key, Int bag, Int slot) override {
    return cityReply(guard(key, bag, slot));
  }
  ErrorCodes TowerFillRes(Int key) override;
  BuildingOperateResult EquipEnhance(Int key, const long long& itemId) override;
  BuildingOperateResult RecoverStrengthenCount(Int key) override { return cityReply(coolSmithy(key)); }

 private:
  ErrorCodes levy(int key, bool forced);
  // An early refusal leaves both amounts untouched, so the caller sets them to 0 first.
  ErrorCodes collect(int key, int& taken, int& left);
  ErrorCodes drinkTea(int key);
  ErrorCodes guard(int key, int bag, int slot);
  // A null piece is allowed and gives an error once the smithy is found.
  ErrorCodes enhance(int key, DBItem* piece);
  ErrorCodes coolSmithy(int key);
};

}  // namespace peer
