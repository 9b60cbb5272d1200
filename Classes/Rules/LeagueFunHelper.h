#pragma once

#include "DataContract.pb.h"

namespace game {

// What a league's member may do, by his LeaguePost and that of the member to whom he would do it. A post
// without a row in the table of rights may do nothing.
class LeagueFunHelper {
 public:
  LeagueFunHelper() = delete;

  static bool _checkPermission(int post, LeaguePermissionDefine permission);
  static bool haveModifyDec(int post) { return _checkPermission(post, ModifyDeclaration); }
  static bool haveAcceptMember(int post) { return _checkPermission(post, AcceptMember); }

  static bool haveProm(int viewer, int target);
  static bool havePromChief(int viewer, int target) {
    return target == LeagueDeputyChief && haveProm(viewer, target);
  }
  // No post is below a plain member's: who may demote him may expel him.
  static bool haveDown(int viewer, int target);
  static bool haveKickOut(int viewer, int target) {
    return target == LeagueMember && haveDown(viewer, target);
  }
  static bool haveDemote(int viewer, int target) {
    return target != LeagueMember && haveDown(viewer, target);
  }

  static int postAbove(int post) { return post == LeagueMember ? LeagueElite : post - 1; }
  static int postBelow(int post) { return post == LeagueElite ? LeagueMember : post + 1; }

  // How much silver (PDT_MONEY) or gold he may still donate after what he has given today. Negative for one
  // who had a higher post then.
  static int donationLeft(int post, PlayerDataType currency, int givenToday);
};

}  // namespace game
