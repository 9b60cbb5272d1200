/*
 * Creates a plain scene and puts a `BackKeyControl` node in it before returning it.
 */
#include "Classes/Layers/Common/MapScene.h"

#include "Classes/Layers/Common/BackKeyControl.h"

namespace game {

engine::Ref<engine::Scene> MapScene::create() {
  const auto scene = engine::Scene::create();
  scene->add(BackKeyControl::create());
  return scene;
}

}  // namespace game
