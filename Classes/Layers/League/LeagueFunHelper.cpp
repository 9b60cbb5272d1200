/*
 * Answers whether a league post holds a certain right. haveProm and haveDown turn the target's
 * post into one of a run of permissions, and _checkPermission looks that up in the rights table,
 * with the viewer's post as row and kColumns giving the column.
 */
#include "Classes/Layers/League/LeagueFunHelper.h"

#include "Classes/Data/Table.h"

namespace game {
namespace {

using Rights = leagueqxRecord;

// By LeaguePermissionDefine.
constexpr int Rights::*kColumns[] = {
    &Rights::canModifyDeclaration,  &Rights::canAcceptMember,     &Rights::canSignupFight,
    &Rights::canPromoteMember,      &Rights::canPromoteElite,     &Rights::canPromoteElder,
    &Rights::canPromoteDeputyChief, &Rights::canDemoteMember,     &Rights::canDemoteElite,
    &Rights::canDemoteElder,        &Rights::canDemoteDeputyChief};
// Catches a permission added without its column, but not columns in the wrong order.
static_assert(std::size(kColumns) == LeaguePermissionDefine_ARRAYSIZE);

// The rights over others follow each other in this order of their posts.
constexpr int kPostsUpwards[] = {LeagueMember, LeagueElite, LeagueElder, LeagueDeputyChief};

bool hasRightOver(int viewer, int target, LeaguePermissionDefine overMembers) {
  // For a LeagueElder step is 2, and two past PromotionMember lies the right to promote elders. A
  // post that is not listed gives 4, which means no right.
  const auto step = std::ranges::find(kPostsUpwards, target) - kPostsUpwards;
  return step < std::ssize(kPostsUpwards) &&
         LeagueFunHelper::_checkPermission(viewer, static_cast<LeaguePermissionDefine>(overMembers + step));
}

}  // namespace

bool LeagueFunHelper::_checkPermission(int post, LeaguePermissionDefine permission) {
  // A post without a row has no rights.
  const Rights* rights = GetTable().leagueRights[post];
  return rights && rights->*kColumns[permission] != 0;
}

bool LeagueFunHelper::haveProm(int viewer, int target) {
  return hasRightOver(viewer, target, PromotionMember);
}
bool LeagueFunHelper::haveDown(int viewer, int target) {
  return hasRightOver(viewer, target, DemotionMember);
}

}  // namespace game
