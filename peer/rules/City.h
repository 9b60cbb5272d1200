#pragma once

// One player's city, to which the shared rules are applied (Classes/Rules), and room on its grid.

#include <vector>

#include "Classes/Rules/Stores.h"
#include "peer/PlayerState.h"
#include "peer/rules/Tuning.h"

namespace peer {

using game::buildingRow;
using game::effectOf;
using game::functionRow;
using game::setSlot;
using game::slotOf;
using enum game::BuildingSlot;

std::vector<DBBuild*> buildingsOf(PlayerState& player, int type);
// Null when the city has none.
DBBuild* firstBuildingOf(PlayerState& player, int type);
// Null unless a building of one of these types stands at that cell.
DBBuild* buildingAt(PlayerState& player, int key, std::initializer_list<BuildType> types);
// 0 when the city has none.
int highestLevel(const PlayerState& player, int type);

// Adds a building in its first state.
DBBuild& erect(PlayerState& player, const game::buildingRecord& kind, int row, int col, int64_t now);
// Whether it would stand inside the building area and clear of all others but `moved`.
bool hasRoom(const PlayerState& player, const game::buildingRecord& kind, int row, int col,
             const DBBuild* moved = nullptr);

// How much wood or stone the player can store.
int storageLimit(const PlayerState& player, PlayerDataType resource);
// Shares his wood and stone out anew, for a city whose stores have changed.
void refillStores(PlayerState& player);
// What the heroes of his line-up may cost together.
int leadershipLimit(const PlayerState& player);

}  // namespace peer
