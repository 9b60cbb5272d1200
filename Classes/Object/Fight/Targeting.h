#pragma once

// How a skill finds its targets: by area, then by side, then the first few in some order.

#include "Classes/Object/Fight/HeroFight.h"
#include "Classes/Object/Fight/MyRandom.h"

namespace game {

enum TargetSide {
  kAnyUnit = 0,
  kCasterOnly = 1,
  kLivingEnemies = 2,
  kLivingAllies = 3,
  kWoundedAllies = 4,
  kFirstDeadAlly = 5
};

enum TargetOrder {
  kAtRandom = 0,
  kStrategistsFirst = 1,
  kCastersFirst = 2,
  kWarriorsFirst = 3,
  kLeastHpFirst = 4,
  kMostWoundedFirst = 5,
  kUnhurtFirst = 6,
  kHurtFirst = 7,
  kMostSpiritsFirst = 8,
  kMostDamageFirst = 9
};

// The living units with a cell in the area around `centre`; for the area of the whole field, the dead too.
HeroList Get_Area_Hero(Fight_Base& fight, int areaId, GridPos centre);

// Narrows `units` to a TargetSide.
void Get_Type_Hero(HeroList& units, HeroFight& caster, int sideType);

// Narrows `units` to the first `count` in a TargetOrder. A list that is short enough stays as it is.
void Get_Hero_Priority(HeroList& units, int order, int count, MyRandom& random);

}  // namespace game
