#pragma once

#include <span>
#include <vector>

#include "Classes/Object/Fight/Terrain.h"

namespace game {

// A cell as the search sees it. Nodes lie in memory row by row, so their addresses compare as their keys do.
struct MoveAction {
  GridPos pos;
  // Where it was reached from; null for the start.
  const MoveAction* parent = nullptr;
  // Movement points left on arrival; below 0 beyond this round's reach.
  int64_t remaining = 0;
  // What entering takes; negative when the unit cannot.
  int cost = 0;
  // The number of the search that all of this is from.
  uint32_t search = 0;
  bool reached = false;
  // No living unit stands there.
  bool canStop = true;
  bool holdsEnemy = false;
  // The search for enemies has nothing more to do here.
  bool expanded = false;
};

// Where one unit can walk, and by which paths.
class MoveMap {
 public:
  MoveMap(const Terrain& terrain, FightMemory& memory);

  // Starts over with only the unit's own cell.
  void start(HeroFight& unit);
  // Adds what it can reach this round.
  void Move_Find() { Move_Find(*reached_.front()); }
  // Searches on, however far, to the first cell beside an enemy. Null when there is none.
  const MoveAction* Move_Find_Enemy();

  // Null when the cell has not been reached.
  const MoveAction* find(GridPos pos) const {
    if (!terrain_.contains(pos)) return nullptr;
    const MoveAction& node = nodes_[indexOf(pos)];
    return node.search == search_ && node.reached ? &node : nullptr;
  }
  std::span<MoveAction* const> reached() const { return reached_; }
  // No node is more steps than this from the start.
  int radius() const { return radius_; }

 private:
  // A border of nodes round the grid gives every cell four neighbours.
  int stride() const { return terrain_.columns() + 2; }
  size_t indexOf(GridPos pos) const { return static_cast<size_t>(pos.row + 1) * stride() + pos.col + 1; }
  // Up, left, down, right.
  std::array<MoveAction*, 4> neighbours(MoveAction& node) const {
    return {&node - stride(), &node - 1, &node + stride(), &node + 1};
  }

  void layOut();
  void survey(MoveAction& node) const;
  void Move_Find(MoveAction& from);
  bool Add_Move_Node(MoveAction& node, const MoveAction& parent);
  MoveAction& takeMostRemaining();

  const Terrain& terrain_;
  const HeroFight* unit_ = nullptr;
  uint32_t search_ = 0;
  int radius_ = 0;
  std::pmr::vector<MoveAction> nodes_;
  std::pmr::vector<MoveAction*> reached_;
  std::pmr::vector<MoveAction*> unexpanded_;
};

}  // namespace game
