/*
 * Gives out a chapter's star boxes and sends a borrowed fighter to rest after a fight. A box is
 * chosen by its star threshold and guarded by its own flag, so it pays once.
 */
#include "peer/calls/CampaignCalls.h"

#include "peer/rules/Guests.h"

namespace peer {

ErrorCodes CampaignCalls::ReceiveStageStarAward(Int chapterId, Int stars) {
  const game::sceneRecord* chapter = GetTable().chapter.find(chapterId);
  if (!chapter || stars < 0) return ERR_FUBEN_STAGE_STAR_CONFIG_ERR;
  // The chapter's box arrays run in parallel, so the position of the threshold serves them all:
  // for thresholds 5, 10 and 15, stars of 10 give box 1. A threshold that is not found gives the
  // array's size.
  const auto box = std::ranges::find(chapter->boxStars, stars) - chapter->boxStars.begin();
  if (box == std::ssize(chapter->boxStars) || chapter->boxItem[box] < 0)
    return ERR_FUBEN_STAGE_STAR_CONFIG_ERR;
  if (player().exData(chapter->starExData) < stars) return ERR_FUBEN_STAGE_STAR_COUNT_ERR;
  if (player().flag(chapter->boxFlag[box])) return ERR_FUBEN_STAGE_STAR_AWARD_RECEIVED;

  AwardList award;
  addAward(award, chapter->boxItem[box], chapter->boxItemCount[box]);
  for (ItemPair& item : *award.mutable_itemlist()) item.set_level(chapter->boxItemLevel[box]);
  booked().setFlag(chapter->boxFlag[box]);
  booked().grant(award, Ledger::kBeyondLimits);
  return ERR_OK;
}

ErrorCodes CampaignCalls::RemoveFightFriend(const FightFriends& friends) {
  // One guest at most; an empty list succeeds and changes nothing.
  if (friends.friends_size() > 1) return ERR_FIGHT_FRIEND_ERROR;
  for (const FightFriendUnit& guest : friends.friends()) {
    if (!world().findPlayer(guest.id())) return ERR_FIGHT_FRIEND_ERROR;
    restGuest(player(), guest.id(), world().now());
  }
  return ERR_OK;
}

}  // namespace peer
