/*
 * Brings an inviter's counters for levels 30, 50 and 80 up to date by counting all players afresh,
 * so a repeated call does no harm.
 */
#include "peer/rules/Invitations.h"

#include "peer/Server.h"
#include "peer/rules/Ledger.h"

namespace peer {
namespace {

constexpr std::pair<int, ExDataDefine> kCounterOfLevel[] = {
    {30, InviteFriendLvl30Count}, {50, InviteFriendLvl50Count}, {80, InviteFriendLvl80Count}};

uint64_t inviterOf(const PlayerState& player) { return player.record.friendsinvite().playerid(); }

}  // namespace

void recountInvitedLevels(Server& server, const PlayerState& invited) {
  World& world = server.world();
  PlayerState* inviter = world.findPlayer(inviterOf(invited));
  if (!inviter) return;
  // The levels overlap: an invited player of level 60 counts for both 30 and 50.
  for (const auto& [level, counter] : kCounterOfLevel) {
    int reached = 0;
    for (const auto& [id, each] : world.players)
      reached += inviterOf(each) == inviter->id() && each.attribute(PDT_LEVEL) >= level;
    // Unchanged counters are not pushed again.
    if (reached != inviter->exData(counter))
      Ledger(world, *inviter, server.linkOf(*inviter), Ledger::kPushed).setExData(counter, reached);
  }
}

}  // namespace peer
