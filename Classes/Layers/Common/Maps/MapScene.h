#pragma once

#include "engine/scene/Scene.h"

namespace game {

// The scene that all screens stand on: it answers the device's back key.
class MapScene {
 public:
  MapScene() = delete;

  static engine::Ref<engine::Scene> create();
};

}  // namespace game
