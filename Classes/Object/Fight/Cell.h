#pragma once

#include "Classes/Object/Fight/Buff_List.h"

namespace game {

// One place of the battlefield: its terrain, who stands on it and the auras that lie on it.
class Cell {
 public:
  Cell(int terrainType, FightMemory& memory)
      : terrainType(terrainType), allyBuffs_(memory), enemyBuffs_(memory) {}

  // Lays an aura for the caster's own side (`side` 1) or the other one (0), and takes it away again.
  void AddBuff(BuffResults& list, int buffId, HeroFight& caster, int side);
  void CancelBuff(BuffResults& list, int buffId, const HeroFight& caster, int side);

  void HeroEnter(BuffResults& list, HeroFight& unit);
  void HeroLeave(BuffResults& list, HeroFight& unit);

  const int terrainType;
  HeroFight* occupant = nullptr;

 private:
  Buff_List& aurasFor(bool playerSide) { return playerSide ? allyBuffs_ : enemyBuffs_; }

  Buff_List allyBuffs_;
  Buff_List enemyBuffs_;
};

}  // namespace game
