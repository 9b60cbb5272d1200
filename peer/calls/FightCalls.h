#pragma once

#include "Classes/Data/Table.h"
#include "peer/PlayerLink.h"

namespace peer {

// The calls that are answered with a fight, which the server computes with the game's own simulation, and
// those that settle a stage without one.
class FightCalls : public virtual PlayerLink {
 public:
  FubenResult FubenFight(const int& stageId, const FightFriends& friends) override;
  FubenResult Client_DoFuben(const int& stageId, const int& star, const bool& starMet) override;
  FubenResult PassFuben(const int& stageId) override;
  FubenResult GetFubenVideo(const int& stageId) override;
  FubenResult FightWorldBoss(const int& bossIndex) override;
  ActiveFubenResult SouthernerIntrusion(const int&) override;

 private:
  enum Entry { kAnyStage, kClearedStage };

  // ERR_OK, or why the player may not enter. `stage` is null for an unknown one.
  ErrorCodes checkEntry(const game::fubenRecord* stage, Entry entry);
  // Takes the stage's price, marks the stars (as bits) and pays the award, which it returns.
  AwardList settle(const game::fubenRecord& stage, int stars);
};

}  // namespace peer
