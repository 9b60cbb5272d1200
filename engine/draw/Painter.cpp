/*
 * Gathers quads in drawing order and groups neighbours with equal material and clip into batches,
 * which are read back through `batches()` and `quads()`. `begin` resets all state, the view
 * included, so `setView` and `pushClip` come after it.
 */
#include "engine/draw/Painter.h"

#include "engine/draw/Mesh.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

Look Look::of(const Node& node) {
  return {.color = node.color(), .opacity = static_cast<uint8_t>(node.drawnOpacity()), .grey = node.isGrey()};
}

Painter::Painter() : scratch_(std::make_unique<Mesh>()) { begin({{}, kDesignSize}); }

Painter::~Painter() = default;

void Painter::begin(Rect window) {
  quads_.clear();
  batches_.clear();
  texturesInUse_.clear();
  clips_.assign(1, window);
  setView({});
}

void Painter::setView(const Transform& worldToWindow) {
  view_ = worldToWindow;
  hasView_ = view_ != Transform{};
}

void Painter::draw(const Picture& picture, const Transform& toWorld, const Look& look) {
  scratch_->clear();
  scratch_->add(picture, {{}, picture.fullSize()});
  scratch_->draw(*this, toWorld, look);
}

void Painter::draw(const Material& material, std::span<const Quad> quads, const Rect& bounds) {
  const Rect clip = clips_.back();
  if (clip.width <= 0 || clip.height <= 0 || !clip.intersects(inWindow(bounds))) return;
  // Just the last batch can grow; joining an earlier one would change what covers what.
  if (batches_.empty() || batches_.back().material != material || batches_.back().clip != clip) {
    batches_.push_back({material, clip, quads_.size(), 0});
    // The batch has a bare pointer; this reference keeps the texture alive until the next `begin`.
    texturesInUse_.emplace_back(material.texture);
  }
  batches_.back().quadCount += quads.size();
  quads_.insert(quads_.end(), quads.begin(), quads.end());
  if (!hasView_) return;
  // Moves the copies, not the caller's quads, which may be drawn again.
  for (Quad& quad : std::span(quads_).last(quads.size())) quad.transform(view_);
}

void Painter::pushClip(Rect worldRect) { clips_.push_back(clips_.back().intersection(inWindow(worldRect))); }

void Painter::popClip() {
  // The window's own clip stays, so `clips_.back()` is valid even after one pop too many.
  if (clips_.size() > 1) clips_.pop_back();
}

}  // namespace engine
