#pragma once

#include <optional>
#include <vector>

namespace engine {

// Whole pixels, counted from the top left.
struct PixelRect {
  int x = 0, y = 0, width = 0, height = 0;
};

// Shares out a square among rectangles, in rows of similar height, and takes places back for reuse.
class ShelfPacker {
 public:
  explicit ShelfPacker(int side);

  // Gives nothing when there is no room left.
  std::optional<PixelRect> take(int width, int height);
  void giveBack(const PixelRect& place);

 private:
  struct Gap {
    int x, width;
  };
  struct Shelf {
    int y, height;
    std::vector<Gap> gaps;  // from left to right
  };

  bool isEmpty(const Shelf& shelf) const;
  Shelf* lowestShelfInUse(int width, int minHeight, int maxHeight);
  Shelf* openShelf(int height);
  void mergeEmptyShelves();

  int side_;
  std::vector<Shelf> shelves_;  // from top to bottom; together they cover the square
};

}  // namespace engine
