#pragma once

#include <array>
#include <vector>

#include "Classes/Object/Fight/Attr_List.h"
#include "Classes/Object/Fight/Buff_List.h"
#include "Classes/Object/Fight/HeroGrowth.h"
#include "Classes/Object/Fight/Lineup.h"
#include "Classes/Object/Fight/Skill.h"

namespace game {

class Fight_Base;

// The fourteen values of a fighting hero, with the skills, bonuses and buffs that they come from. A value is
// computed when it is read after having been marked, so a bonus counts from the first reading after its mark.
class HeroBase {
 public:
  HeroBase(const HeroBase&) = delete;

  int GetDataValue(HeroDataType type) {
    return hasBit(dirtyFlags_, type) ? UpdateDataValue(type) : values_[type];
  }
  // For a value's number that comes from a table: 0 when there is no such value.
  int valueByNumber(int number);
  // HP is limited to MAXHP.
  void SetDataValue(HeroDataType type, int value);
  void addToValue(HeroDataType type, int64_t change) {
    SetDataValue(type, saturate(GetDataValue(type) + change));
  }
  // Has the value with this number, and those that grow from it, computed anew.
  void markValue(int number);

  int missingHp();
  float hpFraction();
  // The hit points in `parts` parts of the maximum.
  int hpShare(int parts);

  // Takes the learned skill levels from the hero's card. Comes before InitSkill.
  void Modify_Skill(const DBItem& heroItem, int level);
  int Get_Modify_Skill(int skillId) const;
  // Adds the skills that the hero's level has opened, with their passive buffs and bonuses.
  void InitSkill();
  // Adds the bonuses of the relations that hold among the units of `owner`.
  void InitRelation(int owner);
  // Puts on what the card wears, enhanced no further than `maxLevel` unless that is -1.
  void InitEquipByHero(const Lineup& lineup, const DBItem& heroItem, int maxLevel);
  void InitEquipByEquip(int itemId, int level);
  // A lasting bonus. The row must outlive the fight.
  void addBonus(const refattrRecord& modifier, int level);

  // Whether a buff has an effect of this kind.
  bool IsHaveEffectId(eEFFECTID kind) const;
  // Whether it has one whose parameter `param` has the bit.
  bool GetEffectParam_Bin(eEFFECTID kind, int param, int bit) const;
  // The factor on the damage of its counter-attacks.
  double GetBackHitDamageRef() const;

  int heroId() const { return hero.id; }
  int troopClass() const { return troop.troopClass; }
  // The side of the square of cells that it covers.
  int size() const { return size_; }

  Fight_Base& fight;
  const heroRecord& hero;
  const bzRecord& troop;
  Skill_List skills;
  Buff_List buffs;

 protected:
  // Only ever the base of a HeroFight.
  HeroBase(Fight_Base& fight, const heroRecord& hero, int level);
  ~HeroBase() = default;

 private:
  static constexpr size_t kSkillSlots = std::tuple_size_v<decltype(heroRecord::defaultSkill)>;

  HeroFight& unit();
  int UpdateDataValue(HeroDataType type);
  int computeValue(HeroDataType type);
  float unmodifiedValue(HeroDataType type);
  float grownFrom(int attribute, int troopFactor, Growth growth);
  void UpdateOtherFlag(int number);
  void attachAndMark(int modifierId, int level);
  bool relationHolds(const herorelationRecord& relation, int owner) const;

  int size_;
  std::array<int, HERODATACOUNT> values_{};
  int dirtyFlags_ = (1 << HERODATACOUNT) - 1;
  std::pmr::vector<int> equipIds_;
  // The learned skill that takes the place of each slot's own; -1 for none.
  std::array<int, kSkillSlots> skillReplacements_;
  Attr_List attrs_;
};

}  // namespace game
