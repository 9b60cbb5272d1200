#pragma once

#include "Classes/Object/Fight/FightRules.h"

namespace game {

class HeroFight;
class Planner;

// One unit's turn: its skills, its walk, its attack, and its buffs running down. A turn that has begun is
// played to its end, even by a unit that falls in it.
void takeTurn(HeroFight& unit, Planner& planner, HeroAction& action);

}  // namespace game
