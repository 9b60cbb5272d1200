/*
 * Runs the fetch of a signed-in player's data against a peer with scripted faults, and checks when
 * the main scene opens and what is asked again. The constructor of FetchingGame signs in, scripts
 * the faults, starts the fetch and lets 0.2 seconds pass, so a test body begins when the quick
 * replies are in. From there the tests move the clock and compare the number of main scenes, the
 * requests and the player's data.
 */
#include "Classes/App/InitValue.h"

#include "Classes/Core/Hooks/App.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Layers/Common/Dialogs/NoTouchLayer_Image.h"
#include "Classes/Layers/Common/Toolkit/LoadingProgerssBar.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Util/Format.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using testing::IsEmpty;
using testing::SizeIs;

// Counted from the end of the constructor. With its 0.2 seconds the retry falls between 10.7 and
// 11.7 seconds after the start of the fetch.
constexpr double kJustBeforeRetry = 10.5;

// Signed in, with an empty scene in place of the main one.
class FetchingGame : public TestGame {
 public:
  // The order matters: the faults come after the sign-in, so that they cannot hit it, and the
  // requests are cleared last, so that the tests count those of the fetch alone.
  explicit FetchingGame(std::initializer_list<std::string_view> commands) {
    hook::createMainScene = [this] {
      ++mainScenes;
      return engine::Scene::create();
    };
    GetPlayer()->InitUserInfo(signIn());
    for (std::string_view command : commands) peer().command(command);
    peer().clearRequests();
    hook::enterPlayerFetch();
    advance(0.2);
  }

  int mainScenes = 0;
};

