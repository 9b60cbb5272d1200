#pragma once

// The lords whom nobody plays. They fill the ladder and own the cities that are raided.

#include <cstdint>

namespace game {
struct heroRecord;
}

namespace peer {

class PlayerState;

// Rivals are numbered from here on.
constexpr uint64_t kFirstRivalId = 5'500'000'001;
constexpr uint64_t kMostRivals = 1000;
constexpr bool isRival(uint64_t playerId) { return playerId - kFirstRivalId < kMostRivals; }

// Gives an empty player the line-up, the city and the stock of a lord of that level. The same id and level
// always give the same lord. The leader, if there is one, heads his line-up and lends him his face.
void furnish(PlayerState& lord, int level, const game::heroRecord* leader);

// Adds to a city what a rival with such a hall has, as far as there is room.
void completeCity(PlayerState& lord);

// A rival fills his stores and towers once a day. Call it before anybody sees or raids his city.
void restockDaily(PlayerState& lord, int64_t now);

}  // namespace peer
