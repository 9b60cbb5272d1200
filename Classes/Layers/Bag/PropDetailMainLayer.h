#pragma once

#include "Classes/Layers/Bag/PropDetailsLayer.h"

namespace game {

// A piece of equipment's details beside the heroes who can wear it.
class PropDetailMainLayer : public engine::Layer {
 public:
  static engine::Ref<PropDetailMainLayer> createPropDetailMainLayer(PropDetailsLayer* panel, int priority) {
    return engine::make<PropDetailMainLayer>(panel, priority);
  }
  bool init(PropDetailsLayer* panel, int priority);

  // The server's answer to a hero who was given the piece.
  void fresh(int error);
};

}  // namespace game
