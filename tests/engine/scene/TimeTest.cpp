/*
 * Checks timers and actions against a simulated clock. The fixture puts one node on stage, and
 * each test attaches schedules or actions to it, advances the app by a span that is cut into steps
 * of 1/60 second, and then compares counts and positions. Both kinds of work run on a timeline,
 * which can be scaled, and both wait while their node is off stage. Many expected numbers sit
 * right on a step or an interval boundary, so rounding errors show up as one run too many or too
 * few.
 */
#include <gmock/gmock.h>

#include "engine/base/EngineThread.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/test/TestApp.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct OnStage : testing::Test {
  OnStage() { app.show(node); }
  Action counted() {
    return act::call([this] { ++runs; });
  }

  // Declared before node, so the app is built first and destroyed last.
  TestApp app;
  Ref<Node> node = Node::create();
  int runs = 0;
};
using Schedules = OnStage;
using Actions = OnStage;

TEST_F(Schedules, RunAsOftenAsTheirIntervalFits) {
  const struct {
    double interval;
    ScheduleOptions options;
    double seconds;
    int runs;
  } cases[] = {
      {0, {.repeat = 15}, 1, 16},    {0.6f, {}, 6, 10},         {1, {}, 0.99, 0}, {0.005, {}, 1, 200},
      {1, {.delay = 0.25}, 2.25, 3}, {0, {.delay = 0.5}, 1, 31}};
  for (const auto& c : cases) {
    runs = 0;
    node->schedule(
        "count", c.interval, [&] { ++runs; }, c.options);
    app.advance(c.seconds);
    node->unschedule("count");
    EXPECT_EQ(runs, c.runs) << "interval " << c.interval;
  }
}

TEST_F(Schedules, TheSameKeyOnlyTakesTheNewInterval) {
  node->schedule("tick", 5, [&] { ++runs; });
  app.advance(0.5);
  // The half second already waited still counts, so the first function runs at 1 second. The new
  // function is dropped.
  node->schedule("tick", 1, [] { FAIL(); });
  app.advance(0.5);
  EXPECT_EQ(runs, 1);
}

TEST_F(Schedules, AFunctionMayScheduleItsOwnKeyAnew) {
  node->schedule("tick", 1, [&] {
    // The function removes its own schedule while running and then goes on using its captures. The
    // runs follow at 1, 1.5 and 2 seconds, and only the last one counts.
    node->unschedule("tick");
    node->once("tick", 0.5, [&] { node->once("tick", 0.5, [&] { ++runs; }); });
  });
  app.advance(1.9);
  EXPECT_EQ(runs, 0);
  app.advance(5);
  EXPECT_EQ(runs, 1);
}

TEST_F(Schedules, WaitUntilTheNodeEnters) {
  auto later = Node::create();
  later->once("tick", 1, [&] { ++runs; });
  later->run(act::seq{act::wait(1), counted()});
  // These three seconds don't count, because the node isn't on stage yet.
  app.advance(3);
  node->add(later);
  app.advance(0.9);
  EXPECT_EQ(runs, 0);
  app.advance(0.1);
  EXPECT_EQ(runs, 2);
}

TEST_F(Schedules, TheLastOnesRunAfterTheActions) {
  std::string order;
  node->schedule("pump", 0, [&] { order += "last"; }, {.repeat = 0, .order = Order::last});
  node->run(act::call([&] { order += "action "; }));
  node->once("timer", 0, [&] { order += "timer "; });
  runOnEngineThread([&] { order += "queued "; });
  app.step();
  EXPECT_EQ(order, "queued timer action last");
}

