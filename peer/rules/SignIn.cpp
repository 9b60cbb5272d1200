/*
 * Decides whether a player may claim his sign-in award, and puts the award on offer again. The
 * check changes nothing: both rows must exist, be of the kind their place asks for and have their
 * condition met, and the due flag must be set. The renewal clears the received flags of the
 * sign-in rows and then sets that same due flag for the next check.
 */
#include "peer/rules/SignIn.h"

#include "Classes/Rules/Kinds.h"
#include "peer/rules/Conditions.h"
#include "peer/rules/Tuning.h"

namespace peer {
namespace {

// The year counts too, so March of one year and March of the next are different months.
bool isSameMonth(int64_t first, int64_t second) {
  const std::tm one = calendarTime(first), other = calendarTime(second);
  return one.tm_year == other.tm_year && one.tm_mon == other.tm_mon;
}

}  // namespace

ErrorCodes checkSignInAward(const PlayerState& player, int dailyRow, int monthlyRow, int64_t now) {
  for (const auto& [id, kind] :
       {std::pair{dailyRow, game::kDailySignIn}, {monthlyRow, game::kMonthlySignIn}}) {
    const game::signactiveRecord* row = GetTable().signAward.find(id);
    if (!row || row->kind != kind) return ERR_NOT_EXIST_ACTIVITY_ID;
    if (!conditionHolds(player, row->condition, now)) return ERR_CONDITION_INCONFORMITY;
  }
  return player.flag(ex_flag::kSignInAwardDue) ? ERR_OK : ERR_CONDITION_INCONFORMITY;
}

void renewSignInAward(PlayerState& player, int64_t now) {
  for (const game::signactiveRecord& row : GetTable().signAward) {
    const bool renews = row.kind == game::kDailySignIn || row.kind == game::kMonthlySignIn;
    if (renews && player.flag(row.receivedFlag)) player.setFlag(row.receivedFlag, false);
  }
  if (!isSameMonth(player.dayStarted, now)) player.setExData(ex_data::kDaysSignedInThisMonth, 0);
  // Until the guide has led a new player to his city he has enough to read.
  player.setFlag(ex_flag::kSignInAwardDue, player.flag(ex_flag::kCityOpened));
}

}  // namespace peer
