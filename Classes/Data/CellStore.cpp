#include "Classes/Data/CellStore.h"

#include <algorithm>

namespace game {

// Blocks double in size, so that a small table stays small and a large one asks seldom.
void CellStore::addBlock(size_t leastBytes) {
  constexpr size_t kFirstBlockBytes = 256;
  constexpr size_t kMostDoublings = 7;
  const size_t bytes = std::max(leastBytes, kFirstBlockBytes << std::min(blocks_.size(), kMostDoublings));
  blocks_.push_back(std::make_unique_for_overwrite<std::byte[]>(bytes));
  free_ = {blocks_.back().get(), bytes};
}

}  // namespace game
