/*
 * Queues free buffs in a linked list over a deque, whose growth at the end moves no element, so
 * pointers to buffs stay valid.
 */
#include "Classes/Object/Fight/BuffPool.h"

#include "Classes/Object/Fight/FightMemory.h"

namespace game {
namespace {
constexpr size_t kInitialBuffs = 200;
constexpr size_t kBuffsPerGrowth = 100;
}  // namespace

BuffPool::BuffPool() { grow(kInitialBuffs); }

Buff& BuffPool::New_Buff() {
  if (!firstFree_) grow(kBuffsPerGrowth);
  Buff& buff = *firstFree_;
  firstFree_ = buff.nextFree;
  ++inUse_;
  return buff = Buff{};
}

void BuffPool::Del_Buff(Buff& buff) {
  (firstFree_ ? lastFree_->nextFree : firstFree_) = &buff;
  lastFree_ = &buff;
  --inUse_;
}

void BuffPool::grow(size_t count) {
  // Counted as in use first, because Del_Buff takes one off for each.
  inUse_ += count;
  for (size_t i = 0; i < count; ++i) Del_Buff(buffs_.emplace_back());
}

BuffPool& GetBuffPool() { return FightMemory::ofThisThread()->buffs; }

}  // namespace game
