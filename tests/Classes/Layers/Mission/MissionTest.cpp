// The missions' rules, refusals and late replies. Their main paths are legs of the tour.
#include <gmock/gmock.h>

#include "Classes/Core/Global.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Mission/EveryDayMission.h"
#include "Classes/Layers/Mission/GrowthAward.h"
#include "Classes/Layers/Mission/LoginAward.h"
#include "Classes/Layers/Mission/MissionCompleteLayer.h"
#include "Classes/Layers/Mission/MissionLayer.h"
#include "Classes/Layers/Mission/StoryMission.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;

// The first of the growth awards, taken as the award to claim.
int claimableAward() { return MissionModel::ofType(kGrowthAwardType).at(0).missionId; }

TEST(Missions, ProgressIsReadByTheMissionsKind) {
  PlayerGame game;
  // The first four fields go into the mission's row, and the last two are the progress and target
  // expected from it.
  struct Case {
    int type, kind, goalIndex, goal, current, target;
  };
  // The scenario's lord has a hall of level 5 and 16 stars in the second chapter.
  const Case cases[] = {{0, 1, 0, 9, 0, 1},    {1, 1, -1, 9, 0, 1},   {1, 1, 4, 9, 0, 1},
                        {1, 1, 0, 9, 77, 9},   {1, 29, 0, 1, 16, 18}, {1, 29, 0, 999, 0, 0},
                        {1, 0, 0, 1003, 3, 3}, {1, 0, 0, 1008, 5, 8}, {1, 0, 0, 309, 1, 1},
                        {1, 0, 0, 310, 0, 1},  {1, 0, 0, 99999, 0, 1}};
  // The 77 passed in as progress counts for one case only, the one of type 1 and kind 1 with index
  // 0. Indexes -1 and 4 fall back to 0 of 1. Goal 1003 cuts the hall's level 5 to its target, 3 of
  // 3, while 1008 gives 5 of 8. The unknown chapter 999 gives 0 of 0.
  for (const Case& each : cases) {
    missionRecord row;
    row.type = each.type;
    row.progressKind = each.kind;
    row.targetIndex = each.goalIndex;
    row.targets[0] = each.goal;
    // The loop variable refers into the array, so the difference of addresses is the case's index
    // in a failure.
    EXPECT_EQ(getCurrentData(&row, 77), each.current) << &each - cases;
    EXPECT_EQ(getTargetData(&row), each.target) << &each - cases;
  }
}

TEST(Missions, ARefusedClaimIsTakenBackAndListedAgain) {
  PlayerGame game({"refuse SubmitMission ERR_MISSION_UNCOMPLETED"});
  game.setPace(TestApp::Hasty);
  showOnScene(MissionLayer::create(0), scene_z::kPage, scene_tag::kMissions);
  game.tapRow(MissionLayer::kGrowthButton);
  const int rows = game.await<GrowthAward>().rowCount();
  game.tapRowBeside("主公达到15级", GrowthAward::kClaim);
  // The row goes as soon as the claim is pressed, before the peer has answered. The refusal then
  // has to bring it back.
  EXPECT_EQ(game.find<GrowthAward>()->rowCount(), rows - 1);
  game.settle();
  game.advance(0.2);
  EXPECT_EQ(game.find<GrowthAward>()->rowCount(), rows);
  EXPECT_EQ(game.differences(), "");
}

TEST(Missions, AQuestionKeepsItsAnswerWhenAnEarlierReplyRedrawsItsPage) {
  // The delayed answer to the claim arrives only after the player has moved to another page and
  // opened its question.
  PlayerGame game({"exdata DailyMissionRefreshCount 1", "delay SubmitMission 1"});
  game.setPace(TestApp::Hasty);
  showOnScene(MissionLayer::create(0), scene_z::kPage, scene_tag::kMissions);
  game.tapRow(MissionLayer::kGrowthButton);
  game.tapRowBeside("主公达到15级", GrowthAward::kClaim);
  game.tapRow(MissionLayer::kDailyButton);
  game.tapRow(EveryDayMission::kRefresh);
  auto& question = game.await<ConfirmDialog>();
  // Lets the late reply arrive and redraw the page while the dialog is open. The answer given
  // afterwards must still send exactly one refresh.
  game.advance(2);
  question.onOkClick();
  game.settle();
  EXPECT_THAT(game.peer().requests("RefreshDailyMission"), testing::SizeIs(1));
  EXPECT_EQ(game.differences(), "");
}

