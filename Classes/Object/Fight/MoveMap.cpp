#include "Classes/Object/Fight/MoveMap.h"

#include "Classes/Object/Fight/HeroFight.h"

namespace game {
namespace {
// A path that is only as good as the known one has a node expanded again. On ground that costs nothing there
// is no end of such paths, so after this many expansions only better ones count.
constexpr int kMostThoroughExpansions = 100000;

// Whether fewer links lead from `one` back to the start than from `other`.
bool hasShorterChain(const MoveAction* one, const MoveAction* other) {
  while (one && other) {
    one = one->parent;
    other = other->parent;
  }
  return other != nullptr;
}
}  // namespace

MoveMap::MoveMap(const Terrain& terrain, FightMemory& memory)
    : terrain_(terrain), nodes_(&memory.lists), reached_(&memory.lists), unexpanded_(&memory.lists) {}

void MoveMap::layOut() {
  nodes_.reserve(static_cast<size_t>(terrain_.rows() + 2) * stride());
  for (int row = -1; row <= terrain_.rows(); ++row) {
    for (int col = -1; col <= terrain_.columns(); ++col) nodes_.push_back({.pos = {row, col}});
  }
  reached_.reserve(nodes_.size());
  unexpanded_.reserve(nodes_.size());
}

void MoveMap::start(HeroFight& unit) {
  if (nodes_.empty()) layOut();
  unit_ = &unit;
  ++search_;
  radius_ = 0;
  MoveAction& origin = nodes_[indexOf(unit.pos)];
  survey(origin);
  origin.parent = nullptr;
  origin.remaining = unit.GetDataValue(MOVES);
  origin.reached = origin.canStop = true;
  reached_.assign(1, &origin);
}

// Looks at a cell the first time that a search comes to it.
inline void MoveMap::survey(MoveAction& node) const {
  if (node.search == search_) return;
  const HeroFight* other = terrain_.occupantAt(node.pos);
  node.search = search_;
  node.cost = unit_->moveCost(terrain_.terrainTypeAt(node.pos));
  node.canStop = !other || other->dead;
  node.holdsEnemy = !node.canStop && !other->isAllyOf(*unit_);
  node.reached = node.expanded = false;
}

// True when the node is new or now has more points. With equal points a path that is no longer takes over.
inline bool MoveMap::Add_Move_Node(MoveAction& node, const MoveAction& parent) {
  const int64_t remaining = parent.remaining - node.cost;
  const bool better = !node.reached || node.remaining < remaining;
  if (!better && (node.remaining > remaining || !hasShorterChain(&parent, &node))) return false;
  if (!node.reached) {
    reached_.push_back(&node);
    radius_ = std::max(radius_, stepsBetween(node.pos, unit_->pos));
  }
  node.parent = &parent;
  node.remaining = remaining;
  node.reached = true;
  node.expanded = false;
  return better;
}

void MoveMap::Move_Find(MoveAction& from) {
  if (from.remaining == 0) return;
  int added = 0;
  for (MoveAction* node : neighbours(from)) {
    survey(*node);
    if (node->cost < 0 || node->cost > from.remaining || node->holdsEnemy) continue;
    added += !node->reached;
    if (Add_Move_Node(*node, from)) Move_Find(*node);
  }
  if (added > 2) from.expanded = true;
}

// Of equal nodes, the one with the lowest key.
MoveAction& MoveMap::takeMostRemaining() {
  const auto best = std::ranges::min_element(unexpanded_, [](const MoveAction* a, const MoveAction* b) {
    return a->remaining != b->remaining ? a->remaining > b->remaining : a < b;
  });
  MoveAction& node = **best;
  *best = unexpanded_.back();
  unexpanded_.pop_back();
  return node;
}

const MoveAction* MoveMap::Move_Find_Enemy() {
  unexpanded_.clear();
  for (MoveAction* node : reached_) {
    if (!node->expanded) unexpanded_.push_back(node);
  }
  for (int expansions = 0; !unexpanded_.empty(); ++expansions) {
    const bool thorough = expansions < kMostThoroughExpansions;
    MoveAction& from = takeMostRemaining();
    bool besideEnemy = false;
    for (MoveAction* node : neighbours(from)) {
      survey(*node);
      if (node->cost < 0) continue;
      if (!thorough && node->expanded && node->remaining >= from.remaining - node->cost) continue;
      const bool waiting = node->reached && !node->expanded;
      Add_Move_Node(*node, from);
      if (!waiting && !node->expanded) unexpanded_.push_back(node);
      besideEnemy |= node->holdsEnemy;
    }
    from.expanded = true;
    if (besideEnemy) return &from;
  }
  return nullptr;
}

}  // namespace game
