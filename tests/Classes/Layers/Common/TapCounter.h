#pragma once

#include "engine/scene/Layer.h"

namespace game {

// The screen beneath: counts the fingers that get through to it.
class TapCounter : public engine::Layer {
 public:
  static engine::Ref<TapCounter> create(int priority = 0) {
    auto counter = engine::make<TapCounter>();
    counter->setTouchPriority(priority);
    counter->setTouch(engine::TouchMode::Single);
    return counter;
  }
  bool onTouchBegan(engine::Touch&) override {
    ++taps;
    return true;
  }

  int taps = 0;
};

}  // namespace game
