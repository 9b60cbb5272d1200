/*
 * Walks the campaign from the map over the stage panel to the line-up and the fight, with a
 * scripted server that refuses or delays chosen requests. The rules of entry and of jumping are
 * checked on the player's data alone; the other tests enter through a jump to a stage and go on by
 * taps and drags. What the client has booked ahead must be taken back after a refusal, and most
 * tests end by comparing both sides. The stage shown is kept in the global now_fuben, which the
 * swipes change.
 */
#include <gmock/gmock.h>

#include "Classes/Core/PopUpHold.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Campaign/Gate2Tableview.h"
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/Campaign/TollGate2.h"
#include "Classes/Layers/Campaign/TollGate3.h"
#include "Classes/Layers/Campaign/TollGateProgress.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "Classes/Scene/Fight/StarFightLayer.h"
#include "Saved.pb.h"
#include "peer/Server.h"
#include "peer/rules/Guests.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;

// The scenario's lord has cleared the stages before `kNextStage`; only bosses have an entry limit.
constexpr int kFirstBoss = 5, kBossEntries = 160, kOneStarStage = 13, kNextStage = 14;

// Takes the player's way through map and stage panel, so the stage must be one that can be
// entered; otherwise no line-up appears to wait for. The reference is good only while that line-up
// is on the scene.
TollGate3& openLineUp(PlayerGame& game, int stage) {
  game.run(TollGate1::scene_task_jump(stage));
  game.tapRow(TollGate2::kRowFight);
  TollGate3& lineUp = game.await<TollGate3>();
  game.advance(0.5);
  return lineUp;
}

// Row counts in the player's list of guests, which has to be on the screen. Choosing a guest who
// already stands on the board takes him off again.
void chooseGuest(PlayerGame& game, int row) {
  const Rect name = game.awaitText(GetPlayer()->GetFightFriend(row)->info().name()).worldBox();
  game.tap(name.center());
  game.advance(0.6);
}

TEST(Stages, WhatKeepsThePlayerOutAndWhatHeMayBuy) {
  PlayerGame game;
  GamePlayer& player = *GetPlayer();
  // The rows fix which refusal wins: lacking entries come before the level, and the level before
  // stamina. The boss costs 8 stamina and lets the player in three times. Counters 2 and 10002
  // still pass while 3 and 10003 do not, so the ten thousands play no part in the entries.
  const struct {
    int stage, stamina, level, counter, boughtToday;
    EntryState state;
    EntryOffer offer;
  } cases[] = {{kFirstBoss, 8, 1, 2, 0, EntryState::Ready, kNothingToBuy},
               {kFirstBoss, 7, 1, 10002, 0, EntryState::StaminaShort, kNothingToBuy},
               {kFirstBoss, 0, 0, 0, 0, EntryState::LevelTooLow, kNothingToBuy},
               {kFirstBoss, 0, 0, 3, 0, EntryState::NoEntriesLeft, kEntryForSale},
               {kFirstBoss, 8, 1, 10003, 1, EntryState::NoEntriesLeft, kNoPurchaseLeft},
               {0, 5, 1, 3, 0, EntryState::Ready, kNothingToBuy}};
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    // One player serves for all the rows, so each row sets all four values and inherits nothing
    // from the one before.
    player.SetAttribute(PDT_PHYSICAL, each.stamina, false);
    player.SetAttribute(PDT_LEVEL, each.level, false);
    player.SetExData(kBossEntries, each.counter);
    player.SetExData(DayBuyResetThreeStarFubenCount, each.boughtToday);
    EXPECT_EQ(entryState(GetTable().stage.row(each.stage)), each.state);
    EXPECT_EQ(IsFubenCanBuy(each.stage), each.offer);
  }
}

