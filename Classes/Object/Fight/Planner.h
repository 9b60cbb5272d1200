#pragma once

#include <optional>
#include <vector>

#include "Classes/Object/Fight/HeroFight.h"
#include "Classes/Object/Fight/MoveMap.h"

namespace game {

// What a unit means to do with its turn: walk, then perhaps attack a cell.
struct ActionList {
  std::pmr::vector<GridPos> path;
  std::optional<GridPos> target;
};

// The tactics of every unit: attack the best target in reach, or else advance on the enemy.
class Planner {
 public:
  Planner(const Terrain& terrain, FightMemory& memory);

  // Null when the unit has nothing to do. The plan holds until the next one is made.
  const ActionList* auto_action(HeroFight& unit);

 private:
  // An attack on `target`, made from `node`.
  struct AttackAction {
    const MoveAction* node = nullptr;
    const HeroFight* target = nullptr;
    int priority = 0;
  };
  struct AttackOptions {
    AttackAction best;
    // Of all nodes from which anybody can be attacked, the one with the lowest key.
    const MoveAction* firstNode = nullptr;
  };

  AttackOptions Get_Can_Attcak(HeroFight& unit) const;
  template <class Visit>
  void forEachNodeInRange(const HeroFight& unit, const HeroFight& target, Visit visit) const;
  const ActionList* advance(HeroFight& unit);
  const MoveAction* nodeNearestTo(const HeroFight& enemy) const;
  const ActionList* planPath(const MoveAction* goal, std::optional<GridPos> target = std::nullopt);

  MoveMap moves_;
  ActionList plan_;
};

}  // namespace game
