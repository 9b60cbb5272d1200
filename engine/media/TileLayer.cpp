/*
 * Finds the picture for a tile id, and draws the cells of a layer as one mesh from which single
 * cells can be taken out as sprites. `sprites_` decides which way a cell is drawn: `tile` enters
 * the cell there and asks for a rebuild, and `build` leaves out the cells it finds there.
 */
#include "engine/media/TileLayer.h"

#include <algorithm>

namespace engine {

bool TileSets::add(int firstId, Ref<Picture> picture, Size tile) {
  if (picture->cellCount(tile) == 0) return false;
  sets_[firstId] = {std::move(picture), tile};
  return true;
}

int TileSets::firstIdOf(int id) const {
  // The map is sorted from high to low, so this finds the highest first id that is not above `id`.
  // With sets at 1 and 101, 150 leads to 101 and 50 to 1. An id past the last cell of its set
  // belongs to none.
  const auto set = sets_.lower_bound(id);
  if (set == sets_.end()) return 0;
  return id - set->first < set->second.picture->cellCount(set->second.tile) ? set->first : 0;
}

Picture* TileSets::picture(int id) {
  const int firstId = firstIdOf(id);
  if (firstId == 0) return nullptr;
  Ref<Picture>& tile = tiles_[id];
  if (!tile) {
    const Set& set = sets_.at(firstId);
    tile = set.picture->cell(set.tile, id - firstId)->sealed();
  }
  return tile;
}

TileLayer::TileLayer(std::string name, TileGrid grid, Ref<TileSets> tiles, std::vector<int> ids)
    : name_(std::move(name)), grid_(grid), tiles_(std::move(tiles)), ids_(std::move(ids)) {
  setAnchor({});
  setSize(grid_.size());
}

int TileLayer::firstId() const {
  const auto first = std::find_if(ids_.begin(), ids_.end(), [](int id) { return id != kEmpty; });
  return first == ids_.end() ? 0 : tiles_->firstIdOf(*first);
}

Point TileLayer::cornerOf(int cell) const {
  // Rows count from the top but positions from the bottom: with 4 columns and 3 rows, cell 6 is in
  // column 2 with one row below it.
  const int column = cell % grid_.columns, rowsBelow = grid_.rows - 1 - cell / grid_.columns;
  return {column * grid_.cell.width, rowsBelow * grid_.cell.height};
}

Sprite* TileLayer::tile(int column, int row) {
  if (column < 0 || column >= grid_.columns || row < 0 || row >= grid_.rows) return nullptr;
  const int cell = row * grid_.columns + column;
  if (ids_[cell] == kEmpty) return nullptr;
  // The entry outlasts a sprite that is removed, so the cell does not return to the mesh.
  if (!sprites_.contains(cell)) {
    const Ref<Sprite> sprite = Sprite::create(picture(ids_[cell]));
    sprite->setAnchor({});
    sprite->setPosition(cornerOf(cell));
    add(sprite, cell);
    sprites_[cell] = sprite;
    rebuild();
  }
  return sprites_[cell].get();
}

void TileLayer::build(Mesh& mesh) {
  for (int cell = 0; cell < std::ssize(ids_); ++cell) {
    if (ids_[cell] == kEmpty || sprites_.contains(cell)) continue;
    const Picture& tile = *tiles_->picture(ids_[cell]);
    mesh.add(tile, {cornerOf(cell), tile.fullSize()});
  }
}

}  // namespace engine
