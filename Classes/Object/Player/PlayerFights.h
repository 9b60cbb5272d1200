#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "DataContract.pb.h"

namespace game {

struct fubenRecord;

// How many of the stage's stars the player has won, in whatever order.
int starsOf(const fubenRecord& stage);

// The fights for the campaign's stages and for a place in the arena, and the raids on cities. Each deed books
// what the server's answer brings, whatever has become of the screen that asked for it, and shows a refusal.
// `then` hears of every answer. Few screens need these, so GetPlayer() does not bring them along.
class PlayerFights {
 public:
  template <class Reply>
  using Then = std::function<void(const Reply&)>;

  // The fight for a stage's first star. `then` runs before anything is booked, so it still finds the player
  // as he went into the fight. `onOverdue` runs when no answer has come in time; one may come yet.
  static void FubenFight(int stage, const FightFriends& friends, Then<FubenResult> then,
                         std::function<void()> onOverdue);
  // Sweeps a cleared stage.
  static void PassFuben(int stage, Then<FubenResult> then);
  // Takes one of a chapter's awards, which `then` gets; the list is empty when the server refuses.
  static void ReceiveStageStarAward(int chapter, int box, Then<AwardList> then);

  // `rank` counts from 0. As with FubenFight, `then` runs before the award is booked.
  static void LadderPK(int rank, const std::string& name, Then<FubenResult> then);
  static void BuyLadderPKCount(int price, Then<ErrorCodes> then);
  // A refusal is not shown. As with FubenFight, `then` runs before the award is booked.
  static void FightWorldBoss(int bossIndex, Then<FubenResult> then);
  // Buys off the cool-down of the arena with that create id.
  static void PvPLadderBuyCollDown(int createId, int minutes, Then<PvPLadderBuyCollDownResult> then);

  // Whoever looks for a target, or for revenge, gives up his shield.
  static void GetAttackHomeList(Then<List_PlayerHomeFight> then);
  static void HomeFightRevenge(uint64_t attacker, Then<List_PlayerHomeFight> then);
  // `places` has a cell's key, or -1, for each hero of the line-up. `onLost` runs in place of `then` when no
  // answer has come in time.
  static void FightHome(uint64_t target, const Int32Array& places, bool revenge, Then<CityFightMsg> then,
                        std::function<void()> onLost);
};

}  // namespace game
