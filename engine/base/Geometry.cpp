#include "engine/base/Geometry.h"

#include <algorithm>
#include <numbers>

namespace engine {

Point Point::turned(Point pivot, float radians) const {
  const Point arm = *this - pivot;
  const float cosine = std::cos(radians), sine = std::sin(radians);
  return pivot + Point(arm.x * cosine - arm.y * sine, arm.x * sine + arm.y * cosine);
}

Rect Rect::intersection(const Rect& other) const {
  const float left = std::max(x, other.x), bottom = std::max(y, other.y);
  return {left, bottom, std::max(0.f, std::min(right(), other.right()) - left),
          std::max(0.f, std::min(top(), other.top()) - bottom)};
}

Transform Transform::of(Point position, float degrees, float scaleX, float scaleY) {
  if (degrees == 0) return {scaleX, 0, 0, scaleY, position.x, position.y};
  const float radians = degrees * std::numbers::pi_v<float> / 180;
  const float cosine = std::cos(radians), sine = std::sin(radians);
  return {cosine * scaleX, -sine * scaleX, sine * scaleY, cosine * scaleY, position.x, position.y};
}

Rect Transform::apply(const Rect& rect) const {
  const Point corner = apply(rect.origin());
  const Point across(a * rect.width, b * rect.width), up(c * rect.height, d * rect.height);
  return {corner.x + std::min(across.x, 0.f) + std::min(up.x, 0.f),
          corner.y + std::min(across.y, 0.f) + std::min(up.y, 0.f), std::abs(across.x) + std::abs(up.x),
          std::abs(across.y) + std::abs(up.y)};
}

Transform Transform::inverse() const {
  constexpr float kFarAway = -1e9f;
  const float determinant = a * d - b * c;
  if (determinant == 0) return {0, 0, 0, 0, kFarAway, kFarAway};
  return {d / determinant,
          -b / determinant,
          -c / determinant,
          a / determinant,
          (c * ty - d * tx) / determinant,
          (b * tx - a * ty) / determinant};
}

}  // namespace engine
