// The hooks that are filled by the social screens.
#pragma once

#include "Classes/Core/Hook.h"

namespace game {
struct PlayerAreaData;
}

namespace game::hook {

inline Hook<void()> refreshNearbyList;
// A message to or from that nearby player was filed: an open conversation shows it.
inline Hook<void(const PlayerAreaData&)> refreshAreaMessages;

}  // namespace game::hook
