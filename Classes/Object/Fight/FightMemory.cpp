/*
 * Lends each fight a block of memory for its record and takes it back for the next one. The arena
 * fills the borrowed block first and allocates more when that is full. The destructor keeps the
 * block only if it is larger than the spare one.
 */
#include "Classes/Object/Fight/FightMemory.h"

namespace game {
namespace {
// Enough for the cells of the largest battlefield, a raided city.
constexpr size_t kLargestRecycledList = 128 * 1024;
constexpr size_t kBlocksPerChunk = 16;
constexpr size_t kLeastRecordSpace = 64 * 1024;
constexpr size_t kMostRecordSpace = 8 * 1024 * 1024;
}  // namespace

FightMemory::FightMemory()
    : lists({.max_blocks_per_chunk = kBlocksPerChunk, .largest_required_pool_block = kLargestRecycledList}) {}

const std::shared_ptr<FightMemory>& FightMemory::ofThisThread() {
  thread_local const auto memory = std::make_shared<FightMemory>();
  return memory;
}

RecordSpace::RecordSpace(FightMemory& memory) : memory_(memory), space_(std::move(memory.spareRecordSpace)) {
  space_.resize(std::max(space_.size(), kLeastRecordSpace));
  arena_.emplace(space_.data(), space_.size());
}

RecordSpace::~RecordSpace() {
  const size_t used = arena_->SpaceAllocated();
  // The arena lives in the block, so it must end before the resize. A record that took 100 KB in a
  // 64 KB block leaves one of 200 KB; growth stops at 8 MB.
  arena_.reset();
  if (used > space_.size()) space_.resize(std::min(2 * used, kMostRecordSpace));
  if (space_.size() > memory_.spareRecordSpace.size()) memory_.spareRecordSpace = std::move(space_);
}

FightResult& RecordSpace::newRecord() {
  return *google::protobuf::Arena::CreateMessage<FightResult>(&*arena_);
}

}  // namespace game
