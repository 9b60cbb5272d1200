/*
 * Keeps the city map's picture in one shared instance, fetched on first use, and lets
 * `hook::releaseCityMap` release it.
 */
#include "Classes/Layers/Common/HomeGlobal.h"

#include "Classes/Core/Hooks/City.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Player/PlayerCity.h"

namespace game {
namespace {

const FillHooks fill([] { hook::releaseCityMap = [] { HomeGlobal::getInstance()->release(); }; });

}  // namespace

HomeGlobal* HomeGlobal::getInstance() {
  static HomeGlobal instance;
  return &instance;
}

const engine::Ref<engine::Picture>& HomeGlobal::mapPicture() {
  // Fetched whenever the reference is empty, so a caller need not load it first.
  if (!mapPicture_) mapPicture_ = engine::pictures().get(GetTable().component.row(kMapRow).image);
  return mapPicture_;
}

int getBuildPosIndexByRowAndCol(int row, int col) { return buildingKeyAt(row, col); }

}  // namespace game
