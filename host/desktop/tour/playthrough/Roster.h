// How the scripted player judges his heroes.
#pragma once

#include <vector>

#include "Classes/Layers/Hero/HeroItems.h"

namespace desktop {

// The best heroes of different names whom his places and his leadership allow.
std::vector<DBItem> bestLineup();
// Whether that leaves a place empty, or gives one to a common soldier.
bool lacksGoodHeroes();
// The second card that he keeps for the evolution of this hero; nothing without one.
std::optional<DBItem> twinOf(const DBItem& hero);
// The cards of the hero bag that he has no other use for than feeding, the poorest first.
std::vector<DBItem> spareCards();
// One figure for the line-up's strength, to see whether it has grown.
int might();

}  // namespace desktop
