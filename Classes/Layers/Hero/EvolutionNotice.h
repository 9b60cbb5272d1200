#pragma once

#include <cstdint>

#include "engine/scene/Layer.h"

namespace game {

inline constexpr int kTextEvolved = 1420;

// Asks whether a hero shall evolve although he must then leave the line-up for lack of leadership.
class EvolutionNotice : public engine::Layer {
 public:
  static engine::Ref<EvolutionNotice> create(int priority, uint64_t heroId, uint64_t materialId) {
    return engine::make<EvolutionNotice>(priority, heroId, materialId);
  }
  bool init(int priority, uint64_t heroId, uint64_t materialId);

  void OK();
  void NO();

 private:
  uint64_t heroId_ = 0, materialId_ = 0;
};

}  // namespace game
