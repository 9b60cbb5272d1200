#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// The black market. With each level its two shops change their goods sooner.
class BlackMarketBuilding : public BuildingEntity {
 public:
  bool init(const BuildingEntityData& data);

  void openBuildNodeUI() override;
  void levelupBuildUI() override;
  void ControlButtonCallBackBlackMarketShowItems();
};

}  // namespace game