TEST(Stages, AJumpToALockedStageLeadsToTheNextOneToFight) {
  PlayerGame game;
  EXPECT_EQ(get_jump_fuben(3), 3);
  // A stage that is still locked, or far beyond the last one, falls back to the next stage to
  // fight.
  EXPECT_EQ(get_jump_fuben(25), kNextStage);
  EXPECT_EQ(get_jump_fuben(999), kNextStage);
  // The first star marks a stage as cleared. With all of them won there is nothing left to fight,
  // which is answered with -1; a jump to -1 opens the map without a stage panel.
  for (const fubenRecord& stage : GetTable().stage) GetPlayer()->SetExFlag(stage.starFlag[0], true);
  EXPECT_EQ(get_jump_fuben(999), -1);
  game.run(TollGate1::scene_task_jump(-1));
  EXPECT_TRUE(game.find<TollGate1>());
  EXPECT_FALSE(game.find<TollGate2>());
}

TEST(StagePanel, SwipesTurnOnePageAndStopAtBothEnds) {
  PlayerGame game;
  game.run(TollGate1::scene_task_jump(kOneStarStage));
  std::vector<int> visited;
  // Starting at 13, the first swipe turns to 14 and the second stays there, since nothing further
  // is open. The way back leads over 13 to 12, where the last swipe finds the other end.
  for (const float way : {-40, -40, 40, 40, 40}) {
    game.drag({400, 330}, {400 + way, 330});
    game.advance(0.4);
    visited.push_back(now_fuben);
  }
  EXPECT_THAT(visited, ElementsAre(14, 14, 13, 12, 12));
  EXPECT_TRUE(game.withRow(TollGate2::kRowSweepLocked));
}

TEST(StagePanel, ASweepBuysStaminaOnTheWayAndARefusedOneCostsNothing) {
  PlayerGame game{"attribute PDT_PHYSICAL 2"};
  game.run(TollGate1::scene_task_jump(0));
  game.tapRow(TollGate2::kRowSweep);
  game.advance(0.3);
  // Two stamina do not pay for the sweep. Agreeing to the question buys more and carries on with
  // the sweep, without a second tap on its row.
  game.tapText("确定");
  game.await<PassFightResultLayer>();
  game.settle();
  EXPECT_EQ(game.differences(), "");

  game.advance(1);
  game.tapWidget("ok_button");
  game.peer().command("refuse PassFuben ERR_FUBEN_COUNT_MAX");
  game.tapRow(TollGate2::kRowSweep);
  game.settle();
  EXPECT_THAT(game.takeErrors(), ElementsAre(ERR_FUBEN_COUNT_MAX));

  // The award of a reply that finds the map closed is booked all the same.
  game.peer().command("delay PassFuben 1");
  TollGate2::Saodang_type();
  director().replace(Scene::create());
  game.settle();
  EXPECT_EQ(game.differences(), "");
}

TEST(StagePanel, ItsRatingCountsTheStarsAndItSellsNoEntryBeyondTheDays) {
  // Uses up the boss's three entries and the purchases of the day, so the tap on the fight row can
  // only end in a toast.
  PlayerGame game({"exdata 160 3", "exdata DayBuyResetThreeStarFubenCount 9"});
  const auto& stars = GetTable().stage.row(kFirstBoss).starFlag;
  // Leaves out the middle star. Two stars must show as two, whichever they are.
  for (int star = 0; star < std::ssize(stars); ++star) GetPlayer()->SetExFlag(stars[star], star != 1);
  game.run(TollGate1::scene_task_jump(kFirstBoss));
  EXPECT_TRUE(game.withRow(Gate2Tableview::kRowTwoStarRating));
  EXPECT_FALSE(game.withRow(Gate2Tableview::kRowThreeStarRating));
  game.tapRow(TollGate2::kRowFight);
  game.settle();
  EXPECT_THAT(game.takeToasts(),
              ElementsAre(TableHelper::GetLocalDictUtf8Content(TollGate2::kTextNoPurchaseLeft)));
}

