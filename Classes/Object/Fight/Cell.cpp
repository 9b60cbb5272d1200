/*
 * Keeps the auras of a place in two lists, one per side. Laying or lifting an aura changes the
 * list first and the occupant second. A unit that enters or leaves gains or loses the buffs of its
 * own side's list.
 */
#include "Classes/Object/Fight/Cell.h"

#include "Classes/Object/Fight/HeroFight.h"

namespace game {
namespace {
enum AuraSide { kOtherSide = 0, kOwnSide = 1 };

// `side` is relative to the caster: 1 from an enemy caster gives 1 != 1, so false and the enemy
// list, while 0 from the same caster gives true.
bool meantForPlayerSide(const HeroFight& caster, int side) {
  return side != (onPlayerSide(caster.owner) ? kOtherSide : kOwnSide);
}

// A buff already held from the same caster is not given twice.
void giveUnlessHeld(BuffResults& list, HeroFight& unit, int buffId, HeroFight& caster) {
  if (!unit.buffs.GetCasterBuff(buffId, caster)) unit.AddBuff(list, buffId, caster);
}
}  // namespace

void Cell::AddBuff(BuffResults& list, int buffId, HeroFight& caster, int side) {
  if (buffId == kNone) return;
  const bool playerSide = meantForPlayerSide(caster, side);
  aurasFor(playerSide).AddBuff(buffId, caster);
  if (occupant && onPlayerSide(occupant->owner) == playerSide)
    giveUnlessHeld(list, *occupant, buffId, caster);
}

void Cell::CancelBuff(BuffResults& list, int buffId, const HeroFight& caster, int side) {
  if (buffId == kNone) return;
  Buff_List& auras = aurasFor(meantForPlayerSide(caster, side));
  if (Buff* aura = auras.GetCasterBuff(buffId, caster)) {
    aura->alive = false;
    auras.Do_Del_Buff();
  }
  if (occupant) occupant->CancelBuff(list, buffId, caster);
}

void Cell::HeroEnter(BuffResults& list, HeroFight& unit) {
  aurasFor(onPlayerSide(unit.owner)).forEach([&](Buff& aura) {
    giveUnlessHeld(list, unit, aura.buffId, *aura.caster);
  });
}

void Cell::HeroLeave(BuffResults& list, HeroFight& unit) {
  aurasFor(onPlayerSide(unit.owner)).forEach([&](Buff& aura) {
    unit.CancelBuff(list, aura.buffId, *aura.caster);
  });
}

}  // namespace game
