#include "Classes/Core/SceneState.h"

#include "engine/scene/Director.h"

namespace game {

bool SceneState::init() {
  setSceneState(engine::director().running(), ESS_START);
  return true;
}

void SceneState::setSceneState(engine::Scene* scene, EnumSceneState state) {
  scene_ = scene;
  state_ = state;
}

}  // namespace game
