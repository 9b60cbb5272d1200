#pragma once

#include "Classes/Object/Building/BuildingContainer.h"

namespace game {

class BuildingWorker;

// The grid of the player's city. It shows his buildings, lets him select and move one, and places new ones.
// A building's tag is its create id.
class HomeBuildingContainer : public BuildingContainer {
 public:
  static constexpr int kSelectedZ = 600;
  // Its tag in the city map.
  static constexpr int kTag = 1;
  static constexpr int kTextCannotBeBuilt = 2139, kTextMostBuilt = 1455;

  static engine::Ref<HomeBuildingContainer> create(engine::Size size) {
    return engine::make<HomeBuildingContainer>(size);
  }
  bool init(engine::Size size);

  // The grid of the running scene's city; null when it shows none.
  static HomeBuildingContainer* running();
  // The z of a building that is not selected.
  static int zOf(GridCell cell);

  void resetContainer() override;
  // Shows the city as it was read again. Open pages, the selected building and the ghost stay.
  void followModel();
  int getBuildCount() const override { return static_cast<int>(buildings_.size()); }
  // In the city's order, without the ghost.
  const std::vector<engine::Ref<BuildingEntity>>& buildings() const { return buildings_; }
  BuildingEntity* building(int createId) const { return child<BuildingEntity>(createId); }

  GridCell getBuildRowAndColInContainerByCreateId(int createId) const override;
  engine::Point getPositionByPointRowAndColInContainer(GridCell cell) const override;
  GridCell getRowAndColByPosInContainer(engine::Point point) const override;
  Room collideCheck(int createId, int tableId, GridCell cell) const override;

  // Fingers.
  // The building that one at this point of the screen lands on; null for the ground.
  const BuildingEntity* buildingAt(engine::Point place) const;
  Hit isPointTouchOnBuilding(const engine::Touch* touch, int& createId) const override;
  // A finger has landed: the building under it holds it until `releaseTouch`.
  void isPointTouchOnActivatedBuilding(const engine::Touch& touch);
  void releaseTouch(int finger);
  void clickNode(int createId, engine::Point place) override;

  // The selected building or the ghost; null without either.
  BuildingEntity* getActivatedNode() const;
  // Selects the building, or deselects it if it was. Nothing happens while the ghost is out.
  void activatedBuilding(int createId, const engine::Touch* touch);
  // Drags the selected building, by whole cells.
  void moveActivatedBuiding(const engine::Touch& touch);
  void afterMoveNode(int createId) override;
  // Deselects the building where it is shown; if that place is taken it goes back and stays selected.
  void confirmMoveBuilding();
  // False when the ghost is out and is to stay.
  bool _cancleActivatedBuilding(bool removeGhost);
  static void cancleActivatedBuilding();
  static void showOpenBuildingButton();

  // A new building: its ghost is put on the grid, moved, and then confirmed or cancelled.
  void createNewWaitForBuild(int tableId);
  void menuCallBackNewBuildConfirm() override;
  void menuCallBackDeleteNewWaitForBuild() override;
  // Tells the player why not.
  bool canBuildCheck(int tableId, GridCell cell, int createId) const;

  // Both act on the player's first building of that BuildType; only the smithy has a special page.
  void openBuildNodeUIByType(int buildType);
  void openBuildNodeSpecialUI(int buildType);

  // A hidden worker, who stands where the last one arrived, or else at this cell.
  engine::Ref<BuildingWorker> addBuildingWorker(GridCell cell);

 private:
  // Null when no building can be made of it.
  engine::Ref<BuildingEntity> place(int tableId, int createId, GridCell cell,
                                    BuildingEntityData::State state);
  void takeAway(BuildingEntity& building);
  void removeGhost();
  void _successBuild(int tableId, GridCell cell, const BuilderFee& fee);
  void playConstruction(BuildingEntity& building);

  std::vector<engine::Ref<BuildingEntity>> buildings_;
  engine::Ref<BuildingEntity> ghost_;
};

}  // namespace game
