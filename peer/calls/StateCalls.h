#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// The calls by which a client reads the player's state after signing in. None changes anything.
class StateCalls : public virtual PlayerLink {
 public:
  Int32ArrayResult GetPlayerAttributes(const int&) override;
  Int32ArrayResult GetPlayerExData(const int&) override;
  Int32ArrayResult GetPlayerExFlag(const int&) override;
  BagMsg GetBagInfo(const unsigned& type) override;
  CityInfoResult GetCityInfo(const int& isSelf, const unsigned long long& playerId) override;
  BuildingInfo GetBuildingInfo(const int& key) override;
  bool AskHaveWorldBoss(const int&) override { return world().boss.checkUp(world().now()) == ERR_OK; }
  WorldBoss GetWorldBoss(const int&) override { return world().boss.shownTo(player().id(), world()); }
};

}  // namespace peer
