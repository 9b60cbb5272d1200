#include "Classes/Object/Player/LeagueTecHelper.h"

#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

// Rounding the product to single precision is part of the rule.
void raiseBy(LeagueScienceType kind, int& value) {
  const int ratio = LeagueTecHelper::getLeagueTecUpRatio(kind);
  // That rounding must not nibble at a gain which has no bonus.
  if (ratio == kWhole) return;
  value = truncated(static_cast<float>(int64_t{ratio} * value) / kWhole);
}

}  // namespace

int LeagueTecHelper::getLeagueTecUpRatio(int kind) {
  if (GetPlayer()->GetLeagueId() <= 0) return kWhole;
  for (const LeagueScience& science : playerData().league.sciences()) {
    const leaguetecRecord* row = GetTable().technology[science.id()];
    if (row && row->tecType == kind) return saturate(int64_t{kWhole} + row->bonus);
  }
  return kWhole;
}

void LeagueTecHelper::calLevyUp(int& silver) { raiseBy(LS_IMPOSE_ADDITION, silver); }

void LeagueTecHelper::calMoneyUp(int& silver) { raiseBy(LS_MONEY_ADDITION, silver); }

void LeagueTecHelper::calExpUp(int& experience) { raiseBy(LS_EXP_ADDITION, experience); }

void LeagueTecHelper::calStrongUp(int& experience) { raiseBy(LS_ENHANCE_ADDITION, experience); }

void LeagueTecHelper::calCollectUp(int& amount) { raiseBy(LS_BUILD_PRODUCE_ADDITION, amount); }

}  // namespace game
