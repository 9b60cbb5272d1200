// Points, sizes, rectangles, colours and affine transforms. Units are design points; y grows upwards.
#pragma once

#include <cmath>
#include <cstdint>
#include <type_traits>

namespace engine {

// The members are floats; the constructors take any numbers, so that `{column * 100, 40}` just works.
struct Point {
  float x = 0, y = 0;

  constexpr Point() = default;
  template <class X, class Y>
  requires std::is_arithmetic_v<X> && std::is_arithmetic_v<Y>
  constexpr Point(X x, Y y) : x(static_cast<float>(x)), y(static_cast<float>(y)) {}

  constexpr Point operator+(Point p) const { return {x + p.x, y + p.y}; }
  constexpr Point operator-(Point p) const { return {x - p.x, y - p.y}; }
  constexpr Point operator-() const { return {-x, -y}; }
  constexpr Point operator*(float factor) const { return {x * factor, y * factor}; }
  constexpr Point operator/(float divisor) const { return {x / divisor, y / divisor}; }
  constexpr Point& operator+=(Point p) { return *this = *this + p; }
  constexpr Point& operator-=(Point p) { return *this = *this - p; }
  bool operator==(const Point&) const = default;

  float length() const { return std::hypot(x, y); }
  float distanceTo(Point p) const { return (*this - p).length(); }
  // Turned counter-clockwise about `pivot`.
  Point turned(Point pivot, float radians) const;
};

struct Size {
  float width = 0, height = 0;

  constexpr Size() = default;
  template <class W, class H>
  requires std::is_arithmetic_v<W> && std::is_arithmetic_v<H>
  constexpr Size(W width, H height) : width(static_cast<float>(width)), height(static_cast<float>(height)) {}

  constexpr Size operator*(float factor) const { return {width * factor, height * factor}; }
  bool operator==(const Size&) const = default;

  constexpr Point center() const { return {width / 2, height / 2}; }
};

// All tests include the four edges.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  constexpr Rect() = default;
  constexpr Rect(Point origin, Size size)
      : x(origin.x), y(origin.y), width(size.width), height(size.height) {}
  constexpr Rect(auto x, auto y, auto width, auto height) : Rect(Point(x, y), Size(width, height)) {}
  bool operator==(const Rect&) const = default;

  constexpr Point origin() const { return {x, y}; }
  constexpr Size size() const { return {width, height}; }
  constexpr float right() const { return x + width; }
  constexpr float top() const { return y + height; }
  constexpr Point center() const { return origin() + size().center(); }
  constexpr bool contains(Point p) const { return p.x >= x && p.x <= right() && p.y >= y && p.y <= top(); }
  constexpr bool intersects(const Rect& r) const {
    return x <= r.right() && r.x <= right() && y <= r.top() && r.y <= top();
  }
  // What both cover; without width or height when they are apart.
  Rect intersection(const Rect& other) const;
};

struct Color {
  uint8_t r = 255, g = 255, b = 255;

  constexpr Color() = default;
  constexpr Color(int r, int g, int b)
      : r(static_cast<uint8_t>(r)), g(static_cast<uint8_t>(g)), b(static_cast<uint8_t>(b)) {}
  bool operator==(const Color&) const = default;
};

// Maps (x, y) to (a x + c y + tx, b x + d y + ty).
struct Transform {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

  // Scales, then turns clockwise, then moves the origin to `position`.
  static Transform of(Point position, float degrees, float scaleX, float scaleY);

  constexpr Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  // The smallest upright rectangle around the mapped one.
  Rect apply(const Rect& rect) const;
  // First `inner`, then this.
  constexpr Transform operator*(const Transform& inner) const {
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
  }
  // What was scaled to nothing cannot be undone: its inverse maps every point far outside any screen.
  Transform inverse() const;
  bool operator==(const Transform&) const = default;
};

// The screen as the game sees it, whatever the window's size.
inline constexpr Size kDesignSize{960, 640};

}  // namespace engine
