#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// A grid with buildings on it, as those who walk or stand on it see it. This one is empty.
class BuildingContainer : public engine::Node {
 public:
  enum Hit { kHit = 0, kNoTouch = -1, kGround = -100 };
  enum Room { kFree = 1, kOutside = 2, kOverlapping = 3 };

  // `createId` receives that of the building that is hit.
  virtual Hit isPointTouchOnBuilding(const engine::Touch* touch, int& createId) const { return kNoTouch; }
  // Makes all buildings anew.
  virtual void resetContainer() {}
  // The two buttons of a new building's ghost.
  virtual void menuCallBackDeleteNewWaitForBuild() {}
  virtual void menuCallBackNewBuildConfirm() {}
  virtual int getBuildCount() const { return 0; }
  virtual GridCell getBuildRowAndColInContainerByCreateId(int createId) const { return {}; }
  // Between a cell and its top left corner.
  virtual engine::Point getPositionByPointRowAndColInContainer(GridCell cell) const { return {-1, -1}; }
  virtual GridCell getRowAndColByPosInContainer(engine::Point point) const { return {}; }
  virtual void afterMoveNode(int createId) {}
  // A finger has tapped the building at this point of the screen.
  virtual void clickNode(int createId, engine::Point place) {}
  // Whether that row of the building table could stand at the cell, if the building `createId` made way.
  virtual Room collideCheck(int createId, int tableId, GridCell cell) const { return kFree; }
};

}  // namespace game
