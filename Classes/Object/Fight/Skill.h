#pragma once

#include <vector>

#include "Classes/Object/Fight/FightMemory.h"

namespace game {

// One skill of a unit, which it casts at the start of its turn whenever it is ready and finds a target.
class Skill {
 public:
  explicit Skill(const skillRecord& row) : row_(&row), cooldown_(row.passive ? kNeverCast : 0) {}

  bool ready() const { return cooldown_ == 0; }
  void coolDown() { cooldown_ -= cooldown_ > 0; }

  // Casts it and records the cast in `action`. False, and nothing recorded, when it is blocked or has no
  // target.
  bool DoSkill(HeroAction& action, HeroFight& caster);

 private:
  static constexpr int kNeverCast = -1;

  const skillRecord* row_;
  int cooldown_;
};

// A unit's skills in the order of its slots.
class Skill_List {
 public:
  explicit Skill_List(FightMemory& memory) : skills_(&memory.lists) {}

  // The skill's row, or null, and nothing added, when the table lacks it.
  const skillRecord* AddSkill(int skillId);
  void castReady(HeroAction& action, HeroFight& caster);
  // Counts the cooldowns down at the end of the owner's turn.
  void UpdataSkill();

 private:
  std::pmr::vector<Skill> skills_;
};

}  // namespace game
