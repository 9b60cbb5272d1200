// What a stage of the campaign is called and pays, and how often a day it may be entered.
#pragma once

#include "Classes/Rules/Constants.h"

namespace game {

// The name stands on its marker and over its fight, the description on its page.
inline const auto& stageName(const fubenRecord& stage) { return stage.code; }
inline const auto& stageDescription(const fubenRecord& stage) { return stage.name; }
// What a win pays, before the league's bonuses.
inline int stageExperience(const fubenRecord& stage) { return stage.panelValue1; }
inline int stageSilver(const fubenRecord& stage) { return stage.panelValue2; }

// A stage's counter holds the day's entries, plus this for each that the player has bought.
inline constexpr int kEntryPurchaseUnit = 10000;
// Buying one counts it and gives an entry back.
inline constexpr int kEntryBought = kEntryPurchaseUnit - 1;
constexpr int entriesToday(int counter) { return counter % kEntryPurchaseUnit; }
constexpr int entriesBoughtToday(int counter) { return counter / kEntryPurchaseUnit; }

// From this level on a player may sweep whatever he has cleared.
inline constexpr int kVipLevelThatSweeps = 4;

}  // namespace game
