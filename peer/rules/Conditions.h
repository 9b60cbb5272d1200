#pragma once

#include <cstdint>
#include <ctime>

#include "Classes/Rules/Conditions.h"

namespace peer {

class PlayerState;

// A moment on the server's calendar.
std::tm calendarTime(int64_t time);
// The midnight with which that moment's day began.
int64_t startOfDay(int64_t time);

// Good as long as the player.
game::PlayerFigures figuresOf(const PlayerState& player);
// Whether a row of the condition table holds for the player. -1 always does, a missing row never.
bool conditionHolds(const PlayerState& player, int conditionId, int64_t now);

}  // namespace peer
