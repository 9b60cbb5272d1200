/*
 * Holds one optional generator per thread; a seeded call replaces it, and an unseeded call creates
 * it only when absent.
 */
#include "Classes/Object/Fight/MyRandom.h"

#include <cstdlib>
#include <optional>

namespace game {
namespace {
thread_local std::optional<MyRandom> generator;
}  // namespace

MyRandom& MyRandom::getInstance(uint32_t seed) { return generator.emplace(seed); }

MyRandom& MyRandom::getInstance() {
  return generator ? *generator : getInstance(static_cast<uint32_t>(lrand48()));
}

}  // namespace game
