#pragma once

#include <optional>
#include <vector>

#include "Classes/Object/Fight/Cell.h"

namespace game {

// The grid of cells that a fight is fought on.
class Terrain {
 public:
  // The terrain type of everything beyond the edge.
  static constexpr int kOutside = 31;

  explicit Terrain(FightMemory& memory) : memory_(memory), cells_(&memory.lists) {}

  // One list for each row, holding terrain type + 1. The first row gives the width.
  void build(const IntLists& grid);

  int rows() const { return rows_; }
  int columns() const { return columns_; }
  bool contains(GridPos pos) const {
    return pos.row >= 0 && pos.row < rows_ && pos.col >= 0 && pos.col < columns_;
  }

  // Null outside the grid.
  Cell* find(GridPos pos) { return contains(pos) ? &cells_[indexOf(pos)] : nullptr; }
  HeroFight* occupantAt(GridPos pos) const { return contains(pos) ? cells_[indexOf(pos)].occupant : nullptr; }
  int terrainTypeAt(GridPos pos) const { return contains(pos) ? cells_[indexOf(pos)].terrainType : kOutside; }
  bool isFree(GridPos pos) const { return contains(pos) && !occupantAt(pos); }

  // Takes the free cells under the unit, and gives back those that it holds.
  void occupy(HeroFight& unit);
  void vacate(const HeroFight& unit);
  void moveTo(HeroFight& unit, GridPos pos);

  // `pos` when it is free, else the first free cell beside it.
  std::optional<GridPos> Get_Free_Area(GridPos pos) const;
  // The cells at these distances from `centre`, row by row.
  std::pmr::vector<Cell*> Get_Scene_List(const IntList& distances, GridPos centre);

 private:
  int indexOf(GridPos pos) const { return pos.row * columns_ + pos.col; }
  void handOverFootprint(const HeroFight& unit, const HeroFight* from, HeroFight* to);

  FightMemory& memory_;
  std::pmr::vector<Cell> cells_;
  int rows_ = 0;
  int columns_ = 0;
};

}  // namespace game
