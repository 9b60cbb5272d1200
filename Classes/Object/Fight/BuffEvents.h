#pragma once

// The events of a fight. Each runs the buffs that react to it, and what they do is recorded in `list`.

#include "Classes/Object/Fight/FightRules.h"

namespace game {

class HeroFight;

// These run a buff once between two turn ends of its holder.
void Fight_Begin(BuffResults& list, HeroFight& unit);
void Round_Begin(BuffResults& list, HeroFight& unit);
void Round_End(BuffResults& list, HeroFight& unit);
void Move_Begin(BuffResults& list, HeroFight& mover);
void Move_End(BuffResults& list, HeroFight& mover);
void Attack_Begin(BuffResults& list, HeroFight& attacker, HeroFight* target);
void Action_End(BuffResults& list, HeroFight& unit);

// These run a buff every time, but not again for what the event itself sets off.
void Phy_Damage(BuffResults& list, HeroFight& target, HeroFight& attacker, int damage);
void Mag_Damage(BuffResults& list, HeroFight& target, HeroFight& attacker, int damage);
void Will_Die(BuffResults& list, HeroFight& target, HeroFight& attacker);
void Health(BuffResults& list, HeroFight& healed);
// The attacker's buffs, acting on the target.
void Give_Phy_Damage(BuffResults& list, HeroFight& attacker, HeroFight& target, int damage);
void Give_Mag_Damage(BuffResults& list, HeroFight& attacker, HeroFight& target, int damage);
void Give_Health(BuffResults& list, HeroFight& healer);
void Critical(BuffResults& list, HeroFight& attacker, HeroFight& target, int damage);
void Give_Die(BuffResults& list, HeroFight& killer);
void Real_Die(BuffResults& list, HeroFight& dead, HeroFight& killer);
void Damage_No_Die(BuffResults& list, HeroFight& target, HeroFight& attacker, int damage);
// Gives and takes the buffs that hang on a threshold. Hit points are in ten-thousandths of the maximum.
void Hp_Change(BuffResults& list, HeroFight& unit, int before, int after);

}  // namespace game
