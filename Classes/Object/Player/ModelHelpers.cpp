/*
 * Looks up an item's display name in the item table and a city's wood or stone limit in the
 * player.
 */
#include "Classes/Object/Player/ModelHelpers.h"

#include "Classes/Object/Player/GamePlayer.h"

namespace game {

std::string itemName(int itemId) { return GetTable().item.row(itemId).name.utf8(); }

int storageLimitOf(int attribute) {
  if (attribute == PDT_WOOD) return GetPlayer()->GetMaxWoodCount();
  return attribute == PDT_STONE ? GetPlayer()->GetMaxStoneCount() : 0;
}

}  // namespace game
