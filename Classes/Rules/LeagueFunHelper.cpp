/*
 * Answers what a post may do by reading one column of its row in the table of rights. The
 * permission is the index into an array of member pointers, so the order of that array must match
 * the enumeration. Rights over others start at the permission over plain members and move on by
 * the target's place among the posts.
 */
#include "Classes/Rules/LeagueFunHelper.h"

#include "Classes/Rules/Constants.h"

namespace game {
namespace {

using Rights = leagueqxRecord;

// By LeaguePermissionDefine.
constexpr int Rights::*kColumns[] = {
    &Rights::canModifyDeclaration,  &Rights::canAcceptMember,     &Rights::canSignupFight,
    &Rights::canPromoteMember,      &Rights::canPromoteElite,     &Rights::canPromoteElder,
    &Rights::canPromoteDeputyChief, &Rights::canDemoteMember,     &Rights::canDemoteElite,
    &Rights::canDemoteElder,        &Rights::canDemoteDeputyChief};
// A new highest permission without a column here stops the build.
static_assert(std::size(kColumns) == LeaguePermissionDefine_ARRAYSIZE);

// The rights over others follow each other in this order of their posts.
constexpr int kPostsUpwards[] = {LeagueMember, LeagueElite, LeagueElder, LeagueDeputyChief};

bool hasRightOver(int viewer, int target, LeaguePermissionDefine overMembers) {
  // An elder is at step 2, so DemotionMember + 2 asks for canDemoteElder. A post that isn't listed
  // gets step 4 and is refused.
  const auto step = std::ranges::find(kPostsUpwards, target) - kPostsUpwards;
  return step < std::ssize(kPostsUpwards) &&
         LeagueFunHelper::_checkPermission(viewer, static_cast<LeaguePermissionDefine>(overMembers + step));
}

}  // namespace

bool LeagueFunHelper::_checkPermission(int post, LeaguePermissionDefine permission) {
  const Rights* rights = GetTable().leagueRights.find(post);
  return rights && rights->*kColumns[permission] != 0;
}

bool LeagueFunHelper::haveProm(int viewer, int target) {
  return hasRightOver(viewer, target, PromotionMember);
}
bool LeagueFunHelper::haveDown(int viewer, int target) {
  return hasRightOver(viewer, target, DemotionMember);
}

int LeagueFunHelper::donationLeft(int post, PlayerDataType currency, int givenToday) {
  const Rights& rights = rowOf(GetTable().leagueRights, post);
  const int64_t limit = currency == PDT_GOLD ? rights.dayGoldDonation : rights.daySilverDonation;
  return saturate(limit - givenToday);
}

}  // namespace game
