/*
 * Keeps the current step of the boot or sign-in together with the scene in which it was set, and
 * decides by a fixed list of steps whether a channel sign-in is under way.
 */
#include "Classes/Core/SceneState.h"

#include <algorithm>

#include "engine/scene/Director.h"

namespace game {

bool SceneState::init() {
  setSceneState(engine::director().running(), ESS_START);
  return true;
}

bool SceneState::isSigningInByChannel() const {
  constexpr EnumSceneState kSteps[] = {ESS_CHANNEL_ACCEPTED,  ESS_ACCOUNT_LOGIN,  ESS_WAIT_CHANNEL_LOGIN,
                                       ESS_ACCOUNT_LOGGED_IN, ESS_WAIT_USER_INFO, ESS_USER_INFO_RECEIVED,
                                       ESS_INTRODUCTION};
  return std::ranges::count(kSteps, getCurSceneState()) > 0;
}

void SceneState::setSceneState(engine::Scene* scene, EnumSceneState state) {
  scene_ = scene;
  state_ = state;
}

}  // namespace game
