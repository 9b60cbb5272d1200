// The hooks that are filled by the battlefield.
#pragma once

#include "Classes/Core/Hook.h"

namespace game::hook {

inline Hook<void()> firstLoginEnterFight;
// The session is over: what was to follow a fight is dropped.
inline Hook<void()> forgetFight;
// Experience, from wherever it came, has raised the player's level.
inline Hook<void()> levelGained;
// Shows the page for a gained level, unless one has told of it. True while it keeps the pop-ups waiting.
inline Hook<bool()> celebrateLevel;

}  // namespace game::hook
