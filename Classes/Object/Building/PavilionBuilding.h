#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// Serves tea, which restores stamina, from noon until late in the evening.
class PavilionBuilding : public BuildingEntity {
 public:
  bool init(const BuildingEntityData& data);

  void openBuildNodeUI() override;
  void refreshFrame(BuildCommonFrameLayer& frame) override;
  void _drinkTea();
  void update(float) override { popoUpdata(); }

 private:
  void popoUpdata();

  engine::Ref<engine::Node> bubble_;
};

}  // namespace game
