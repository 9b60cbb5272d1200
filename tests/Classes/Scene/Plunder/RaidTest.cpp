// Where a raid's heroes may stand, and what its refusals leave. Its main path is a leg of the tour.
#include <gmock/gmock.h>

#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Scene/Plunder/FlunderSelectHeroLayer.h"
#include "Classes/Scene/Plunder/PlunderFightLayer.h"
#include "Classes/Scene/Plunder/PlunderFightRecordLayer.h"
#include "engine/scene/Director.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;

TEST(Raid, HeroesStandOnTheRingAndOnNobodyElse) {
  PlayerGame game;
  One_PlayerHomeFight target;
  // A building on row 10, column 27 takes away part of the ring beside it.
  DBBuild& onTheRing = *target.mutable_homedata()->mutable_citydata()->add_buildings();
  onTheRing.set_id(54);
  onTheRing.set_row(10);
  onTheRing.set_col(27);
  const auto raid = PlunderFightLayer::createWithHomeInfo(&target, PlunderFightLayer::kRaid);
  game.show(raid);
  FlunderSelectHeroLayer& placement = game.await<FlunderSelectHeroLayer>();
  // The ring is the border of rows 0 to 18 and columns 0 to 28. Next to the building, column 28 is
  // free again at rows 8 and 12.
  for (const GridPos cell : {GridPos{1, 0}, {0, 1}, {18, 28}, {8, 28}, {12, 28}})
    EXPECT_TRUE(placement.canPlaceHero(cell.row, cell.col)) << cellKey(cell);
  // Refused are cells inside the ring, such as row 17, cells beyond it, such as row 19 or column
  // 29, and rows 9 and 11 of column 28, which lie too near the building.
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
  // The value at index 2 belongs to the drop on row 10, column 0. The entries of the other two
  // dragged slots stay at -1.
  EXPECT_THAT(placement.getFightHeroRowCols(), ElementsAre(-1, -1, 100000, -1, -1));
  // Nobody taps to start: a minute later the request has gone out by itself, with the same five
  // values.
  game.advance(60);
  EXPECT_THAT(game.peer().requests("FightHome"),
              ElementsAre("id: 0 HeroList { Values: -1 Values: -1 Values: 100000 Values: -1 Values: -1 }"));
}

TEST(Raid, ALostReplyLeadsHome) {
  PlayerGame game{"drop FightHome"};
  // Taken before the push, so that the last check can tell a return to this very scene from a new
  // one.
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
  // Long enough for the game to give up on the reply that was dropped.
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
  // The request was answered without an error but brought no opponent, so the shield must survive
  // and the count must not rise.
  EXPECT_GT(GetPlayer()->getShieldTime(), 0);
  EXPECT_EQ(GetPlayer()->GetExData(CityDefenseCount), 0);
}

}  // namespace
}  // namespace game
