/*
 * Runs stories and guide steps over a scenario's player, from small tables loaded for each test. A
 * story can lead to another story or to a guide step, and a step to the next one, so one callback
 * may have to travel through the whole chain. Things can also be queued, in which case the next
 * opens when the current one ends. The tests look up the story and the guide by their scene tags,
 * and close or show guides by posting notices, as other screens would.
 */
#include <gmock/gmock.h>

#include "Classes/Core/Global.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Guide/StoryLayer.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Rules/GuideSteps.h"
#include "engine/base/Notices.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;

constexpr Point kAnywhere{480, 300};
const std::string kTaught = std::to_string(kStepBeforeReinforcements);
const std::string kUnskippable = std::to_string(kFirstReinforcementStep);

struct Underneath : Layer {
  // The count is never zero after the increment, so the touch is always claimed.
  bool onTouchBegan(Touch&) override { return ++touches; }
  int touches = 0;
};

class Guide : public testing::Test {
 protected:
  Guide() {
    // The longest chain is story 1, story 2, step 10, step 11 and the unskippable step, whose
    // successor counts as taught and so ends it. Story 4 has no lines, only a step to lead to.
    GetTable().story.loadNamed(
        "id=1 lineIcon0=2471 lineText0=abcdefghij lineIcon1=2471 lineText1=second nextStory=2\n"
        "id=2 mode=2 lineText0=abcdefghijklmnop nextGuide=10\n"
        "id=3 mode=1 lineIcon0=2471 lineText0=alone\n"
        "id=4 nextGuide=" +
        kTaught);
    GetTable().guide.loadNamed(
        "id=10 holeX=100 holeY=100 holeWidth=50 holeHeight=50 nextStep=11\n"
        "id=11 startHidden=1 nextStep=" +
        kUnskippable + "\nid=" + kTaught + "\nid=" + kUnskippable + " nextStep=" + kTaught);
  }

  // Returns -1 when no story is open, as step() does for guides, so a test can compare without
  // checking for null.
  static int story() {
    const auto* layer = sceneChild<StoryLayer>(scene_tag::kStory);
    return layer ? layer->storyId() : -1;
  }
  static YindaoLayer* guide() { return sceneChild<YindaoLayer>(scene_tag::kGuide); }
  static int step() { return guide() ? guide()->step() : -1; }

  PlayerGame game{"flag 601"};
};

TEST_F(Guide, AChainRunsItsCallbackOnceAtItsVeryEnd) {
  int ended = 0;
  create_story(1, [&] { ++ended; });
  game.advance(0.05);
  EXPECT_TRUE(game.withText("abc"));
  // A tap while letters are still appearing only completes the line; it takes another to go on.
  game.tap(kAnywhere);
  game.advance(0.05);
  EXPECT_TRUE(game.withText("abcdefghij"));
  game.tap(kAnywhere);
  game.advance(1);
  EXPECT_TRUE(game.withText("second"));
  game.tap(kAnywhere);
  ASSERT_EQ(story(), 2);
  game.advance(0.3);
  EXPECT_TRUE(game.withText("abcdef")) << "two thirds of the pace";

  game.tapRow(StoryLayer::kRowSkip);
  EXPECT_EQ(step(), 10);
  notices().post(notice::kGuideClose);
  // Step 11 starts hidden: it is already the current step, but shows nothing until the notice to
  // show it arrives.
  ASSERT_EQ(step(), 11);
  EXPECT_FALSE(guide()->isVisible());
  notices().post(notice::kGuideShow);
  EXPECT_TRUE(game.withRow(YindaoLayer::kRowSkip));
  notices().post(notice::kGuideClose);
  EXPECT_FALSE(game.withRow(YindaoLayer::kRowSkip)) << "this step cannot be skipped";
  EXPECT_EQ(ended, 0);
  // Its successor has been taught already.
  notices().post(notice::kGuideClose);
  // One more close than the chain needs must not run the callback a second time.
  notices().post(notice::kGuideClose);
  EXPECT_EQ(step(), -1);
  EXPECT_EQ(ended, 1);
}

TEST_F(Guide, OnlyTheRectangleWithItsEdgesLetsFingersThrough) {
  const auto below = make<Underneath>();
  below->setTouch(TouchMode::Single);
  game.show(below);
  Create_yindao(10);
  // The hole reaches from 100 to 150 both ways and its edges belong to it, so the first two points
  // pass and the last two, one unit outside, are stopped.
  for (const Point point : {Point(100, 100), Point(150, 150), Point(151, 120), Point(120, 99)})
    game.tap(point);
  EXPECT_EQ(below->touches, 2);
  SetYindaoVisible(false);
  game.tap(kAnywhere);
  EXPECT_EQ(below->touches, 3) << "the dialog for which it hides must be answerable";
}

TEST_F(Guide, TheQueueShowsOneThingAtATimeAndNeverStopsForGood) {
  // Among them a story without lines, one without a row, and a step that is not shown.
  global().queuePopUp(PopUpKind::Guide, 10);
  for (const int id : {4, 999}) global().queuePopUp(PopUpKind::Story, id);
  global().queuePopUp(PopUpKind::Guide, kStepBeforeReinforcements);
  global().queuePopUp(PopUpKind::Story, 3);
  global().queuePopUp(PopUpKind::Story, 1);

  // The guide from the queue is still open while this story is opened directly.
  create_story(3);
  game.tapRow(YindaoLayer::kRowSkip);
  game.advance(0.2);
  ASSERT_EQ(story(), 3);
  // Five things were waiting behind the guide. Two stories with nothing to show, the step that is
  // not shown and story 3 have been taken out, which leaves story 1.
  EXPECT_EQ(std::ssize(global().popUpQueue), 1);

  Create_yindao(kFirstReinforcementStep)->Close();
  EXPECT_EQ(story(), 3) << "a guide that the queue did not open does not move it on";
  game.run(Scene::create());
  game.step();
  EXPECT_EQ(story(), 1) << "one that went with its scene does";
}

TEST_F(Guide, AStoryThatAScreenOpensIsNotPushedOffByAQueuedOne) {
  create_story(2);
  // The story on screen did not come from the queue, yet the queued one has to wait for it to end.
  global().queuePopUp(PopUpKind::Story, 3);
  EXPECT_EQ(story(), 2);
  game.tapRow(StoryLayer::kRowSkip);
  EXPECT_EQ(story(), 3);
  // Story 2 names this step as its successor, so the guide opens even though the queue has put
  // story 3 on at the same moment.
  EXPECT_EQ(step(), 10);
}

TEST_F(Guide, FollowsThePlayerToANewScene) {
  global().queuePopUp(PopUpKind::Guide, 10);
  global().queuePopUp(PopUpKind::Story, 3);
  director().replace(Scene::create());
  // The notice comes between asking for the new scene and its start, so the next step must turn up
  // on the scene that runs after the game has stepped.
  notices().post(notice::kGuideClose);
  game.step();
  EXPECT_EQ(step(), 11);
  const auto next = Scene::create();
  // Puts the next step on the given scene before that scene runs. The chain has not ended with
  // this, so the queued story goes on waiting until the last step is closed.
  NextYindao(next);
  game.run(next);
  EXPECT_EQ(step(), kFirstReinforcementStep);
  EXPECT_EQ(story(), -1);
  notices().post(notice::kGuideClose);
  EXPECT_EQ(story(), 3);
}

}  // namespace
}  // namespace game
