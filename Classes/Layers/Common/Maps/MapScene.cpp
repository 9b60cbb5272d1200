/*
 * Makes a new scene on each call, with the control that answers the back key in it.
 */
#include "Classes/Layers/Common/Maps/MapScene.h"

#include "Classes/Layers/Common/Toolkit/BackKeyControl.h"

namespace game {

engine::Ref<engine::Scene> MapScene::create() {
  const auto scene = engine::Scene::create();
  scene->add(BackKeyControl::create());
  return scene;
}

}  // namespace game
