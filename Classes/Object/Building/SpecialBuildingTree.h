#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// A tree that is in the way until the player pays to have it felled, for which he gets something back.
class SpecialBuildingTree : public BuildingEntity {
 public:
  engine::Ref<BuildingPanel> initPanel() override;
  void removeBuild() override;
};

}  // namespace game
