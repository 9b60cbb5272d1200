#pragma once

#include <map>

#include "Classes/Rules/Kinds.h"
#include "peer/PlayerState.h"
#include "peer/rules/Tuning.h"

namespace peer {

// All leagues, with who belongs to each. It tells nobody of a change.
class Leagues {
 public:
  // Null when there is none.
  DBLeague* find(int id);
  DBLeague* find(const std::string& name);
  DBLeague* of(const PlayerState& player) { return find(player.record.leagueid()); }

  // A league of the lowest level with every technology at its beginning.
  DBLeague& found(PlayerState& chief, const std::string& name, const std::string& declaration);
  // Also withdraws the player's applications.
  void admit(DBLeague& league, PlayerState& player, int post = LeagueMember);
  // A chief is followed by the highest of the others; a league goes with its last member.
  void dismiss(PlayerState& player);
  void withdrawApplication(DBLeague& league, PlayerState& player);

  // From the best down; the best has rank 1.
  std::vector<const DBLeague*> ranked() const;
  int rankOf(const DBLeague& league) const;

  // An amount with the bonus that the player's league has researched for it.
  int raised(const PlayerState& player, LeagueScienceType kind, int amount);

  std::map<int, DBLeague> all;
};

// Null for anyone else.
DBLeagueMember* memberOf(DBLeague& league, uint64_t playerId);
int memberLimit(const DBLeague& league);

// Null when the league lacks that kind.
LeagueScience* scienceOf(DBLeague& league, int kind);
// Null at the highest level that there is, or that the league's own level allows.
const game::leaguetecRecord* nextLevelOf(const DBLeague& league, const LeagueScience& science);

inline bool isLeagueOffer(const game::storeRecord& offer) {
  return offer.shop >= 0 && offer.shop < game::kLeagueShelves;
}

}  // namespace peer
