/*
 * Plays out one exchange: the attacker's hits, each with its pierce, then a chase after a kill or
 * a counter otherwise. A Strike opens an entry in the action's attack list as it is constructed
 * and records its hits and deaths there, so the order of strikes is the order of the record.
 * Damage and death are separate steps, which lets several hits share one death check.
 */
#include "Classes/Object/Fight/Attack.h"

#include "Classes/Object/Fight/Damage.h"
#include "Classes/Object/Fight/Fight_Base.h"

namespace game {
namespace {
constexpr double kNextHitFactor = 0.8;
constexpr double kPierceFactor = 0.5;
constexpr double kChaseFactor = 0.5;
constexpr double kCounterHitFactor = 0.6;
constexpr double kCounterPierceFactor = 0.3;

// One strike of the record: a hit, and the piercing hit that goes with it.
class Strike {
 public:
  // Opens the entry at once, so construct one only when a hit is sure to follow: deathCheck reads
  // the last hit and needs one to exist.
  Strike(HeroAction& action, HeroFight& striker, eDamageType type) : striker_(striker), type_(type) {
    HeroSkill& entry = *action.add_attacklist();
    entry.set_heroid(striker.heroIndex);
    entry.set_skillid(striker.normalSkill);
    hits_ = entry.mutable_bufflist();
  }

  // Returns the hit points taken.
  int Attack_Once(HeroFight& target, double factor) {
    HitType hit = HT_MISS;
    const auto strength = static_cast<float>(striker_.get_attack_damage(target, hit, type_));
    return do_damage(*hits_, hit, striker_, target, truncated(strength * static_cast<float>(factor)), type_);
  }

  // A death is shown after the strike's last hit, whomever that struck.
  bool deathCheck(HeroFight& target, int damage) {
    return Die_Check(*hits_->rbegin()->mutable_newbuff(), striker_, target, damage, type_);
  }

  void pierceThrough(GridPos cell, double factor) {
    if (!striker_.IsHaveEffectId(kPierce)) return;
    // Mirrors the striker across the struck cell: from column 3, a hit on column 4 pierces to
    // column 5, and one on column 5 to column 7.
    const GridPos behind{2 * cell.row - striker_.pos.row, 2 * cell.col - striker_.pos.col};
    HeroFight* unit = striker_.fight.terrain.occupantAt(behind);
    if (unit && !unit->dead && !unit->isAllyOf(striker_)) deathCheck(*unit, Attack_Once(*unit, factor));
  }

 private:
  HeroFight& striker_;
  eDamageType type_;
  BuffResults* hits_;
};

void chase(HeroAction& action, HeroFight& attacker, double factor) {
  if (attacker.dead || !attacker.IsHaveEffectId(kChase)) return;
  // One victim at most: the first living unit, in the fight's order, that the attacker may attack
  // and reaches.
  for (HeroFight* unit : attacker.fight.heroes) {
    if (unit->dead || !attacker.mayAttack(*unit) || !attacker.reaches(*unit)) continue;
    Strike strike(action, attacker, attacker.Get_DamageType());
    strike.deathCheck(*unit, strike.Attack_Once(*unit, factor));
    return;
  }
}

bool canStrikeBack(HeroFight& unit, const HeroFight& against) {
  return unit.GetDataValue(kCountersLeft) >= 1 && !unit.disarmed() && !against.IsHaveEffectId(kNoCounter);
}

// True when the target died of it.
bool strikeBack(HeroAction& action, HeroFight& unit, HeroFight& target) {
  Strike strike(action, unit, kPhysicalDamage);
  const double factor = unit.GetBackHitDamageRef();
  const int damage = strike.Attack_Once(target, factor * kCounterHitFactor);
  unit.addToValue(kCountersLeft, -1);
  strike.pierceThrough(target.pos, factor * kCounterPierceFactor);
  return strike.deathCheck(target, damage);
}

void counter(HeroAction& action, HeroFight& attacker, HeroFight& target) {
  if (attacker.dead || attacker.Get_DamageType() != kPhysicalDamage || !canStrikeBack(target, attacker) ||
      !target.reaches(attacker) || !target.mayAttack(attacker)) {
    return;
  }
  // The answer to a counter needs both units alive. It spends one of the attacker's own counters
  // and is not answered in turn.
  if (strikeBack(action, target, attacker) || target.dead) return;
  if (canStrikeBack(attacker, target) && attacker.IsHaveEffectId(kCounterTheCounter)) {
    strikeBack(action, attacker, target);
  }
}
}  // namespace

void Attack(HeroFight& attacker, HeroAction& action, GridPos cell) {
  HeroFight* target = attacker.fight.terrain.occupantAt(cell);
  if (!target) return;
  float factor = 1;
  int64_t damage = 0;
  bool killed = false;
  for (int hitsLeft = attacker.get_lianji(*target); hitsLeft > 0; --hitsLeft) {
    Strike strike(action, attacker, attacker.Get_DamageType());
    damage += strike.Attack_Once(*target, factor);
    strike.pierceThrough(cell, factor * kPierceFactor);
    // The second hit strikes at 0.8 and pierces at 0.4. The factor drops after the last hit too,
    // and a chase builds on that: 0.4 after one hit, 0.32 after two.
    factor = static_cast<float>(factor * kNextHitFactor);
    // The check gets the sum of all hits on the target, not the last one alone.
    if (hitsLeft == 1) killed = strike.deathCheck(*target, saturate(damage));
  }
  if (killed) {
    chase(action, attacker, factor * kChaseFactor);
  } else {
    counter(action, attacker, *target);
  }
}

}  // namespace game