TEST_F(Schedules, ANestedTimelineIsScaledPausedAndGoesWithItsNodes) {
  node->run(act::forever(act::moveBy(1, {10, 0})));
  node->setTimeline(Timeline::create());
  const Weak<Timeline> fight = &node->timeline();
  // Ten seconds become 27 on this timeline: 27 ticks and 27 * 10 = 270 in x.
  fight->setScale(2.7);
  node->schedule("tick", 1, [&] { ++runs; });
  app.advance(10);
  EXPECT_EQ(runs, 27);
  EXPECT_NEAR(node->position().x, 270, 0.01);

  // Pausing a node on the timeline holds its schedules while its actions move on. A scale of 0
  // further down stops both.
  fight->pause(node);
  app.advance(10);
  EXPECT_EQ(runs, 27);
  EXPECT_NEAR(node->position().x, 540, 0.01) << "only the schedules are paused";

  fight->resume(node);
  fight->setScale(0);
  app.advance(10);
  EXPECT_EQ(runs, 27);
  EXPECT_NEAR(node->position().x, 540, 0.01);

  fight->setScale(2.7);
  app.advance(10);
  EXPECT_EQ(runs, 54);
  EXPECT_NEAR(node->position().x, 810, 0.01);

  // Gives up the test's own Ref as well, so nothing keeps the node, and with it the nested
  // timeline goes.
  std::exchange(node, nullptr)->remove();
  app.step();
  EXPECT_FALSE(fight);
}

TEST_F(Actions, ALongSequenceEndsOnTime) {
  std::vector<Action> round;
  // 250 moves of 0.012 seconds take 3 seconds. Each is shorter than a step, so the time left over
  // must carry into the next move; at one move a step it would take over 4 seconds.
  for (int i = 0; i < 250; ++i) round.insert(round.end(), {act::moveBy(0.012, {1, 0}), counted()});
  node->run(act::seq(round).tagged(7));
  app.advance(3 - 1. / 60);
  EXPECT_TRUE(node->isRunning(7));
  app.step();
  EXPECT_FALSE(node->isRunning(7));
  EXPECT_EQ(runs, 250);
  EXPECT_EQ(node->position(), Point(250, 0));
}

TEST_F(Actions, MayStopAndRestartFromInside) {
  const Action restart = act::call([&](Node& self) {
    // Stops the sequence it is part of, the together around that, and the separate action started
    // next. None of them may count, while the action started here must run.
    self.stopActions();
    self.run(act::place({5, 5}));
  });
  node->run(act::together{act::seq{restart, counted()}, counted()});
  node->run(counted());
  app.advance(1);
  EXPECT_EQ(runs, 0);
  EXPECT_EQ(node->position(), Point(5, 5));
}

TEST_F(Actions, ForeverWithoutLengthRunsOnceAStepAndTimesAllAtOnce) {
  // An endless action without length has to yield after each round, or the step would never
  // finish. A fixed number of rounds can all run in one step.
  node->run(act::forever(counted()));
  app.advance(1);
  EXPECT_EQ(std::exchange(runs, 0), 60);
  node->stopActions();
  node->run(act::times(5, counted()));
  app.step();
  EXPECT_EQ(runs, 5);
}

TEST_F(Actions, OneDescriptionRunsOnManyNodesAndAddsUp) {
  auto other = Node::create();
  other->setPosition({100, 0});
  node->add(other);
  const Action hop = act::jumpBy(1, {10, 0}, 20, 1);
  node->run(hop);
  node->run(hop);
  node->run(act::on(other, hop));
  app.advance(0.5);
  // Two hops on one node add up: at half time each gives 5 in x and its full height of 20. One
  // description is shared, so progress belongs to each run.
  EXPECT_LT(node->position().distanceTo({10, 40}), 1e-3);
  app.advance(0.5);
  EXPECT_LT(node->position().distanceTo({20, 0}), 1e-3);
  EXPECT_EQ(other->position(), Point(110, 0));
}

