// What the server adds to the rules that it shares with its clients (Classes/Rules).
#pragma once

#include <climits>

#include "Classes/Rules/Constants.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Formation.h"
#include "Classes/Rules/Limits.h"

namespace peer {

class PlayerState;

using game::constant;
using game::GetTable;
using game::isFormationCell;
using game::kFormationColumns;
using game::kFormationRows;
using game::kSecondsInHour;
using game::kSecondsInMinute;
using game::kWhole;
using game::rowOf;
using game::saturate;
using game::startedSteps;
using enum game::Constant;
using enum game::ServerConstant;
namespace ex_data = game::ex_data;
namespace ex_flag = game::ex_flag;

// How much the player's VIP level adds to a daily allowance.
int vipAddition(const PlayerState& player, int counter);
// What he has left of one whose counter runs down.
int allowanceLeft(const PlayerState& player, int counter);

}  // namespace peer
