/*
 * Picks two lotteries from the feast rows of the sign-in table, one to announce and one to draw.
 * init fills the list, and updateWinhouseActLottory then renews both ids, which are kNoLottery
 * until it runs.
 */
#include "Classes/Object/Player/WinHouseActivityLottory.h"

#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Kinds.h"

namespace game {

// Clearing everything first keeps a second call from listing the rows twice.
void WinHouseActivityLottory::init() {
  *this = {};
  loadActivityLottoryDate();
}

void WinHouseActivityLottory::loadActivityLottoryDate() {
  for (const signactiveRecord& row : GetTable().signAward) {
    if (row.kind != kTavernFeast || row.condition == kNone || row.showCondition == kNone) continue;
    entries_.push_back({row.id, row.showCondition, row.condition});
  }
}

void WinHouseActivityLottory::updateWinhouseActLottory() {
  shownId_ = firstThatMeets(&ActivityLottoryDate::showCondition);
  activeId_ = firstThatMeets(&ActivityLottoryDate::drawCondition);
}

// Table order decides when several entries qualify.
int WinHouseActivityLottory::firstThatMeets(int ActivityLottoryDate::*condition) const {
  for (const ActivityLottoryDate& entry : entries_) {
    if (GetPlayer()->meetsCondition(entry.*condition)) return entry.id;
  }
  return kNoLottery;
}

}  // namespace game
