#include "Classes/Object/Fight/Lineup.h"

#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"

namespace game {

const DBItem* Lineup::worn(const DBItem& hero, int slot) const {
  const int64_t id = itemExData(hero, slot);
  if (id < 0) return nullptr;
  for (const DBItem& item : equipment.items()) {
    if (item.id() == static_cast<uint64_t>(id)) return &item;
  }
  return nullptr;
}

const DBItem* wornByFriend(const FriendInfo& fightFriend, int slot) {
  if (slot == HEDT_EQUIP_WEAPON) return fightFriend.has_weapon() ? &fightFriend.weapon() : nullptr;
  if (slot == HEDT_EQUIP_ARMOR) return fightFriend.has_armor() ? &fightFriend.armor() : nullptr;
  return fightFriend.has_assist() ? &fightFriend.assist() : nullptr;
}

int64_t itemExData(const DBItem& item, int slot) {
  return slot < item.exdata().values_size() ? item.exdata().values(slot) : kNone;
}

int itemExNumber(const DBItem& item, int slot) { return saturate(itemExData(item, slot)); }

int linkedId(int itemId) { return GetTable().item.row(itemId).linkId; }

}  // namespace game
