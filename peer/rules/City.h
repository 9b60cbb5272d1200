#pragma once

// What follows from a city's buildings and the tables: storage, production, room on the grid, the builders.

#include <vector>

#include "peer/PlayerState.h"
#include "peer/rules/Tuning.h"

namespace peer {

// Positions in a building's extra data, where the shared records name none.
enum BuildingSlot {
  kStock = 0,
  kHouseWork = 0,
  kTowerGuard = 0,
  kTowerAmmunition = 1,
  kTentFirstShieldPause = 50,
};

const game::buildingRecord& kindOf(const DBBuild& building);
const game::buildingfuncRecord& functionOf(const game::buildingRecord& kind);
const game::buildingfuncRecord& functionOf(const DBBuild& building);

std::vector<DBBuild*> buildingsOf(PlayerState& player, int type);
// Null when the city has none.
DBBuild* firstBuildingOf(PlayerState& player, int type);
// Null unless a building of one of these types stands at that cell.
DBBuild* buildingAt(PlayerState& player, int key, std::initializer_list<BuildType> types);
// 0 when the city has none.
int highestLevel(const PlayerState& player, int type);
// The sum of what the buildings of a type give: leadership for camps, builder strength for houses.
int totalEffect(const PlayerState& player, int type);

// 0 for a position that the building lacks; writing one adds it.
int64_t slotOf(const DBBuild& building, int slot);
void setSlot(DBBuild& building, int slot, int64_t value);

// Adds a building with the clock and the extra data that its type begins with.
DBBuild& erect(PlayerState& player, const game::buildingRecord& kind, int row, int col, int64_t now);
// Whether it would stand inside the building area and clear of all others but `moved`.
bool hasRoom(const PlayerState& player, const game::buildingRecord& kind, int row, int col,
             const DBBuild* moved = nullptr);

// How much wood or stone the hall and the warehouses hold.
int storageLimit(const PlayerState& player, PlayerDataType resource);
// Shares the player's wood or stone out: the hall is filled first, the warehouses take equal parts.
void spreadOverStores(PlayerState& player, PlayerDataType resource);
// What waits in a quarry or lumber yard.
int readyToCollect(const DBBuild& producer, int64_t now);

// What the houses leave of a builder's rest.
float restFactor(const PlayerState& player);
// The gold that ends a builder's rest, in full or as a favour.
int wakingPrice(const DBBuild& house, bool favour, int64_t now);

// What the heroes of the line-up may cost together.
int leadershipLimit(const PlayerState& player);

}  // namespace peer
