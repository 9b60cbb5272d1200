#pragma once

#include <string_view>

#include "engine/draw/MeshNode.h"

namespace engine {

// A picture stretched to the node's size without bending its corners: frames, panels, button faces. It starts
// at the picture's size; a size smaller than the caps shrinks them.
class NineSlice : public MeshNode {
 public:
  // Never null: a missing picture gives an empty one. `centre` is the part that stretches, counted from the
  // picture's top left; (0, 0, 0, 0) means the middle third.
  static Ref<NineSlice> create() { return make<NineSlice>(); }
  static Ref<NineSlice> create(std::string_view file, Rect centre = {});
  static Ref<NineSlice> create(Ref<Picture> picture, Rect centre = {});

  using MeshNode::init;
  bool init(Ref<Picture> picture, Rect centre);

  const Ref<Picture>& picture() const { return picture_; }
  // Keeps the node's size, unless it has none yet.
  void setPicture(Ref<Picture> picture, Rect centre = {});
  void setCentre(Rect centre);

 protected:
  void build(Mesh& mesh) override;

 private:
  Ref<Picture> picture_;
  Rect centre_;
};

}  // namespace engine
