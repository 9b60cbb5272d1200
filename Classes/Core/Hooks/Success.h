// The hooks that are filled by the toasts, for the newest one.
#pragma once

#include "Classes/Core/Hook.h"

namespace game::hook {

// Puts a tick on it.
inline Hook<void()> tickToast;
// Gives the player time to compare the figures in it.
inline Hook<void()> keepToast;

}  // namespace game::hook
