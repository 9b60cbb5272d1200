#pragma once

#include "Classes/Object/Fight/FightRules.h"

namespace game {

class HeroFight;

// One exchange with whoever stands on `cell`: one or two hits, each of which may pierce; then a chasing hit
// after a kill, or the target's counter-attack and perhaps a counter to that.
void Attack(HeroFight& attacker, HeroAction& action, GridPos cell);

}  // namespace game
