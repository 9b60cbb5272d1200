#pragma once

#include "Classes/Object/Building/HomeBuildingContainer.h"
#include "Classes/Scene/City/MapView.h"
#include "engine/draw/Regrouper.h"
#include "engine/scene/Layer.h"

namespace game {

// The player's city as a map that he pans and zooms, and on which he taps and drags his buildings. The main
// scene holds it with the tag scene_tag::kCityMap.
class HomeLayer : public engine::Layer {
 public:
  // It stands in the middle of the screen.
  static engine::Ref<HomeLayer> create() { return engine::make<HomeLayer>(); }
  bool init() override;
  ~HomeLayer() override;

  HomeBuildingContainer* getHomeContainer() const { return container_; }
  bool hasBuildingAt(engine::Point place) const { return container_->buildingAt(place) != nullptr; }
  // Puts the ghost of a new building on the grid, and moves the map to it.
  void placeNewBuilding(int tableId);
  void openBuildNodeUIByType(int buildType) { container_->openBuildNodeUIByType(buildType); }
  void openBuildNodeSpecialUI(int buildType) { container_->openBuildNodeSpecialUI(buildType); }

  // Both act on the running scene's city, if it has one.
  static void otherLayerCloseCommonFrame();
  // Lets the open frames follow the player's attributes.
  static void freshTopBuildCommonFrameLayer();

  // The fingers that are on the map cause neither a tap nor a glide any more.
  void forgetTouches();

  void visit(engine::Painter& painter) override;
  void onExit() override;
  void onTouchesBegan(engine::Touches touches) override;
  void onTouchesMoved(engine::Touches touches) override;
  void onTouchesEnded(engine::Touches touches) override;
  void onTouchesCancelled(engine::Touches touches) override;

 private:
  void playDayanAction();
  // The selected building, while a finger rests on it.
  BuildingEntity* heldBuilding() const;
  void tap(const engine::Touch& touch);
  // Moves the map until the selected building, or the ghost, can be seen with its name and buttons.
  void showSelected();
  void forget(const engine::Touch& touch);

  engine::Ref<HomeBuildingContainer> container_;
  MapView view_;
  engine::Regrouper regrouper_;
};

// Adds a node of a city's map to `parent` by the anchor of a component row, with that row's offset from the
// parent's middle.
void addOffCentre(engine::Node& parent, engine::Node* node, int row, int tag);

}  // namespace game
