// The hooks that are filled by the chat.
#pragma once

#include "Classes/Core/Hook.h"

namespace game::hook {

// There is a new line: updates the chat window or else the strips of the main and campaign screens.
inline Hook<void()> refreshChat;

}  // namespace game::hook
