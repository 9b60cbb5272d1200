/*
 * Puts buffs on a battlefield unit, counts them down and takes them off, and tests whether one
 * unit can strike another. AddBuff settles immunity and exclusion groups first, then stores the
 * buff and runs its effects. An ending has two steps: DeleteBuff marks the buff as no longer
 * alive, and a later Do_Del_Buff clears out what was marked. Entries go to the caller's
 * BuffResults list, except in the countdown, which has none.
 */
#include "Classes/Object/Fight/HeroFight.h"

#include "Classes/Object/Fight/Buff_Operation.h"
#include "Classes/Object/Fight/Fight_Base.h"

namespace game {
namespace {
// What the record names instead of a buff that the unit is immune to.
constexpr int kImmuneBuffId = 0;

int longestRangeOf(const bzRecord& troop) {
  // Each entry of the attack range is a key for an offset, so it is turned back into a cell and
  // measured from the origin. An empty range gives 0.
  int longest = 0;
  for (int distance : troop.attackRange) longest = std::max(longest, stepsBetween(cellOfKey(distance), {}));
  return longest;
}

int normalBuffOf(const bzRecord& troop) {
  return troop.normalSkill == kNone ? kNone : GetTable().skill.row(troop.normalSkill).targetBuff[0];
}
}  // namespace

HeroFight::HeroFight(Fight_Base& fight, const heroRecord& hero, int level, int heroIndex, GridPos pos,
                     OwnerType owner, int aiMode)
    : HeroBase(fight, hero, level),
      heroIndex(heroIndex),
      owner(owner),
      aiMode(aiMode),
      normalSkill(troop.normalSkill),
      normalBuff(normalBuffOf(troop)),
      longestRange(longestRangeOf(troop)),
      pos(pos),
      movement_(GetTable().movement.row(troop.troopClass)) {}

int HeroFight::terrainType() const { return fight.terrain.terrainTypeAt(pos); }

bool HeroFight::reaches(const HeroFight& target) const {
  if (size() == 0 || target.size() == 0) return false;
  // Every offset between a cell of the one square and a cell of the other.
  for (int row = 1 - target.size(); row < size(); ++row) {
    for (int col = 1 - target.size(); col < size(); ++col) {
      // One offset stands for all pairs of cells that lie equally far apart. A unit of size 1
      // against one of size 2 tries -1 and 0 both ways, four keys in all.
      const int distance = distanceKey({pos.row + row, pos.col + col}, target.pos);
      if (std::ranges::find(troop.attackRange, distance) != troop.attackRange.end()) return true;
    }
  }
  return false;
}

// How strong its hits are is worked out in Damage.cpp.

bool HeroFight::AddBuff(BuffResults& list, int buffId, HeroFight& caster) {
  const buffRecord* row = buffId == kNone || dead ? nullptr : GetTable().buff[buffId];
  if (!row) return false;
  if (GetEffectParam_Bin(kBuffImmunity, 0, lowByte(row->category))) {
    addEntry(list, heroIndex, kImmuneBuffId, HT_EFFECT);
    return false;
  }
  const Buff_List::Walk walk(buffs);
  const HeroFight* rivalsOf = row->exclusiveAnyCaster == 1 ? nullptr : &caster;
  // A rival with the same id is refreshed in place. One with another id ends first, so its removal
  // effects run before the new buff's.
  if (Buff* rival = Get_Same_Caster_Huchi_Buff(row->exclusionGroup, rivalsOf)) {
    if (rival->buffId == buffId) {
      refresh(list, *rival);
      return true;
    }
    endBuff(list, *rival);
  }
  Buff* buff = buffs.AddBuff(buffId, caster);
  if (!buff) {
    fight.cascade.report(buffId);
    return false;
  }
  // A buff of 0 rounds acts once: its effects run while it is in the list, then it is deleted and
  // purged.
  const bool instant = buff->rounds == 0;
  addEntry(list, heroIndex, buffId, instant ? HT_EFFECT : HT_ADDBUFF);
  Buff_Operation::Do_Buff(list, *this, *buff, kBuffPutOn);
  if (instant) {
    DeleteBuff(*buff);
    buffs.Do_Del_Buff();
  }
  return true;
}

// The first buff of an exclusion group, from `caster` or, for null, from anybody.
Buff* HeroFight::Get_Same_Caster_Huchi_Buff(int group, const HeroFight* caster) const {
  if (group == kNone) return nullptr;
  return buffs.find([&](const Buff& buff) {
    return buff.row->exclusionGroup == group && (!caster || buff.caster == caster);
  });
}

void HeroFight::refresh(BuffResults& list, Buff& buff) {
  // The stack is added before the effects run, so they meet the new count. The buff keeps its
  // caster, even if another unit's cast refreshed it.
  if (buff.stacks < buff.row->maxStacks) ++buff.stacks;
  buff.rounds = buff.row->duration;
  Buff_Operation::Do_Buff(list, *this, buff, kBuffPutOn);
  addEntry(list, heroIndex, buff.buffId, HT_EFFECT);
}

void HeroFight::announceEnd(BuffResults& list, Buff& buff) {
  Buff_Operation::Do_Buff(list, *this, buff, kBuffRemoved);
  addEntry(list, heroIndex, buff.buffId, HT_DELBUFF);
}

void HeroFight::DeleteBuff(Buff& buff) {
  buff.alive = false;
  if (!buff.reactsTo(kBuffRemoved)) return;
  // The removal event came while the buff still counted; a value read since then would keep its bonus.
  for (int slot = 0; slot < Buff::kSlots; ++slot) {
    const BuffEffect effect = buff.effect(slot);
    if (effect.reactsTo(kBuffRemoved)) markValue(Buff_Operation::modifiedValue(effect));
  }
}

void HeroFight::endBuff(BuffResults& list, Buff& buff) {
  const Buff_List::Walk walk(buffs);
  announceEnd(list, buff);
  DeleteBuff(buff);
}

void HeroFight::takeOff(BuffResults& list, Buff* buff) {
  if (!buff) return;
  endBuff(list, *buff);
  buffs.Do_Del_Buff();
}

void HeroFight::CancelBuff(BuffResults& list, int buffId, const HeroFight& caster) {
  takeOff(list, buffs.GetCasterBuff(buffId, caster));
}

void HeroFight::UpdataBuff() {
  buffs.forEach([&](Buff& buff) {
    buff.eventsDone = 0;
    // A buff with 2 rounds drops to 1 at the first call and is deleted at the second. Nothing is
    // announced here, so removal effects need announceEnd beforehand.
    if (buff.rounds > 1) {
      --buff.rounds;
    } else if (!buff.permanent()) {
      DeleteBuff(buff);
    }
  });
  buffs.Do_Del_Buff();
}

void HeroFight::CheckMoveBegin(BuffResults& list) {
  // The cell is looked up at pos, so this has to run before pos changes, and CheckMoveend after.
  // Where there is no cell, nothing happens.
  if (Cell* cell = fight.terrain.find(pos)) cell->HeroLeave(list, *this);
}

void HeroFight::CheckMoveend(BuffResults& list) {
  if (Cell* cell = fight.terrain.find(pos)) cell->HeroEnter(list, *this);
}

}  // namespace game
