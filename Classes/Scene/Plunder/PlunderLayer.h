#pragma once

#include <vector>

#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "DataContract.pb.h"
#include "engine/scene/Scene.h"

namespace game {

// The map of the cities that the player may raid: other lords', or the five practice camps while his tent is
// at its first level.
class PlunderLayer : public engine::Layer {
 public:
  // For the caller to push.
  static engine::Ref<engine::Scene> scene();
  static engine::Ref<PlunderLayer> create() { return engine::make<PlunderLayer>(); }
  bool init() override;

  // Shows a new map and asks for its targets.
  void loadHomeList();
  void onEnter() override;

 private:
  void showMap(std::string_view file, int panelCount);
  void resetHomeList();
  void showPoints();
  void showTarget(engine::Widget& panel, int index, int hallId);
  void onBuildClick(int index);

  std::vector<One_PlayerHomeFight> targets_;
  std::vector<engine::Ref<engine::Widget>> panels_;
  engine::Ref<LayoutLayer> layout_;
  engine::Ref<engine::Widget> map_;
};

}  // namespace game
