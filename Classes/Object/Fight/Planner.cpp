#include "Classes/Object/Fight/Planner.h"

#include "Classes/Object/Fight/Fight_Base.h"

namespace game {
namespace {
// What makes one attack better than another, from the weightiest down; last comes how wounded the target is.
constexpr int kKillPriority = 1000000000;
constexpr int kAdvantagePriority = 10000000;
constexpr int kPriorityPerStepSaved = 10000;
constexpr int kLongestWalk = 40;

constexpr int kFarthestEnemy = 999;

// By the last digit of a troop type: the last digit of the type that it is best against.
constexpr std::array<int, 8> kBestAgainst{kNone, 6, 1, 2, 3, 7, 5, 4};

bool hasAdvantage(const HeroFight& attacker, const HeroFight& target) {
  const int own = attacker.hero.troopType % 10;
  return own > 0 && own < std::ssize(kBestAgainst) && kBestAgainst[own] == target.hero.troopType % 10;
}

int GetAttackPriority(HeroFight& attacker, HeroFight& target, const MoveAction& node) {
  int64_t priority = int64_t{kLongestWalk - stepsBetween(attacker.pos, node.pos)} * kPriorityPerStepSaved;
  priority += kWhole - int64_t{truncated(target.hpFraction() * kWhole)};
  if (attacker.try_attack_damage(attacker.Get_DamageType()) >= target.GetDataValue(HP))
    priority += kKillPriority;
  if (hasAdvantage(attacker, target)) priority += kAdvantagePriority;
  return saturate(priority);
}

const HeroFight* drawLivingEnemy(const HeroFight& unit) {
  HeroList enemies(unit.fight.heroes, unit.fight.heroes.get_allocator());
  std::erase_if(enemies, [&](const HeroFight* other) { return other->dead || other->isAllyOf(unit); });
  return enemies.empty() ? nullptr : enemies[unit.fight.random.below(std::ssize(enemies))];
}
}  // namespace

Planner::Planner(const Terrain& terrain, FightMemory& memory)
    : moves_(terrain, memory), plan_{std::pmr::vector<GridPos>(&memory.lists)} {}

const ActionList* Planner::auto_action(HeroFight& unit) {
  const bool rooted = unit.rooted();
  moves_.start(unit);
  if (unit.moves() && !rooted) moves_.Move_Find();
  if (unit.attacks() && unit.GetDataValue(kAttacksLeft) >= 1) {
    const AttackAction best = Get_Can_Attcak(unit).best;
    if (best.target) return planPath(best.node, best.target->pos);
  }
  return unit.advances() && !rooted ? advance(unit) : nullptr;
}

// Visits, some of them more than once, the nodes on which `unit` may stop and then reaches `target`.
template <class Visit>
void Planner::forEachNodeInRange(const HeroFight& unit, const HeroFight& target, Visit visit) const {
  if (unit.size() == 0 || target.size() == 0) return;
  const int overhang = 2 * (std::max(unit.size(), target.size()) - 1);
  const int leastRange = stepsBetween(unit.pos, target.pos) - moves_.radius() - overhang;
  if (unit.longestRange < leastRange) return;
  for (int distance : unit.troop.attackRange) {
    const GridPos range = cellOfKey(distance);
    if (distance < 0 || range.row + range.col < leastRange) continue;
    for (int row = target.pos.row + 1 - unit.size(); row < target.pos.row + target.size(); ++row) {
      for (int col = target.pos.col + 1 - unit.size(); col < target.pos.col + target.size(); ++col) {
        for (GridPos sign : kQuadrants) {
          const MoveAction* node = moves_.find({row + sign.row * range.row, col + sign.col * range.col});
          if (node && node->canStop) visit(*node);
        }
      }
    }
  }
}

// Of equally good attacks the best is the one from the highest key, and then on the later target.
Planner::AttackOptions Planner::Get_Can_Attcak(HeroFight& unit) const {
  AttackOptions options;
  const bool confused = unit.confused();
  for (HeroFight* target : unit.fight.heroes) {
    if (target->dead || unit.isAllyOf(*target) != confused) continue;
    const MoveAction* nearest = nullptr;
    int leastSteps = std::numeric_limits<int>::max();
    forEachNodeInRange(unit, *target, [&](const MoveAction& node) {
      if (!options.firstNode || &node < options.firstNode) options.firstNode = &node;
      const int steps = stepsBetween(unit.pos, node.pos);
      if (steps > leastSteps || (steps == leastSteps && &node < nearest)) return;
      leastSteps = steps;
      nearest = &node;
    });
    if (!nearest) continue;
    const int priority = GetAttackPriority(unit, *target, *nearest);
    AttackAction& best = options.best;
    if (priority > best.priority || (priority == best.priority && (!best.node || nearest >= best.node))) {
      best = {nearest, target, priority};
    }
  }
  return options;
}

const ActionList* Planner::advance(HeroFight& unit) {
  if (const MoveAction* besideEnemy = moves_.Move_Find_Enemy()) return planPath(besideEnemy);
  // No path leads to an enemy; one may still lead to a cell from which to shoot.
  if (const MoveAction* node = unit.attacks() ? Get_Can_Attcak(unit).firstNode : nullptr)
    return planPath(node);
  const HeroFight* enemy = drawLivingEnemy(unit);
  return enemy ? planPath(nodeNearestTo(*enemy)) : nullptr;
}

const MoveAction* Planner::nodeNearestTo(const HeroFight& enemy) const {
  const MoveAction* nearest = std::ranges::min(moves_.reached(), {}, [&](const MoveAction* node) {
    return std::pair(stepsBetween(node->pos, enemy.pos), node);
  });
  return stepsBetween(nearest->pos, enemy.pos) < kFarthestEnemy ? nearest : nullptr;
}

// The path ends on the last cell towards `goal` that the unit can reach this round and may stand on.
const ActionList* Planner::planPath(const MoveAction* goal, std::optional<GridPos> target) {
  plan_.path.clear();
  for (const MoveAction* node = goal; node && node->parent; node = node->parent) {
    if (node->remaining >= 0 && (node->canStop || !plan_.path.empty())) plan_.path.push_back(node->pos);
  }
  std::ranges::reverse(plan_.path);
  plan_.target = target;
  return &plan_;
}

}  // namespace game
