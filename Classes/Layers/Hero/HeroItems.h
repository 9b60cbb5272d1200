// What the hero screens read from a hero's item and from the texts.
#pragma once

#include <string>

#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Items/HeroCard.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Fight/Lineup.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/FixedIds.h"

namespace game {

inline const itemRecord& itemRowOf(const DBItem& item) { return GetTable().item.row(tableIdOf(item)); }
inline const heroRecord& heroRowOf(int itemId) { return GetTable().hero.row(linkedId(itemId)); }
inline const heroRecord& heroRowOf(const DBItem& hero) { return heroRowOf(tableIdOf(hero)); }

// One of the player's heroes by his id, which he keeps wherever he stands; null for -1 and when he is gone.
inline const DBItem* ownHero(int64_t id) {
  return id < 0 ? nullptr : GetPlayer()->GetBagItemInAllHero(static_cast<uint64_t>(id));
}
inline bool isOnField(int64_t id) { return GetPlayer()->GetBagItem(HEROUSED, id) != nullptr; }

inline int64_t uuidOf(const DBItem& item) { return static_cast<int64_t>(item.id()); }
inline int slotOf(const DBItem& item) { return saturate(item.bagindex()); }
inline int experienceOf(const DBItem& hero) { return itemExNumber(hero, HEDT_EXPERIENCE); }
inline int skillOf(const DBItem& hero, int skillSlot) { return itemExNumber(hero, HEDT_SKILL + skillSlot); }

// The hero bag also holds cards that only give experience.
inline bool isFightingHero(const DBItem& card) { return tableIdOf(card) >= kFirstHeroCard; }
inline bool isOnGuard(const DBItem& hero) { return itemExData(hero, HEDT_DEFENCE) > 0; }
inline bool isDefaultHero(const DBItem& hero) { return uuidOf(hero) == GetPlayer()->GetDefaultHeroUID(); }
// Whether the card of the hero bag may serve as a material.
inline bool mayBeUsedUp(const DBItem& card) { return !isOnGuard(card) && !isDefaultHero(card); }

inline engine::Ref<engine::Node> createCardOf(const DBItem& hero, int baseRow = kHeroCardRow) {
  return create_hero_card(baseRow, tableIdOf(hero), experienceOf(hero), levelOf(hero));
}

}  // namespace game
