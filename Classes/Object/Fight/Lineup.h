#pragma once

#include <array>
#include <cstdint>

#include "DataContract.pb.h"

namespace game {

// The pieces at kEquipmentSlots; null for an empty one.
using WornPieces = std::array<const DBItem*, 3>;

// A player's side of a fight, as a snapshot of two bags. Fights and formulas read this and never the player
// model.
struct Lineup {
  DBBag heroes;     // the formation (HEROUSED)
  DBBag equipment;  // what the heroes may be wearing (EQUIP)

  // The piece that `hero` wears at HEDT_EQUIP_WEAPON, _ARMOR or _ASSIST, or null.
  const DBItem* worn(const DBItem& hero, int slot) const;
  // All three in one search of the bag.
  WornPieces allWorn(const DBItem& hero) const;
  bool wears(const DBItem& hero, int equipItemId) const;
};

constexpr std::array<int, 3> kEquipmentSlots{HEDT_EQUIP_WEAPON, HEDT_EQUIP_ARMOR, HEDT_EQUIP_ASSIST};

// The piece that a friend's hero wears at one of these slots, or null.
const DBItem* wornByFriend(const FriendInfo& fightFriend, int slot);

inline int tableIdOf(const DBItem& item) { return static_cast<int>(item.tableid()); }

// An extra value of an item, -1 when it has none there.
int64_t itemExData(const DBItem& item, int slot);

// The same for the values that are small numbers: levels and skill ids.
int itemExNumber(const DBItem& item, int slot);
int levelOf(const DBItem& hero);

// The hero that a card stands for, or the equipment row of a piece; -1 for an unknown item.
int linkedId(int itemId);

}  // namespace game
