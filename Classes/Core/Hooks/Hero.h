// The hooks that are filled by the hero screens.
#pragma once

#include "Classes/Core/Hook.h"

namespace game::hook {

// Empties the collection books and resets the hero list's order and filter.
inline Hook<void()> clearHeroScreensForRelogin;
// Opens the card of a hero whom the player need not own.
inline Hook<void(int itemId, int level, int priority)> showHeroDetails;

}  // namespace game::hook
