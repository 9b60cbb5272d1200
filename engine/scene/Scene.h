#pragma once

#include "engine/scene/Layer.h"

namespace engine {

// The root of all that the screen shows at one time: the layer that the director runs.
class Scene : public Layer {
 public:
  static Ref<Scene> create() { return make<Scene>(); }
};

}  // namespace engine
