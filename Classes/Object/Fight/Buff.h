#pragma once

#include <array>
#include <cstdint>

#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"

namespace game {

class HeroFight;

// The moments of a fight that buffs react to: the bit numbers of an effect's event mask.
enum eBUFFEVENTTYPE {
  kBuffPutOn = 0,
  kBuffRemoved = 1,
  kFightBegin = 2,
  kRoundBegin = 3,
  kRoundEnd = 4,
  kMoveBegin = 5,
  kMoveEnd = 6,
  kAttackBegin = 8,
  kActionEnd = 9,
  kPhyDamage = 10,
  kMagDamage = 11,
  kWillDie = 12,
  kHealth = 13,
  kGivePhyDamage = 14,
  kGiveMagDamage = 15,
  kGiveHealth = 16,
  kCritical = 17,
  kGiveDie = 18,
  kHpChange = 19,
  kRealDie = 20,
  kDamageNoDie = 21,
  kBuffEventCount
};

// What an effect does, with the meaning of its four parameters. Shares are in ten-thousandths.
enum eEFFECTID {
  kModifyByTroop = 0,          // troop classes, value, addition, share
  kModifyByTerrain = 1,        // terrain types, value, addition, share
  kModifyByValue = 2,          // value, addition, source value, share of the source
  kSpreadBuffs = 4,            // chance, buff if lucky, buff if not, to whom
  kHealRandom = 6,             // least, bound
  kHealByValue = 7,            // caster's value, share
  kHealShare = 10,             // least share of the maximum, bound
  kDamageRandom = 11,          // damage type, least, bound
  kDamageByValue = 12,         // damage type, caster's value, share
  kDamageShare = 15,           // damage type, least share of the maximum, bound
  kHealGivenFactor = 16,       // -, own terrain types, target's troop classes, share
  kHealTakenFactor = 17,       // -, own terrain types, healer's troop classes, share
  kDamageDealtFactor = 18,     // damage types, own terrain types, target's troop classes, share
  kDamageTakenFactor = 19,     // damage types, own terrain types, attacker's troop classes, share
  kChase = 21,                 // one more hit after a kill
  kPierce = 22,                // hits the unit behind the target too
  kDisable = 23,               // bit 0 rooted, bit 1 disarmed, bit k no skills of category k
  kHealFromDamage = 24,        // share of the damage, whom
  kDrain = 25,                 // amount, share of the other unit's maximum
  kDamageImmunity = 26,        // damage types
  kAura = 28,                  // buff, area, 1 for the own side or 0 for the other
  kUnderdog = 31,              // buff gained when the other unit has more hit points
  kRevive = 33,                // share of the maximum, addition
  kDamageDealtByTerrain = 35,  // damage types, own terrain types, target's terrain types, share
  kBuffImmunity = 36,          // buff categories
  kConfusion = 37,             // fights its own side and casts nothing
  kCounterTheCounter = 38,
  kCounterFactor = 39,  // share
  kNoCounter = 40,      // its attacks cannot be countered
  kClearBuffs = 41      // buff categories
};

// One of the five effect slots of a buff's row.
struct BuffEffect {
  int kind;
  int eventMask;
  const std::array<int, 4>& p;

  // A mask of -1 means "never", not "always".
  bool reactsTo(eBUFFEVENTTYPE event) const {
    return kind != kNone && eventMask != kNone && hasBit(eventMask, event);
  }
};

// The effect kinds that one or more buffs have and the events that they react to, a bit for each.
struct BuffTraits {
  void add(const BuffTraits& other) {
    kinds |= other.kinds;
    events |= other.events;
  }

  uint64_t kinds = 0;
  int events = 0;
};

// One buff on a unit or a cell.
struct Buff {
  static constexpr int kSlots = 5;

  BuffEffect effect(int slot) const {
    return {row->effectKind[slot], row->eventMask[slot], row->effectParam[slot]};
  }
  bool reactsTo(eBUFFEVENTTYPE event) const { return hasBit(traits.events, event); }
  bool has(eEFFECTID kind) const { return traits.kinds >> kind & 1; }
  bool permanent() const { return rounds < 0; }

  int buffId = kNone;
  const buffRecord* row = nullptr;
  BuffTraits traits;
  // Turns of its holder that are left.
  int rounds = 0;
  HeroFight* caster = nullptr;
  int stacks = 1;
  // A deleted buff stays in its list until the list is purged.
  bool alive = true;
  // Purged, but kept in place because a loop still walks the list.
  bool purged = false;
  // Bit e: it has already run for event e.
  uint32_t eventsDone = 0;
  // While it waits in the pool: the buff that is handed out after it.
  Buff* nextFree = nullptr;
};

}  // namespace game
