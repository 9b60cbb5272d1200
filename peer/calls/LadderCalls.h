#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// The arena: its lists, challenges and records, what it sells, and the daily award.
class LadderCalls : public virtual PlayerLink {
 public:
  LadderList GetLadderInfo(Int opponents) override;
  LadderBeforeList GetLadderBefore(Int count) override;
  LadderTopUserInfo GetLadderTopUserInfo(Int rank) override;
  FubenResult LadderPK(Int rank, Text name) override;
  NetPVPLadder_List GetPvPLadderVideoInfo(Int) override;
  FubenResult GetPvPLadderVideo(Int index) override;
  ErrorCodes BuyLadderPKCount(Int count) override;
  PvPLadderBuyCollDownResult PvPLadderBuyCollDown(Int minutes) override;
  NET_Ladder_Award GetCanPvPLadderAward(Int) override;
  GotGiftMsg GetPvPLadderAward(Int) override;

 private:
  // Once the cool-down has reached its constant, the arena is locked until it is over.
  bool isLocked(DBBuild& arena);
  // ERR_OK, or why the player may not challenge that one, who is null for an unknown name.
  ErrorCodes checkChallenge(const PlayerState* rival, int rank);
};

}  // namespace peer
