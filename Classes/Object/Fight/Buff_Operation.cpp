/*
 * Carries out the effects of one buff for one event. Do_Buff sends the reacting slots through
 * perform: plain damage and healing are gathered in a BuffRun and applied after the last slot,
 * while spreading, draining, reviving, auras and clearing act at once. Factor effects do nothing
 * in a run; modifiedDamage and modifiedHealing look them up in the units' lists when an amount is
 * worked out.
 */
#include "Classes/Object/Fight/Buff_Operation.h"

#include "Classes/Object/Fight/Damage.h"
#include "Classes/Object/Fight/Fight_Base.h"

namespace game::Buff_Operation {
namespace {

// Whom a kSpreadBuffs effect reaches.
enum SpreadTo {
  kTheCaster = 0,
  kTheHolder = 1,
  kCastersAllies = 2,
  kCastersEnemies = 3,
  kHoldersAllies = 4,
  kHoldersEnemies = 5,
  kHoldersOtherAllies = 6,
  kTheOtherUnit = 7,
  kAlliesOfFirstGroup = 8,
  kEnemiesOfFirstGroup = 12
};
// The groups fill the numbers 8 to 11 for allies and 12 to 15 for enemies.
constexpr int kGroups = 4;

// Whom a kHealFromDamage effect heals.
enum HealWhom {
  kHealOther = 0,
  kHealHolder = 1,
  kHealOthersAllies = 2,
  kHealOthersEnemies = 3,
  kHealHoldersAllies = 4,
  kHealHoldersEnemies = 5,
  kHealHoldersEnemiesToo = 6
};

// The damage of one run of a buff, summed by type, lowest type first.
class DamageTotals {
 public:
  struct Total {
    int type;
    int64_t amount;
  };

  // Inserts in order of type: 30 of type 2, then 10 of type 1, then 5 of type 2 end as 10 of type
  // 1 and 35 of type 2. A slot adds at most once, so the array cannot overflow.
  void add(int type, int64_t amount) {
    size_t at = 0;
    while (at < count_ && totals_[at].type < type) ++at;
    if (at == count_ || totals_[at].type != type) {
      for (size_t later = count_++; later > at; --later) totals_[later] = totals_[later - 1];
      totals_[at] = {type, 0};
    }
    totals_[at].amount += amount;
  }

  const Total* begin() const { return totals_.data(); }
  const Total* end() const { return totals_.data() + count_; }

 private:
  std::array<Total, Buff::kSlots> totals_;
  size_t count_ = 0;
};

// One run of one buff for one event.
struct BuffRun {
  BuffResults& list;
  HeroFight& holder;
  const Buff& buff;
  eBUFFEVENTTYPE event;
  // The amount that the event brought, such as the damage dealt, or 0 where it has none.
  int value;
  // Null for an event without a second unit.
  HeroFight* other;
  DamageTotals damage;
  int64_t healing = 0;

