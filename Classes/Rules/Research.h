// The tent's research of raid technologies. A technology at one of its levels is a row of the technology
// table, and the levels of one technology have keys that follow each other.
#pragma once

#include "Classes/Rules/Buildings.h"

namespace game {

// One branch of one tent, which researches one technology at a time.
class Research {
 public:
  // `branch` must be a PlungerTecType.
  Research(DBBuild& tent, int branch)
      : tent_(tent), first_(branch == PT_ATTACK ? BDPT_ATTACK_UPGRADING_KEY : BDPT_DEFEND_UPGRADING_KEY) {}

  // The levels at which the branch's technologies stand.
  std::vector<int> technologies() const;
  // Whether the technology stands at exactly this level.
  bool hasReached(const leaguetecRecord& level) const;

  // The level that is being raised; null when the branch rests.
  const leaguetecRecord* running() const;
  int secondsLeft(int64_t now) const;
  // The gold that ends it now.
  int endingPrice(int64_t now) const;

  void start(const leaguetecRecord& level, int64_t now);
  void finish();
  void stop();
  // Ends a research whose time is up, and answers whether there was one.
  bool finishIfDue(int64_t now);

 private:
  int startSlot() const { return first_ + 1; }

  DBBuild& tent_;
  int first_;
};

// Nothing is left to research beyond it.
inline bool isTopResearch(const leaguetecRecord& level) {
  return level.costAmount < 0 || level.upgradeHours < 0;
}
inline int64_t researchSeconds(const leaguetecRecord& level) {
  return int64_t{level.upgradeHours} * kSecondsInHour;
}

void finishDueResearch(DBBuild& tent, int64_t now);

// What comes back when a research is given up.
inline int researchRefund(const leaguetecRecord& level) { return level.costAmount / 2; }

}  // namespace game
