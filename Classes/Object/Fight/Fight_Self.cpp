/*
 * Plays a duel of leaders one round per call. The constructor runs the opening and the first
 * round; each NextRound() on an unfinished fight adds a random enemy and the placed heroes, then
 * plays on. The leaders are told by heroIndex alone, so the row's units have to be placed before
 * all others.
 */
#include "Classes/Object/Fight/Fight_Self.h"

namespace game {
namespace {
constexpr int kEnemyLeader = 0;
constexpr int kOwnLeader = 1;

constexpr int kFirstRandomEnemy = 13001;
constexpr int kRandomEnemies = 15;
constexpr int kEnemyLevelsPerRound = 5;
constexpr int kHighestEnemyLevel = 150;
}  // namespace

Fight_Self::Fight_Self(int fightId, int levelBonus, std::shared_ptr<const Lineup> lineup)
    : Fight_Base(fightId), lineup_(std::move(lineup)) {
  Scene_Hero_Init(levelBonus);
  begin();
  _do_state();  // the opening
  _do_state();
}

eFightState Fight_Self::NextRound(std::span<const Reinforcement> placed) {
  if (finished()) return state();
  // The enemy comes first and so has its cell before the player's heroes are placed.
  addRandomEnemy();
  for (const Reinforcement& hero : placed) _add_hero(hero, Player);
  return _do_state();
}

void Fight_Self::addRandomEnemy() {
  const std::vector<GridPos> cells = GetEnemyFreeList();
  if (cells.empty()) return;
  const GridPos pos = cells[random.below(std::ssize(cells))];
  const int heroId = kFirstRandomEnemy + random.below(kRandomEnemies);
  // With roundCounter() at 1 the level is (1 + 1) * 5 = 10; from 29 on it stays at 150.
  _add_hero({heroId, std::min((roundCounter() + 1) * kEnemyLevelsPerRound, kHighestEnemyLevel), pos}, Enemy);
}

void Fight_Self::decide(const HeroFight& fallen) {
  if (fallen.heroIndex == kEnemyLeader) {
    declareVictory();
  } else if (fallen.heroIndex == kOwnLeader) {
    declareDefeat();
  } else {
    Fight_Base::decide(fallen);
  }
}

}  // namespace game
