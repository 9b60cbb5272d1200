/*
 * Checks two progress bars and a stored-function action by moving a test clock and reading back
 * the geometry of the bars' child nodes. A bar must be shown before a timed run or glide can
 * progress, since app.advance drives what is on the stage. Expected widths are worked out from the
 * bar's length and the cap width given at creation.
 */
#include "Classes/Layers/Common/Toolkit/LambdaCallFunc.h"
#include "Classes/Layers/Common/Toolkit/LoadingProgerssBar.h"
#include "Classes/Layers/Common/Toolkit/ProgressBarNode.h"
#include "engine/test/TestApp.h"

namespace game {
namespace {

using namespace engine;

constexpr char kFill[] = "ui/kit/bar_own.png";

// Boxes are in the bar's own coordinates, so the right edge of the right cap is the length of the
// whole fill, caps included.
Rect slice(const Node& bar, ProgressBarNode::SliceTag tag) { return bar.child(tag)->boundingBox(); }
float filledWidth(const Node& bar) { return slice(bar, ProgressBarNode::kRightCap).right(); }

TEST(ProgressBar, KeepsItsCapsAtAnyFill) {
  TestApp app;
  const auto bar = ProgressBarNode::create(kFill, 10, 200, "ui/kit/trough.png");
  // With a length of 200 and caps of 10, a half-full bar ends at 100, which leaves 80 for the
  // middle. At 0.05 the fill is only 10 long, so the middle vanishes and the caps shrink to 5
  // each. Values above 1 count as full; negative ones and NaN count as empty.
  const struct {
    float percent, left, middle, right, end;
  } cases[] = {{1, 10, 180, 10, 200},  {0.05, 5, 0, 5, 10}, {0.01, 3, 0, 1, 2},    {0, 0, 0, 0, 0},
               {0.5, 10, 80, 10, 100}, {-1, 0, 0, 0, 0},    {7, 10, 180, 10, 200}, {NAN, 0, 0, 0, 0}};
  for (const auto& [percent, left, middle, right, end] : cases) {
    bar->updatePercent(percent);
    EXPECT_FLOAT_EQ(slice(*bar, ProgressBarNode::kLeftCap).width, left) << percent;
    EXPECT_FLOAT_EQ(slice(*bar, ProgressBarNode::kMiddle).width, middle) << percent;
    EXPECT_FLOAT_EQ(slice(*bar, ProgressBarNode::kRightCap).width, right) << percent;
    EXPECT_FLOAT_EQ(filledWidth(*bar), end) << percent;
  }
  bar->setOpacity(50);
  EXPECT_EQ(bar->child(ProgressBarNode::kMiddle)->opacity(), 50);
  EXPECT_EQ(bar->children().front()->opacity(), 255);
  EXPECT_EQ(ProgressBarNode::create(kFill, 10)->size(), pictures().get(kFill)->size());
  ProgressBarNode::create("none.png", 10, "none.png")->updatePercent(0.5);
}

TEST(ProgressBar, RunsInStepsAndASecondRunTakesOver) {
  TestApp app;
  const auto bar = ProgressBarNode::create(kFill, 10, 200);
  app.show(bar);
  bar->runChg(0, 1, 1, 10);
  // Ten steps in one second are 0.1 apart, so after 0.35 seconds three are done: 0.3 of 200 is 60.
  app.advance(0.35);
  EXPECT_FLOAT_EQ(filledWidth(*bar), 60);
  bar->runChg(1, 0.25, 0.3, 3);
  // Two seconds would also have finished the first run, at 200. Ending at 50 shows that the second
  // run replaced it.
  app.advance(2);
  EXPECT_FLOAT_EQ(filledWidth(*bar), 50);
  // No duration and no steps must still land on the target instead of dividing by zero.
  bar->runChg(0, 0.5, 0, 0);
  app.advance(0.1);
  EXPECT_FLOAT_EQ(filledWidth(*bar), 100);
}

TEST(LoadingBar, GlidesWithItsRunnersToTheLastValue) {
  TestApp app;
  const auto bar = LoadingProgerssBar::create();
  app.show(bar);
  const auto& parts = bar->children();
  const float full = parts[0]->size().width;
  // NaN means full here, unlike in ProgressBarNode, where it empties the bar.
  for (const auto& [asked, shown] : {std::pair{0.5f, 0.5f}, {1.7f, 1}, {-1, 0}, {NAN, 1}}) {
    // Starting towards 0.9 first means that each case interrupts a glide that is already under
    // way.
    bar->updatePercent(0.9f);
    app.step();
    bar->updatePercent(asked);
    app.advance(0.15);
    EXPECT_EQ(bar->getPercent(), shown);
    EXPECT_NEAR(parts[1]->boundingBox().right(), 60 + shown * full, 0.01);
    EXPECT_NEAR(parts[3]->position().x, 20 + shown * full, 0.01);
    EXPECT_NEAR(parts[4]->position().x, 90 + shown * full, 0.01);
  }
  EXPECT_TRUE(app.log().lines(LogLevel::Warning).empty());
}

TEST(StoredFunction, RunsOnceInItsTurnAndMayBeEmpty) {
  TestApp app;
  const auto node = Node::create();
  app.show(node);
  int runs = 0;
  // The empty function must let the sequence go on, or the counting one behind it would never run.
  node->run(act::seq{act::wait(0.3), LambdaCallFunc::create({}), LambdaCallFunc::create([&] { ++runs; })});
  app.advance(0.25);
  EXPECT_EQ(runs, 0);
  app.advance(1);
  EXPECT_EQ(runs, 1);
}

}  // namespace
}  // namespace game
