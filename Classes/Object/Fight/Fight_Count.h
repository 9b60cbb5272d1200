#pragma once

#include <array>

namespace game {

class HeroFight;

// The 21 numbers that a stage's star conditions are about. Except for the first, they count Player units.
class Fight_Count {
 public:
  enum Counter {
    kEnemies = 0,  // less the friends that fell
    kFallen = 1,
    kLowestHpPercent = 2,  // at a victory without losses
    kTroopClasses = 3,     // how many different ones
    kVictoryRound = 4,
    kFirstTroopClass = 5,    // units of troop class 1, 3, 4, 5, 8, 9, 12
    kFirstGrade = 12,        // units of grade 3, 2, 1, 0
    kFirstGrowthGrade = 16,  // units of growth grade 7, 6, 5, 4, 3
    kCount = 21
  };

  void countJoining(const HeroFight& unit);
  void countDeath(const HeroFight& unit);

  // Whether a row of the star table holds.
  bool meets(int conditionId) const;

  std::array<int, kCount> values{};
};

}  // namespace game
