/*
 * Answers whether a player may enter a stage, buy an entry or sweep it, from the stage's row and
 * his figures. It changes neither.
 */
#include "Classes/Rules/Stages.h"

#include "Classes/Rules/Privileges.h"

namespace game {

int entriesLeft(const fubenRecord& stage, const PlayerFigures& player) {
  // Buying after three entries takes the counter from 3 to 10002, which counts as two today.
  return stage.dailyEntries - entriesToday(player.exData(stage.entriesExData));
}

EntryState entryState(const fubenRecord& stage, const PlayerFigures& player) {
  if (hasEntryLimit(stage) && entriesLeft(stage, player) < 1) return EntryState::NoEntriesLeft;
  if (player.attribute(PDT_LEVEL) < stage.minLevel) return EntryState::LevelTooLow;
  if (player.attribute(PDT_PHYSICAL) < stage.staminaCost) return EntryState::StaminaShort;
  return EntryState::Ready;
}

EntryOffer entryOffer(const fubenRecord& stage, const PlayerFigures& player) {
  // The limit is tested first, as a stage without one has a negative counter index.
  if (!hasEntryLimit(stage) || entriesLeft(stage, player) >= 1) return kNothingToBuy;
  // This purchase counter is not kept by stage: all stages draw on one daily allowance.
  const int allowed = vipAddition(player.attribute(PDT_VIPLEVEL), DayBuyResetThreeStarFubenCount);
  return player.exData(DayBuyResetThreeStarFubenCount) < allowed ? kEntryForSale : kNoPurchaseLeft;
}

bool maySweep(const fubenRecord& stage, const PlayerFigures& player, std::time_t now) {
  return checkCondition(stage.sweepCondition, player, now) == kConditionHolds ||
         (player.attribute(PDT_VIPLEVEL) >= kVipLevelThatSweeps && player.flag(stage.starFlag[0]));
}

}  // namespace game
