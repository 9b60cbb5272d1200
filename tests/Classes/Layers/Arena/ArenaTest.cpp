// Prices, rules and refusals of the ladder, the world boss and the raids. Their main paths are legs of the
// tour.
#include <gmock/gmock.h>

#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Arena/ChallengeAllRangeLayer.h"
#include "Classes/Layers/Arena/ChallengeContainLayer.h"
#include "Classes/Layers/Arena/ChallengeMyRangeLayer.h"
#include "Classes/Layers/Boss/WorldBossLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Scene/Plunder/FlunderSelectHeroLayer.h"
#include "Classes/Scene/Plunder/PlunderFightLayer.h"
#include "Classes/Scene/Plunder/PlunderFightRecordLayer.h"
#include "engine/scene/Director.h"
#include "peer/Server.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

void openLadder(PlayerGame& game) {
  game.setPace(TestApp::Hasty);
  showOnScene(ChallengeContainLayer::create(GetPlayer()->getFirstBuildCreateIdByType(BT_ARENA), 0));
  game.settle();
}

TEST(Arena, PricesRiseByTheirRules) {
  EXPECT_EQ(get_buy_count_gold(10, 5, 30, 1), 10);
  EXPECT_EQ(get_buy_count_gold(10, 5, 29, 1), 15);
  EXPECT_EQ(get_buy_count_gold(10, 5, 29, 3), 15 + 20 + 25);
  for (const auto& [seconds, price] : {std::pair{59, 2}, {60, 4}, {3600, 2}})
    EXPECT_EQ(WorldBossLayer::coolDownPrice(seconds), price);
}

TEST(Arena, APlacesTrendComparesItWithYesterdays) {
  struct Case {
    int oldRank, rank;
    LadderData::Trend trend;
  };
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
  PlayerGame game({"timer 9 19 599", "refuse LadderPK ERR_PVPLADDER_CD_TIME"});
  openLadder(game);
  game.tapWidget("Panel_1");
  game.settle();
  EXPECT_EQ(game.peer().requests("LadderPK").size(), 1u);
  EXPECT_EQ(game.peer().requests("GetLadderInfo").size(), 1u);
}

TEST(Arena, AWalkOverPaysWhateverBecomesOfItsResult) {
  PlayerGame game;
  for (auto& [id, lord] : game.peer().world().players)
    if (lord.name() != GetPlayer()->GetName()) lord.bag(HEROUSED).clear_items();
  const int silver = GetPlayer()->GetAttribute(PDT_MONEY);
  openLadder(game);
  game.tapWidget("Panel_1");
  game.settle();
  director().replace(Scene::create());
  game.settle();
  EXPECT_GT(GetPlayer()->GetAttribute(PDT_MONEY), silver);
  EXPECT_EQ(game.differences(), "");
}

TEST(WorldBoss, APanelOnTheSceneStandsAnEmptyBossAndRefreshesItself) {
  PlayerGame game;
  WorldBoss empty;
  for (int place = 0; place < 9; ++place) empty.add_damagelist()->set_damage(place);
  GetPlayer()->InitWorldBoss(empty);
  showOnScene(WorldBossLayer::create(0), scene_z::kPage, scene_tag::kWorldBoss);
  game.await<WorldBossLayer>().Enterfight();
  EXPECT_THAT(game.takeToasts(), ElementsAre("首领已被击败"));
  game.advance(10.2);
  EXPECT_GT(GetPlayer()->getWorldBoss().hp(), 0);
}

TEST(Raid, HeroesStandOnTheRingAndOnNobodyElse) {
  PlayerGame game;
  One_PlayerHomeFight target;
  DBBuild& onTheRing = *target.mutable_homedata()->mutable_citydata()->add_buildings();
  onTheRing.set_id(54);
  onTheRing.set_row(10);
  onTheRing.set_col(27);
  const auto raid = PlunderFightLayer::createWithHomeInfo(&target, PlunderFightLayer::kRaid);
  game.show(raid);
  FlunderSelectHeroLayer& placement = game.await<FlunderSelectHeroLayer>();
  for (const GridPos cell : {GridPos{1, 0}, {0, 1}, {18, 28}, {8, 28}, {12, 28}})
    EXPECT_TRUE(placement.canPlaceHero(cell.row, cell.col)) << cellKey(cell);
  for (const GridPos cell : {GridPos{1, 1}, {19, 0}, {0, 29}, {17, 5}, {5, 27}, {9, 28}, {11, 28}, {-1, -1}})
    EXPECT_FALSE(placement.canPlaceHero(cell.row, cell.col)) << cellKey(cell);

  const auto drop = [&](int slot, int row, int col) {
    game.drag(
        game.named("hero_select_panel_1")->children().at(slot)->worldBox().center(),
        raid->battlefieldNode()->toWorld(FlunderSelectHeroLayer::getCellOrigin(row, col) + Point(48, 0)));
    game.advance(0.6);
  };
  drop(0, 9, 0);
  drop(2, 10, 0);
  drop(1, 10, 4);
  EXPECT_THAT(placement.getFightHeroRowCols(), ElementsAre(-1, -1, 100000, -1, -1));
  game.advance(60);
  EXPECT_THAT(game.peer().requests("FightHome"),
              ElementsAre("id: 0 HeroList { Values: -1 Values: -1 Values: 100000 Values: -1 Values: -1 }"));
}

TEST(Raid, ALostReplyLeadsHome) {
  PlayerGame game{"drop FightHome"};
  const Scene* home = director().running();
  One_PlayerHomeFight target;
  const auto scene = Scene::create();
  scene->add(PlunderFightLayer::createWithHomeInfo(&target, PlunderFightLayer::kRaid));
  director().push(scene);
  const auto field = game.await<PlunderFightLayer>().battlefieldNode();
  game.drag(game.named("hero_select_panel_1")->children().at(0)->worldBox().center(),
            field->toWorld(FlunderSelectHeroLayer::getCellOrigin(9, 0) + Point(48, 0)));
  game.tapText("开战");
  game.tapText("确定");
  game.advance(12);
  EXPECT_EQ(director().running(), home);
}

TEST(Raid, ARevengeWithoutATargetKeepsTheListAndTheShield) {
  PlayerGame game({"slot 6 23 HF_EDF_SHIELD 2000000000", "reply HomeFightRevenge Error: ERR_OK"});
  showOnScene(PlunderFightRecordLayer::create(0));
  game.tapText("复仇");
  game.tapText("确定");
  game.settle();
  EXPECT_TRUE(game.find<PlunderFightRecordLayer>());
  EXPECT_GT(GetPlayer()->getShieldTime(), 0);
  EXPECT_EQ(GetPlayer()->GetExData(CityDefenseCount), 0);
}

}  // namespace
}  // namespace game
