#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"

namespace engine {

// The cells of a map. Row 0 is the top one.
struct TileGrid {
  int columns = 0, rows = 0;
  Size cell;

  Size size() const { return {columns * cell.width, rows * cell.height}; }
};

// The tiles of a map by their ids: pictures of equal cells, each with the id of its first cell.
class TileSets : public Object {
 public:
  // False when the picture is smaller than a tile.
  bool add(int firstId, Ref<Picture> picture, Size tile);
  // Null for an id that no set has.
  Picture* picture(int id);
  // The first id of the set that `id` belongs to; 0 when there is none.
  int firstIdOf(int id) const;

 private:
  struct Set {
    Ref<Picture> picture;
    Size tile;
  };

  std::map<int, Set, std::greater<>> sets_;
  std::map<int, Ref<Picture>> tiles_;
};

// One layer of a map, drawn as one mesh. A tile stands in the lower left corner of its cell; a larger one
// rises over the row behind it.
class TileLayer : public MeshNode {
 public:
  static constexpr int kEmpty = 0;

  // `ids` has one id for each cell, row by row; all but `kEmpty` are in `tiles`.
  TileLayer(std::string name, TileGrid grid, Ref<TileSets> tiles, std::vector<int> ids);

  const std::string& name() const { return name_; }
  int columns() const { return grid_.columns; }
  int rows() const { return grid_.rows; }
  // The first id of the set that the layer's first tile is from; 0 for a layer without tiles.
  int firstId() const;
  // Null for an id that the map does not have.
  Ref<Picture> picture(int id) const { return tiles_->picture(id); }
  // Turns the tile into a sprite, a child of the layer that can run actions; the same one when asked again.
  // Null for an empty cell and outside the layer.
  Sprite* tile(int column, int row);

 protected:
  void build(Mesh& mesh) override;

 private:
  Point cornerOf(int cell) const;

  std::string name_;
  TileGrid grid_;
  Ref<TileSets> tiles_;
  std::vector<int> ids_;
  std::map<int, Weak<Sprite>> sprites_;  // by cell
};

}  // namespace engine
