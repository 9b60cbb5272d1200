#pragma once

// The award for a day's first sign-in: one row of the sign-in table for the weekday, one for the month's day.

#include "peer/PlayerState.h"

namespace peer {

// ERR_OK, or why the player may not claim these two rows now.
ErrorCodes checkSignInAward(const PlayerState& player, int dailyRow, int monthlyRow, int64_t now);

// Offers the award again. Call it before the player's `dayStarted` moves on.
void renewSignInAward(PlayerState& player, int64_t now);

}  // namespace peer
