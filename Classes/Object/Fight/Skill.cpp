/*
 * Casts a unit's skills. Skill_List tries its ready skills in order; each picks primary targets
 * around the caster, then splash targets around those, and puts its buffs on them while recording
 * the cast in the action. A cast sets the cooldown, which UpdataSkill counts down.
 */
#include "Classes/Object/Fight/Skill.h"

#include "Classes/Object/Fight/Fight_Base.h"
#include "Classes/Object/Fight/Targeting.h"

namespace game {
namespace {

HeroList targetsAround(GridPos centre, int areaId, int count, const skillRecord& skill, HeroFight& caster) {
  Fight_Base& fight = caster.fight;
  HeroList units = Get_Area_Hero(fight, areaId, centre);
  Get_Type_Hero(units, caster, skill.targetSide);
  Get_Hero_Priority(units, skill.priority, count, fight.random);
  return units;
}

// Primary targets and repeats are dropped only after the splash count is applied, so a splash of 2
// that picks one primary target adds a single new unit.
HeroList secondaryTargets(const HeroList& primary, const skillRecord& skill, HeroFight& caster) {
  HeroList secondary(primary.get_allocator());
  for (const HeroFight* centre : primary) {
    for (HeroFight* unit : targetsAround(centre->pos, skill.splash, skill.splashCount, skill, caster)) {
      if (std::ranges::count(primary, unit) == 0 && std::ranges::count(secondary, unit) == 0) {
        secondary.push_back(unit);
      }
    }
  }
  return secondary;
}

void putOn(BuffResults& list, const HeroList& targets, const std::array<int, 2>& buffIds, HeroFight& caster) {
  for (HeroFight* target : targets) {
    for (int buffId : buffIds) target->AddBuff(list, buffId, caster);
  }
}
}  // namespace

bool Skill::DoSkill(HeroAction& action, HeroFight& caster) {
  const skillRecord& skill = *row_;
  if (caster.GetEffectParam_Bin(kDisable, 0, lowByte(skill.category))) return false;
  // Both target lists are fixed before any buff of this cast lands, so the caster's first buff
  // cannot change who is hit.
  const HeroList primary = targetsAround(caster.pos, skill.range, skill.targetCount, skill, caster);
  if (primary.empty()) return false;
  const HeroList secondary = secondaryTargets(primary, skill, caster);

  HeroSkill& cast = *action.add_skilllist();
  cast.set_heroid(caster.heroIndex);
  cast.set_skillid(skill.id);
  BuffResults& list = *cast.mutable_bufflist();
  caster.AddBuff(list, skill.casterBuffBefore, caster);
  putOn(list, primary, skill.targetBuff, caster);
  putOn(list, secondary, skill.splashBuff, caster);
  caster.AddBuff(list, skill.casterBuffAfter, caster);
  // The casting turn counts too: with 3, a cast on turn 1 leaves 2, 1 and 0 after turns 1 to 3,
  // and the skill is ready on turn 4.
  if (skill.coolDown > 0) cooldown_ = skill.coolDown;
  return true;
}

const skillRecord* Skill_List::AddSkill(int skillId) {
  const skillRecord* row = GetTable().skill[skillId];
  if (row) skills_.emplace_back(*row);
  return row;
}

void Skill_List::castReady(HeroAction& action, HeroFight& caster) {
  for (Skill& skill : skills_) {
    if (skill.ready()) skill.DoSkill(action, caster);
  }
}

void Skill_List::UpdataSkill() {
  for (Skill& skill : skills_) skill.coolDown();
}

}  // namespace game
