#pragma once

#include <vector>

#include "Classes/Object/Fight/Buff.h"
#include "Classes/Object/Fight/FightMemory.h"

namespace game {

// The buffs on one unit or cell, in the order they were put on. Look-ups pass over deleted buffs.
class Buff_List {
 public:
  // While one lives, purged buffs keep their place and memory: an effect may delete the very buff that runs
  // it.
  class Walk {
   public:
    explicit Walk(Buff_List& list) : list_(list) { ++list_.walks_; }
    Walk(const Walk&) = delete;
    ~Walk() {
      if (--list_.walks_ == 0 && list_.holdsPurged_) list_.releasePurged();
    }

   private:
    Buff_List& list_;
  };

  explicit Buff_List(FightMemory& memory) : pool_(&memory.buffs), buffs_(&memory.lists) {}
  Buff_List(Buff_List&&) = default;
  ~Buff_List();

  // Appends a buff without running it or recording it. Null when the table lacks it or the list is full.
  Buff* AddBuff(int buffId, HeroFight& caster);
  // Purges the deleted buffs.
  void Do_Del_Buff();

  Buff* GetCasterBuff(int buffId, const HeroFight& caster) const;
  // False when no buff reacts to the event.
  bool mayReactTo(eBUFFEVENTTYPE event) const { return hasBit(traits_.events, event); }
  // The first buff from place `next` on that has not run for the event, now marked as having run. Needs a
  // Walk.
  Buff* Get_Event_Buff(eBUFFEVENTTYPE event, size_t& next);
  // Lets every buff run for the event again.
  void rearm(eBUFFEVENTTYPE event);

  // What the buffs add to one of the holder's values; their shares are multiplied into `factor`.
  int Calculate(HeroFight& holder, HeroDataType type, float& factor) const;

  template <class Test>
  Buff* find(Test test) const {
    for (Buff* buff : buffs_) {
      if (buff->alive && test(*buff)) return buff;
    }
    return nullptr;
  }

  // Visits the living buffs, also those that the visits add.
  template <class Visit>
  void forEach(Visit visit) {
    const Walk walk(*this);
    for (size_t i = 0; i < buffs_.size(); ++i) {
      if (buffs_[i]->alive) visit(*buffs_[i]);
    }
  }

  // Visits (buff, effect) for the effects of one kind. The visits must leave the list as it is.
  template <class Visit>
  void forEachEffect(eEFFECTID kind, Visit visit) const {
    if (!(traits_.kinds >> kind & 1)) return;
    for (const Buff* buff : buffs_) {
      if (!buff->alive || !buff->has(kind)) continue;
      for (int slot = 0; slot < Buff::kSlots; ++slot) {
        if (buff->row->effectKind[slot] == kind) visit(*buff, buff->effect(slot));
      }
    }
  }

 private:
  void releasePurged();

  BuffPool* pool_;
  std::pmr::vector<Buff*> buffs_;
  // What all buffs in the list have between them, deleted or not. Most questions to a list are answered by
  // this alone.
  BuffTraits traits_;
  int walks_ = 0;
  bool holdsPurged_ = false;
};

}  // namespace game
