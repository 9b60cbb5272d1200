// How often a day the campaign's stages may be entered. A stage's counter holds the day's entries, plus this
// for each that the player has bought.
#pragma once

#include "Classes/Rules/Constants.h"

namespace game {

inline constexpr int kEntryPurchaseUnit = 10000;
// Buying one counts it and gives an entry back.
inline constexpr int kEntryBought = kEntryPurchaseUnit - 1;
constexpr int entriesToday(int counter) { return counter % kEntryPurchaseUnit; }
constexpr int entriesBoughtToday(int counter) { return counter / kEntryPurchaseUnit; }

// From this level on a player may sweep whatever he has cleared.
inline constexpr int kVipLevelThatSweeps = 4;

}  // namespace game
