/*
 * Applies the building rules of the `game` namespace to a player's own buildings. Most functions
 * here only pass the buildings on, so limits and sites are decided there and not in this place.
 */
#include "peer/rules/City.h"

namespace peer {

std::vector<DBBuild*> buildingsOf(PlayerState& player, int type) {
  return game::buildingsOfType(player.buildings(), type);
}

DBBuild* firstBuildingOf(PlayerState& player, int type) {
  return game::firstOfType(player.buildings(), type);
}

DBBuild* buildingAt(PlayerState& player, int key, std::initializer_list<BuildType> types) {
  DBBuild* building = player.buildingAt(key);
  // Null means either that no building has this key or that the one found is of none of the given
  // types.
  return building && findBy(types, buildingRow(*building).buildType) ? building : nullptr;
}

int highestLevel(const PlayerState& player, int type) { return game::highestLevel(player.buildings(), type); }

// Doesn't ask hasRoom, so a caller who needs a free site has to ask before. The first state is
// counted from `now`.
DBBuild& erect(PlayerState& player, const game::buildingRecord& kind, int row, int col, int64_t now) {
  DBBuild& building = player.addBuilding(kind.id, row, col, 0);
  game::giveFirstState(building, now);
  return building;
}

bool hasRoom(const PlayerState& player, const game::buildingRecord& kind, int row, int col,
             const DBBuild* moved) {
  return game::siteAt(row, col, kind, player.buildings(), moved) == game::Site::Free;
}

int storageLimit(const PlayerState& player, PlayerDataType resource) {
  return game::storageLimit(player.buildings(), resource);
}

void refillStores(PlayerState& player) {
  for (const PlayerDataType resource : {PDT_WOOD, PDT_STONE}) player.followAttribute(resource);
}

int leadershipLimit(const PlayerState& player) {
  return game::leadershipLimit(player.buildings(), player.attribute(PDT_LEVEL));
}

}  // namespace peer
