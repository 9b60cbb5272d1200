// The hooks that are filled by the city and its buildings.
#pragma once

#include "Classes/Core/Hook.h"

namespace game::hook {

inline Hook<void()> closeBuildingFrames;
inline Hook<void()> forgetCityMapTouches;
inline Hook<void()> refreshBuildingFrame;
inline Hook<void()> refreshBuildList;
// The running city opens the first building of that BuildType: its main frame, or its special one.
inline Hook<void(int type)> openBuildNodeUIByType;
inline Hook<void(int type)> openBuildNodeSpecialUI;

}  // namespace game::hook
