// The hooks that are filled by the application and its host.
#pragma once

#include "Classes/Core/Hook.h"
#include "engine/scene/Scene.h"

namespace game::hook {

inline Hook<void()> initGame;
inline Hook<engine::Ref<engine::Scene>()> createBootScene;
inline Hook<void()> enterIntroduction;
inline Hook<int()> channelGameId;
inline Hook<void()> enterPlayerFetch;

}  // namespace game::hook
