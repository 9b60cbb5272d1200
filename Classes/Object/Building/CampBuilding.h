#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// The barracks, which raise the leadership that the line-up may cost.
class CampBuilding : public BuildingEntity {
 public:
  enum Row {
    kPicture = 531,
    kDescription = 532,
    kLeadership = 533,
    kLevelUp = 535,
    kNextLeadership = 537,
    kConfirm = 541
  };

  bool init(const BuildingEntityData& data);

  void openBuildNodeUI() override;
  void levelupBuildUI() override;
};

}  // namespace game
