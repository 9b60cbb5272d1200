// What the hero screens read from a hero's item and from the texts.
#pragma once

#include <string>

#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/HeroCard.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Fight/Lineup.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {

inline constexpr int kFirstTroop = 101;
// The player's level at which evolution opens.
inline constexpr int kEvolutionLevel = 25;

inline const itemRecord& itemRowOf(const DBItem& item) { return GetTable().item.row(tableIdOf(item)); }
inline const heroRecord& heroRowOf(int itemId) { return GetTable().hero.row(linkedId(itemId)); }
inline const heroRecord& heroRowOf(const DBItem& hero) { return heroRowOf(tableIdOf(hero)); }

inline int64_t uuidOf(const DBItem& item) { return static_cast<int64_t>(item.id()); }
inline int slotOf(const DBItem& item) { return saturate(item.bagindex()); }
inline int experienceOf(const DBItem& hero) { return itemExNumber(hero, HEDT_EXPERIENCE); }
inline int skillOf(const DBItem& hero, int skillSlot) { return itemExNumber(hero, HEDT_SKILL + skillSlot); }

// The hero bag also holds cards that only give experience.
inline bool isFightingHero(const DBItem& card) {
  constexpr int kFirstHeroItem = 10000;
  return tableIdOf(card) >= kFirstHeroItem;
}
inline bool isOnGuard(const DBItem& hero) { return itemExData(hero, HEDT_DEFENCE) > 0; }
inline bool isDefaultHero(const DBItem& hero) { return uuidOf(hero) == GetPlayer()->GetDefaultHeroUID(); }

inline engine::Ref<engine::Node> createCardOf(const DBItem& hero, int baseRow = kHeroCardRow) {
  return create_hero_card(baseRow, tableIdOf(hero), experienceOf(hero), levelOf(hero));
}

}  // namespace game
