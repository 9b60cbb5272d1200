/*
 * Turns a unit's attack value into a hit, takes or restores hit points, writes the entry and fires
 * the events that let buffs react. Both ways of doing damage test immunity first, then apply the
 * factors of buffs, take the points and record what follows in the `newbuff` list of the hit's own
 * entry. The caller of do_damage must run Die_Check itself, while set_damage does so at its end.
 * Random draws are used up in a fixed order, so moving one changes the fight.
 */
#include "Classes/Object/Fight/Damage.h"

#include "Classes/Object/Fight/BuffEvents.h"
#include "Classes/Object/Fight/Buff_Operation.h"
#include "Classes/Object/Fight/Fight_Base.h"
#include "engine/base/Log.h"

namespace game {
namespace {
thread_local bool logsHits = true;

// A chance that depends on how the attacker's EXPLOSIVE compares with the target's.
struct ChanceCurve {
  double perLead;
  double whenEqual;
  double perRatio;
  double whenZero;
};
constexpr ChanceCurve kSecondHitChance{0.3, 0.1, 0.2, -0.1};
constexpr ChanceCurve kCriticalChance{0.4, 0.15, 0.15, 0};

constexpr double kHitChance = 0.95;
constexpr float kCriticalFactor = 1.5f;
// A hit has 96 to 104 percent of its strength.
constexpr float kLeastPercent = 96;
constexpr float kSpreadPercent = 8;

float chanceOf(const ChanceCurve& curve, HeroFight& attacker, HeroFight& target) {
  const auto own = static_cast<float>(attacker.GetDataValue(EXPLOSIVE));
  const auto other = static_cast<float>(std::max(target.GetDataValue(EXPLOSIVE), 1));
  return static_cast<float>(own > other ? (own - other) / other * curve.perLead + curve.whenEqual
                                        : own / other * curve.perRatio + curve.whenZero);
}

// A change of hit points, with the unit's share of its maximum on both sides of it.
struct HpChange {
  int amount;
  int before;
  int after;
};

// Takes no more than the unit has: 50 damage to 30 HP takes 30, and to 0 HP nothing. `damage` must
// not be negative, or the bounds of the clamp would cross.
HpChange takeHp(HeroFight& unit, int damage) {
  const int before = unit.hpShare(kWhole);
  const int taken = std::clamp(unit.GetDataValue(HP), 0, damage);
  unit.addToValue(HP, -taken);
  return {taken, before, unit.hpShare(kWhole)};
}

bool shrugsOff(BuffResults& list, const HeroFight& target, int buffId, eDamageType type) {
  if (!target.GetEffectParam_Bin(kDamageImmunity, 0, type)) return false;
  addEntry(list, target.heroIndex, buffId, HT_NODAMAGE);
  return true;
}

// The target's buffs react before the attacker's. Drain damage fires neither typed event of the
// target, yet goes down the magic branch for the attacker.
void fireDamageEvents(BuffResults& list, HeroFight& attacker, HeroFight& target, HpChange loss,
                      eDamageType type) {
  if (type == kPhysicalDamage) Phy_Damage(list, target, attacker, loss.amount);
  if (type == kMagicDamage) Mag_Damage(list, target, attacker, loss.amount);
  Hp_Change(list, target, loss.before, loss.after);
  if (type == kPhysicalDamage) {
    Give_Phy_Damage(list, attacker, target, loss.amount);
  } else {
    Give_Mag_Damage(list, attacker, target, loss.amount);
  }
}
}  // namespace

// How strong a hit is.

int HeroFight::try_attack_damage(eDamageType type) {
  return std::max(GetDataValue(type == kMagicDamage ? SPIRITS : DAMAGE), 1);
}

int HeroFight::get_lianji(HeroFight& target) {
  const float chance = chanceOf(kSecondHitChance, *this, target);
  return fight.random.fraction() < chance ? 2 : 1;
}

HitType HeroFight::get_hit_type(HeroFight& target) {
  const float chance = chanceOf(kCriticalChance, *this, target);
  // One draw settles both questions: with a critical chance of 0.15, a draw of 0.1 is critical,
  // 0.5 normal and 0.96 a miss. The miss is tested first, so even a chance above 1 can't remove
  // it.
  const float drawn = fight.random.fraction();
  if (drawn > kHitChance) return HT_MISS;
  return drawn < chance ? HT_CRITICAL : HT_NORMAL;
}

int HeroFight::get_attack_damage(HeroFight& target, HitType& hit, eDamageType type) {
  int base = try_attack_damage(type);
  hit = get_hit_type(target);
  // A miss leaves before the strength is drawn and so uses one draw fewer.
  if (hit == HT_MISS) return 0;
  if (hit == HT_CRITICAL) base = truncated(static_cast<float>(base) * kCriticalFactor);
  const float percent = fight.random.fraction() * kSpreadPercent + kLeastPercent;
  return std::max(truncated(static_cast<float>(base) * percent / 100), 1);
}

// What a hit does.

int do_damage(BuffResults& list, HitType hit, HeroFight& attacker, HeroFight& target, int damage,
              eDamageType type) {
  // Immunity comes before the miss, so an immune target is recorded as HT_NODAMAGE even when the
  // attack missed.
  if (shrugsOff(list, target, attacker.normalBuff, type)) return 0;
  if (hit == HT_MISS) {
    addEntry(list, target.heroIndex, attacker.normalBuff, HT_MISS);
    return 0;
  }
  damage = std::max(Buff_Operation::modifiedDamage(damage, attacker, target, type), 1);
  const HpChange loss = takeHp(target, damage);
  if (logsHits) {
    engine::log(engine::LogLevel::Debug, "fight", "[%d]->[%d] Attack damage=%d", attacker.heroId(),
                target.heroId(), damage);
  }
  // The entry shows the full damage, while the events and the return value use the points really
  // lost.
  BuffResults& caused = *addEntry(list, target.heroIndex, attacker.normalBuff, hit, damage).mutable_newbuff();
  if (hit == HT_CRITICAL) Critical(caused, attacker, target, loss.amount);
  fireDamageEvents(caused, attacker, target, loss, type);
  return loss.amount;
}

int set_damage(BuffResults& list, HeroFight& caster, const Buff& buff, HeroFight& target, int damage,
               eDamageType type) {
  if (shrugsOff(list, target, buff.buffId, type)) return 0;
  // Protection of more than the whole must not turn damage into healing.
  damage = std::max(Buff_Operation::modifiedDamage(damage, caster, target, type), 0);
  const HpChange loss = takeHp(target, damage);
  if (logsHits) {
    engine::log(engine::LogLevel::Debug, "fight", "[%d]->[%d] buff=%d damage=%d", caster.heroId(),
                target.heroId(), buff.buffId, damage);
  }
  // Without a loss there are no events and no death check, just an entry that reads as a miss.
  if (loss.amount == 0) {
    addEntry(list, target.heroIndex, buff.buffId, HT_MISS);
    return 0;
  }
  BuffResults& caused = *addEntry(list, target.heroIndex, buff.buffId, HT_NORMAL, damage).mutable_newbuff();
  fireDamageEvents(caused, caster, target, loss, type);
  Die_Check(caused, caster, target, loss.amount, type);
  return loss.amount;
}

void set_health(BuffResults& list, HeroFight& healer, const Buff& buff, HeroFight& target, int amount) {
  // The cap comes after the factors of buffs, so that they can't lift the unit above its maximum.
  amount = std::min(Buff_Operation::modifiedHealing(amount, healer, target), target.missingHp());
  if (amount < 1) return;
  const int before = target.hpShare(kWhole);
  target.addToValue(HP, amount);
  BuffResults& caused = *addEntry(list, target.heroIndex, buff.buffId, HT_HEALTH, amount).mutable_newbuff();
  Hp_Change(caused, target, before, target.hpShare(kWhole));
  Health(caused, target);
  Give_Health(caused, healer);
}

bool Die_Check(BuffResults& list, HeroFight& attacker, HeroFight& target, int damage, eDamageType type) {
  // Buffs that react to Will_Die may restore hit points, so these are read again below before the
  // death is final.
  if (!target.dead && target.GetDataValue(HP) < 1) Will_Die(list, target, attacker);
  // An effect of this very hit may have killed it already, and nobody dies twice.
  if (target.dead) return true;
  if (target.GetDataValue(HP) >= 1) {
    if (type == kPhysicalDamage || type == kMagicDamage) Damage_No_Die(list, target, attacker, damage);
    return false;
  }
  // When the two events below run, the unit is already marked dead, its cell is free and the fight
  // may be decided.
  target.fight.die(target, list);
  Give_Die(list, attacker);
  Real_Die(list, target, attacker);
  return true;
}

void setHitLogging(bool on) { logsHits = on; }

}  // namespace game