TEST_F(Actions, EasesStartAndEndExactlyAndReverseToTheirMirror) {
  const Action move = act::moveBy(1, {100, 0});
  // Values at a quarter of the time, in percent of the way. For sineIn that is 1 - cos(pi / 8) =
  // 0.07612, and for powerOut with 2 it is 0.25 to the power 1/2 = 0.5.
  const std::pair<Action, float> quarterWay[] = {{act::sineIn(move), 7.612f},
                                                 {act::sineOut(move), 38.268f},
                                                 {act::expIn(move), 0.552f},
                                                 {act::expOut(move), 82.322f},
                                                 {act::powerOut(2, move), 50.f},
                                                 {act::backOut(move), 81.719f},
                                                 {act::elasticOut(0.3, move), 91.161f},
                                                 {act::elasticIn(0.3, move), -0.552f},
                                                 {act::elasticInOut(0.3, move), -0.781f}};
  for (const auto& [eased, expected] : quarterWay) {
    node->run(act::seq{eased, act::reverse(eased)});
    // Starts the action without time passing, since an ease may not give exactly 0 at its start.
    app.step(0);
    EXPECT_EQ(node->position().x, 0);
    app.advance(0.25);
    EXPECT_NEAR(node->position().x, expected, 0.01);
    app.advance(0.75);
    EXPECT_EQ(node->position().x, 100);
    app.advance(0.75);
    // Three quarters into the reversed half equals one quarter of the way forward.
    EXPECT_NEAR(node->position().x, expected, 0.01);
    app.advance(0.25);
    EXPECT_EQ(node->position().x, 0);
  }
}

TEST_F(Actions, AnEaseThatOvershootsCarriesAllOfATogetherAndCallsOnce) {
  node->run(act::backOut(act::together{act::moveBy(1, {100, 0}), act::scaleTo(1, 2)}));
  app.advance(0.6);
  // Past the end, both parts must follow the ease: above 105 of 100 in x, and above 2.05 for a
  // scale going from 1 to 2.
  EXPECT_GT(node->position().x, 105);
  EXPECT_GT(node->scaleX(), 2.05);
  app.advance(0.4);
  EXPECT_EQ(node->position().x, 100);

  // This ease swings below 0 near its start and so moves back and forth over the call, which still
  // must run only once.
  node->run(act::elasticIn(0.3, act::seq{counted(), act::moveBy(1, {100, 0})}));
  app.step(0.25);
  app.advance(1);
  EXPECT_EQ(runs, 1);
}

TEST_F(Actions, AnEmptyFunctionIsPassedBy) {
  node->run(act::seq{act::call(std::function<void()>()), counted()});
  app.step();
  EXPECT_EQ(runs, 1);
}

TEST_F(Actions, EachEndsOnItsValue) {
  node->setSize({100, 10});
  node->setRotation(350);
  node->run(act::together{act::curveTo(0.31, {5, 90}, {70, -4}, {33.3, 7}), act::rotateTo(0.4, 10),
                          act::fadeTo(0, 77), act::seq{act::scaleTo(0.1, 2, 3), act::scaleBy(0.1, 2)},
                          act::blink(0.3, 2), act::turnOver(0.2, 0, 60)});
  app.advance(0.2);
  // The turn takes the short way, 20 degrees over 360, so it stands at 0 after half its time.
  EXPECT_NEAR(node->rotation(), 0, 1e-3);
  app.advance(0.2);
  EXPECT_FALSE(node->hasActions());
  EXPECT_EQ(node->position(), Point(33.3, 7));
  // The scale is set to (2, 3) and then doubled.
  EXPECT_THAT((std::vector{node->rotation(), node->scaleX(), node->scaleY()}), ElementsAre(10, 4, 6));
  EXPECT_EQ(node->opacity(), 77);
  EXPECT_TRUE(node->isVisible());
  // The width of 100 at scale 4 is 400, and the turn to 60 degrees halves it: 400 * cos(60) = 200.
  EXPECT_NEAR(node->toWorld({100, 0}).distanceTo(node->position()), 200, 0.01);
}

}  // namespace
}  // namespace engine
