// Prices, rules and refusals of the ladder. Its main path is a leg of the tour.
#include <gmock/gmock.h>

#include "Classes/Layers/Arena/ChallengeAllRangeLayer.h"
#include "Classes/Layers/Arena/ChallengeContainLayer.h"
#include "Classes/Layers/Arena/ChallengeMyRangeLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "engine/scene/Director.h"
#include "peer/Server.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

// Settles before returning, so a test can tap widgets by name at once. The player must own an
// arena, because its id is looked up by building type.
void openLadder(PlayerGame& game) {
  game.setPace(TestApp::Hasty);
  showOnScene(ChallengeContainLayer::create(GetPlayer()->getFirstBuildCreateIdByType(BT_ARENA), 0));
  game.settle();
}

TEST(Arena, PricesRiseByTheirRules) {
  // The third argument is what drives the price. At 30 a purchase costs the base of 10, and at 29
  // it costs one step of 5 more. Buying three at 29 adds a step for each: 15 + 20 + 25 = 60.
  EXPECT_EQ(get_buy_count_gold(10, 5, 30, 1), 10);
  EXPECT_EQ(get_buy_count_gold(10, 5, 29, 1), 15);
  EXPECT_EQ(get_buy_count_gold(10, 5, 29, 3), 15 + 20 + 25);
}

TEST(Arena, APlacesTrendComparesItWithYesterdays) {
  struct Case {
    int oldRank, rank;
    LadderData::Trend trend;
  };
  // A smaller rank is the better one, so 4 to 3 has risen and 2 to 3 has fallen. Old ranks of -1
  // and 20 both count as new, while 19 is still compared.
  for (const Case& each : {Case{-1, 3, LadderData::kNew},
                           {20, 3, LadderData::kNew},
                           {19, 19, LadderData::kUnchanged},
                           {2, 3, LadderData::kFallen},
                           {4, 3, LadderData::kRisen}}) {
    LadderUserInfo info;
    info.set_oldrank(each.oldRank);
    info.set_rank(each.rank);
    EXPECT_EQ(LadderData(&info).trend, each.trend) << each.oldRank;
  }
}

TEST(Arena, RefusedPurchasesCostNothingAndLeaveTheArenaLocked) {
  PlayerGame game(
      {"timer 9 19 600", "refuse BuyLadderPKCount ERR_UNKNOWN", "refuse PvPLadderBuyCollDown ERR_UNKNOWN"});
  openLadder(game);
  // At a cool-down of 600 the second tap leads to a question about buying it off, which is why no
  // LadderPK may have been sent.
  for (const char* widget : {"add_leftcount_button", "Panel_1"}) {
    game.tapWidget(widget);
    game.tapText("确定");
    game.settle();
  }
  EXPECT_THAT(game.peer().requests("PvPLadderBuyCollDown"), ElementsAre("resCount: 10"));
  EXPECT_THAT(game.peer().requests("LadderPK"), IsEmpty());
  EXPECT_EQ(GetPlayer()->GetAttribute(PDT_GOLD), 1200);
}

TEST(Arena, ACoolDownBelowItsMaximumLetsTheChallengeGoOut) {
  // One second less than in the test above, and the challenge is sent without a question.
  PlayerGame game({"timer 9 19 599", "refuse LadderPK ERR_PVPLADDER_CD_TIME"});
  openLadder(game);
  game.tapWidget("Panel_1");
  game.settle();
  EXPECT_EQ(game.peer().requests("LadderPK").size(), 1u);
  EXPECT_EQ(game.peer().requests("GetLadderInfo").size(), 1u);
}

TEST(Arena, AWalkOverPaysWhateverBecomesOfItsResult) {
  PlayerGame game;
  // Opponents without fielded heroes make the challenge a walk-over. The bags are emptied before
  // the ladder opens.
  for (auto& [id, lord] : game.peer().world().players)
    if (lord.name() != GetPlayer()->GetName()) lord.bag(HEROUSED).clear_items();
  const int silver = GetPlayer()->GetAttribute(PDT_MONEY);
  openLadder(game);
  game.tapWidget("Panel_1");
  game.settle();
  // Takes the ladder off the stage. The silver has to be booked without it.
  director().replace(Scene::create());
  game.settle();
  EXPECT_GT(GetPlayer()->GetAttribute(PDT_MONEY), silver);
  EXPECT_EQ(game.differences(), "");
}

}  // namespace
}  // namespace game
