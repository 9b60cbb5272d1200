/*
 * Settles a won star fight from the server's reply, changing the player through the host only when
 * the reply carries no error.
 */
#include "Classes/Object/Fight/StarReport.h"

#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"

namespace game {

void StarReport::applyFubenResult(const FubenResult& reply, int stageId, StarFightHost& host) {
  replyReceived = true;
  error = reply.error();
  if (error != ERR_OK) return;

  award = reply.award();
  const fubenRecord& stage = GetTable().stage.row(stageId);
  host.spendStamina(stage.staminaCost);
  host.SetExFlag(stage.starFlag[0]);
  if (stage.entriesExData != kNone) host.countExData(stage.entriesExData);
  // Star 0 is already set above; a starvalue of 5, binary 101, adds only star 2 here.
  for (int star = 1; star < std::ssize(stage.starFlag); ++star) {
    if (hasBit(reply.starvalue(), star)) host.SetExFlag(stage.starFlag[star]);
  }
  host.receiveAward(award);
  host.onStage(stageId, kFightWon);
}

}  // namespace game
