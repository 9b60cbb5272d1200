#pragma once

#include <cstddef>
#include <memory>
#include <span>
#include <vector>

namespace game {

// Holds the texts and lists of one table in a few large blocks that never move.
class CellStore {
 public:
  template <typename Element>
  Element* copy(std::span<const Element> elements, size_t spare = 0) {
    auto* place = static_cast<Element*>(allocate((elements.size() + spare) * sizeof(Element)));
    std::uninitialized_copy(elements.begin(), elements.end(), place);
    return place;
  }

 private:
  static constexpr size_t kAlignment = alignof(void*);

  void* allocate(size_t bytes) {
    bytes = (bytes + kAlignment - 1) / kAlignment * kAlignment;
    if (bytes > free_.size()) addBlock(bytes);
    void* place = free_.data();
    free_ = free_.subspan(bytes);
    return place;
  }
  void addBlock(size_t leastBytes);

  std::vector<std::unique_ptr<std::byte[]>> blocks_;
  std::span<std::byte> free_;
};

}  // namespace game
