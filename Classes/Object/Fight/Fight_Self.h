#pragma once

#include <span>

#include "Classes/Object/Fight/Fight_Base.h"

namespace game {

// A fight between two leaders, the row's first two units, to which both sides add heroes round by round. The
// constructor computes the first round.
class Fight_Self : public Fight_Base {
 public:
  // `lineup` supplies what the heroes placed later wear.
  Fight_Self(int fightId, int levelBonus, std::shared_ptr<const Lineup> lineup);

  // A random enemy joins, then the player's heroes, and the next round is computed.
  eFightState NextRound(std::span<const Reinforcement> placed);

  // Null when the hero cannot be placed.
  HeroFight* _add_hero(const Reinforcement& hero, OwnerType owner) { return join(hero, owner, *lineup_); }
  // Computes one round.
  eFightState _do_state() { return playToNextStop(); }

 private:
  void decide(const HeroFight& fallen) override;
  void addRandomEnemy();

  std::shared_ptr<const Lineup> lineup_;
};

}  // namespace game
