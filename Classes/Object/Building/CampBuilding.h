#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// The barracks, which raise the leadership that the line-up may cost.
class CampBuilding : public BuildingEntity {
 public:
  bool init(const BuildingEntityData& data);

  void openBuildNodeUI() override;
  void levelupBuildUI() override;
};

}  // namespace game
