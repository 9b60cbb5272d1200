/*
 * Draws nodes into a texture instead of the screen. `begin` empties the painter, `draw` lets a
 * node add to it, and `end` has the renderer put the result into the texture. Without a renderer
 * there is no texture: drawing does nothing and `read` gives an empty image, but the picture still
 * has its size.
 */
#include "engine/draw/Canvas.h"

#include "engine/base/Files.h"
#include "engine/draw/PlainPng.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

Canvas::Canvas() = default;
Canvas::~Canvas() = default;

bool Canvas::init(Size size) {
  const auto isAccepted = [](float side) { return side >= 1 && side <= kMaxImageSide; };
  if (!isAccepted(size.width) || !isAccepted(size.height)) return false;
  const PixelSize pixels{static_cast<int>(size.width), static_cast<int>(size.height)};
  if (Renderer::current()) texture_ = Texture::create(pixels, Texture::Use::Canvas);
  // Must exist before `begin`, which takes the painter's area from its size.
  picture_ =
      Picture::fromArea(texture_ ? TextureArea::whole(texture_) : nullptr, {pixels.width, pixels.height});
  clear();
  begin();
  return true;
}

bool Canvas::hasPixels() const { return texture_ && texture_->isUsable(); }

void Canvas::begin() {
  painter_.begin({{}, picture_->size()});
  drawn_.clear();
}

void Canvas::draw(Node& node) {
  if (!hasPixels() || !node.isVisible()) return;
  // Undoing the parent's transform leaves the node's own: at (10, 20) in a parent moved by (300,
  // 0), it lands at (10, 20) here.
  painter_.setView(node.parent() ? node.parent()->worldTransform().inverse() : Transform());
  node.visit(painter_);
  drawn_.emplace_back(&node);
}

void Canvas::end() {
  if (hasPixels()) Renderer::current()->drawInto(*texture_, painter_);
  // Lets go of the held nodes, so it has to follow the drawing.
  begin();
}

void Canvas::clear() {
  if (hasPixels()) Renderer::current()->clear(*texture_);
}

Image Canvas::read() const { return hasPixels() ? Renderer::current()->read(*texture_) : Image(); }

// The player waits for this file, and compressing a whole screen would cost him several frames.
bool Canvas::savePng(std::string_view name) const {
  const std::string file = encodePlainPng(read(), Compression::None);
  return !file.empty() && files().write(name, file);
}

}  // namespace engine
