#pragma once

// What the tent's research of raid technologies (Classes/Rules/Research.h) brings in a raid.

#include "Classes/Rules/Research.h"
#include "peer/rules/City.h"

namespace peer {

// What a branch has brought the player's units, as bonuses of a fight.
std::vector<game::refattrRecord> researchBonuses(const PlayerState& player, PlungerTecType branch);

// Ends every research whose time is up.
void finishDueResearch(PlayerState& player, int64_t now);

}  // namespace peer
