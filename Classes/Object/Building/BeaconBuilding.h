#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// The beacon, by which the player reaches the league's screens and its shop.
class BeaconBuilding : public BuildingEntity {
 public:
  enum Row { kAlcove = 800, kLeagueTitle = 803, kShopGround = 806, kLeagueButton = 1102, kShopButton = 1191 };

  void openBuildNodeUI() override;

  void ControlButtonCallBackAlliance();
  void ControlButtonCallBackAllianceShop();
};

}  // namespace game
