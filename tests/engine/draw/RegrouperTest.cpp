#include "engine/draw/Regrouper.h"

#include <gtest/gtest.h>

#include <string>

namespace engine {
namespace {

// Draws a square of side 10 for each letter, at ten times the digit that follows it; "g" is grey and "n" is
// normal. Gives the batches that come out, in the same writing.
std::string regrouped(std::string_view squares) {
  Regrouper regrouper;
  Painter& crowd = regrouper.begin();
  for (size_t at = 0; at < squares.size(); at += 2) {
    const Rect box(10 * (squares[at + 1] - '0'), 0, 10, 10);
    const Quad quad{{{box.origin()}, {{box.right(), 0}}, {{box.right(), box.top()}}, {{box.x, box.top()}}}};
    crowd.draw({.grey = squares[at] == 'g'}, {&quad, 1}, box);
  }
  Painter painter;
  regrouper.drawInto(painter);
  std::string result;
  for (const Painter::Batch& batch : painter.batches()) {
    result += batch.material.grey ? 'g' : 'n';
    for (const Quad& quad : std::span(painter.quads()).subspan(batch.firstQuad, batch.quadCount))
      result += std::to_string(static_cast<int>(quad.corners[0].position.x) / 10);
  }
  return result;
}

TEST(Regrouper, AQuadMovesForwardOnlyPastThoseThatItDoesNotCover) {
  EXPECT_EQ(regrouped("n0g1n2g3"), "n02g13");
  EXPECT_EQ(regrouped("n0g0n0"), "n0g0n0");
  EXPECT_EQ(regrouped("n0g1n1g2n3g1"), "n03g12n1g1");
  EXPECT_EQ(regrouped("n0g1n1g1n2n1"), "n02g1n1g1n1");
}

}  // namespace
}  // namespace engine
