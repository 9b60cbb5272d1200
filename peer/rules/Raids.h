#pragma once

#include <deque>
#include <span>
#include <vector>

#include "peer/PlayerState.h"
#include "peer/rules/Awards.h"

namespace peer {

namespace saved {
class Raids;
}

// Wood and stone.
struct Loot {
  int wood = 0;
  int stone = 0;
};

// What a raid can carry off from a lord's stores.
Loot lootOf(const PlayerState& lord);

// Whether `places` puts at least one hero of the line-up on the ring around the city, and none elsewhere or
// on another. It has a cell key for each hero in turn, or -1 for one who stays at home.
bool isValidPlacement(const PlayerState& attacker, std::span<const int> places);
// The whole line-up along the western edge.
std::vector<int> usualPlacement(const PlayerState& attacker);

// Fights a raid out. The record says what the damage done is worth of `stock`, and how many stars and points
// are won; nobody has gained or lost anything yet, but for the ammunition that the towers have shot.
CityFightRecord fightRaid(const PlayerState& attacker, std::span<const int> places, PlayerState& defender,
                          Loot stock, int64_t now, Dice& dice);

// The records of raids, and the camps on which a player practises while his tent is at its first level.
class Raids {
 public:
  void keep(const CityFightRecord& raid);
  // Those that the player has made or suffered lately, the oldest first.
  std::vector<CityFightRecord*> recordsOf(uint64_t playerId);
  // The raid on the player that he may still avenge on that attacker, or null.
  CityFightRecord* unavenged(uint64_t playerId, uint64_t attackerId);

  void save(saved::Raids& saved) const;
  void restore(const saved::Raids& saved);

  // From the scenario, in the order in which they are to be beaten. They are no players of the world.
  std::vector<PlayerState> camps;

 private:
  std::deque<CityFightRecord> records_;
};

}  // namespace peer
