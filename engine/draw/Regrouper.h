#pragma once

#include <vector>

#include "engine/draw/Painter.h"

namespace engine {

// Saves draw calls for a crowd of nodes whose pictures lie on several textures. A quad moves forward to an
// earlier one of its material when it covers nothing that is drawn in between, so the picture stays the same.
//
//   Node::visit(regrouper_.begin());
//   regrouper_.drawInto(painter);
class Regrouper {
 public:
  // The crowd draws into this.
  Painter& begin();
  void drawInto(Painter& painter);

 private:
  struct Member {
    Rect box;
    const Quad* quad;
  };
  struct Group {
    Material material;
    Rect clip;
    std::vector<Member> members;
  };

  Group& groupFor(const Painter::Batch& batch, const Rect& box);

  Painter collected_;
  std::vector<Group> groups_;
};

}  // namespace engine
