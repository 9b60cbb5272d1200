/*
 * Starts and ends the research that a tent carries, one at a time for each branch. Both methods
 * find the tent by its key and complete whatever is due before they look at the running research,
 * so their answers fit the present moment.
 */
#include "peer/calls/ResearchCalls.h"

#include "peer/rules/Research.h"

namespace peer {
ErrorCodes ResearchCalls::startResearch(int key, int levelId) {
  DBBuild* tent = buildingAt(player(), key, {BT_TENT});
  if (!tent) return ERR_BUILDING_NO_SERVICE;
  const game::leaguetecRecord& level = rowOf(GetTable().technology, levelId);
  if (!PlungerTecType_IsValid(level.branch)) return ERR_PLUNGER_TEC_KEY;
  finishDueResearch(player(), world().now());
  game::Research research(*tent, level.branch);
  if (research.running())
    return level.branch == PT_ATTACK ? ERR_PLUNGER_TEC_ATTACK_UPGRADING : ERR_PLUNGER_TEC_DEFEND_UPGRADING;
  // The row named by the client is the level to research from, not the one aimed at: it holds the
  // cost and the tent level needed for the next step.
  if (!research.hasReached(level)) return ERR_PLUNGER_TEC_KEY;
  if (game::isTopResearch(level)) return ERR_PLUNGER_TEC_MAX_LVL;
  if (buildingRow(*tent).level < level.upgradeValue) return ERR_PLUNGER_TEC_BUILD_LVL;
  // The charge is the last check, so a refused call costs nothing.
  if (const ErrorCodes error = booked().charge(level.costType, level.costAmount)) return error;
  research.start(level, world().now());
  return ERR_OK;
}

ErrorCodes ResearchCalls::endResearch(int key, int branch, Ending ending) {
  DBBuild* tent = buildingAt(player(), key, {BT_TENT});
  if (!tent) return ERR_BUILDING_NO_SERVICE;
  if (!PlungerTecType_IsValid(branch)) return ERR_ARGUMNET_ERROR;
  finishDueResearch(player(), world().now());
  game::Research research(*tent, branch);
  const game::leaguetecRecord* level = research.running();
  // Also reached when finishDueResearch has just completed the research: there is nothing left to
  // hasten or refund.
  if (!level) return ERR_PLUNGER_TEC_KEY;
  if (ending == kGivenUp) {
    booked().gain(level->costType, game::researchRefund(*level));
    research.stop();
    return ERR_OK;
  }
  // Pushed, as the price falls with time and the client's may be a step old.
  if (const ErrorCodes error = pushed().charge(PDT_GOLD, research.endingPrice(world().now()))) return error;
  research.finish();
  return ERR_OK;
}

}  // namespace peer
