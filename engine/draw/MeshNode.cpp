/*
 * Fills the mesh on demand: a changed size or reset `builtFor_` triggers `build`.
 */
#include "engine/draw/MeshNode.h"

namespace engine {

void MeshNode::draw(Painter& painter) {
  if (builtFor_ != size()) {
    mesh_.clear();
    build(mesh_);
    builtFor_ = size();
  }
  mesh_.draw(painter, *this, blend_);
}

}  // namespace engine
