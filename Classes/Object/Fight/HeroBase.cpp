/*
 * Computes a hero's values on demand and caches them, with one dirty bit for each value. Setting
 * or marking a value also marks those that grow from it, and the next reading combines the base
 * from the tables with lasting bonuses and buffs. Skills, equipment and relations feed those two
 * lists during set-up. Order matters there: learned skills are noted before InitSkill(), and
 * equipment is put on before InitRelation(), which may ask for a worn piece.
 */
#include "Classes/Object/Fight/HeroBase.h"

#include "Classes/Object/Fight/Fight_Base.h"
#include "Classes/Object/Fight/HeroFormulas.h"

namespace game {
namespace {
constexpr int kAttacksPerFight = 99999;
constexpr int kCountersPerRound = 1;
// Far more than any battlefield is wide; keeps a mistyped table from stalling the fight.
constexpr int kLargestSize = 32;

// Troop types ending in 5, 6 or 7 fight with magic, and so does this one.
constexpr int kMagicTower = 142;

eDamageType damageTypeOf(int troopType) {
  const int lastDigit = troopType % 10;
  return troopType == kMagicTower || (lastDigit >= 5 && lastDigit <= 7) ? kMagicDamage : kPhysicalDamage;
}

// Returns the bits of the values computed from this one. It must agree with what unmodifiedValue()
// and grownFrom() read; a dependency left out here would leave a stale value in the cache.
int valuesGrowingFrom(int number) {
  constexpr int kGrowWithLevel = 1 << MAXHP | 1 << DAMAGE | 1 << SPIRITS | 1 << EXPLOSIVE;
  switch (number) {
    case UNITTYPE:
      return kGrowWithLevel | 1 << MOVES;
    case LEVEL:
      return kGrowWithLevel;
    case FORCE:
      return 1 << DAMAGE;
    case INTELLIGENCE:
      return 1 << SPIRITS;
    case AGILITY:
      return 1 << EXPLOSIVE;
    default:
      return 0;
  }
}

// Numbers from tables pass through this before they are used as an index or a shift.
bool isValueNumber(int number) { return number >= 0 && number < HERODATACOUNT; }
}  // namespace

HeroBase::HeroBase(Fight_Base& fight, const heroRecord& hero, int level)
    : fight(fight),
      hero(hero),
      troop(GetTable().troop.row(hero.troopType)),
      skills(fight.memory()),
      buffs(fight.memory()),
      size_(std::clamp(hero.footprint, 0, kLargestSize)),
      equipIds_(&fight.memory().lists),
      attrs_(fight.memory()) {
  // Has to be kNone, because Get_Modify_Skill() takes any other content for a learned skill.
  skillReplacements_.fill(kNone);
  // These two are stored, not computed. The HeroFight around this base does not exist yet, so
  // nothing here may trigger a computation that needs unit().
  SetDataValue(UNITTYPE, hero.troopType);
  SetDataValue(LEVEL, level);
}

HeroFight& HeroBase::unit() { return static_cast<HeroFight&>(*this); }

int HeroBase::valueByNumber(int number) {
  return isValueNumber(number) ? GetDataValue(static_cast<HeroDataType>(number)) : 0;
}

void HeroBase::SetDataValue(HeroDataType type, int value) {
  // Only the upper end is limited. Reading MAXHP may itself recompute it and lower the stored HP.
  values_[type] = type == HP ? std::min(value, GetDataValue(MAXHP)) : value;
  // A value set by hand stays until it is marked again; then the computed one replaces it. Setting
  // DAMAGE, for instance, lasts until FORCE or LEVEL changes.
  dirtyFlags_ &= ~(1 << type);
  UpdateOtherFlag(type);
}

void HeroBase::markValue(int number) {
  if (!isValueNumber(number)) return;
  dirtyFlags_ |= 1 << number;
  UpdateOtherFlag(number);
}

// One pass is enough without following chains, since UNITTYPE and LEVEL name all their dependents
// directly and the values grown from attributes have none.
void HeroBase::UpdateOtherFlag(int number) { dirtyFlags_ |= valuesGrowingFrom(number); }

int HeroBase::UpdateDataValue(HeroDataType type) {
  // Cleared before computing, so that a reading of the same value on the way returns the stored
  // one instead of recursing.
  dirtyFlags_ &= ~(1 << type);
  const int value = computeValue(type);
  // Written directly, because SetDataValue(HP) would compare with the old maximum still in the
  // cache. With HP at 80, a maximum falling from 100 to 60 leaves 60, while one rising to 120
  // leaves 80.
  if (type == MAXHP) values_[HP] = std::min(values_[HP], value);
  // An unchanged result is not stored again, which spares the dependent values a needless mark.
  if (value != values_[type]) SetDataValue(type, value);
  return value;
}

int HeroBase::computeValue(HeroDataType type) {
  switch (type) {
    case UNITTYPE:
      return hero.troopType;
    case kDamageTypeValue:
      return damageTypeOf(hero.troopType);
    case HP:
      // Computing HP means filling it up, so marking HP restores the hero to its full maximum.
      return GetDataValue(MAXHP);
    default:
      break;
  }
  float factor = 1;
  const auto lasting = static_cast<float>(attrs_.Calculate(type, factor));
  const auto fromBuffs = static_cast<float>(buffs.Calculate(unit(), type, factor));
  if (type == LEVEL) return truncated(factor);
  // The factor covers the additions too: a base of 100 with additions of 10 and 20 and a factor of
  // 1.5 gives 195.
  return truncated(factor * (unmodifiedValue(type) + lasting + fromBuffs));
}

float HeroBase::unmodifiedValue(HeroDataType type) {
  switch (type) {
    case FORCE:
      return static_cast<float>(hero.force);
    case INTELLIGENCE:
      return static_cast<float>(hero.intelligence);
    case AGILITY:
      return static_cast<float>(hero.agility);
    case kAttacksLeft:
      return kAttacksPerFight;
    case kCountersLeft:
      return kCountersPerRound;
    case MAXHP:
      return grownFrom(hero.hpBase, troop.hpFactor, kHealthGrowth);
    case DAMAGE:
      // Reads the attribute's current value, so bonuses and buffs on FORCE carry over into DAMAGE;
      // the next two work alike. MAXHP starts from a fixed column instead.
      return grownFrom(GetDataValue(FORCE), troop.damageFactor, kFightingGrowth);
    case SPIRITS:
      return grownFrom(GetDataValue(INTELLIGENCE), troop.spiritsFactor, kFightingGrowth);
    case EXPLOSIVE:
      return grownFrom(GetDataValue(AGILITY), troop.explosiveFactor, kFightingGrowth);
    default:
      return static_cast<float>(troop.moves);
  }
}

float HeroBase::grownFrom(int attribute, int troopFactor, Growth growth) {
  // Level and factor are multiplied in 64 bits, so large table values cannot overflow before the
  // conversion to float.
  const auto perLevels = static_cast<float>(int64_t{GetDataValue(LEVEL)} * troopFactor);
  return growth.start(attribute) + perLevels * GetAttrRate(attribute, hero.growthGrade) / growth.divisor;
}

// These three read the maximum first, because a maximum that has just shrunk takes the hit points with it.
int HeroBase::missingHp() {
  const int64_t maximum = GetDataValue(MAXHP);
  return saturate(maximum - GetDataValue(HP));
}

float HeroBase::hpFraction() {
  const auto maximum = static_cast<float>(GetDataValue(MAXHP));
  return maximum == 0 ? 0 : static_cast<float>(GetDataValue(HP)) / maximum;
}

int HeroBase::hpShare(int parts) {
  const int maximum = GetDataValue(MAXHP);
  // Rounds down: 37 of 150 hit points in 100 parts is 3700 / 150 = 24. A maximum of 0 gives 0
  // instead of a division by zero.
  return maximum == 0 ? 0 : saturate(int64_t{GetDataValue(HP)} * parts / maximum);
}

void HeroBase::Modify_Skill(const DBItem& heroItem, int level) {
  for (int slot = 0; slot < std::ssize(skillReplacements_); ++slot) {
    if (hero.defaultSkill[slot] == kNone || hero.skillUnlockLevel[slot] > level) continue;
    // A replacement belongs to the skill, so of two slots with the same skill the later one decides.
    for (int same = 0; same < std::ssize(skillReplacements_); ++same) {
      if (hero.defaultSkill[same] == hero.defaultSkill[slot]) {
        // Written to all slots with this skill, because Get_Modify_Skill() looks only at the first
        // slot that matches.
        skillReplacements_[same] = itemExNumber(heroItem, HEDT_SKILL + slot);
      }
    }
  }
}

int HeroBase::Get_Modify_Skill(int skillId) const {
  const size_t slot = std::ranges::find(hero.defaultSkill, skillId) - hero.defaultSkill.begin();
  // A skill that is in no slot gives slot == kSkillSlots; the bounds test comes first and the id
  // is returned unchanged.
  return slot < kSkillSlots && skillReplacements_[slot] != kNone ? skillReplacements_[slot] : skillId;
}

void HeroBase::InitSkill() {
  for (size_t slot = 0; slot < kSkillSlots; ++slot) {
    if (hero.defaultSkill[slot] == kNone || GetDataValue(LEVEL) < hero.skillUnlockLevel[slot]) continue;
    const skillRecord* skill = skills.AddSkill(Get_Modify_Skill(hero.defaultSkill[slot]));
    if (!skill) continue;
    if (skill->passiveBuff != kNone) buffs.AddBuff(skill->passiveBuff, unit());
    // Unlike addBonus(), this marks nothing, so a value that has already been computed shows the
    // bonus only after its next mark.
    if (skill->attrBonus != kNone) attrs_.add(GetTable().modifier.row(skill->attrBonus), 0);
  }
}

void HeroBase::attachAndMark(int modifierId, int level) {
  if (modifierId != kNone) addBonus(GetTable().modifier.row(modifierId), level);
}

void HeroBase::addBonus(const refattrRecord& modifier, int level) {
  attrs_.add(modifier, level);
  for (int number : modifier.attr) {
    // Entries that are not value numbers do no harm, as markValue() ignores them.
    markValue(number);
    // The mark makes the next reading of HP return the new maximum, so a bonus on MAXHP also fills
    // the hero up.
    if (number == MAXHP) markValue(HP);
  }
}

bool HeroBase::relationHolds(const herorelationRecord& relation, int owner) const {
  // A required piece of equipment decides alone; the classes are then not looked at.
  if (relation.requiredEquip != kNone) return std::ranges::count(equipIds_, relation.requiredEquip) > 0;
  // Empty entries count as met, so a relation without any requirement holds. The search includes
  // this hero itself and units that have died, since `heroes` keeps them.
  return std::ranges::all_of(relation.requiredClass, [&](int classId) {
    if (classId == kNone) return true;
    // In a fight only the first hero of a class stands for it.
    const int wanted = GetTable().heroClass.row(classId).heroes[0];
    return std::ranges::any_of(fight.heroes, [&](const HeroFight* other) {
      return other->owner == owner && other->heroId() == wanted;
    });
  });
}

void HeroBase::InitRelation(int owner) {
  for (int relationId : hero.relation) {
    if (relationId == kNone) continue;
    const herorelationRecord& relation = GetTable().relation.row(relationId);
    // The hero's own level serves as the level of the bonus.
    if (relationHolds(relation, owner)) attachAndMark(relation.bonus, GetDataValue(LEVEL));
  }
}

void HeroBase::InitEquipByHero(const Lineup& lineup, const DBItem& heroItem, int maxLevel) {
  for (int slot : kEquipmentSlots) {
    const DBItem* piece = lineup.worn(heroItem, slot);
    if (!piece) continue;
    const int level = itemExNumber(*piece, EEDT_ENHANCELEVEL);
    // A piece enhanced to 30 counts as 20 under a maxLevel of 20, and one at 10 stays at 10.
    InitEquipByEquip(tableIdOf(*piece), maxLevel == kNone ? level : std::min(level, maxLevel));
  }
}

void HeroBase::InitEquipByEquip(int itemId, int level) {
  // The piece's own id is kept, and relationHolds() compares with that; only the table row is
  // found through linkedId().
  equipIds_.push_back(itemId);
  const equipmentsRecord& equipment = GetTable().equipment.row(linkedId(itemId));
  for (int modifierId : equipment.bonus) attachAndMark(modifierId, level);
  if (equipment.buff != kNone) buffs.AddBuff(equipment.buff, unit());
}

bool HeroBase::IsHaveEffectId(eEFFECTID kind) const {
  bool found = false;
  buffs.forEachEffect(kind, [&](const Buff&, const BuffEffect&) { found = true; });
  return found;
}

bool HeroBase::GetEffectParam_Bin(eEFFECTID kind, int param, int bit) const {
  bool found = false;
  buffs.forEachEffect(kind,
                      [&](const Buff&, const BuffEffect& effect) { found |= hasBit(effect.p[param], bit); });
  return found;
}

double HeroBase::GetBackHitDamageRef() const {
  double factor = 1;
  buffs.forEachEffect(kCounterFactor, [&](const Buff&, const BuffEffect& effect) {
    // Effects multiply: a parameter of 0 changes nothing, one equal to kWhole doubles the damage,
    // and two of those make it fourfold. Without effects the factor stays 1.
    factor *= (static_cast<double>(effect.p[0]) + kWhole) / kWhole;
  });
  return factor;
}

}  // namespace game
