// The hooks that are filled by the world boss panel.
#pragma once

#include "Classes/Core/Hook.h"

namespace game::hook {

// The world boss screen inside the activity centre.
inline Hook<bool()> isWorldBossShown;
inline Hook<void()> redrawWorldBoss;
inline Hook<void()> enterWorldBossFight;

}  // namespace game::hook
