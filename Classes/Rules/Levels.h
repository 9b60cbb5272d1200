// What opens to a player at which of his levels.
#pragma once

#include <algorithm>

namespace game {

inline constexpr int kChatLevel = 10;
inline constexpr int kDailyMissionLevel = 20;
// Heroes evolve, and their growth grades begin to matter.
inline constexpr int kEvolutionLevel = 25;
// A gift comes every so many levels, so many times.
inline constexpr int kLevelsPerGift = 5, kLevelGifts = 6;
// How many reinforcements a fight for a star allows, beside the places of those in the line-up who don't
// fight.
inline constexpr int kLeastReinforcements = 3, kMostReinforcements = 8, kLevelsPerReinforcement = 10;
constexpr int reinforcementsAllowed(int playerLevel) {
  return std::min(playerLevel / kLevelsPerReinforcement + kLeastReinforcements, kMostReinforcements);
}

// The activities.
inline constexpr int kRankingLevel = 10, kSaveStarLevel = 10;
inline constexpr int kAstrologyLevel = 20;
inline constexpr int kHeroStoreLevel = 25, kRecruitLevel = 25;
inline constexpr int kGossipLevel = 30;
inline constexpr int kInvasionLevel = 40;

}  // namespace game
