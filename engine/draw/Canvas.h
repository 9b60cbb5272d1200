#pragma once

#include <string_view>

#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"

namespace engine {

// A picture that nodes are drawn into: a masked portrait, a card turned into one sprite, a screenshot.
class Canvas : public Object {
 public:
  // Transparent at first. Null for a size below 1 or above 4096 points.
  static Ref<Canvas> create(Size size) { return make<Canvas>(size); }
  bool init(Size size);
  Canvas();
  ~Canvas() override;

  // What is drawn between these two goes over what the canvas already holds.
  void begin();
  // Draws the node and its children as if the canvas were its parent. It need not be on a scene.
  void draw(Node& node);
  void end();
  void clear();

  // Upside down: flip a sprite of it vertically. It follows later drawing and may outlive the canvas.
  const Ref<Picture>& picture() const { return picture_; }
  // Upright; empty without a renderer.
  Image read() const;
  // `name` is relative to the writable folder. False without a renderer or when the file can't be written.
  bool savePng(std::string_view name) const;

 private:
  bool hasPixels() const;

  Ref<Picture> picture_;
  Ref<Texture> texture_;
  Painter painter_;
  // Held until `end`, so that nothing else takes their pictures' places on the pages.
  std::vector<Ref<Node>> drawn_;
};

}  // namespace engine
