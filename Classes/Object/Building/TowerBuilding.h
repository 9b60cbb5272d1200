#pragma once

#include <set>
#include <span>

#include "Classes/Layers/City/TowerLayers.h"
#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// An arrow tower or a stone tower. Its bubble asks for ammunition or a guard, or shows the guard.
class TowerBuilding : public BuildingEntity {
 public:
  static constexpr int kAreaTag = 10;

  bool init(const BuildingEntityData& data);

  void openBuildNodeUI() override;
  void levelupBuildUI() override;
  void ControlButtonCallBackTowerHero();
  void update(float) override;

  // The cells, as (column, row) from its top left one, that a tower of this size reaches with these offsets.
  static std::set<std::pair<int, int>> GetValibleArea(int size, std::span<const int> offsets);

 private:
  void popoUpdata();
  void _addHeroIconToPoPo(const DBItem& guard);
  void addAreaNode();

  engine::Ref<engine::Node> heroBubble_, guardBubble_, fillBubble_, area_;
  int64_t shownGuardId_ = -1;
  engine::Weak<TowerMainLayer> mainPage_;
};

}  // namespace game
