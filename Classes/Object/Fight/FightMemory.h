#pragma once

#include <google/protobuf/arena.h>

#include <memory>
#include <memory_resource>
#include <optional>
#include <vector>

#include "Classes/Object/Fight/BuffPool.h"

namespace game {

// What a thread keeps from one fight for the next, so that a steady run of fights allocates nothing. A fight
// shares in owning it and so may outlive the thread, but must not run on another one.
struct FightMemory {
  FightMemory();
  static const std::shared_ptr<FightMemory>& ofThisThread();

  std::pmr::unsynchronized_pool_resource lists;
  BuffPool buffs;
  std::vector<char> spareRecordSpace;
};

// The space that one fight's record is written in. It is borrowed from the thread and goes back large enough
// for a record of that size.
class RecordSpace {
 public:
  explicit RecordSpace(FightMemory& memory);
  ~RecordSpace();

  FightResult& newRecord();

 private:
  FightMemory& memory_;
  std::vector<char> space_;
  std::optional<google::protobuf::Arena> arena_;
};

}  // namespace game
