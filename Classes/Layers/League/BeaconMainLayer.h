#pragma once

#include "engine/scene/Layer.h"

class DBBuild;

namespace game {

// The beacon's picture and description, in its frame.
class BeaconMainLayer : public engine::Layer {
 public:
  static constexpr int kPictureTag = 8888;

  static engine::Ref<BeaconMainLayer> create(const DBBuild* build, int priority) {
    return engine::make<BeaconMainLayer>(build, priority);
  }
  bool init(const DBBuild* build, int priority);
};

}  // namespace game
