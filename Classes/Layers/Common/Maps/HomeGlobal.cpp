/*
 * Holds one shared reference to the land's picture, so that it is loaded once and stays until
 * `release`. The picture comes either at once, when `mapPicture` is first asked for it, or earlier
 * through `loadAhead`, whose callback stores it. `awaited_` links the request with its answer.
 */
#include "Classes/Layers/Common/Maps/HomeGlobal.h"

#include "Classes/Core/Hooks/City.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Player/PlayerCity.h"
#include "Classes/Rules/Buildings.h"

namespace game {
namespace {

const FillHooks fill([] { hook::releaseCityMap = [] { HomeGlobal::getInstance()->release(); }; });

}  // namespace

HomeGlobal* HomeGlobal::getInstance() {
  static HomeGlobal instance;
  return &instance;
}

const engine::Ref<engine::Picture>& HomeGlobal::mapPicture() {
  // A failed load leaves the reference null, so the next call tries again.
  if (!mapPicture_) mapPicture_ = engine::pictures().get(GetTable().component.row(kMapRow).image);
  return mapPicture_;
}

void HomeGlobal::release() {
  mapPicture_.reset();
  // Clearing the flag makes the callback drop a picture that was requested before the release and
  // arrives after it.
  awaited_ = false;
}

void HomeGlobal::loadAhead() {
  // Nothing is requested when the picture is there or already on its way. The flag is only set
  // once the first test has failed.
  if (mapPicture_ || std::exchange(awaited_, true)) return;
  engine::pictures().getLater(GetTable().component.row(kMapRow).image, [this](const auto& picture) {
    if (std::exchange(awaited_, false)) mapPicture_ = picture;
  });
}

int getBuildPosIndexByRowAndCol(int row, int col) { return buildingKeyAt(row, col); }

}  // namespace game
