/*
 * Collects textured quads for one node, places them in the world and hands them to the painter.
 * The adding methods work out corners in the node's space and store them as quads, grouped into
 * runs of neighbours that can be drawn together. Drawing moves and colours a copy of those quads,
 * then sends one call for each run. When a node is drawn again with the same version and blend,
 * the placed copy is reused.
 */
#include "engine/draw/Mesh.h"

#include <algorithm>
#include <limits>

#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

// `point` is counted from the top left of the picture's full size.
Point texturePoint(const Picture& picture, Point point) {
  const PixelRect place = picture.area()->place();
  const PixelSize texture = picture.area()->texture().size();
  Point inside = point - picture.offset();
  if (picture.isSealed()) {
    // Filtering mixes in nothing from outside up to the centres of the outermost pixels.
    const auto sealed = [](float at, float length) { return std::max(0.5f, std::min(at, length - 0.5f)); };
    inside = {sealed(inside.x, picture.size().width), sealed(inside.y, picture.size().height)};
  }
  const Point pixel = Point(place.x, place.y) + picture.pixels().origin() + inside;
  return {pixel.x / texture.width, pixel.y / texture.height};
}

Transform snapped(Transform transform) {
  // Mirrored nodes pass as well, since only the absolute scale counts. A shift of 10.5 becomes 11.
  if (transform.b == 0 && transform.c == 0 && std::abs(transform.a) == 1 && std::abs(transform.d) == 1) {
    transform.tx = std::floor(transform.tx + 0.5f);
    transform.ty = std::floor(transform.ty + 0.5f);
  }
  return transform;
}

Pixel premultiplied(Color color, uint8_t opacity) {
  const auto scaled = [opacity](uint8_t channel) {
    // Adding 127 rounds to the nearest value: 200 at opacity 128 gives 25727 / 255 = 100.
    return static_cast<uint8_t>((channel * opacity + 127) / 255);
  };
  return {scaled(color.r), scaled(color.g), scaled(color.b), opacity};
}

Rect boundsOf(std::span<const Quad> quads) {
  // Starts inside out, so that the first corner sets both ends. Without quads it would stay so,
  // but both draw methods return before that.
  constexpr float kFar = std::numeric_limits<float>::max();
  Point low{kFar, kFar}, high{-kFar, -kFar};
  for (const Quad& quad : quads) {
    for (const Vertex& corner : quad.corners) {
      low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
      high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
    }
  }
  return {low, Size(high.x - low.x, high.y - low.y)};
}

}  // namespace

void Mesh::clear() {
  runs_.clear();
  local_.clear();
  placedVersion_ = 0;
}

void Mesh::add(const Picture& picture, Rect box, std::optional<Color> ownColor) {
  addPart(picture, {{}, picture.fullSize()}, box, ownColor);
}

void Mesh::addPart(const Picture& picture, Rect source, Rect box, std::optional<Color> ownColor) {
  // Just the overlap with the stored pixels becomes a quad. An empty overlap ends here, which also
  // keeps a `source` without width or height out of the divisions below.
  const Rect stored = source.intersection({picture.offset(), picture.size()});
  if (!picture.area() || stored.width <= 0 || stored.height <= 0 || box.width == 0 || box.height == 0) return;
  const auto corner = [&](float x, float y) {
    // Positions are measured against the whole `source`, so margins that are not stored keep their
    // room: with a source 100 wide and a box 200 wide, pixels that begin at 20 land 40 from the
    // box's left.
    const Point position{box.x + (x - source.x) / source.width * box.width,
                         box.top() - (y - source.y) / source.height * box.height};
    return Vertex{position, texturePoint(picture, {x, y})};
  };
  const float left = stored.x, right = stored.right(), upper = stored.y, lower = stored.y + stored.height;
  addQuad({corner(left, lower), corner(right, lower), corner(right, upper), corner(left, upper)},
          *picture.area(), ownColor);
}

void Mesh::addTriangle(const Picture& picture, const std::array<Point, 3>& corners) {
  if (!picture.area()) return;
  const auto corner = [&](Point p) {
    return Vertex{p, texturePoint(picture, {p.x, picture.fullSize().height - p.y})};
  };
  // The third corner is given twice, which leaves the quad's other half without area.
  addQuad({corner(corners[0]), corner(corners[1]), corner(corners[2]), corner(corners[2])}, *picture.area(),
          {});
}

void Mesh::addQuad(const Quad& quad, const TextureArea& area, std::optional<Color> ownColor) {
  // Looking no further back than the last run keeps the drawing order: textures A, B, A make three
  // runs, not two.
  if (runs_.empty() || runs_.back().texture != &area.texture() || runs_.back().ownColor != ownColor) {
    runs_.push_back({&area.texture(), area.isOpaque(), ownColor, 0});
  }
  ++runs_.back().quadCount;
  local_.push_back(quad);
  placedVersion_ = 0;
}

void Mesh::draw(Painter& painter, const Node& node, Blend blend) {
  if (local_.empty()) return;
  // The blend comes from the caller and not from the node, so the node's version does not tell of
  // a change in it.
  if (placedVersion_ != node.version() || look_.blend != blend) {
    Look look = Look::of(node);
    look.blend = blend;
    place(snapped(node.worldTransform()), look);
    placedVersion_ = node.version();
  }
  submit(painter);
}

void Mesh::draw(Painter& painter, const Transform& toWorld, const Look& look) {
  if (local_.empty()) return;
  place(toWorld, look);
  // `world_` now holds a place that is not the node's own, so the next draw by node must compute
  // it again.
  placedVersion_ = 0;
  submit(painter);
}

void Mesh::place(const Transform& toWorld, const Look& look) {
  look_ = look;
  // Starts from the untouched local quads each time; moving `world_` itself again would add one
  // transform to another.
  world_ = local_;
  auto quad = world_.begin();
  for (const Run& run : runs_) {
    const Pixel color = premultiplied(run.ownColor.value_or(look.color), look.opacity);
    // The quad counts of the runs add up to the size of `local_`, so this one iterator passes
    // through all quads in step with the runs.
    for (const auto end = quad + run.quadCount; quad != end; ++quad) {
      quad->transform(toWorld);
      for (Vertex& corner : quad->corners) corner.color = color;
    }
  }
  bounds_ = boundsOf(world_);
}

void Mesh::submit(Painter& painter) const {
  const bool blends = look_.blend == Blend::Normal;
  if (blends && look_.opacity == 0) return;
  const Quad* first = world_.data();
  for (const Run& run : runs_) {
    // At full opacity an opaque picture hides what lies behind it, so replacing gives the same
    // result as blending.
    const bool covers = blends && run.opaque && look_.opacity == 255;
    painter.draw({run.texture, covers ? Blend::Replace : look_.blend, look_.grey}, {first, run.quadCount},
                 bounds_);
    first += run.quadCount;
  }
}

}  // namespace engine
