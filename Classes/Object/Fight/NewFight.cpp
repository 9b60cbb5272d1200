/*
 * Reseeds the thread's generator before constructing each kind of fight, and turns a finished
 * fight into a reply message.
 */
#include "Classes/Object/Fight/NewFight.h"

#include <cstdlib>

#include "Classes/Object/Fight/Fight_PVE.h"

namespace game {
namespace {
// Must run before the fight is constructed, since the next fight made on this thread takes its
// chance from this seed.
void seedAnew() { MyRandom::getInstance(static_cast<uint32_t>(lrand48())); }
}  // namespace

FubenResult client_fight(int fightId, const Lineup& lineup) {
  seedAnew();
  return fightReply(Fight_PVE(fightId, 0, lineup), kAllStars);
}

std::unique_ptr<Fight_Self> self_fight(int fightId, Lineup lineup) {
  seedAnew();
  return std::make_unique<Fight_Self>(fightId, 0, std::make_shared<Lineup>(std::move(lineup)));
}

std::unique_ptr<Fight_Star> star_fight(int stageId, const FriendInfo* fightFriend, int friendPosition,
                                       Lineup lineup, std::shared_ptr<StarFightHost> host) {
  seedAnew();
  // starFlag[1] marks the second star; once it is set, mode 3 goes for the third.
  const int starMode = host->GetExFlag(GetTable().stage.row(stageId).starFlag[1]) ? 3 : 2;
  // The friend is copied, so the fight does not depend on the caller's pointer.
  return std::make_unique<Fight_Star>(
      stageId, starMode, fightFriend ? std::make_shared<FriendInfo>(*fightFriend) : nullptr, friendPosition,
      std::make_shared<Lineup>(std::move(lineup)), std::move(host));
}

FubenResult fightReply(const Fight_Base& fight, int starValue) {
  FubenResult reply;
  reply.set_error(ERR_OK);
  reply.set_starvalue(starValue);
  *reply.mutable_fightreturn() = fight.completeRecord();
  return reply;
}

}  // namespace game
