// The buildings that produce wood and stone, which waits in them until the player collects it.
#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// One bubble says that there is something to collect, another that the stores have no room for it.
class ProductionBuilding : public BuildingEntity {
 public:
  // What tells the two kinds apart: their PlayerDataType, and their rows of the component table.
  struct Trade {
    int resource;
    int picture, description, output, stock, collect, levelUp;
    int nextOutput, nextCapacity, confirm;
  };
  static constexpr int kCanCollectBubble = 840, kStorageFullBubble = 841, kBubbleIconPlace = 851;

  void update(float seconds) override;
  // Both collect instead while the bubble offers it.
  void openBuildNodeUI() override;
  void clickNode() override;
  void levelupBuildUI() override;
  virtual void popoUpdata();

  void _collect();
  void clickCanCollectPoPo();
  void clickResFullPoPo() const;

 protected:
  bool init(const BuildingEntityData& data, const Trade& trade);

 private:
  bool offersCollection() const { return canCollect_ && canCollect_->isVisible(); }
  bool isStorageFull() const;
  void showStock() const;

  const Trade* trade_ = nullptr;
  engine::Ref<engine::Node> canCollect_, storageFull_;
};

class LumberYardBuilding : public ProductionBuilding {
 public:
  bool init(const BuildingEntityData& data);
};

class MinesBuilding : public ProductionBuilding {
 public:
  bool init(const BuildingEntityData& data);
};

}  // namespace game
