// The hooks that are filled by the battlefield.
#pragma once

#include "Classes/Core/Hook.h"

namespace game::hook {

inline Hook<void()> firstLoginEnterFight;
// The session is over: what was to follow a fight is dropped.
inline Hook<void()> forgetFight;

}  // namespace game::hook
