// The hooks that are filled by the battlefield.
#pragma once

#include "Classes/Core/Hook.h"

namespace game::hook {

inline Hook<void()> firstLoginEnterFight;
// While a fight is shown, it keeps these pop-ups for when it closes and answers true.
inline Hook<bool(int missionId)> deferMissionComplete;
inline Hook<bool(int storyId)> deferStory;
// The session is over: what was to follow a fight is dropped.
inline Hook<void()> forgetFight;

}  // namespace game::hook
