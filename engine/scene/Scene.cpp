/*
 * Sizes a scene to the design size, scaled about its middle.
 */
#include "engine/scene/Scene.h"

namespace engine {

Scene::Scene() {
  setAnchor({0.5, 0.5});
  setPositionByAnchor(false);
}

bool Scene::init() {
  setSize(kDesignSize);
  return true;
}

}  // namespace engine
