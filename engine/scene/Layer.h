#pragma once

#include "engine/scene/Node.h"

namespace engine {

// A screen or a part of one: as large as the screen after `init`, placed by its lower left corner, scaled
// about its centre. Its touch priority is the default of the controls in it.
class Layer : public Node {
 public:
  Layer();
  static Ref<Layer> create() { return make<Layer>(); }
  bool init() override;

  // The back and menu keys go to the layer on stage that asked for them last.
  void setKeys(bool wanted);
  virtual void keyBackClicked() {}
  virtual void keyMenuClicked() {}
};

}  // namespace engine
