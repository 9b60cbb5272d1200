#pragma once

#include <map>

#include "Classes/Object/Fight/Terrain.h"

namespace game {

// A cell that the search has reached.
struct MoveAction {
  GridPos pos;
  // Where it was reached from; null for the start.
  const MoveAction* parent = nullptr;
  // Movement points left on arrival; below 0 beyond this round's reach.
  int64_t remaining = 0;
  // No living unit stands there.
  bool canStop = true;
  // The search for enemies has nothing more to do here.
  bool expanded = false;
};

// Where one unit can walk, and by which paths.
class MoveMap {
 public:
  MoveMap(const Terrain& terrain, FightMemory& memory) : terrain_(terrain) {}

  // Starts over with only the unit's own cell.
  void start(HeroFight& unit);
  // Adds what it can reach this round.
  void Move_Find();
  // Searches on, however far, to the first cell beside an enemy. Null when there is none.
  const MoveAction* Move_Find_Enemy();

  // Visits the nodes row by row.
  template <class Visit>
  void forEach(Visit visit) const {
    for (auto& [key, node] : nodes_) visit(node);
  }

 private:
  void Move_Find(MoveAction& from);
  MoveAction* Add_Move_Node(GridPos pos, int64_t remaining, const MoveAction& parent, bool canStop,
                            int& added);
  MoveAction* Get_Max_Key();

  const Terrain& terrain_;
  HeroFight* unit_ = nullptr;
  std::map<int, MoveAction> nodes_;
};

}  // namespace game
