#pragma once

#include "engine/draw/Mesh.h"
#include "engine/scene/Node.h"

namespace engine {

// A node whose look is a mesh, built when it is first drawn and again after a change. Its anchor is its
// centre.
class MeshNode : public Node {
 public:
  MeshNode() { setAnchor({0.5f, 0.5f}); }

  Blend blend() const { return blend_; }
  void setBlend(Blend blend) { blend_ = blend; }

  void draw(Painter& painter) override;

 protected:
  virtual void build(Mesh& mesh) = 0;
  // Asks for a new `build`. A change of the node's size does so by itself.
  void rebuild() { builtFor_.reset(); }

 private:
  Mesh mesh_;
  std::optional<Size> builtFor_;
  Blend blend_ = Blend::Normal;
};

}  // namespace engine