  Fight_Base& fight() const { return holder.fight; }
  HeroFight& caster() const { return *buff.caster; }
};

// Taken from the caster, not the holder, and not multiplied by the stacks.
int shareOfCastersValue(const BuffRun& run, int number, int share) {
  return truncated(static_cast<float>(run.caster().valueByNumber(number)) *
                   (static_cast<float>(share) / kWhole));
}

// Goes by the holder's own maximum: a draw of 2500 on 2000 hit points gives 500.
int randomShareOfMaximum(const BuffRun& run, int least, int bound) {
  const double share = static_cast<double>(run.fight().random.between(least, bound)) / kWhole;
  return truncated(run.holder.GetDataValue(MAXHP) * share);
}

bool isSpreadTo(const HeroFight& unit, const BuffRun& run, int whom) {
  const bool ally = unit.isAllyOf(run.holder);
  switch (whom) {
    case kTheCaster:
      return &unit == &run.caster();
    case kTheHolder:
      return &unit == &run.holder;
    case kCastersAllies:
      return unit.isAllyOf(run.caster());
    case kCastersEnemies:
      return !unit.isAllyOf(run.caster());
    case kHoldersAllies:
      return ally;
    case kHoldersEnemies:
      return !ally;
    case kHoldersOtherAllies:
      return ally && &unit != &run.holder;
    case kTheOtherUnit:
      return &unit == run.other;
    default:
      // Sides are seen from the holder: 13 means its enemies in group 1. Without the range test,
      // an ally in group 4 would match 12, the enemies of group 0.
      const int group = unit.hero.group;
      return group >= 0 && group < kGroups &&
             whom == (ally ? kAlliesOfFirstGroup : kEnemiesOfFirstGroup) + group;
  }
}

void Effect_Pro_Add_Buff(const BuffRun& run, const BuffEffect& effect) {
  const auto [chance, luckyBuff, unluckyBuff, whom] = effect.p;
  // What the spread buffs record goes inside this buff's own entry, which is made even when nobody
  // is reached.
  BuffResults& spread =
      *addEntry(run.list, run.holder.heroIndex, run.buff.buffId, HT_NEWBUFF).mutable_newbuff();
  for (HeroFight* unit : run.fight().heroes) {
    if (!isSpreadTo(*unit, run, whom)) continue;
    // Drawn anew for each unit, so one run can give different buffs to different units.
    const bool lucky = run.fight().random.below(kWhole) <= chance;
    unit->AddBuff(spread, lucky ? luckyBuff : unluckyBuff, run.caster());
  }
}

// Without another unit, the three choices that refer to it pick nobody.
bool isHealed(const HeroFight& unit, const BuffRun& run, int whom) {
  switch (whom) {
    case kHealOther:
      return &unit == run.other;
    case kHealHolder:
      return &unit == &run.holder;
    case kHealOthersAllies:
      return run.other && unit.isAllyOf(*run.other);
    case kHealOthersEnemies:
      return run.other && !unit.isAllyOf(*run.other);
    case kHealHoldersAllies:
      return unit.isAllyOf(run.holder);
    case kHealHoldersEnemies:
    case kHealHoldersEnemiesToo:
      return !unit.isAllyOf(run.holder);
    default:
      return false;
  }
}

void Effect_Damage_Health(const BuffRun& run, const BuffEffect& effect) {
  // 300 damage at a share of 2500 heals 75. The amount is not divided: each chosen unit is healed
  // with all of it.
  const int amount = saturate(int64_t{effect.p[0]} * run.value / kWhole);
  if (run.value < 1 || amount < 1) return;
  for (HeroFight* unit : run.fight().heroes) {
    if (isHealed(*unit, run, effect.p[1])) set_health(run.list, run.holder, run.buff, *unit, amount);
  }
}

void Effect_Target_Health(const BuffRun& run, const BuffEffect& effect) {
  if (!run.other || run.other->dead) return;
  // An amount of 50 and a share of 500, against a maximum of 2000, ask for 50 + 100 = 150.
  const int amount = saturate(effect.p[0] + int64_t{run.other->GetDataValue(MAXHP)} * effect.p[1] / kWhole);
  const int drained = set_damage(run.list, run.holder, run.buff, *run.other, amount, kDrainDamage);
  // Heals by what set_damage returned, not by the amount asked for.
  set_health(run.list, run.holder, run.buff, run.holder, drained);
}

// Goes by the holder's present position, so an aura has to be lifted before the holder leaves its
// cell and laid after it has arrived.
std::pmr::vector<Cell*> cellsOfAura(HeroFight& holder, const BuffEffect& aura) {
  return holder.fight.terrain.Get_Scene_List(GetTable().area.row(aura.p[1]).cells, holder.pos);
}

void DoEffect_Scene(BuffResults& list, HeroFight& holder, const BuffEffect& aura) {
  for (Cell* cell : cellsOfAura(holder, aura)) cell->AddBuff(list, aura.p[0], holder, aura.p[2]);
}

// Must name the same buff, caster and side as DoEffect_Scene did.
void CancelEffect_Scene(BuffResults& list, HeroFight& holder, const BuffEffect& aura) {
  for (Cell* cell : cellsOfAura(holder, aura)) cell->CancelBuff(list, aura.p[0], holder, aura.p[2]);
}

// The effect's event mask has to name these moments, or perform is not called for them. A move
// lifts the aura at its start and lays it at the new place at its end.
void Effect_Area(const BuffRun& run, const BuffEffect& effect) {
  if (run.event == kMoveEnd) DoEffect_Scene(run.list, run.holder, effect);
  if (run.event == kMoveBegin || run.event == kWillDie) CancelEffect_Scene(run.list, run.holder, effect);
}

// Equal hit points do not count. The holder becomes the caster of the buff it gains, whoever cast
// this one.
void Target_hp_more_self(const BuffRun& run, const BuffEffect& effect) {
  if (run.other && run.holder.GetDataValue(HP) < run.other->GetDataValue(HP)) {
    run.holder.AddBuff(run.list, effect.p[0], run.holder);
  }
}

void Effect_Relive(const BuffRun& run, const BuffEffect& effect) {
  HeroFight* fallen = run.fight().firstDeadAllyOf(run.holder);
  if (!fallen) return;
  // A share of 3000 on a maximum of 2000, with an addition of 100, revives with 700 hit points. A
  // negative result is raised to 0.
  const int64_t share = effect.p[0] >= 1 ? int64_t{effect.p[0]} * fallen->GetDataValue(MAXHP) / kWhole : 0;
  fallen->SetDataValue(HP, std::max(saturate(share + effect.p[1]), 0));
  Terrain& terrain = run.fight().terrain;
  const std::optional<GridPos> place = terrain.Get_Free_Area(fallen->deathPos);
  if (!place) return;
  terrain.moveTo(*fallen, *place);
  // Cleared only once the unit stands on a free cell; if there is none, it stays dead.
  fallen->dead = false;
  addEntry(run.list, fallen->heroIndex, run.buff.buffId, HT_RELIVE, fallen->GetDataValue(HP))
      .set_param(cellKey(*place));
}

void Effect_Clear_Effect(const BuffRun& run, const BuffEffect& effect) {
  // The Walk inside forEach keeps ended buffs in memory, so this may end even the buff that is
  // running.
  run.holder.buffs.forEach([&](Buff& buff) {
    if (hasBit(effect.p[0], lowByte(buff.row->category))) run.holder.endBuff(run.list, buff);
  });
}

void perform(BuffRun& run, const BuffEffect& effect) {
  const auto& p = effect.p;
  switch (effect.kind) {
    case kModifyByTroop:
    case kModifyByTerrain:
    case kModifyByValue:
      // Only marks the value. The change comes from Buff_List::Calculate, which reads the same
      // effect from the list.
      return run.holder.markValue(modifiedValue(effect));
    case kSpreadBuffs:
      return Effect_Pro_Add_Buff(run, effect);
    case kHealRandom:
      run.healing += run.fight().random.between(p[0], p[1]);
      return;
    case kHealByValue:
      run.healing += shareOfCastersValue(run, p[0], p[1]);
      return;
    case kHealShare:
      run.healing += randomShareOfMaximum(run, p[0], p[1]);
      return;
    case kDamageRandom:
      return run.damage.add(p[0], run.fight().random.between(p[1], p[2]));
    case kDamageByValue:
      return run.damage.add(p[0], shareOfCastersValue(run, p[1], p[2]));
    case kDamageShare:
      return run.damage.add(p[0], randomShareOfMaximum(run, p[1], p[2]));
    case kHealFromDamage:
      return Effect_Damage_Health(run, effect);
    case kDrain:
      return Effect_Target_Health(run, effect);
    case kAura:
      return Effect_Area(run, effect);
    case kUnderdog:
      return Target_hp_more_self(run, effect);
    case kRevive:
      return Effect_Relive(run, effect);
    case kClearBuffs:
      return Effect_Clear_Effect(run, effect);
    // Kinds such as kPierce and the damage factors work by being in the list, where they are
    // looked up when needed.
    default:
      return;
  }
}

// A mask of kNone lets everything through here, whereas as an event mask it means never.
bool admits(int mask, int bit) { return mask == kNone || hasBit(mask, bit); }

// Applies the unit's factors of one kind. Their three masks are tested against the damage type, if there is
// one, the unit's own terrain and `about`, which is the other unit's troop class or terrain.
int applyFactors(int amount, const HeroFight& unit, eEFFECTID kind, std::optional<eDamageType> type,
                 int about) {
  double factor = 1;
  unit.buffs.forEachEffect(kind, [&](const Buff& buff, const BuffEffect& effect) {
    if ((!type || admits(effect.p[0], *type)) && admits(effect.p[1], unit.terrainType()) &&
        admits(effect.p[2], about)) {
      raiseFactor(factor, int64_t{effect.p[3]} * buff.stacks);
    }
  });
  // Truncated once, after all effects of the kind have been combined.
  return truncated(factor * amount);
}
}  // namespace

// The caller must hold a Walk on the list that the buff is in: an effect may delete the buff, yet
// its caster is read after the slots have run. Get_Event_Buff also hands out deleted buffs that
// are not purged yet, so they are turned away here.
void Do_Buff(BuffResults& list, HeroFight& holder, Buff& buff, eBUFFEVENTTYPE event, int value,
             HeroFight* other) {
  if (!buff.alive || !buff.reactsTo(event)) return;
  // Held until the return, so it also spans the damage and healing below and whatever they set
  // off.
  const CascadeLimit::Run permit(holder.fight.cascade, buff.buffId);
  if (!permit) return;

  BuffRun run{list, holder, buff, event, value, other};
  for (int slot = 0; slot < Buff::kSlots; ++slot) {
    const BuffEffect effect = buff.effect(slot);
    if (effect.reactsTo(event)) perform(run, effect);
  }
  // Damage goes first, with one call for each type, so healing from the same run cannot soften it
  // beforehand.
  for (const auto& [type, amount] : run.damage) {
    set_damage(list, *buff.caster, buff, holder, saturate(amount), static_cast<eDamageType>(type));
  }
  if (run.healing > 0) set_health(list, *buff.caster, buff, holder, saturate(run.healing));
}

void layAuras(BuffResults& list, HeroFight& unit) {
  // Copied first, because forEachEffect does not allow its visits to change the list. The copies
  // stay valid, since their parameters refer to the table's row and not to the buff.
  std::pmr::vector<BuffEffect> auras(&unit.fight.memory().lists);
  unit.buffs.forEachEffect(kAura, [&](const Buff&, const BuffEffect& aura) { auras.push_back(aura); });
  for (const BuffEffect& aura : auras) DoEffect_Scene(list, unit, aura);
}

// Must agree with Buff_List::Calculate on which parameter names the value. Gives kNone for a kind
// that changes none.
int modifiedValue(const BuffEffect& effect) {
  if (effect.kind == kModifyByTroop || effect.kind == kModifyByTerrain) return effect.p[1];
  return effect.kind == kModifyByValue ? effect.p[0] : kNone;
}

// The attacker's factors come first, by the target's troop class and then by its terrain, and the
// target's own follow. Each step passes on a truncated number, so another order could give a
// different result.
int modifiedDamage(int damage, const HeroFight& attacker, const HeroFight& target, eDamageType type) {
  damage = applyFactors(damage, attacker, kDamageDealtFactor, type, lowByte(target.troopClass()));
  damage = applyFactors(damage, attacker, kDamageDealtByTerrain, type, target.terrainType());
  return applyFactors(damage, target, kDamageTakenFactor, type, lowByte(attacker.troopClass()));
}

int modifiedHealing(int amount, const HeroFight& healer, const HeroFight& target) {
  // Healing has no damage type, so the first mask is left untested.
  amount = applyFactors(amount, healer, kHealGivenFactor, std::nullopt, lowByte(target.troopClass()));
  return applyFactors(amount, target, kHealTakenFactor, std::nullopt, lowByte(healer.troopClass()));
}

}  // namespace game::Buff_Operation
