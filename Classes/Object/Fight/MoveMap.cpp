#include "Classes/Object/Fight/MoveMap.h"

#include "Classes/Object/Fight/HeroFight.h"

namespace game {
namespace {
constexpr GridPos kNeighbours[] = {{-1, 0}, {0, -1}, {1, 0}, {0, 1}};

int Get_Move_Key_Count(const MoveAction& node) {
  int links = 0;
  for (const MoveAction* at = node.parent; at; at = at->parent) ++links;
  return links;
}
}  // namespace

void MoveMap::start(HeroFight& unit) {
  unit_ = &unit;
  nodes_.clear();
  nodes_[cellKey(unit.pos)] = {unit.pos, nullptr, unit.GetDataValue(MOVES)};
}

void MoveMap::Move_Find() { Move_Find(nodes_.begin()->second); }

void MoveMap::Move_Find(MoveAction& from) {
  if (from.remaining == 0) return;
  int added = 0;
  for (GridPos step : kNeighbours) {
    const GridPos pos{from.pos.row + step.row, from.pos.col + step.col};
    if (!terrain_.contains(pos)) continue;
    const int cost = unit_->moveCost(terrain_.terrainTypeAt(pos));
    if (cost < 0 || cost > from.remaining) continue;
    const HeroFight* other = terrain_.occupantAt(pos);
    const bool taken = other && !other->dead;
    if (taken && !other->isAllyOf(*unit_)) continue;
    if (MoveAction* node = Add_Move_Node(pos, from.remaining - cost, from, !taken, added)) Move_Find(*node);
  }
  if (added > 2) from.expanded = true;
}

MoveAction* MoveMap::Add_Move_Node(GridPos pos, int64_t remaining, const MoveAction& parent, bool canStop,
                                   int& added) {
  const auto [at, isNew] = nodes_.try_emplace(cellKey(pos));
  MoveAction& node = at->second;
  added += isNew;
  if (isNew || node.remaining < remaining) return &(node = {pos, &parent, remaining, canStop});
  if (node.remaining == remaining && Get_Move_Key_Count(parent) < Get_Move_Key_Count(node)) {
    node = {pos, &parent, remaining, canStop};
  }
  return nullptr;
}

MoveAction* MoveMap::Get_Max_Key() {
  MoveAction* best = nullptr;
  for (auto& [key, node] : nodes_) {
    if (!node.expanded && (!best || node.remaining > best->remaining)) best = &node;
  }
  return best;
}

const MoveAction* MoveMap::Move_Find_Enemy() {
  while (MoveAction* from = Get_Max_Key()) {
    bool found = false;
    int added = 0;
    for (GridPos step : kNeighbours) {
      const GridPos pos{from->pos.row + step.row, from->pos.col + step.col};
      if (!terrain_.contains(pos)) continue;
      const int cost = unit_->moveCost(terrain_.terrainTypeAt(pos));
      if (cost < 0) continue;
      const HeroFight* other = terrain_.occupantAt(pos);
      const bool taken = other && !other->dead;
      Add_Move_Node(pos, from->remaining - cost, *from, !taken, added);
      found |= taken && !other->isAllyOf(*unit_);
    }
    from->expanded = true;
    if (found) return from;
  }
  return nullptr;
}

}  // namespace game
