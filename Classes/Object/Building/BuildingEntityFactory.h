#pragma once

#include <initializer_list>

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// Makes the building class that belongs to a row's BuildType.
class BuildingEntityFactory {
 public:
  using Maker = engine::Ref<BuildingEntity> (*)(const BuildingEntityData&);

  BuildingEntityFactory() = delete;

  // Null for a record that is incomplete or names no building of the player's, for a type without a class,
  // and when the picture is missing.
  static engine::Ref<BuildingEntity> createBuildingEntity(const BuildingEntityData& data);
  static void registerType(int buildType, Maker maker);
};

// Stands in the source file of a building class, and names the types that it serves:
//
//   const BuildingClass<TowerBuilding> kind{BT_TOWER, BT_STONETOWER};
template <class Building>
struct BuildingClass {
  BuildingClass(std::initializer_list<int> buildTypes) {
    for (const int type : buildTypes) {
      BuildingEntityFactory::registerType(type, [](const BuildingEntityData& data) {
        return engine::Ref<BuildingEntity>(engine::make<Building>(data));
      });
    }
  }
};

}  // namespace game
