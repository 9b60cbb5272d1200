/*
 * Holds the buffs of a unit or cell as pointers into the pool and works out what they add to a
 * value. A buff that is no longer alive is first marked as purged by Do_Del_Buff and goes back to
 * the pool when the last Walk ends. Until then the merged traits may claim too much, but not too
 * little.
 */
#include "Classes/Object/Fight/Buff_List.h"

#include "Classes/Object/Fight/HeroFight.h"

namespace game {
namespace {
// Only buffs that breed without end come near this.
constexpr size_t kMostBuffs = 1000;

BuffTraits traitsOf(const Buff& buff) {
  BuffTraits traits;
  for (int slot = 0; slot < Buff::kSlots; ++slot) {
    const BuffEffect effect = buff.effect(slot);
    // kNone and unknown kinds get no bit; a shift by a negative number would be undefined.
    if (effect.kind >= 0 && effect.kind <= kClearBuffs) traits.kinds |= uint64_t{1} << effect.kind;
    if (effect.kind != kNone && effect.eventMask != kNone) traits.events |= effect.eventMask;
  }
  return traits;
}

int64_t modifyWhere(int bit, const BuffEffect& effect, int64_t stacks, float& factor) {
  if (!hasBit(effect.p[0], bit)) return 0;
  raiseFactor(factor, effect.p[3] * stacks);
  return effect.p[2] * stacks;
}

// An addition of 10 and a share of 2500, with 2 stacks and a source value of 80, give 20 + 40 =
// 60. Without a source value the share is ignored.
int64_t modifyByValue(HeroFight& holder, const BuffEffect& effect, int64_t stacks) {
  const int64_t addition = effect.p[1] * stacks;
  if (effect.p[2] == kNone) return addition;
  const float share = static_cast<float>(effect.p[3] * stacks) / kWhole;
  return addition + truncated(static_cast<float>(holder.valueByNumber(effect.p[2])) * share);
}
}  // namespace

Buff_List::~Buff_List() {
  // A list that has been moved from is empty and gives nothing back.
  for (Buff* buff : buffs_) pool_->Del_Buff(*buff);
}

Buff* Buff_List::AddBuff(int buffId, HeroFight& caster) {
  const buffRecord* row = GetTable().buff[buffId];
  if (!row || buffs_.size() >= kMostBuffs) return nullptr;
  Buff& buff = pool_->New_Buff();
  buff.buffId = buffId;
  buff.row = row;
  buff.rounds = row->duration;
  buff.caster = &caster;
  buff.traits = traitsOf(buff);
  traits_.add(buff.traits);
  buffs_.push_back(&buff);
  return &buff;
}

void Buff_List::Do_Del_Buff() {
  // The end of this Walk releases the purged buffs, unless an outer walk is still under way and
  // does it later.
  const Walk walk(*this);
  for (Buff* buff : buffs_) {
    if (!buff->alive) buff->purged = holdsPurged_ = true;
  }
}

// Closes the gaps in place and keeps the order. Several buffs may share a trait bit, so the traits
// are gathered anew instead of being taken away.
void Buff_List::releasePurged() {
  size_t kept = 0;
  traits_ = {};
  for (Buff* buff : buffs_) {
    if (buff->purged) {
      pool_->Del_Buff(*buff);
    } else {
      buffs_[kept++] = buff;
      traits_.add(buff->traits);
    }
  }
  buffs_.resize(kept);
  holdsPurged_ = false;
}

Buff* Buff_List::GetCasterBuff(int buffId, const HeroFight& caster) const {
  return find([&](const Buff& buff) { return buff.buffId == buffId && buff.caster == &caster; });
}

Buff* Buff_List::Get_Event_Buff(eBUFFEVENTTYPE event, size_t& next) {
  const uint32_t bit = 1u << event;
  while (next < buffs_.size()) {
    Buff* buff = buffs_[next++];
    if (!buff->reactsTo(event) || buff->purged || buff->eventsDone & bit) continue;
    // Marked before it runs, so that a firing nested in its own effects passes it over.
    buff->eventsDone |= bit;
    return buff;
  }
  return nullptr;
}

void Buff_List::rearm(eBUFFEVENTTYPE event) {
  for (Buff* buff : buffs_) buff->eventsDone &= ~(1u << event);
}

int Buff_List::Calculate(HeroFight& holder, HeroDataType type, float& factor) const {
  int64_t sum = 0;
  for (const Buff* buff : buffs_) {
    if (!buff->alive) continue;
    for (int slot = 0; slot < Buff::kSlots; ++slot) {
      const BuffEffect effect = buff->effect(slot);
      // The value to change is the second parameter of troop and terrain effects but the first of
      // a value effect, which leaves `factor` alone.
      if (effect.kind == kModifyByTroop && effect.p[1] == type) {
        sum += modifyWhere(lowByte(holder.troopClass()), effect, buff->stacks, factor);
      } else if (effect.kind == kModifyByTerrain && effect.p[1] == type) {
        sum += modifyWhere(holder.terrainType(), effect, buff->stacks, factor);
      } else if (effect.kind == kModifyByValue && effect.p[0] == type) {
        sum += modifyByValue(holder, effect, buff->stacks);
      }
    }
  }
  return saturate(sum);
}

}  // namespace game
