#pragma once

#include "Classes/Object/Fight/Buff.h"

// What the effects of a buff do when their event comes, and how they change damage and healing.
namespace game::Buff_Operation {

// Runs the effects of `buff` that react to `event`. `value` is the event's damage and `other` its second
// unit.
void Do_Buff(BuffResults& list, HeroFight& holder, Buff& buff, eBUFFEVENTTYPE event, int value = 0,
             HeroFight* other = nullptr);

// Lays the auras of all the unit's buffs, as the fight opens.
void layAuras(BuffResults& list, HeroFight& unit);

// The number of the value that an effect modifies, or -1.
int modifiedValue(const BuffEffect& effect);

// An amount after the factors of the buffs on both units.
int modifiedDamage(int damage, const HeroFight& attacker, const HeroFight& target, eDamageType type);
int modifiedHealing(int amount, const HeroFight& healer, const HeroFight& target);

}  // namespace game::Buff_Operation
