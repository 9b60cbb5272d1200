#pragma once

// The tent's two branches of raid technologies. Their state lies in the tent's extra data.

#include "peer/rules/City.h"

namespace peer {

// One branch of one tent, which researches one technology at a time.
class Research {
 public:
  // `branch` must be a PlungerTecType.
  Research(DBBuild& tent, int branch)
      : tent_(tent), first_(branch == PT_ATTACK ? BDPT_ATTACK_UPGRADING_KEY : BDPT_DEFEND_UPGRADING_KEY) {}

  // The level that is being raised; null when the branch rests.
  const game::leaguetecRecord* running() const;
  // Whether the technology stands at exactly this level.
  bool hasReached(const game::leaguetecRecord& level) const;
  int64_t secondsLeft(int64_t now) const;

  void start(const game::leaguetecRecord& level, int64_t now);
  void finish();
  void stop();

 private:
  int startSlot() const { return first_ + 1; }

  DBBuild& tent_;
  int first_;
};

// What a branch has brought the player's units in a raid, as bonuses of a fight.
std::vector<game::refattrRecord> researchBonuses(const PlayerState& player, PlungerTecType branch);

// Ends every research whose time is up.
void finishDueResearch(PlayerState& player, int64_t now);

}  // namespace peer
