#pragma once

// What the playback tells a unit about one step of a fight record, and what it gets back.

#include <vector>

#include "engine/scene/Action.h"

namespace game {

class Hero;

// Actions that play one after another.
using Actions = std::vector<engine::Action>;

inline Actions& operator+=(Actions& actions, const Actions& more) {
  actions.insert(actions.end(), more.begin(), more.end());
  return actions;
}

// Where a unit looks: front is down the screen.
enum Facing : int { kKeepFacing = -1, kFront = 0, kLeft = 1, kRight = 2, kBack = 3 };

// What flies from the attacker to his target.
enum class AttackKind {
  Melee = 1,
  Arrow = 2,
  Stone = 3,
  LightBall = 4,
  FireBall = 5,
  Beam = 6,
  TowerArrow = 7
};

struct MoveModel {
  int row = 0, col = 0;
};

struct AttackModel {
  Hero* attacker = nullptr;
  Hero* target = nullptr;
  // A HitType.
  int hitType = 0;
  int damage = 0;
  AttackKind kind = AttackKind::Melee;
};

// Attacker and target are both the unit that has the buff.
struct BuffModel : AttackModel {
  int buffId = 0;
  // The key of the cell in which a unit revives.
  int param = 0;
};

struct SkillModel {
  std::vector<Hero*> targets;
  int skillId = 0;
};

struct LostHpModel {
  // Negative for damage.
  int64_t change = 0;
  // The number flies away from where the unit looks.
  int direction = kFront;
  bool critical = false;
};

}  // namespace game
