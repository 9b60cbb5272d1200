#pragma once

// The black market's two shops. Their goods and clocks lie in the building's extra data.

#include "Classes/Rules/Services.h"
#include "peer/rules/Awards.h"

namespace peer {

// Draws new goods for one shop and starts its clock.
void restock(Dice& dice, DBBuild& market, int shop, int64_t now);
// The same for each shop that has never had goods, or whose time is up.
void restockDueShops(Dice& dice, DBBuild& market, int64_t now);

}  // namespace peer
