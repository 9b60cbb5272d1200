/*
 * Creates the fitting kind of building entity: kinds register a maker under their building type,
 * and the type in the table row picks it. Unknown rows, invalid data and unregistered types give
 * null.
 */
#include "Classes/Object/Building/BuildingEntityFactory.h"

#include <map>

#include "Classes/Data/Table.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

std::map<int, BuildingEntityFactory::Maker>& makers() {
  // Built on first use, so registrations during static initialisation work in whatever order they
  // run.
  static std::map<int, BuildingEntityFactory::Maker> byType;
  return byType;
}

bool isValid(const BuildingEntityData& data) {
  if (data.createId < 0) return false;
  if (data.isBuilt) return GetPlayer()->GetBuildingByCreateId(data.createId) != nullptr;
  // A ghost needs a starting cell and a container instead.
  return data.cell.row >= 0 && data.cell.col >= 0 && data.container;
}

}  // namespace

engine::Ref<BuildingEntity> BuildingEntityFactory::createBuildingEntity(const BuildingEntityData& data) {
  const buildingRecord* row = GetTable().building[data.tableId];
  if (!row || !isValid(data)) return nullptr;
  const auto maker = makers().find(row->buildType);
  return maker == makers().end() ? nullptr : maker->second(data);
}

void BuildingEntityFactory::registerType(int buildType, Maker maker) { makers()[buildType] = maker; }

}  // namespace game
