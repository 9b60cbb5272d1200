// What the buildings of a city are, what they keep, and how many of each the hall allows.
#pragma once

#include <vector>

#include "Classes/Rules/Constants.h"

namespace game {

using Buildings = google::protobuf::RepeatedPtrField<DBBuild>;

// Positions in a building's extra data, where the shared records name none.
enum BuildingSlot {
  // What waits in a mine or lumber yard, or lies in a store.
  kStockSlot = 0,
  // The table id of the building on which a house's builder works.
  kJobSlot = 0,
  // The id of the hero who guards a tower.
  kGuardSlot = 0,
  kAmmunitionSlot = 1,
  // 1 while the arena takes no challenge.
  kArenaLockSlot = 0,
  // In the tent: when each kind of shield is for sale again.
  kFirstShieldPauseSlot = 50,
};
// A tree's function row holds what felling it costs, then what it gives.
enum FellingPart { kFellingCost = 0, kFellingReward = 1 };

// What a building's record says.
const buildingRecord& buildingRow(const DBBuild& building);
const buildingfuncRecord& functionRow(const buildingRecord& kind);
const buildingfuncRecord& functionRow(const DBBuild& building);
const buildingfuncRecord& functionRow(int tableId);
// A BuildType; -1 for an unknown table id.
int buildTypeOf(const DBBuild& building);
// The number by which calls name a building.
int buildingKeyOf(const DBBuild& building);
int buildingKeyAt(int row, int col);
// A moment on the server's clock; which one depends on the type.
int lastTimeOf(const DBBuild& building);
// What a producer or a store holds at the most.
int capacityOf(const buildingfuncRecord& function);
// What it is for: a mine's stone a minute, a camp's leadership, a house's strength, a tea's stamina.
int effectOf(const DBBuild& building);

// 0 for a slot that the building lacks; writing one adds it.
int64_t slotOf(const DBBuild& building, int slot);
void setSlot(DBBuild& building, int slot, int64_t value);

// Gives a new building the clock and the extra data with which its type begins.
void giveFirstState(DBBuild& building, int64_t now);

// By BuildType, in the city's order.
std::vector<DBBuild*> buildingsOfType(Buildings& city, int type);
// Null when the city has none.
DBBuild* firstOfType(Buildings& city, int type);
// 0 when the city has none.
int highestLevel(const Buildings& city, int type);
int totalEffect(const Buildings& city, int type);

// The row of the next level; null at the highest.
const buildingRecord* nextLevelOf(const buildingRecord& kind);
// What still keeps a building from rising to that row, beside the price. No level leads to a forbidden one.
enum class Obstacle { None, HallLevel, PlayerLevel, Forbidden };
Obstacle obstacleTo(const buildingRecord& kind, const Buildings& city, int playerLevel);

// Whether a building would stand inside the building area and clear of all others but `moved`.
enum class Site { Free, Outside, Taken };
Site siteAt(int row, int col, const buildingRecord& kind, const Buildings& city,
            const DBBuild* moved = nullptr);

// How many of a type the hall allows; -1 without a hall.
int allowedCount(const Buildings& city, int type);
// The first house is free; so many after it have a price.
inline constexpr int kPricedHouses = 3;
// The gold for one more house, for a city that has so many.
int housePrice(int houses);
// What building or upgrading to this row adds to the city's prosperity.
int prosperityGain(const buildingRecord& kind);

// What the heroes of the line-up may cost together.
int leadershipLimit(const Buildings& city, int playerLevel);

}  // namespace game
