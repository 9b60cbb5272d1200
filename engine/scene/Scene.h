#pragma once

#include "engine/scene/Node.h"

namespace engine {

// The root of all that the screen shows at one time.
class Scene : public Node {
 public:
  Scene();
  static Ref<Scene> create() { return make<Scene>(); }
  bool init() override;
};

}  // namespace engine
