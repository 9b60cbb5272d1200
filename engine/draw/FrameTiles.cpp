/*
 * Condenses a frame into one number for each square of 64 by 64, so that frames can be compared
 * without their pixels. The constructor mixes each visible quad, together with its batch's
 * material and clip, into the squares its box touches. `changesSince` compares two such grids and
 * gathers the differing squares into a few rectangles.
 */
#include "engine/draw/FrameTiles.h"

#include <algorithm>
#include <cstring>

#include "engine/draw/QuadBox.h"
#include "engine/draw/Texture.h"

namespace engine {
namespace {

// Drivers round positions, so an edge may reach a pixel further than it should.
constexpr float kRoundingSlack = 0.5f;
// One more rectangle costs about as much as drawing this many squares that have not changed.
constexpr int kSquaresPerRectangle = 4;
constexpr size_t kMostRectangles = 12;

// Two different words never give the same result.
uint64_t mixed(uint64_t number, uint64_t word) {
  // Each step can be undone, as the factor is odd and the upper half survives the shift. The
  // number so far goes in too, which makes the order of drawing count.
  number = (number ^ word) * 0x9E3779B97F4A7C15;
  return number ^ (number >> 32);
}

template <class Plain>
uint64_t mixedWith(uint64_t number, const Plain& value) {
  std::array<uint64_t, sizeof(Plain) / sizeof(uint64_t)> words;
  // Refuses a type whose size is no multiple of 8, as its last bytes would be left out of the
  // number.
  static_assert(sizeof words == sizeof value);
  std::memcpy(words.data(), &value, sizeof value);
  for (const uint64_t word : words) number = mixed(number, word);
  return number;
}

uint64_t numberOf(const Painter::Batch& batch) {
  const auto [texture, blend, grey] = batch.material;
  // Doubling leaves the lowest bit free for `grey`, so that it shares a word with the blend.
  return mixedWith(mixed(texture->version(), static_cast<uint64_t>(blend) * 2 + grey), batch.clip);
}

// A block of squares; `right` and `top` are the first ones outside it.
struct Squares {
  int left, bottom, right, top;

  int count() const { return (right - left) * (top - bottom); }
  Squares with(const Squares& other) const {
    return {std::min(left, other.left), std::min(bottom, other.bottom), std::max(right, other.right),
            std::max(top, other.top)};
  }
};

}  // namespace

FrameTiles::FrameTiles(const Painter& painter) {
  for (const Painter::Batch& batch : painter.batches()) {
    const uint64_t common = numberOf(batch);
    for (const Quad& quad : std::span(painter.quads()).subspan(batch.firstQuad, batch.quadCount)) {
      Rect box = boxOf(quad);
      box = {box.x - kRoundingSlack, box.y - kRoundingSlack, box.width + 2 * kRoundingSlack,
             box.height + 2 * kRoundingSlack};
      // A quad wholly outside its clip shows nothing, so moving it there changes no number.
      if (box.intersects(batch.clip)) add(box.intersection(batch.clip), mixedWith(common, quad));
    }
  }
}

void FrameTiles::add(const Rect& box, uint64_t number) {
  const auto squareAt = [](float position, int count) {
    // Position 130 lies in square 2. What sticks out of the area is counted in the outermost
    // square.
    return std::clamp(static_cast<int>(position) / kSide, 0, count - 1);
  };
  const int left = squareAt(box.x, kColumns), right = squareAt(box.right(), kColumns);
  const int bottom = squareAt(box.y, kRows), top = squareAt(box.top(), kRows);
  for (int row = bottom; row <= top; ++row) {
    for (int column = left; column <= right; ++column) {
      uint64_t& tile = tiles_[row * kColumns + column];
      tile = mixed(tile, number);
    }
  }
}

std::vector<Rect> FrameTiles::changesSince(const FrameTiles& earlier) const {
  std::vector<Squares> parts;
  for (int row = 0; row < kRows; ++row) {
    for (int column = 0; column < kColumns; ++column) {
      const size_t index = row * kColumns + column;
      if (tiles_[index] == earlier.tiles_[index]) continue;
      const Squares square{column, row, column + 1, row + 1};
      const auto growth = [&](const Squares& part) { return part.with(square).count() - part.count(); };
      const auto nearest = std::ranges::min_element(parts, {}, growth);
      // Next to a single square at column 0, one at column 1 of the same row adds 1 and joins it;
      // one at column 5 would stretch it to 6 squares, a growth of 5, and so starts its own part.
      // Once the parts are used up, a distant square joins the one that grows least. An empty list
      // always takes the first branch, so `nearest` is valid in the other.
      const bool standsApart = nearest == parts.end() || growth(*nearest) > kSquaresPerRectangle;
      if (standsApart && parts.size() < kMostRectangles)
        parts.push_back(square);
      else
        *nearest = nearest->with(square);
    }
  }

  int cost = 0;
  std::vector<Rect> rectangles;
  for (const Squares& part : parts) {
    cost += part.count() + kSquaresPerRectangle;
    rectangles.emplace_back(part.left * kSide, part.bottom * kSide, (part.right - part.left) * kSide,
                            (part.top - part.bottom) * kSide);
  }
  // Two equal frames give an empty list as well; only `==` tells that apart from a full redraw.
  if (cost >= kColumns * kRows) rectangles.clear();
  return rectangles;
}

}  // namespace engine
