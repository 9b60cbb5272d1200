// The hook that is filled by the player model, for what the game has booked before the server answers.
#pragma once

#include <string_view>

#include "Classes/Core/Hook.h"

namespace game::hook {

// Shows a toast of success when nothing that the player did is under way any more, unless some of it has
// failed.
inline Hook<void(std::string_view words)> tellOnceDone;

}  // namespace game::hook
