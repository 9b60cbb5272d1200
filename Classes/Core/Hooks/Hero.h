// The hooks that are filled by the hero screens.
#pragma once

#include "Classes/Core/Hook.h"

class FriendInfo;

namespace game::hook {

// Resets the hero list's order and filter.
inline Hook<void()> clearHeroScreensForRelogin;
// Opens the card of a hero whom the player need not own.
inline Hook<void(int itemId, int level)> showHeroDetails;
// Opens the card of the player's hero in that slot, on which his equipment cannot be changed.
inline Hook<void(int bagType, int slot, int priority)> showOwnHeroDetails;
// Opens the card of the hero whom that player lends for a fight.
inline Hook<void(const FriendInfo& lender)> showLentHero;

}  // namespace game::hook
