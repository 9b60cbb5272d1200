/*
 * Keeps a branch's research in the tent's slots: the first holds the key of the running level, the
 * next its start time, and those behind them the level of each technology by `tecType`. `start`
 * fills the first two, the time left follows from them and the row's hours, and `finish` and
 * `stop` clear them.
 */
#include "Classes/Rules/Research.h"

namespace game {

std::vector<int> Research::technologies() const {
  // Neither list may run into the slots that follow it.
  const int end = first_ == BDPT_ATTACK_UPGRADING_KEY ? BDPT_DEFEND_UPGRADING_KEY : BDPT_MAX;
  std::vector<int> levels;
  // The first slot below 1 ends the list, so technologies behind a gap are left out.
  for (int slot = startSlot() + 1; slot < end && slotOf(tent_, slot) >= 1; ++slot)
    levels.push_back(saturate(slotOf(tent_, slot)));
  return levels;
}

bool Research::hasReached(const leaguetecRecord& level) const {
  // Type 0 would address the slot of the start time.
  return level.tecType > 0 && level.tecType < BDPT_MAX &&
         slotOf(tent_, startSlot() + level.tecType) == level.id;
}

const leaguetecRecord* Research::running() const {
  const int64_t level = slotOf(tent_, first_);
  return level > 0 ? GetTable().technology.find(saturate(level)) : nullptr;
}

int Research::secondsLeft(int64_t now) const {
  const leaguetecRecord* level = running();
  if (!level) return 0;
  const int64_t end = saturate(slotOf(tent_, startSlot())) + researchSeconds(*level);
  return std::max(saturate(end - now), 0);
}

int Research::endingPrice(int64_t now) const {
  const consumptionRecord& price = priceRow(kResearchHastening);
  return std::max(saturate(startedSteps(secondsLeft(now), price.param1) * price.param2), 0);
}

void Research::start(const leaguetecRecord& level, int64_t now) {
  setSlot(tent_, first_, level.id);
  setSlot(tent_, startSlot(), now);
}

void Research::finish() {
  const leaguetecRecord* level = running();
  // The next level has the next key, so 301 becomes 302. A slot that doesn't stand at the running
  // level stays as it is.
  if (level && hasReached(*level)) setSlot(tent_, startSlot() + level->tecType, int64_t{level->id} + 1);
  stop();
}

void Research::stop() {
  setSlot(tent_, first_, 0);
  setSlot(tent_, startSlot(), 0);
}

bool Research::finishIfDue(int64_t now) {
  // An idle branch also has 0 seconds left, so it must be ruled out first.
  if (!running() || secondsLeft(now) > 0) return false;
  finish();
  return true;
}

void finishDueResearch(DBBuild& tent, int64_t now) {
  for (const int branch : {PT_ATTACK, PT_DEFEND}) Research(tent, branch).finishIfDue(now);
}

}  // namespace game
