#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// The beacon, by which the player reaches the league's screens and its shop.
class BeaconBuilding : public BuildingEntity {
 public:
  void openBuildNodeUI() override;

  void ControlButtonCallBackAlliance();
  void ControlButtonCallBackAllianceShop();
};

}  // namespace game
