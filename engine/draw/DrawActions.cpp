/*
 * Supplies what a tween needs for pictures, gauges and mirroring: `apply` sets the node's state
 * for a given progress, and `reversed` gives the same change played backwards. A node of the wrong
 * class is left untouched.
 */
#include "engine/draw/DrawActions.h"

#include <algorithm>

#include "engine/draw/Gauge.h"
#include "engine/draw/Sprite.h"

namespace engine::act {
namespace {

struct Play {
  // Keeps a frame that is due from being missed by the rounding of `progress`.
  static constexpr double kFrameTolerance = 1e-4;

  Ref<Animation> animation;

  void apply(Node& node, float progress) const {
    auto* sprite = as<Sprite>(&node);
    if (!sprite) return;
    const auto& frames = animation->frames();
    const double shown = static_cast<double>(frames.size()) * animation->loops();
    // With 4 frames and 2 loops, progress 0.375 gives 3.0001 and so frame 3, even if rounding made
    // the product slightly less than 3. Progress 1 gives 8, which is cut to 7 and shows frame 3
    // again, the last one, rather than wrapping to frame 0.
    const double index = std::clamp(progress * shown + kFrameTolerance, 0.0, shown - 1);
    sprite->setPicture(frames[static_cast<size_t>(index) % frames.size()]);
  }

  Play reversed() const {
    const auto& frames = animation->frames();
    return {Animation::create({frames.rbegin(), frames.rend()}, animation->delay(), animation->loops())};
  }
};

struct Fill {
  float from, to;

  void apply(Node& node, float progress) const {
    if (auto* gauge = as<Gauge>(&node)) gauge->setPercent(std::lerp(from, to, progress));
  }
  Fill reversed() const { return {to, from}; }
};

struct FlipX {
  bool flip;

  void apply(Node& node, float) const {
    if (auto* sprite = as<Sprite>(&node)) sprite->setFlipX(flip);
  }
  FlipX reversed() const { return {!flip}; }
};

}  // namespace

Action play(const Animation* animation) {
  // `Play::apply` divides by the number of frames and needs at least one loop for its range.
  if (!animation || animation->frames().empty() || animation->loops() < 1) return {};
  // A copy, so that a later `setDelay` on the caller's animation does not reach a running action.
  return tween(animation->duration(),
               Play{Animation::create(animation->frames(), animation->delay(), animation->loops())});
}

Action fill(double seconds, float from, float to) { return tween(seconds, Fill{from, to}); }

Action flipX(bool flip) { return tween(0, FlipX{flip}); }

}  // namespace engine::act
