// The steps of the guide that the code knows by number, and what brings them. The guide's table has their
// words.
#pragma once

namespace game {

enum GuideStep {
  // The player drags a hero onto the field.
  kDraggingStep = 2,
  // He has opened his bag, which is sorted for him.
  kBagStep = 9,
  // He opens a hero's card, which stays closed in all other steps.
  kHeroCardStep = 21,
  // He places his first building, and may not cancel it.
  kFirstBuildingStep = 38,
  // It is left out once reinforcements have been taught.
  kStepBeforeReinforcements = 86,
  // These teach them in the middle of a fight, and can't be skipped.
  kFirstReinforcementStep = 94,
  kReinforcementDraggingStep = 95,
  kLastReinforcementStep = 96,

  // Single tips after fights: on the smithy, on the stars, and on friends who help.
  kForgeTip = 14,
  kStarsTip = 27,
  kFriendsTip = 77,
  // On a building that has just been built.
  kSmithyTip = 41,
  kPavilionTip = 46,
  kHouseTip = 48,
  kStoneStoreTip = 52,
  kPondTip = 53,
  kArrowTowerTip = 64,
  kTentTip = 69,
};

// The rows of the building table that bring those tips.
enum BuildingWithTip {
  kSmithyWithTip = 21,
  kStoneStoreWithTip = 71,
  kArrowTowerWithTip = 82,
  kHouseWithTip = 112,
  kPavilionWithTip = 117,
  kPondWithTip = 118,
  kTentWithTip = 124,
};

}  // namespace game
