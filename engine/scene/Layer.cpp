/*
 * Sets a layer up at design size with a centred anchor, and enters it in the director's key
 * listeners at most once.
 */
#include "engine/scene/Layer.h"

#include "engine/scene/Director.h"

namespace engine {

Layer::Layer() {
  setAnchor({0.5, 0.5});
  setPositionByAnchor(false);
}

bool Layer::init() {
  setSize(kDesignSize);
  return true;
}

void Layer::setKeys(bool wanted) {
  auto& listeners = director().keyListeners_;
  // Taken out first, so asking again moves it to the end.
  std::erase_if(listeners, [this](const Weak<Layer>& layer) { return !layer || layer == this; });
  if (wanted) listeners.emplace_back(this);
}

}  // namespace engine
