#pragma once

#include <cstdint>

namespace game {

// The seeded generator that all chance in a fight comes from. Each thread has one.
class MyRandom {
 public:
  explicit MyRandom(uint32_t seed) : state_(seed) {}

  // Starts this thread's generator anew; the next fight made on the thread is the fight of that seed.
  static MyRandom& getInstance(uint32_t seed);
  // This thread's generator, seeded from lrand48() when nobody has seeded it.
  static MyRandom& getInstance();

  // One draw, 0 to 32767.
  int next() {
    state_ = state_ * 1103515245u + 12345u;
    return static_cast<int>(state_ >> 16 & kHighest);
  }

  // One draw as an index below `count`, which must not be 0.
  int below(int64_t count) { return static_cast<int>(next() % count); }

  // One draw as a fraction from 0 to 1.
  float fraction() { return static_cast<float>(next()) / kHighest; }

  // A number from `first` up to but without `end`. Equal bounds take no draw.
  int64_t between(int64_t first, int64_t end) { return first == end ? first : first + below(end - first); }

  uint32_t state() const { return state_; }

 private:
  static constexpr int kHighest = 0x7fff;
  uint32_t state_;
};

}  // namespace game