TEST(StagePanel, OnlyAStarThatIsNeitherWonNorNextIsGrey) {
  PlayerGame game;
  const auto& stars = GetTable().stage.row(kOneStarStage).starFlag;
  // The second badge is never grey here, being won or the next to win. The third is grey only
  // while the second is still open and it has not been won itself.
  for (const auto& [secondWon, thirdWon, grey] :
       {std::tuple{false, false, true}, {true, false, false}, {false, true, false}}) {
    GetPlayer()->SetExFlag(stars[1], secondWon);
    GetPlayer()->SetExFlag(stars[2], thirdWon);
    game.run(TollGate1::scene_task_jump(kOneStarStage));
    EXPECT_FALSE(game.withRow(Gate2Tableview::kRowSecondBadge)->isGrey());
    EXPECT_EQ(game.withRow(Gate2Tableview::kRowThirdBadge)->isGrey(), grey);
  }
}

TEST(StagePanel, AFullBagStopsTheRoad) {
  PlayerGame game{"bag PIECE 3 100"};
  game.run(TollGate1::scene_task_jump(kNextStage));
  game.tapRow(TollGate2::kRowFight);
  // Waiting for the question first gives the missing line-up its meaning: the tap has had its
  // effect by then.
  game.await<ConfirmDialog>();
  EXPECT_FALSE(game.find<TollGate3>());
}

TEST(StarAwards, ARefusedBoxCanBeTakenAgainAndATakenOneNever) {
  PlayerGame game;
  now_look = 1;
  game.run(TollGate1::scene());
  constexpr Point kFirstBox{206, 536};
  game.peer().command("refuse ReceiveStageStarAward ERR_BAG_NEED_ONE");
  game.tap(kFirstBox);
  game.settle();
  game.advance(1);
  EXPECT_FALSE(game.withRow(TollGateProgress::kRowReceived));
  // The refusal was good for one request, so the same box can be taken now.
  game.tap(kFirstBox);
  game.settle();
  EXPECT_TRUE(game.withRow(TollGateProgress::kRowReceived));
  EXPECT_EQ(game.differences(), "");

  std::vector<ErrorCodes> answers;
  // In this order: a box already taken, one for which the stars do not suffice, and a number of
  // stars that has no box.
  for (const int stars : {9, 18, 10})
    server().ReceiveStageStarAward(1, stars, [&](const ErrorCodes& error) { answers.push_back(error); });
  game.settle();
  EXPECT_THAT(answers, ElementsAre(ERR_FUBEN_STAGE_STAR_AWARD_RECEIVED, ERR_FUBEN_STAGE_STAR_COUNT_ERR,
                                   ERR_FUBEN_STAGE_STAR_CONFIG_ERR));
}

TEST(LineUp, TheGuestSwapsWithHeroesButIsNotDroppedOnThem) {
  PlayerGame game;
  TollGate3& lineUp = openLineUp(game, kNextStage);
  const auto at = [&](int slot) { return lineUp.slot(slot)->worldBox().center(); };
  const auto hasGuest = [&](int slot) { return lineUp.slot(slot)->child(TollGate3::kGuestTag) != nullptr; };
  // Dragging a name from the list onto an occupied slot must not place the guest, so no slot is
  // selected.
  game.drag(game.awaitText(GetPlayer()->GetFightFriend(0)->info().name()).worldBox().center(), at(5));
  EXPECT_EQ(lineUp.GetSelectedCellidx(), -1);

  chooseGuest(game, 1);
  EXPECT_TRUE(hasGuest(0));
  game.drag(at(0), at(5));
  EXPECT_TRUE(hasGuest(5));
  // After the first drag slot 0 holds the hero who stood in slot 5. Dragging him back brings the
  // guest to slot 0 again.
  game.drag(at(0), at(5));
  EXPECT_TRUE(hasGuest(0));
  game.settle();
  EXPECT_EQ(game.differences(), "");

  // Opens the list of guests again, which the next choice needs.
  game.tapText("邀请助战");
  game.advance(0.6);
  chooseGuest(game, 1);
  EXPECT_FALSE(hasGuest(0));
}

