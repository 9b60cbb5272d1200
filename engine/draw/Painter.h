#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/draw/Image.h"

namespace engine {

class Mesh;
class Node;
class Picture;
class Texture;

enum class Blend {
  Normal,
  Replace,          // writes the picture as it is, transparent pixels too: lays a mask into a canvas
  KeepWhereOpaque,  // writes the picture only as far as what is already there is opaque: fills that mask
};

// What is done to a picture's pixels on their way to the screen.
struct Look {
  Color color{255, 255, 255};
  uint8_t opacity = 255;
  bool grey = false;
  Blend blend = Blend::Normal;

  // A node's colour, shown opacity and grey flag.
  static Look of(const Node& node);
  bool operator==(const Look&) const = default;
};

struct Vertex {
  Point position;
  Point texturePoint;
  Pixel color;
};

// Four corners in order around the edge. A triangle repeats its last corner.
struct Quad {
  Vertex corners[4];

  void transform(const Transform& by) {
    for (Vertex& corner : corners) corner.position = by.apply(corner.position);
  }
};

// What all quads of one draw call have in common.
struct Material {
  Texture* texture = nullptr;
  Blend blend = Blend::Normal;
  bool grey = false;

  bool operator==(const Material&) const = default;
};

// Collects what the nodes draw, in world space and in order, as few batches for the renderer. It makes no
// graphics call itself.
class Painter {
 public:
  struct Batch {
    Material material;
    Rect clip;
    size_t firstQuad, quadCount;
  };

  Painter();
  ~Painter();

  // Starts again, with nothing drawn and everything outside `window` clipped.
  void begin(Rect window);
  // Moves all that is drawn from now on; `begin` resets it.
  void setView(const Transform& worldToWindow);

  // Draws the picture over the box from (0, 0) to its full size in the space of `toWorld`. For shapes that
  // change every step; a `Mesh` keeps its vertices.
  void draw(const Picture& picture, const Transform& toWorld, const Look& look = {});
  // `bounds` encloses the quads.
  void draw(const Material& material, std::span<const Quad> quads, const Rect& bounds);

  // Clips nest by intersection.
  void pushClip(Rect worldRect);
  void popClip();

  const std::vector<Quad>& quads() const { return quads_; }
  const std::vector<Batch>& batches() const { return batches_; }

 private:
  Rect inWindow(const Rect& world) const { return hasView_ ? view_.apply(world) : world; }

  std::vector<Quad> quads_;
  std::vector<Batch> batches_;
  std::vector<Ref<Texture>> texturesInUse_;
  std::vector<Rect> clips_;
  std::unique_ptr<Mesh> scratch_;
  Transform view_;
  bool hasView_ = false;
};

}  // namespace engine
