// The hook that is filled by the toasts, for deeds that succeeded.
#pragma once

#include "Classes/Core/Hook.h"

namespace game::hook {

// Puts a tick on the newest toast.
inline Hook<void()> tickToast;

}  // namespace game::hook
