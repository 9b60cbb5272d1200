/*
 * Lays out the fight's grid as one row-by-row array and keeps the occupants of its cells in step
 * with unit positions. Units claim and release their whole square through one shared routine, and
 * the searches for free or nearby cells read the same array.
 */
#include "Classes/Object/Fight/Terrain.h"

#include "Classes/Object/Fight/HeroFight.h"

namespace game {
namespace {
constexpr GridPos kNearestFirst[] = {{0, 0},   {-1, 0}, {0, -1}, {1, 0}, {0, 1},
                                     {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
}  // namespace

void Terrain::build(const IntLists& grid) {
  rows_ = static_cast<int>(grid.size());
  columns_ = grid.empty() ? 0 : static_cast<int>(grid[0].size());
  cells_.reserve(static_cast<size_t>(rows_) * columns_);
  for (const IntList& row : grid) {
    for (int col = 0; col < columns_; ++col) {
      // A stored 1 becomes type 0; cells missing from a short row become kOutside, and those
      // beyond the width are dropped.
      cells_.emplace_back(col < std::ssize(row) ? saturate(int64_t{row[col]} - 1) : kOutside, memory_);
    }
  }
}

void Terrain::handOverFootprint(const HeroFight& unit, const HeroFight* from, HeroFight* to) {
  for (int row = 0; row < unit.size(); ++row) {
    for (int col = 0; col < unit.size(); ++col) {
      Cell* cell = find({unit.pos.row + row, unit.pos.col + col});
      // Only cells held by `from` change hands, so a unit neither takes nor clears a cell that
      // another one holds.
      if (cell && cell->occupant == from) cell->occupant = to;
    }
  }
}

void Terrain::occupy(HeroFight& unit) { handOverFootprint(unit, nullptr, &unit); }

void Terrain::vacate(const HeroFight& unit) { handOverFootprint(unit, &unit, nullptr); }

void Terrain::moveTo(HeroFight& unit, GridPos pos) {
  // The old cells must be freed first, as the footprint is worked out from unit.pos.
  vacate(unit);
  unit.pos = pos;
  occupy(unit);
}

std::optional<GridPos> Terrain::Get_Free_Area(GridPos pos) const {
  for (GridPos offset : kNearestFirst) {
    const GridPos candidate{pos.row + offset.row, pos.col + offset.col};
    if (isFree(candidate)) return candidate;
  }
  return std::nullopt;
}

std::pmr::vector<Cell*> Terrain::Get_Scene_List(const IntList& distances, GridPos centre) {
  std::pmr::vector<Cell*> cells(&memory_.lists);
  cells.reserve(std::size(kQuadrants) * distances.size());
  for (int distance : distances) {
    const GridPos offset = cellOfKey(distance);
    for (GridPos sign : kQuadrants) {
      const GridPos pos{centre.row + sign.row * offset.row, centre.col + sign.col * offset.col};
      Cell* cell = find(pos);
      if (!cell || std::ranges::find(cells, cell) != cells.end()) continue;
      // Inserting before the first cell of a later row keeps rows ascending, while cells within a
      // row stay in the order found. With 5 columns and col 3, the next row starts 2 cells on.
      const Cell* nextRow = cell + (columns_ - pos.col);
      cells.insert(std::ranges::find_if(cells, [&](const Cell* other) { return other >= nextRow; }), cell);
    }
  }
  return cells;
}

}  // namespace game
