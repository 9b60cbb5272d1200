#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"

namespace engine {

// The pictures that make up one node's own look. It keeps their vertices in world space and computes them
// again only when the node has moved or its look has changed. The owner keeps the pictures alive.
class Mesh {
 public:
  void clear();
  // Stretches the picture's full size over `box` in the node's space; a negative width or height mirrors it.
  // `ownColor` tints it in place of the look's colour.
  void add(const Picture& picture, Rect box, std::optional<Color> ownColor = {});
  // The same for the part `source` of the picture, counted from its top left.
  void addPart(const Picture& picture, Rect source, Rect box, std::optional<Color> ownColor = {});
  // A triangle out of the picture as it lies unstretched, with its lower left corner at (0, 0).
  void addTriangle(const Picture& picture, const std::array<Point, 3>& corners);

  // Draws at the node's place and in its look. A node that is neither scaled nor turned lands on whole
  // points, which keeps it sharp.
  void draw(Painter& painter, const Node& node, Blend blend = Blend::Normal);
  // Draws exactly there, and computes the vertices each time.
  void draw(Painter& painter, const Transform& toWorld, const Look& look);

 private:
  // Neighbouring quads of one texture and tint.
  struct Run {
    Texture* texture;
    bool opaque;
    std::optional<Color> ownColor;
    size_t quadCount;
  };

  void addQuad(const Quad& quad, const TextureArea& area, std::optional<Color> ownColor);
  void place(const Transform& toWorld, const Look& look);
  void submit(Painter& painter) const;

  std::vector<Run> runs_;
  std::vector<Quad> local_;
  std::vector<Quad> world_;
  Rect bounds_;
  Look look_;
  uint32_t placedVersion_ = 0;  // of the node; 0 when `world_` is out of date
};

}  // namespace engine
