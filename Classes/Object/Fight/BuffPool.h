#pragma once

#include <deque>

#include "Classes/Object/Fight/Buff.h"

namespace game {

// Hands out buffs and takes them back, so that fights allocate none.
class BuffPool {
 public:
  BuffPool();

  // The buff that has waited longest, in its initial state.
  Buff& New_Buff();
  void Del_Buff(Buff& buff);

  size_t size() const { return buffs_.size(); }
  size_t inUse() const { return inUse_; }

 private:
  void grow(size_t count);

  std::deque<Buff> buffs_;
  Buff* firstFree_ = nullptr;
  Buff* lastFree_ = nullptr;
  size_t inUse_ = 0;
};

// This thread's pool.
BuffPool& GetBuffPool();

}  // namespace game
