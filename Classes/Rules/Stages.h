// What a stage of the campaign is called and pays, who may enter or sweep it, and how often a day.
#pragma once

#include "Classes/Rules/Conditions.h"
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
inline bool hasEntryLimit(const fubenRecord& stage) { return stage.entriesExData >= 0; }
int entriesLeft(const fubenRecord& stage, const PlayerFigures& player);

// What keeps a player out of a stage that is open to him; of several, the last in this list.
enum class EntryState { Ready, StaminaShort, LevelTooLow, NoEntriesLeft };
EntryState entryState(const fubenRecord& stage, const PlayerFigures& player);

// Whether the stage's entries are used up today, and if so, whether another can be bought.
enum EntryOffer : int { kNothingToBuy = 0, kEntryForSale = 1, kNoPurchaseLeft = 2 };
EntryOffer entryOffer(const fubenRecord& stage, const PlayerFigures& player);

// From this level on a player may sweep whatever he has cleared.
inline constexpr int kVipLevelThatSweeps = 4;
bool maySweep(const fubenRecord& stage, const PlayerFigures& player, std::time_t now);

}  // namespace game
