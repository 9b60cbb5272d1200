/*
 * Checks what an attacker's rest costs, and that a panel given a beaten boss turns the fight away
 * and later fetches a living one by itself.
 */
#include <gmock/gmock.h>

#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Boss/WorldBossLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;

TEST(WorldBoss, AnAttackersRestIsSoldByTheMinute) {
  // A started minute costs 2, so 59 seconds make 2 and 60 make 4.
  for (const auto& [seconds, price] : {std::pair{59, 2}, {60, 4}, {3600, 2}})
    EXPECT_EQ(WorldBossLayer::coolDownPrice(seconds), price);
}

TEST(WorldBoss, APanelOnTheSceneStandsAnEmptyBossAndRefreshesItself) {
  PlayerGame game;
  WorldBoss empty;
  for (int place = 0; place < 9; ++place) empty.add_damagelist()->set_damage(place);
  GetPlayer()->InitWorldBoss(empty);
  showOnScene(WorldBossLayer::create(0), scene_z::kPage, scene_tag::kWorldBoss);
  game.await<WorldBossLayer>().Enterfight();
  EXPECT_THAT(game.takeToasts(), ElementsAre("首领已被击败"));
  // The empty boss had no hit points, so a positive number must come from a refresh.
  game.advance(10.2);
  EXPECT_GT(GetPlayer()->getWorldBoss().hp(), 0);
}

}  // namespace
}  // namespace game
