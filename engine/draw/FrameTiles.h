#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/draw/Painter.h"

namespace engine {

// What a frame shows, as one number for each small square of the design area. Where two frames have the same
// number, they have the same pixels.
class FrameTiles {
 public:
  explicit FrameTiles(const Painter& painter);
  bool operator==(const FrameTiles&) const = default;

  // A few rectangles that hold every square in which this frame differs from an earlier one. None when
  // drawing all of it costs no more.
  std::vector<Rect> changesSince(const FrameTiles& earlier) const;

 private:
  static constexpr int kSide = 64;
  static constexpr int kColumns = static_cast<int>(kDesignSize.width) / kSide;
  static constexpr int kRows = static_cast<int>(kDesignSize.height) / kSide;

  void add(const Rect& box, uint64_t number);

  std::array<uint64_t, static_cast<size_t>(kColumns) * kRows> tiles_{};
};

}  // namespace engine
