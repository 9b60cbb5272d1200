/*
 * Turns the moments of a fight into runs of buffs. Each event says whose buffs are scanned, which
 * unit they act on and who the other party is; fire then takes the reacting buffs one by one,
 * marking each as run. The runs go through Buff_Operation::Do_Buff, except in Hp_Change, which
 * reads the effects itself.
 */
#include "Classes/Object/Fight/BuffEvents.h"

#include "Classes/Object/Fight/Buff_Operation.h"
#include "Classes/Object/Fight/Fight_Base.h"

namespace game {
namespace {

// Goes by place in the list, so a reacting buff that a run appends is reached in the same firing.
// Nested firings of one event share the marks: if a damage buff hurts its own holder, the inner
// firing runs just the buffs that have not had their turn, and the count falls from 2 to 1 without
// rearming. Events below kPhyDamage are not rearmed here at all.
template <class Run>
void fire(HeroFight& scanned, eBUFFEVENTTYPE event, Run run) {
  if (!scanned.buffs.mayReactTo(event)) return;
  const Buff_List::Walk walk(scanned.buffs);
  ++scanned.firings[event];
  size_t next = 0;
  while (Buff* buff = scanned.buffs.Get_Event_Buff(event, next)) run(*buff);
  // Were an inner firing to rearm the buffs, the outer one would run them again, possibly for ever.
  if (--scanned.firings[event] == 0 && event >= kPhyDamage) scanned.buffs.rearm(event);
}

// The buffs come from `scanned`, but their effects take `holder` as the unit that carries them.
// The two differ when an attacker's buffs act on its target.
void fireOn(BuffResults& list, HeroFight& scanned, HeroFight& holder, eBUFFEVENTTYPE event, HeroFight* other,
            int value) {
  fire(scanned, event, [&](Buff& buff) { Buff_Operation::Do_Buff(list, holder, buff, event, value, other); });
}

void fireOwn(BuffResults& list, HeroFight& unit, eBUFFEVENTTYPE event, HeroFight* other = nullptr,
             int value = 0) {
  fireOn(list, unit, unit, event, other, value);
}

// With a threshold of 3000, a fall from 3500 to 2500 gives the buff, a further fall to 2000 does
// nothing, and healing to exactly 3000 takes it off unless the first parameter is set. The first
// living buff with that id is chosen, whoever cast it.
void crossThreshold(BuffResults& list, HeroFight& unit, const Buff& buff, const BuffEffect& effect,
                    int before, int after) {
  const bool staysWhenHealed = effect.p[0] != 0;
  const int threshold = effect.p[1];
  const int buffId = effect.p[2];
  if (before >= threshold && after < threshold) {
    unit.AddBuff(list, buffId, *buff.caster);
  } else if (before < threshold && after >= threshold && !staysWhenHealed) {
    unit.takeOff(list, unit.buffs.find([&](const Buff& held) { return held.buffId == buffId; }));
  }
}
}  // namespace

void Fight_Begin(BuffResults& list, HeroFight& unit) { fireOwn(list, unit, kFightBegin); }
void Round_Begin(BuffResults& list, HeroFight& unit) { fireOwn(list, unit, kRoundBegin); }
void Round_End(BuffResults& list, HeroFight& unit) { fireOwn(list, unit, kRoundEnd); }
void Move_Begin(BuffResults& list, HeroFight& mover) { fireOwn(list, mover, kMoveBegin); }
void Move_End(BuffResults& list, HeroFight& mover) { fireOwn(list, mover, kMoveEnd); }
void Action_End(BuffResults& list, HeroFight& unit) { fireOwn(list, unit, kActionEnd); }
void Health(BuffResults& list, HeroFight& healed) { fireOwn(list, healed, kHealth); }
void Give_Health(BuffResults& list, HeroFight& healer) { fireOwn(list, healer, kGiveHealth); }
void Give_Die(BuffResults& list, HeroFight& killer) { fireOwn(list, killer, kGiveDie); }

void Attack_Begin(BuffResults& list, HeroFight& attacker, HeroFight* target) {
  fireOwn(list, attacker, kAttackBegin, target);
}

void Phy_Damage(BuffResults& list, HeroFight& target, HeroFight& attacker, int damage) {
  fireOwn(list, target, kPhyDamage, &attacker, damage);
}

void Mag_Damage(BuffResults& list, HeroFight& target, HeroFight& attacker, int damage) {
  fireOwn(list, target, kMagDamage, &attacker, damage);
}

void Will_Die(BuffResults& list, HeroFight& target, HeroFight& attacker) {
  fireOwn(list, target, kWillDie, &attacker);
}

// The attacker is the other unit here, so a kHealFromDamage effect set to kHealOther heals it by a
// share of the damage it dealt.
void Give_Phy_Damage(BuffResults& list, HeroFight& attacker, HeroFight& target, int damage) {
  fireOn(list, attacker, target, kGivePhyDamage, &attacker, damage);
}

void Give_Mag_Damage(BuffResults& list, HeroFight& attacker, HeroFight& target, int damage) {
  fireOn(list, attacker, target, kGiveMagDamage, &attacker, damage);
}

// The attacker stays the holder here, unlike in the two events above.
void Critical(BuffResults& list, HeroFight& attacker, HeroFight& target, int damage) {
  fireOwn(list, attacker, kCritical, &target, damage);
}

void Real_Die(BuffResults& list, HeroFight& dead, HeroFight& killer) {
  fireOwn(list, dead, kRealDie, &killer);
}

void Damage_No_Die(BuffResults& list, HeroFight& target, HeroFight& attacker, int damage) {
  fireOwn(list, target, kDamageNoDie, &attacker, damage);
}

// The kind of the effect is not looked at: a slot that reacts to kHpChange is read as stay flag,
// threshold and buff id.
void Hp_Change(BuffResults& list, HeroFight& unit, int before, int after) {
  fire(unit, kHpChange, [&](const Buff& buff) {
    for (int slot = 0; slot < Buff::kSlots; ++slot) {
      const BuffEffect effect = buff.effect(slot);
      if (effect.reactsTo(kHpChange)) crossThreshold(list, unit, buff, effect, before, after);
    }
  });
}

}  // namespace game
