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
    : moves_(terrain, memory), options_(&memory.lists), plan_{std::pmr::vector<GridPos>(&memory.lists)} {}

const ActionList* Planner::auto_action(HeroFight& unit) {
  const bool rooted = unit.rooted();
  moves_.start(unit);
  if (unit.moves() && !rooted) moves_.Move_Find();
  if (unit.attacks() && unit.GetDataValue(kAttacksLeft) >= 1) {
    Get_Can_Attcak(unit);
    if (const AttackAction* best = GetChooseAttackKey()) return planPath(best->node, best->target->pos);
  }
  return unit.advances() && !rooted ? advance(unit) : nullptr;
}

void Planner::Get_Can_Attcak(HeroFight& unit) {
  options_.clear();
  moves_.forEach([&](const MoveAction& node) {
    if (!node.canStop) return;
    for (HeroFight* target : unit.fight.heroes) {
      if (target->dead || !unit.mayAttack(*target) || !unit.reaches(node.pos, *target)) continue;
      options_.push_back({&node, target, GetAttackPriority(unit, *target, node)});
    }
  });
}

// Of equally good attacks, the last one found.
const Planner::AttackAction* Planner::GetChooseAttackKey() const {
  const AttackAction* best = nullptr;
  for (const AttackAction& option : options_) {
    if (option.priority >= (best ? best->priority : 0)) best = &option;
  }
  return best;
}

const ActionList* Planner::advance(HeroFight& unit) {
  if (const MoveAction* besideEnemy = moves_.Move_Find_Enemy()) return planPath(besideEnemy);
  // No path leads to an enemy; one may still lead to a cell from which to shoot.
  if (unit.attacks()) {
    Get_Can_Attcak(unit);
    if (!options_.empty()) return planPath(options_.front().node);
  }
  const HeroFight* enemy = drawLivingEnemy(unit);
  return enemy ? planPath(nodeNearestTo(*enemy)) : nullptr;
}

const MoveAction* Planner::nodeNearestTo(const HeroFight& enemy) const {
  const MoveAction* nearest = nullptr;
  int least = kFarthestEnemy;
  moves_.forEach([&](const MoveAction& node) {
    const int steps = stepsBetween(node.pos, enemy.pos);
    if (steps >= least) return;
    least = steps;
    nearest = &node;
  });
  return nearest;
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
