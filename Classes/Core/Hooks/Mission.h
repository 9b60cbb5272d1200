// The hooks that are filled by the mission screens.
#pragma once

#include "Classes/Core/Hook.h"
#include "engine/scene/Scene.h"

namespace game::hook {

inline Hook<engine::Ref<engine::Node>()> createSignInAward;
inline Hook<void(int missionId)> showMissionComplete;

}  // namespace game::hook
