#pragma once

#include <functional>

#include "engine/scene/Actions.h"

namespace game {

// The step of an animation that runs game code. Unlike `act::call` it takes a function that may be empty,
// such as a callback that nobody has set.
class LambdaCallFunc {
 public:
  LambdaCallFunc() = delete;

  static engine::Action create(std::function<void()> function) {
    return engine::act::call([function = std::move(function)] {
      if (function) function();
    });
  }
};

}  // namespace game
