/*
 * Reads the player's VIP level and, for an allowance, his stored counter, and leaves the
 * arithmetic to the shared rules in `game`.
 */
#include "peer/rules/Tuning.h"

#include "Classes/Rules/Privileges.h"
#include "peer/PlayerState.h"

namespace peer {

int vipAddition(const PlayerState& player, int counter) {
  return game::vipAddition(player.attribute(PDT_VIPLEVEL), counter);
}

int allowanceLeft(const PlayerState& player, int counter) {
  return game::allowanceLeft(player.attribute(PDT_VIPLEVEL), counter, player.exData(counter));
}

}  // namespace peer
