/*
 * Creates the single player store on first use, with zeroed counters and each bag labelled by
 * type.
 */
#include "Classes/Object/Player/PlayerData.h"

#include <utility>

namespace game {
namespace {
PlayerData* store = nullptr;
}

PlayerData::PlayerData() {
  exData.mutable_values()->Resize(MaxExDataCount, 0);
  for (int type = 0; type < BAGTYPECOUNT; ++type) Bag(type)->set_type(static_cast<PlayerBagType>(type));
}

PlayerData* PlayerData::instance() {
  if (!store) store = new PlayerData;
  return store;
}

// The pointer is emptied too, so the next instance() builds a new store.
void PlayerData::release() { delete std::exchange(store, nullptr); }

}  // namespace game
