/*
 * Stores flags as bits of 32-bit words, where the calls that take an index check it before they
 * touch a word.
 */
#include "Classes/Util/BitFlag.h"

#include <algorithm>

namespace game {
namespace {

constexpr size_t kWordBits = 32;

uint32_t bitOf(int index) { return 1u << (index % kWordBits); }

}  // namespace

// The word count is rounded up, so 33 flags take two words. `size_` must be declared before
// `words_`, which uses it.
BitFlag::BitFlag(int size, int fill)
    : size_(std::max(size, 0)), words_((size_ + kWordBits - 1) / kWordBits, static_cast<uint32_t>(fill)) {}

int BitFlag::GetFlag(int index) const {
  if (!holds(index)) return -1;
  return (words_[index / kWordBits] & bitOf(index)) != 0;
}

void BitFlag::SetFlag(int index) {
  if (holds(index)) words_[index / kWordBits] |= bitOf(index);
}

void BitFlag::CleanFlag(int index) {
  if (holds(index)) words_[index / kWordBits] &= ~bitOf(index);
}

void BitFlag::Init(const int* words) {
  // With 40 flags one word is copied, and the last eight flags keep their values.
  if (words) std::copy_n(words, size_ / kWordBits, words_.begin());
}

void BitFlag::ReSetAllFlag() { std::fill(words_.begin(), words_.end(), 0); }

}  // namespace game