TEST(LineUp, WhatTheServerRefusesIsTakenBackOnTheBoard) {
  PlayerGame game{"refuse HeroSwap ERR_HERO_POSITION", "refuse FubenFight ERR_DUNGEON_NOT_ENOUGH_PHYSICAL"};
  TollGate3& lineUp = openLineUp(game, kNextStage);
  const auto isTaken = [&](int slot) { return !lineUp.slot(slot)->children().empty(); };
  // The searches below have no bound of their own: the board must have at least one hero and one
  // empty slot.
  int from = 0, to = 0;
  while (!isTaken(from)) ++from;
  while (isTaken(to)) ++to;
  game.drag(lineUp.slot(from)->worldBox().center(), lineUp.slot(to)->worldBox().center());
  game.settle();
  game.advance(0.5);
  EXPECT_TRUE(isTaken(from));
  EXPECT_FALSE(isTaken(to));

  chooseGuest(game, 0);
  game.tapRow(TollGate3::kRowFight);
  // This refusal is about stamina and not about the guest, so he keeps his place and the next
  // choice of him takes him off.
  game.settle();
  game.tapText("邀请助战");
  game.advance(0.6);
  chooseGuest(game, 0);
  EXPECT_EQ(lineUp.GetSelectedCellidx(), -1) << "he can be taken off again";
  EXPECT_EQ(game.differences(), "");
}

TEST(LineUp, ARefusedGuestIsForgottenAndOneWhoFoughtRests) {
  PlayerGame game;
  TollGate3& lineUp = openLineUp(game, kNextStage);
  const int guests = GetPlayer()->GetFightFriendsCount();
  chooseGuest(game, 0);
  game.peer().command("refuse FubenFight ERR_FIGHT_FRIEND_ERROR");
  game.tapRow(TollGate3::kRowFight);
  game.settle();
  EXPECT_FALSE(lineUp.slot(0)->child(TollGate3::kGuestTag));
  // A fight that does not start must not leave pop-ups held back.
  EXPECT_FALSE(PopUpHold::isHeld());
  EXPECT_EQ(GetPlayer()->GetFightFriendsCount(), guests);

  FightFriends fought;
  // Refers into the message above. The callbacks below read it too, so both must live until the
  // game has settled.
  FightFriendUnit& unit = *fought.add_friends();
  unit.set_id(GetPlayer()->GetFightFriend(0)->info().id());
  unit.set_row(0);
  unit.set_col(0);
  server().RemoveFightFriend(fought, [](const ErrorCodes&) {});
  // Starts as a success, so a reply that never comes fails the test as well.
  ErrorCodes answer = ERR_OK;
  server().FubenFight(kNextStage, fought, [&](const FubenResult& reply) { answer = reply.error(); });
  server().GetFightFriendList(0, [&](const FriendListMsg& list) {
    for (const FriendInfo& each : list.info()) EXPECT_NE(each.info().id(), unit.id());
  });
  game.settle();
  EXPECT_EQ(answer, ERR_FIGHT_FRIEND_ERROR);

  // The rest has to survive a restart, so the world goes through its saved form into a new one. It
  // is then judged by the clock of the running world.
  peer::saved::World saved;
  game.peer().world().save(saved);
  peer::World restarted;
  restarted.restore(saved);
  EXPECT_TRUE(std::ranges::any_of(restarted.players, [&](const auto& each) {
    return peer::isGuestResting(each.second, unit.id(), game.peer().world().now());
  }));
}

TEST(LineUp, AClearedStageIsFoughtOnTheDevice) {
  PlayerGame game;
  openLineUp(game, kOneStarStage);
  const int guests = GetPlayer()->GetFightFriendsCount();
  chooseGuest(game, 0);
  game.tapRow(TollGate3::kRowFight);
  game.await<StarFightLayer>();
  // The guest is used up by a fight that takes place, while the refused one above left the number
  // as it was.
  EXPECT_EQ(GetPlayer()->GetFightFriendsCount(), guests - 1);
}

}  // namespace
}  // namespace game