TEST(InitValue, OpensTheMainSceneWithoutWaitingForTheRankings) {
  // None of the refused groups is needed to play.
  FetchingGame game({"delay GetRankingList 5", "refuse GetLeagueDetailMsg ERR_LEAGUE_NOT_EXIST",
                     "refuse RecieveMail ERR_UNKNOWN",
                     "reply GetCanPvPLadderAward Error: ERR_LADDER_NO_AWARD Time: 77",
                     "reply AskHaveWorldBoss ReturnValue: true"});
  EXPECT_EQ(game.mainScenes, 1);
  EXPECT_EQ(game.find<InitValue>(), nullptr);
  // The one request beyond the number of groups belongs to RecieveMail, which is asked for twice.
  EXPECT_THAT(game.peer().requests(), SizeIs(kFetchGroupCount + 1));
  EXPECT_THAT(game.peer().requests("RecieveMail"), SizeIs(2));
  EXPECT_GT(GetPlayer()->GetBagItemsCount(HEROUSED), 0);
  EXPECT_TRUE(GetPlayer()->worldBossOpen);
  EXPECT_FALSE(global().canTakeLadderAward);
  EXPECT_EQ(global().ladderAwardTime, 77);

  UserInfoMsg& user = GetPlayer()->getUserInfo();
  // No strength and a last recovery far in the past make a gain due. It must show after 12 seconds
  // without a request, as the count below stays the same. That time also covers the delayed
  // rankings and the moment of a retry.
  user.mutable_info()->mutable_attributes()->set_values(PDT_PHYSICAL, 0);
  user.set_lastrecoverphytime(1);
  game.advance(12);
  EXPECT_GT(GetPlayer()->getRankList().ranklist_size(), 0);
  EXPECT_GT(GetPlayer()->GetAttribute(PDT_PHYSICAL), 0);
  EXPECT_THAT(game.peer().requests(), SizeIs(kFetchGroupCount + 1));
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST(InitValue, KeepsTheAnnouncementsAndAWaitingLadderAward) {
  FetchingGame game({"reply GetCanPvPLadderAward Error: ERR_OK Time: 77",
                     "reply GetActivityData ActivityInfos { ImagePath: 'a.png' ActivityResposeUI: 1 }"});
  EXPECT_TRUE(global().canTakeLadderAward);
  EXPECT_EQ(GetPlayer()->GetActivityCount(), 1);
}

// During the fetch a wait is counted but no overlay drawn. Once the fetch is over, an ordinary
// request must bring the overlay up at once.
TEST(InitValue, HidesTheWaitingOverlayOnlyWhileItIsShown) {
  FetchingGame game({"delay GetCityInfo 1"});
  ASSERT_GT(global().waitingCount(), 0);
  EXPECT_EQ(game.find<NoTouchLayer_Image>(), nullptr);
  game.advance(2);
  server().GetUserInfo(0, [](const UserInfoMsg&) {});
  EXPECT_NE(game.find<NoTouchLayer_Image>(), nullptr);
}

// Each case spoils one group out of sixteen, so the bar stops at 15/16. A refusal also puts a text
// on the screen; the damaged and the dropped reply have no label here, which leaves it null and
// skips that check.
TEST(InitValue, AsksAgainForWhatFailedAndOnlyForThat) {
  const struct {
    const char *fault, *method, *label;
  } cases[] = {
      {"refuse GetBagInfo ERR_UNKNOWN", "GetBagInfo", "fail to GetBagInfo() of CARRY"},
      {"refuse GetCityInfo ERR_UNKNOWN", "GetCityInfo", "fail to GetCityInfo"},
      {"refuse GetPlayerExFlag ERR_UNKNOWN", "GetPlayerExFlag", "fail to GetPlayerExFlag"},
      {"damage GetPlayerExData", "GetPlayerExData"},
      {"drop GetFriendList", "GetFriendList"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.fault);
    FetchingGame game({each.fault});
    ASSERT_NE(game.find<InitValue>(), nullptr);
    EXPECT_EQ(game.find<LoadingProgerssBar>()->getPercent(), 15.f / 16);
    EXPECT_TRUE(!each.label || game.withText(each.label));

    game.peer().clearRequests();
    game.advance(kJustBeforeRetry);
    EXPECT_EQ(game.mainScenes, 0);
    game.advance(1);
    EXPECT_EQ(game.mainScenes, 1);
    EXPECT_THAT(game.peer().requests(each.method), SizeIs(1));
    EXPECT_THAT(game.peer().requests("GetRankingList"), SizeIs(1));
    // The two are the group that failed and GetRankingList, so no group that had arrived is
    // fetched again.
    EXPECT_THAT(game.peer().requests(), SizeIs(2));
  }
}

// The answer to GetMissionInfo takes 12 seconds, longer than the wait for a retry, so the group is
// asked for and answered twice. If answers were merely counted, the second would fill the place of
// the refused GetCityInfo and open the scene by the 15th second. It may open only after the next
// retry.
TEST(InitValue, ALateSecondAnswerDoesNotStandInForAMissingGroup) {
  FetchingGame game({"delay GetMissionInfo 12", "refuse GetCityInfo ERR_UNKNOWN 2"});
  game.advance(15);
  EXPECT_EQ(game.mainScenes, 0);
  game.advance(8);
  EXPECT_EQ(game.mainScenes, 1);
}

// While the city is still on its way the size of the stores is not known, and a pushed 25 must
// stay 25. Once the city is there, even one more than the stores hold is kept.
TEST(InitValue, APushIsNotCutToTheStores) {
  FetchingGame game({"delay GetCityInfo 3"});
  const auto pushAndRead = [&](PlayerDataType type, int value) {
    game.peer().command(
        formatText("push DataChanged msg { Type: 3 Data { Type: %d Value: %d } }", type, value));
    game.advance(0.2);
    return GetPlayer()->GetAttribute(type);
  };
  for (PlayerDataType type : {PDT_WOOD, PDT_STONE, PDT_BUILDERPHYSICAL}) EXPECT_EQ(pushAndRead(type, 25), 25);

  game.advance(3);
  const int stores = GetPlayer()->GetMaxWoodCount();
  EXPECT_EQ(pushAndRead(PDT_WOOD, stores + 1), stores + 1);
}

// The scene is replaced while the city is still to come. The 12 seconds cover both the late reply
// and the time of a retry, and neither may touch the player or open the main scene.
TEST(InitValue, IgnoresRepliesOnceItIsGone) {
  FetchingGame game({"delay GetCityInfo 3"});
  game.run(engine::Scene::create());
  game.advance(12);
  EXPECT_EQ(GetPlayer()->GetBuildingCount(), 0);
  EXPECT_EQ(game.mainScenes, 0);
}

}  // namespace
}  // namespace game
