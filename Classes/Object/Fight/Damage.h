#pragma once

// How hit points are lost and regained: immunity, the factors of buffs, the record entry and the events.

#include "Classes/Object/Fight/Buff.h"

namespace game {

// A hit of an attack. Returns the hit points taken; the death check is left to the caller.
int do_damage(BuffResults& list, HitType hit, HeroFight& attacker, HeroFight& target, int damage,
              eDamageType type);

// The damage of a buff, with the death check. Returns the hit points taken.
int set_damage(BuffResults& list, HeroFight& caster, const Buff& buff, HeroFight& target, int damage,
               eDamageType type);

void set_health(BuffResults& list, HeroFight& healer, const Buff& buff, HeroFight& target, int amount);

// Lets a target without hit points die, unless a buff saves it. True when it died, now or before.
bool Die_Check(BuffResults& list, HeroFight& attacker, HeroFight& target, int damage, eDamageType type);

// Whether this thread writes a debugging line for every hit. On at the start.
void setHitLogging(bool on);

}  // namespace game
