// The head-up display: which page is open, and what its badges and dots say.
#include <gtest/gtest.h>

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/City/ResourcesBuyLayer.h"
#include "Classes/Layers/Common/ResourceBar/HeadUp.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Mission/MissionLayer.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Scene/City/MainLayer.h"
#include "engine/base/Notices.h"
#include "engine/draw/Gauge.h"
#include "tests/support/CityGame.h"

namespace game {
namespace {

using namespace engine;

// Drives the city's main screen in a running test game and looks at the nodes it leaves in the
// scene. Pages are opened through MainLayer's button callbacks and looked up by their scene tags.
// Some pages appear only once a reply has come, so those tests let the game settle before they
// look, or change the page or scene first to make the reply late. The other tests set the player's
// data directly and refresh the display by a call or a notice.
MainLayer& headUp() { return *sceneChild<MainLayer>(scene_tag::kMainLayer); }
// The bag's button answers for the whole set of buttons, so it has to be shown and hidden together
// with them.
bool showsButtons() { return headUp().child(head_up_tag::kBag)->isVisible(); }

TEST(MainScreen, OnePageIsOpenAndTakesItsPopUpsAlong) {
  CityGame game;
  MainLayer::ControlButtonCallBackOpenMissionLayer();
  EXPECT_FALSE(showsButtons());
  MainLayer::ControlButtonCallBackOpenMissionLayer();
  EXPECT_FALSE(sceneChild(scene_tag::kMissions)) << "the same button closes it";
  EXPECT_TRUE(showsButtons());
  EXPECT_EQ(MainLayer::get_now_tag(), MainLayer::kNoPage);

  MainLayer::ControlButtonCallBackMenu();
  // The pop-up is put on the scene without the main layer's help, and must go all the same when
  // another page opens.
  showOnScene(Node::create(), 0, scene_tag::kItemDetails);
  MainLayer::openBuyWoodsLayer();
  EXPECT_FALSE(sceneChild(scene_tag::kSystemMenu) || sceneChild(scene_tag::kItemDetails));
  // Closing a page that isn't open is answered with false and leaves the open one alone, as the
  // next line checks.
  EXPECT_FALSE(MainLayer::Close_Layer(scene_tag::kSystemMenu));
  ASSERT_TRUE(game.find<WoodsBuyLayer>());

  // Removed behind the main layer's back, the page is still the last one it opened. Going by that
  // memory alone, the next call would count as the second press and close instead of open.
  sceneChild(scene_tag::kBuyWood)->remove();
  MainLayer::openBuyWoodsLayer();
  EXPECT_TRUE(game.find<WoodsBuyLayer>()) << "a page that went by other means opens again";
  game.settle();
}

TEST(MainScreen, TheButtonsComeBackWhenABuildingClosesAPage) {
  CityGame game;
  game.at(game.kHall)->openBuildNodeUI();
  MainLayer::openBuyWoodsLayer();
  // Opening a page also clears the frames of the building that was selected before.
  EXPECT_FALSE(game.at(game.kHall)->frameStack().topFrame());
  game.at(game.kHouse)->clickNode();
  EXPECT_FALSE(sceneChild(scene_tag::kBuyWood));
  EXPECT_TRUE(showsButtons());

  game.advance(0.3);
  // Picking the wood store from the building list leaves a ghost waiting on the grid, and the end
  // of the list must not bring the buttons back.
  game.tapRow(MainLayer::kBuildButton);
  game.tapText("木仓");
  game.tapCell({10, 10});
  EXPECT_FALSE(showsButtons()) << "not while a ghost is out";
}

TEST(MainScreen, ALateReplyOpensNothingOverAnotherPageOrScene) {
  CityGame game;
  MainLayer::ControlButtonCallWroldBoss();
  game.settle();
  EXPECT_TRUE(sceneChild(scene_tag::kWorldBoss));
  MainLayer::closeMainLayerFrame();
  MainLayer::ControlButtonCallWroldBoss();
  // The mission page opens before the settling lets the reply in, so the reply finds another page
  // and has to be dropped.
  MainLayer::ControlButtonCallBackOpenMissionLayer();
  game.settle();
  EXPECT_FALSE(sceneChild(scene_tag::kWorldBoss));

  // The second round is the counterpart of the first: the same request without a change of scene
  // does open the page, so it is the change that stops it.
  for (const bool leaves : {true, false}) {
    GetPlayer()->SetUpdateBag(HERO, true);
    GetPlayer()->SetUpdateBag(HEROUSED, true);
    MainLayer::open_group();
    if (leaves) game.run(MainLayer::scene());
    game.settle();
    EXPECT_EQ(sceneChild(scene_tag::kHeroes) != nullptr, !leaves);
  }
}

TEST(MainScreen, TheMissionBadgeCountsTheDaysChestsFromLevel20) {
  CityGame game;
  // Without missions the number comes from the chests alone, and one chest is marked as opened
  // beforehand.
  playerData().missions.clear();
  GetPlayer()->SetExFlag(ex_flag::chestOpened(1), true);
  // The badge is found as the last child of its button, and its label as the last child of the
  // badge's row, so a node added after them would break this lookup.
  Node& badge = *headUp().child(head_up_tag::kMissions)->children().back();
  for (const auto& [points, chests] : {std::pair(65, "2"), {140, "4"}}) {
    GetPlayer()->SetExData(DayMissionScore, points);
    headUp().resetMissionBtn();
    ASSERT_TRUE(badge.isVisible());
    EXPECT_EQ(as<GlyphLabel>(game.withRow(MissionLayer::kBadge, &badge)->children().back())->text(), chests);
  }
  // The points stay at 140, so it is the level alone that hides the badge.
  GetPlayer()->SetAttribute(PDT_LEVEL, 19, false);
  headUp().resetMissionBtn();
  EXPECT_FALSE(badge.isVisible());
}

TEST(MainScreen, WhatWasBookedWhileTheSignInWasLostIsUndoneAfterItsRenewal) {
  CityGame game({"attribute PDT_WOOD 100"});
  game.peer().command("refuse GetPlayerAttributes ERR_NOT_LOGIN");
  // An attribute, a piece of extra data and a bag item are changed on the player's side without
  // the server knowing. Each must be back when the renewed sign-in has fetched the true state,
  // which leaves no difference between the two.
  GetPlayer()->SetAttribute(PDT_WOOD, 760, false);
  GetPlayer()->addExData(CityDefenseCount, 1);
  const DBItem stack = *GetPlayer()->GetBagItemByBagIndex(CARRY, 0);
  GetPlayer()->Del_item(CARRY, 0, static_cast<int>(stack.count()));
  // This is the request that gets refused and so reveals that the sign-in is lost.
  GetPlayer()->RequestAttribute();
  game.settle();
  // A renewal of the sign-in comes after a pause.
  game.advance(2);
  game.settle();
  EXPECT_EQ(game.differences(), "");
}

TEST(MainScreen, TheRaidDotAndTheStaminaRingFollowThePlayer) {
  CityGame game({"attribute PDT_PHYSICAL 30"});
  // First with a raid and then without, so that the dot must also go away again.
  for (const int raids : {1, 0}) {
    GetPlayer()->SetExData(CityDefenseCount, raids);
    notices().post(notice::kCityRaided);
    EXPECT_EQ(game.withRow(MainLayer::kRaidDot) != nullptr, raids > 0);
  }
  // The arc is not a full circle: 60 stamina fill 82.778 percent of it and 30 fill half of that,
  // 41.389. More than 60 doesn't lengthen it, and from there on the button for buying stamina is
  // gone.
  for (const auto& [stamina, percent] :
       {std::pair{30, 41.389f}, {0, 0.0f}, {45, 62.083f}, {60, 82.778f}, {90, 82.778f}}) {
    GetPlayer()->SetAttribute(PDT_PHYSICAL, stamina, false);
    headUp().refreshStrength();
    game.advance(0.25);
    EXPECT_NEAR(headUp().child(head_up_tag::kStaminaRing)->child<Gauge>(kStaminaArcTag)->percent(), percent,
                0.01)
        << stamina;
    EXPECT_EQ(game.withRow(kBuyStamina) != nullptr, stamina < 60);
  }
}

}  // namespace
}  // namespace game
