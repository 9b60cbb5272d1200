/*
 * Raises gains by the league's sciences. Each cal method picks the science for its kind of gain
 * and changes the value in place through raiseBy, which leaves it as it is for a player without a
 * league.
 */
#include "Classes/Object/Player/LeagueTecHelper.h"

#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Privileges.h"

namespace game {
namespace {

void raiseBy(LeagueScienceType kind, int& value) {
  if (GetPlayer()->GetLeagueId() > 0) value = raisedByLeague(playerData().league.sciences(), kind, value);
}

}  // namespace

// The answer is a factor, not an increase: 11000 stands for a tenth more, which makes 220 out of
// 200.
int LeagueTecHelper::getLeagueTecUpRatio(int kind) {
  return GetPlayer()->GetLeagueId() > 0 ? leagueShare(playerData().league.sciences(), kind) : kWhole;
}

void LeagueTecHelper::calLevyUp(int& silver) { raiseBy(LS_IMPOSE_ADDITION, silver); }

void LeagueTecHelper::calMoneyUp(int& silver) { raiseBy(LS_MONEY_ADDITION, silver); }

void LeagueTecHelper::calExpUp(int& experience) { raiseBy(LS_EXP_ADDITION, experience); }

void LeagueTecHelper::calStrongUp(int& experience) { raiseBy(LS_ENHANCE_ADDITION, experience); }

void LeagueTecHelper::calCollectUp(int& amount) { raiseBy(LS_BUILD_PRODUCE_ADDITION, amount); }

}  // namespace game
