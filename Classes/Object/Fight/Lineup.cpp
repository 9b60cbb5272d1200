/*
 * Finds the equipment that a hero wears and reads the extra values of items. A card stores the ids
 * of its pieces, and allWorn matches them against the equipment bag; worn and wears build on it.
 * The pointers lead into that bag, so they hold only while the Lineup lives unchanged.
 */
#include "Classes/Object/Fight/Lineup.h"

#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"

namespace game {

const DBItem* Lineup::worn(const DBItem& hero, int slot) const {
  // The slot must be one of the three equipment slots, which have to be numbered in a row for this
  // index to fit.
  return allWorn(hero)[slot - HEDT_EQUIP_WEAPON];
}

WornPieces Lineup::allWorn(const DBItem& hero) const {
  const auto idAt = [&](int slot) { return itemExData(hero, slot); };
  const std::array ids{idAt(HEDT_EQUIP_WEAPON), idAt(HEDT_EQUIP_ARMOR), idAt(HEDT_EQUIP_ASSIST)};
  WornPieces pieces{};
  if (std::ranges::max(ids) < 0) return pieces;
  for (const DBItem& item : equipment.items()) {
    const auto id = static_cast<int64_t>(item.id());
    if (id != ids[0] && id != ids[1] && id != ids[2]) continue;
    for (size_t i = 0; i < ids.size(); ++i) {
      // An empty slot holds a negative id and must match nothing. If two items share an id, the
      // first wins.
      if (id >= 0 && id == ids[i] && !pieces[i]) pieces[i] = &item;
    }
  }
  return pieces;
}

bool Lineup::wears(const DBItem& hero, int equipItemId) const {
  return std::ranges::any_of(allWorn(hero),
                             [&](const DBItem* piece) { return piece && tableIdOf(*piece) == equipItemId; });
}

const DBItem* wornByFriend(const FriendInfo& fightFriend, int slot) {
  // The has_ checks matter because protobuf returns a default message, not null, for an unset
  // field.
  if (slot == HEDT_EQUIP_WEAPON) return fightFriend.has_weapon() ? &fightFriend.weapon() : nullptr;
  if (slot == HEDT_EQUIP_ARMOR) return fightFriend.has_armor() ? &fightFriend.armor() : nullptr;
  return fightFriend.has_assist() ? &fightFriend.assist() : nullptr;
}

int64_t itemExData(const DBItem& item, int slot) {
  return slot < item.exdata().values_size() ? item.exdata().values(slot) : kNone;
}

int itemExNumber(const DBItem& item, int slot) { return saturate(itemExData(item, slot)); }
int levelOf(const DBItem& hero) { return itemExNumber(hero, HEDT_LEVEL); }

int linkedId(int itemId) { return GetTable().item.row(itemId).linkId; }

}  // namespace game
