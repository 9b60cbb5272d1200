#pragma once

#include <algorithm>

#include "engine/draw/Painter.h"

namespace engine {

// The smallest upright rectangle around the quad.
inline Rect boxOf(const Quad& quad) {
  const auto& [a, b, c, d] = quad.corners;
  const auto [left, right] = std::minmax({a.position.x, b.position.x, c.position.x, d.position.x});
  const auto [bottom, top] = std::minmax({a.position.y, b.position.y, c.position.y, d.position.y});
  return {left, bottom, right - left, top - bottom};
}

}  // namespace engine
