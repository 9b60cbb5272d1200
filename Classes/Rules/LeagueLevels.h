// What a league's level allows.
#pragma once

#include "Classes/Rules/Constants.h"

namespace game {

// The lowest level's row says what it costs to found a league.
inline const leagueRecord& foundingTerms() {
  const auto& levels = GetTable().league;
  return rowOf(levels, levels.empty() ? kNone : levels.keys().front());
}

inline int memberLimit(const leagueRecord& level) { return level.levelValue1; }
inline int scienceLimit(const leagueRecord& level) { return level.levelValue2; }
// How many may hold one post, below the chief's.
inline int holdersOfAPost(const leagueRecord& level) { return level.levelValue3; }
inline int shopLimit(const leagueRecord& level) { return level.levelValue4; }
inline int technologyLimit(const leagueRecord& level, int technologyKind) {
  return technologyKind == LS_LEAGUE_SHOP ? shopLimit(level) : scienceLimit(level);
}

inline bool isTopLevel(const leagueRecord& level) { return !GetTable().league.find(level.id + 1); }
// Nothing more can be donated to it.
inline bool isTopLevel(const leaguetecRecord& technology) { return technology.costAmount < 1; }

}  // namespace game
