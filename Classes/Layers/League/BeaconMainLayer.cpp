/*
 * Shows a building's picture, chosen by its id, with its description below the same layer, and
 * tags the picture with kPictureTag so that it can be found among the children.
 */
#include "Classes/Layers/League/BeaconMainLayer.h"

#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "DataContract.pb.h"

namespace game {
namespace {

enum Row { kPicture = 1100, kDescription = 1101 };

}  // namespace

bool BeaconMainLayer::init(const DBBuild* build, int priority) {
  // Without a building init fails before it has set anything up.
  if (!build) return false;
  Layer::init();
  setTouchPriority(priority);
  Rows(this).add<engine::Sprite>(kPicture, {.tag = kPictureTag})->setPicture(buildingPicture(build->id()));
  HomeLayerHelper::CreateBuildingDesc(build->id(), kDescription, this, this);
  return true;
}

}  // namespace game
