#pragma once

#include <array>
#include <vector>

#include "Classes/Object/Fight/HeroBase.h"

namespace game {

using HeroList = std::pmr::vector<HeroFight*>;

// A unit's tactics as three digits. Hundreds: 0 never moves, 2 advances on the enemy, else moves only to
// attack. Tens: 0 never attacks.
constexpr int kAdvanceAndAttack = 220;

// A hero on the battlefield: where it stands, whose it is, how it strikes and what is put on it.
class HeroFight final : public HeroBase {
 public:
  HeroFight(Fight_Base& fight, const heroRecord& hero, int level, int heroIndex, GridPos pos, OwnerType owner,
            int aiMode);

  bool isAllyOf(const HeroFight& other) const { return onPlayerSide(owner) == onPlayerSide(other.owner); }
  // An enemy, or for a confused unit one of its own side.
  bool mayAttack(const HeroFight& other) const { return isAllyOf(other) == confused(); }
  bool confused() const { return IsHaveEffectId(kConfusion); }
  bool rooted() const { return GetEffectParam_Bin(kDisable, 0, kRootedBit); }
  bool disarmed() const { return GetEffectParam_Bin(kDisable, 0, kDisarmedBit); }

  bool moves() const { return aiMode / 100 % 10 != 0; }
  bool advances() const { return aiMode / 100 % 10 == 2; }
  bool attacks() const { return aiMode / 10 % 10 != 0; }

  // The terrain under its upper left cell.
  int terrainType() const;
  // The movement points that entering such terrain takes, negative when it cannot.
  int moveCost(int terrainType) const {
    if (static_cast<size_t>(terrainType) < movement_.moveCost.size()) return movement_.moveCost[terrainType];
    // The costs are the columns after the key, so a cell without terrain costs the key itself.
    return terrainType == kNone ? movement_.id : kImpassable;
  }
  // Whether it has `target` in its attack range.
  bool reaches(const HeroFight& target) const;

  eDamageType Get_DamageType() {
    return GetDataValue(kDamageTypeValue) == 1 ? kMagicDamage : kPhysicalDamage;
  }
  // The strength of a hit before any chance.
  int try_attack_damage(eDamageType type);
  // Draws whether an attack has one hit or two.
  int get_lianji(HeroFight& target);
  // Draws HT_MISS, HT_NORMAL or HT_CRITICAL.
  HitType get_hit_type(HeroFight& target);
  // Draws the kind of a hit and its strength.
  int get_attack_damage(HeroFight& target, HitType& hit, eDamageType type);

  // Puts a buff on, or refreshes it, runs it and records it. False when it was refused.
  bool AddBuff(BuffResults& list, int buffId, HeroFight& caster);
  // Runs a buff's removal effects and records that it ends.
  void announceEnd(BuffResults& list, Buff& buff);
  void DeleteBuff(Buff& buff);
  // Announces the end of a buff and deletes it.
  void endBuff(BuffResults& list, Buff& buff);
  // Ends and purges a buff, if `buff` is one.
  void takeOff(BuffResults& list, Buff* buff);
  void CancelBuff(BuffResults& list, int buffId, const HeroFight& caster);
  // Counts the buffs down at the end of its turn.
  void UpdataBuff();

  // Loses the auras of the cell that it leaves, and gains those of the cell that it reaches.
  void CheckMoveBegin(BuffResults& list);
  void CheckMoveend(BuffResults& list);

  // Its number in the record.
  const int heroIndex;
  const OwnerType owner;
  // A tower loses its attack when its ammunition runs out.
  int aiMode;
  const int normalSkill;
  // The buff id that its hits are recorded with.
  const int normalBuff;
  // The most steps that lie between it and a cell that it can attack.
  const int longestRange;
  // Its upper left cell.
  GridPos pos;
  GridPos deathPos;
  bool dead = false;
  // It has had its turn this round.
  bool acted = false;
  // How many firings of each event on this unit have begun and not ended.
  std::array<uint8_t, kBuffEventCount> firings{};

 private:
  static constexpr int kImpassable = -1;
  static constexpr int kRootedBit = 0;
  static constexpr int kDisarmedBit = 1;

  Buff* Get_Same_Caster_Huchi_Buff(int group, const HeroFight* caster) const;
  void refresh(BuffResults& list, Buff& buff);

  const bmRecord& movement_;
};

}  // namespace game