TEST(Missions, AnAwardForAFullBagIsNotHandedIn) {
  PlayerGame game;
  EXPECT_TRUE(StoryMission::checkBeforeSubmit(claimableAward(), nullptr, {}, {}));
  // Sets the places in use to the bag's full size, for heroes and for carried things, so the award
  // finds no room.
  GetPlayer()->SetBagNowCount(HERO, GetPlayer()->GetBagItemsCount(HERO));
  GetPlayer()->SetBagNowCount(CARRY, GetPlayer()->GetBagItemsCount(CARRY));
  std::string answer;
  EXPECT_FALSE(StoryMission::checkBeforeSubmit(
      claimableAward(), nullptr, [&] { answer = "cancel"; }, [&] { answer = "confirm"; }));
  game.await<ConfirmDialog>().onOkClick();
  // The dialog's OK button runs the first callback, the one for giving up the claim, and not the
  // second.
  EXPECT_EQ(answer, "cancel");
}

TEST(Missions, NoMoreChestsWaitThanThereAreAndNoneIsAskedForTwice) {
  PlayerGame game({"exdata DayMissionScore 140", "flag 3"});
  EXPECT_EQ(EveryDayMission::waitingChests(), 4);
  // Lowers the score in the game alone, so the calls that follow are judged by the player's local
  // state.
  GetPlayer()->SetExData(DayMissionScore, 59);
  for (const int chest : {0, 1, 2, 3, 6}) EveryDayMission::gethuoyueaward(chest);
  game.settle();
  // Of the five chests asked for, only the one with index 2 leads to a request. Once it is taken,
  // none is left waiting at a score of 59.
  EXPECT_THAT(game.peer().requests("GetHuoYueAward"), testing::ElementsAre("index: 2"));
  EXPECT_EQ(EveryDayMission::waitingChests(), 0);
}

TEST(Missions, QueuedNoticesShowOneAfterTheOtherAndFreeTheQueue) {
  PlayerGame game;
  global().queuePopUp(PopUpKind::MissionComplete, 1);
  global().queuePopUp(PopUpKind::MissionComplete, 2);
  // Both notices have the same type, so a weak reference to the first is needed to tell that it
  // has gone and that the one found later is the second.
  const Weak<MissionCompleteLayer> first = &game.await<MissionCompleteLayer>();
  // A notice leaves the queue when it is shown, so one of the two is left.
  EXPECT_EQ(global().popUpQueue.size(), 1u);
  game.tap(kDesignSize.center());
  game.advance(1.5);
  EXPECT_FALSE(first);
  EXPECT_TRUE(game.find<MissionCompleteLayer>());
  // The second notice is not tapped: it goes by itself, and only then is the queue free for
  // others.
  game.advance(0.6);
  EXPECT_FALSE(global().popUpShowing);
}

TEST(Missions, ANoticeMakesRoomForAShowAndComesAgain) {
  PlayerGame game;
  global().queuePopUp(PopUpKind::MissionComplete, 1);
  game.await<MissionCompleteLayer>();
  Ref<BlockLayer> show = BlockLayer::create(0);
  showOnScene(show);
  game.advance(0.1);
  EXPECT_FALSE(game.find<MissionCompleteLayer>());
  // The exchange empties `show` and leaves the layer to a temporary, which lasts until remove()
  // has returned. No reference stays behind in the test.
  std::exchange(show, nullptr)->remove();
  game.advance(0.1);
  EXPECT_TRUE(game.find<MissionCompleteLayer>());
}

TEST(SignInAward, ANoticeWaitsUntilItIsTaken) {
  // This flag makes the sign-in award available. The notice is queued behind its panel and may
  // show only after the award has been taken.
  PlayerGame game({"flag 303"});
  showOnScene(LoginAward::create());
  game.advance(0.2);
  global().queuePopUp(PopUpKind::MissionComplete, 1);
  game.advance(0.2);
  EXPECT_FALSE(game.find<MissionCompleteLayer>());
  game.find<LoginAward>()->GetAward();
  game.await<MissionCompleteLayer>();
  EXPECT_FALSE(game.find<LoginAward>());
}

TEST(SignInAward, AnUnansweredClaimDoesNotPassForSuccess) {
  PlayerGame game({"flag 303"});
  const auto panel = LoginAward::create();
  ASSERT_TRUE(panel);
  showOnScene(panel);
  // The claim is refused and its answer is lost as well, once, so the game hears nothing at all
  // from the peer.
  game.peer().faults().script.add(
      {.method = net::findMethod("Game", "ReceiveLoginAward"), .refusal = ERR_UNKNOWN, .dropped = true}, 1);
  panel->GetAward();
  // Outlasts the wait for the answer. The panel must then be gone from the scene, and a new one
  // can still be created because the award was not counted as received.
  game.advance(11);
  EXPECT_FALSE(panel->parent());
  EXPECT_TRUE(LoginAward::create()) << "the award is still to be had";
}

}  // namespace
}  // namespace game
