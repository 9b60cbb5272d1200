#pragma once

#include <cstdint>
#include <vector>

namespace game {

// A fixed number of flags in 32-bit words, as the server sends them: flag i is bit i % 32 of word i / 32.
class BitFlag {
 public:
  // Every word starts as `fill`; without one all flags are set.
  explicit BitFlag(int size, int fill = -1);

  // 1 or 0; -1 for an index out of range.
  int GetFlag(int index) const;
  // Both ignore an index out of range.
  void SetFlag(int index);
  void CleanFlag(int index);

  // Copies size / 32 words, rounded down. Null changes nothing.
  void Init(const int* words);
  // Clears every flag.
  void ReSetAllFlag();

 private:
  bool holds(int index) const { return index >= 0 && index < size_; }

  int size_;
  std::vector<uint32_t> words_;
};

}  // namespace game
