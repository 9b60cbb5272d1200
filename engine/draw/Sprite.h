#pragma once

#include <string_view>

#include "engine/draw/MeshNode.h"

namespace engine {

// A node that shows one picture and takes its size. Scale it to stretch the picture: `setSize` only changes
// the box, in whose lower left corner the picture stays.
class Sprite : public MeshNode {
 public:
  // An empty sprite, to be given a picture later.
  static Ref<Sprite> create() { return make<Sprite>(); }
  // These give null when the file, the picture or the frame is missing.
  static Ref<Sprite> create(std::string_view file) { return make<Sprite>(file); }
  static Ref<Sprite> create(Ref<Picture> picture) { return make<Sprite>(std::move(picture)); }
  static Ref<Sprite> fromFrame(std::string_view frameName);

  using MeshNode::init;
  bool init(std::string_view file);
  bool init(Ref<Picture> picture);

  const Ref<Picture>& picture() const { return picture_; }
  // Keeps anchor, position and scale. Null empties the sprite.
  void setPicture(Ref<Picture> picture);

  // Mirrors the picture inside the box; children stay as they are.
  bool isFlippedX() const { return flipX_; }
  bool isFlippedY() const { return flipY_; }
  void setFlipX(bool flip);
  void setFlipY(bool flip);

 protected:
  void build(Mesh& mesh) override;

 private:
  Ref<Picture> picture_;
  bool flipX_ = false;
  bool flipY_ = false;
};

}  // namespace engine
