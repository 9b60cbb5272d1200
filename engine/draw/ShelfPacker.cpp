/*
 * Divides a square into shelves, and each shelf into used places and gaps. The shelves always tile
 * the square from top to bottom: opening one splits an empty shelf, and giving places back merges
 * empty neighbours again. A shelf in use keeps its y and height, which is how giveBack finds the
 * shelf of a place.
 */
#include "engine/draw/ShelfPacker.h"

#include <algorithm>

namespace engine {
namespace {

// Shelf heights are multiples of this, so that glyphs of nearly equal height share one.
constexpr int kHeightStep = 4;

// Joins each entry with its successor for as long as `join` accepts the pair.
template <class Entry, class Join>
void joinNeighbours(std::vector<Entry>& entries, Join join) {
  // After a join, i stays where it is, so that the grown entry is also tried with its next
  // neighbour.
  for (size_t i = 0; i + 1 < entries.size();) {
    if (join(entries[i], entries[i + 1])) {
      entries.erase(entries.begin() + i + 1);
    } else {
      ++i;
    }
  }
}

auto atLeast(int width) {
  return [width](const auto& gap) { return gap.width >= width; };
}

}  // namespace

// Starts as a single empty shelf that fills the square.
ShelfPacker::ShelfPacker(int side) : side_(side), shelves_{{0, side, {{0, side}}}} {}

std::optional<PixelRect> ShelfPacker::take(int width, int height) {
  if (width > side_) return std::nullopt;
  // A height of 13 becomes 16. Shelves in use may then be up to a third taller, here 16 + 5 = 21;
  // failing that a new one is opened, and only when this is impossible does any taller shelf do.
  const int shelfHeight = (height + kHeightStep - 1) / kHeightStep * kHeightStep;
  Shelf* shelf = lowestShelfInUse(width, height, shelfHeight + shelfHeight / 3);
  if (!shelf) shelf = openShelf(shelfHeight);
  if (!shelf) shelf = lowestShelfInUse(width, height, side_);
  if (!shelf) return std::nullopt;

  // Always finds a gap: a shelf in use was chosen for having one, and a new shelf is free across
  // its full width.
  const auto gap = std::find_if(shelf->gaps.begin(), shelf->gaps.end(), atLeast(width));
  const PixelRect place{gap->x, shelf->y, width, height};
  gap->x += width;
  gap->width -= width;
  if (gap->width == 0) shelf->gaps.erase(gap);
  return place;
}

// The place must come from take and be given back only once. Its gap goes in by x, because only
// gaps next to each other in the list are joined: with gaps at 0 to 10 and 20 to 30, returning 10
// to 20 leaves one from 0 to 30.
void ShelfPacker::giveBack(const PixelRect& place) {
  auto& gaps = std::find_if(shelves_.begin(), shelves_.end(), [&](auto& s) { return s.y == place.y; })->gaps;
  gaps.insert(std::find_if(gaps.begin(), gaps.end(), [&](const Gap& gap) { return gap.x > place.x; }),
              {place.x, place.width});
  joinNeighbours(gaps, [](Gap& left, const Gap& right) {
    if (left.x + left.width != right.x) return false;
    left.width += right.width;
    return true;
  });
  mergeEmptyShelves();
}

bool ShelfPacker::isEmpty(const Shelf& shelf) const {
  return shelf.gaps.size() == 1 && shelf.gaps.front().width == side_;
}

ShelfPacker::Shelf* ShelfPacker::lowestShelfInUse(int width, int minHeight, int maxHeight) {
  Shelf* best = nullptr;
  for (Shelf& shelf : shelves_) {
    // Empty shelves are left to openShelf, which can cut them to the height needed.
    if (shelf.height < minHeight || shelf.height > maxHeight || isEmpty(shelf)) continue;
    if (best && best->height <= shelf.height) continue;
    if (std::any_of(shelf.gaps.begin(), shelf.gaps.end(), atLeast(width))) best = &shelf;
  }
  return best;
}

ShelfPacker::Shelf* ShelfPacker::openShelf(int height) {
  auto shelf = std::find_if(shelves_.begin(), shelves_.end(),
                            [&](const Shelf& s) { return s.height >= height && isEmpty(s); });
  if (shelf == shelves_.end()) return nullptr;
  if (shelf->height == height) return &*shelf;
  // The upper part becomes the new shelf and the rest stays empty below it: 16 out of an empty 256
  // leaves 240 at y + 16.
  Shelf opened{shelf->y, height, shelf->gaps};
  shelf->y += height;
  shelf->height -= height;
  // Inserting may move all shelves, so pointers to them from before are no longer valid.
  return &*shelves_.insert(shelf, std::move(opened));
}

void ShelfPacker::mergeEmptyShelves() {
  joinNeighbours(shelves_, [this](Shelf& upper, const Shelf& lower) {
    if (!isEmpty(upper) || !isEmpty(lower)) return false;
    upper.height += lower.height;
    return true;
  });
}

}  // namespace engine
