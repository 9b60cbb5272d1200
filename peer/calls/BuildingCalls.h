#pragma once

#include "peer/PlayerLink.h"
#include "peer/calls/Reply.h"

namespace peer {

// The city's shape: building, upgrading, moving, felling trees, and the builders who do it.
class BuildingCalls : public virtual PlayerLink {
 public:
  void OpenHome(Int) override;
  BuildingOperateResult BuildingCreate(Int kindId, Int row, Int col, Int wake, Int favour) override {
    return cityReply(build(kindId, row, col, {wake != 0, favour != 0}));
  }
  BuildingOperateResult BuildingUpgrade(Int key, Int wake, Int favour) override;
  BuildingOperateResult BuildingMoveTo(Int key, Int row, Int col) override {
    return cityReply(move(key, row, col));
  }
  BuildingOperateResult BuildingDelete(Int key) override { return cityReply(fell(key)); }
  // Nothing can be sold: a client ignores this reply, and no push could tell it that a building has gone.
  BuildingOperateResult BuildingSell(Int) override { return cityReply(ERR_BUILDING_SELLED_FAILED); }
  ErrorCodes BuyBuilderRecoverTime(Int key, Int favour) override;

 private:
  // Whether the player pays for a resting builder, and at the lower price.
  struct Waking {
    bool wanted;
    bool favour;
  };

  ErrorCodes build(int kindId, int row, int col, Waking waking);
  ErrorCodes upgrade(int key, Waking waking);
  ErrorCodes move(int key, int row, int col);
  ErrorCodes fell(int key);

  ErrorCodes checkCosts(const game::buildingRecord& kind);
  void payCosts(const game::buildingRecord& kind);
  ErrorCodes employBuilder(const game::buildingRecord& kind, Waking waking);
  ErrorCodes wake(DBBuild& house, bool favour);
};

}  // namespace peer
