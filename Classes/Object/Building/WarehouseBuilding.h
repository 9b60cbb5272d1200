// The buildings that raise how much wood and stone the player can keep.
#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

class WarehouseBuilding : public BuildingEntity {
 public:
  static constexpr int kGaugeTag = 26;

  // What tells the two kinds apart: rows of the component table, and the text that compares two levels.
  struct Look {
    int picture, description, caption, trough, fill, figures, levelUp;
    int nextCapacity, nextCapacityText, confirm;
  };

  void openBuildNodeUI() override;
  void levelupBuildUI() override;
  void refreshFrame(BuildCommonFrameLayer& frame) override;

 protected:
  bool init(const BuildingEntityData& data, const Look& look);

 private:
  const Look* look_ = nullptr;
};

class WoodsBuilding : public WarehouseBuilding {
 public:
  bool init(const BuildingEntityData& data);
};

class StonesBuilding : public WarehouseBuilding {
 public:
  bool init(const BuildingEntityData& data);
};

}  // namespace game
