/*
 * Checks how nodes are placed against each other by anchor codes and how the main scene is entered
 * in its different ways. The scene tests replace the hooks that create scenes and windows with
 * small functions, call one of the entering functions, and then step the game once so that the new
 * scene is running before they look for a tagged child. Each loop enters the main scene twice, so
 * its second round starts from the scene that the first one left running.
 */
#include "Classes/Layers/Common/Toolkit/LayerManager.h"

#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/Hooks/Mission.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Rules/FixedIds.h"
#include "engine/scene/Layer.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using namespace engine;

TEST(Anchors, OffsetsLeadIntoTheBoxOrOutOfIt) {
  const auto box = Node::create();
  box->setPosition({100, 100});
  box->setAnchor({0.5, 0.5});
  box->setSize({40, 20});
  box->setScale(2);
  // By code, with the offset (1, 2).
  const struct {
    // Inside points are in the box's own unscaled coordinates, outside points in its parent's.
    // Scaled by 2 and centred on (100, 100), the box reaches from (60, 80) to (140, 120). For the
    // top left corner this gives (0 + 1, 20 - 2) inside and (60 - 1, 120 + 2) outside. Along an
    // axis where the code means the middle, the offset is simply added. The last code, 9, is
    // unknown and gives the zero point.
    Point inside, outside;
  } cases[] = {{{1, 18}, {59, 122}},   {{39, 18}, {141, 122}}, {{1, 2}, {59, 78}},   {{39, 2}, {141, 78}},
               {{21, 18}, {101, 122}}, {{1, 12}, {59, 102}},   {{21, 2}, {101, 78}}, {{39, 12}, {141, 102}},
               {{21, 12}, {101, 102}}, {{0, 0}, {0, 0}}};
  int code = 0;
  for (const auto& [inside, outside] : cases) {
    EXPECT_EQ(LayerManager::getAnchorPositionWithOffset(box, code, {1, 2}, true), inside) << code;
    EXPECT_EQ(LayerManager::getAnchorPositionWithOffset(box, code, {1, 2}, false), outside) << code;
    ++code;
  }

  const auto neighbour = Node::create();
  neighbour->setSize({10, 10});
  // The neighbour's left middle goes to the box's right middle at (140, 100), plus 5. Being 10
  // high, it starts at y 95.
  LayerManager::Layout(neighbour, LayerManager::kLeft, box, LayerManager::kRight, {5, 0}, false);
  EXPECT_EQ(neighbour->boundingBox(), Rect(145, 95, 10, 10));
  // Layout throws for an unknown code, while the position function above quietly returns zero for
  // one.
  EXPECT_THROW(LayerManager::Layout(neighbour, 9, box, 0, {}, true), GameException);
  EXPECT_THROW(LayerManager::GetAnchorPoint(-1), GameException);
}

class MainScene : public testing::Test {
 protected:
  MainScene() {
    hook::createMainScene = [this] {
      ++entered;
      const auto scene = Scene::create();
      scene->add(Layer::create(), 0, scene_tag::kMainLayer);
      scene->add(Layer::create(), 0, scene_tag::kCityMap);
      return scene;
    };
  }

  TestGame game;
  int entered = 0;
};

TEST_F(MainScene, AfterSigningInShowsTheAwardOnlyWhileItIsDue) {
  hook::createSignInAward = [] { return Node::create(); };
  for (const bool due : {false, true}) {
    hook::playerHasExFlag = [due](int flag) { return due && flag == ex_flag::kSignInAwardDue; };
    LayerManager::EnterMainLayerBylogin();
    game.step();
    EXPECT_EQ(sceneChild(scene_tag::kSignInAward) != nullptr, due);
  }
}

TEST_F(MainScene, TakesAlongAnAwardThatStillWaits) {
  hook::createSignInAward = [] { return Node::create(); };
  // The award is due in both rounds, yet the first shows none: this way of entering only carries
  // over one that is already on the running scene.
  hook::playerHasExFlag = [](int flag) { return flag == ex_flag::kSignInAwardDue; };
  for (const bool waits : {false, true}) {
    if (waits) LayerManager::showSignInAwardIfDue(*director().running());
    LayerManager::EnterMainLayer();
    game.step();
    EXPECT_EQ(sceneChild(scene_tag::kSignInAward) != nullptr, waits);
  }
}

TEST_F(MainScene, OpensAtTheBossUnlessThePageIsRefused) {
  // Never set back between the rounds, so the refused one has to come first for the 0 to mean that
  // nothing was expanded.
  int expanded = 0;
  hook::createActivityCentre = [] { return Node::create(); };
  hook::expandActivity = [&](Node&, int type) { expanded = type; };
  for (const bool granted : {false, true}) {
    hook::claimMainPage = [granted](int) { return granted; };
    LayerManager::EnterMainLayerAndOpenBoss();
    game.step();
    EXPECT_EQ(sceneChild(scene_tag::kActivityCentre) != nullptr, granted);
    EXPECT_EQ(expanded, granted ? 2 : 0);
  }
}

}  // namespace
}  // namespace game
