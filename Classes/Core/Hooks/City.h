// The hooks that are filled by the city and its buildings.
#pragma once

#include "Classes/Core/Hook.h"

namespace game::hook {

inline Hook<void()> closeBuildingFrames;
inline Hook<void()> forgetCityMapTouches;
inline Hook<void()> refreshBuildingFrame;
inline Hook<void()> refreshBuildList;

}  // namespace game::hook
