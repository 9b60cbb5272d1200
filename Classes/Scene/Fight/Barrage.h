#pragma once

#include <vector>

#include "engine/scene/Node.h"

namespace game {

// Up to five lines that fly across the battlefield from right to left.
class Barrage : public engine::Node {
 public:
  // One line for each of the first five dictionary texts; null without any.
  static engine::Ref<Barrage> create(const std::vector<int>& textIds) {
    return engine::make<Barrage>(textIds);
  }
  bool init(const std::vector<int>& textIds);

  void startShow();
};

}  // namespace game
