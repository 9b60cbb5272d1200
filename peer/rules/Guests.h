// A hero who has fought as a player's guest is not lent to him again for a while.
#pragma once

#include "peer/PlayerState.h"

namespace peer {

inline bool isGuestResting(const PlayerState& player, uint64_t lender, int64_t now) {
  const auto rest = player.guestsRestUntil.find(lender);
  return rest != player.guestsRestUntil.end() && now < rest->second;
}

inline void restGuest(PlayerState& player, uint64_t lender, int64_t now) {
  player.guestsRestUntil[lender] = now + constant(kGuestRestSeconds);
}

}  // namespace peer
