/*
 * Checks the driver that other tests use to play the game: finding nodes, tapping them, moving the
 * clock and waiting for threads. It must fail loudly where a player could not have acted, and when
 * objects outlive the app.
 */
#include "engine/test/TestApp.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/EngineThread.h"
#include "engine/draw/ClipNode.h"
#include "engine/draw/Label.h"

namespace engine {
namespace {

TEST(Driver, RefusesToTapWhatAPlayerCannot) {
  TestApp app;
  // The clip reaches from -100 to 300 on both axes. So -50 is inside it but off the screen, and
  // 400 is on the screen but clipped.
  const Ref<Node> window = ClipNode::create({-100, -100, 400, 400});
  const Ref<Node> label = Label::create("出征");
  window->add(label);
  EXPECT_THROW(app.tapNode(label), TestFailure) << "not on stage";
  app.show(window);
  EXPECT_NO_THROW(app.tapNode(app.withText("出征")));

  // The whole text has to match, so part of it finds no node.
  EXPECT_THROW(app.tapNode(app.withText("出")), TestFailure) << "absent";
  label->setPosition({-50, 50});
  EXPECT_THROW(app.tapNode(label), TestFailure) << "off the screen";
  label->setPosition({400, 50});
  EXPECT_THROW(app.tapNode(label), TestFailure) << "clipped";
  label->setPosition({50, 50});
  window->setVisible(false);
  EXPECT_THROW(app.tapNode(label), TestFailure) << "hidden";
  EXPECT_EQ(app.withText("出征"), nullptr);
}

TEST(Driver, FindsAndDescribesNodes) {
  TestApp app;
  const Ref<Scene> scene = Scene::create();
  scene->add(Node::create(), 0, 10);
  const Ref<Label> label = Label::create("Enter", {.box = {120, 50}});
  label->setPosition({160, 45});
  scene->child(10)->add(label, 1, 3);
  app.run(scene);

  EXPECT_EQ(app.node("10/3"), label);
  EXPECT_EQ(app.node("11/3"), nullptr);
  EXPECT_EQ(app.find<Label>(), label);
  // A box of 120 by 50 around (160, 45) has its corner at (100, 20).
  EXPECT_THAT(app.dump(), testing::HasSubstr("\n    Label tag=3 z=1 [100 20 120 50] \"Enter\"\n"));
}

TEST(Driver, MovesTheClockWithTheSteps) {
  TestApp app;
  app.advance(2.505);
  EXPECT_NEAR(clock().now().count() / 1e6, TestApp::kStartTime + 2.505, 1e-4);
}

TEST(Driver, WaitsForWorkersButNotForever) {
  TestApp app;
  bool done = false;
  // Declared last, the thread is joined before the flag and the app are destroyed.
  const std::jthread worker([&] { runOnEngineThread([&] { done = true; }); });
  app.runUntil([&] { return done; });
  EXPECT_THROW(app.runUntil([] { return false; }, "nothing", 0.01), TestFailure);
}

void leaveANodeAlive() {
  // Declared before the app, so it still holds the node while the app is being destroyed.
  Ref<Node> survivor;
  TestApp app;
  survivor = Node::create();
}

TEST(DriverDeathTest, FailsWhenObjectsStayAlive) {
  EXPECT_DEATH(leaveANodeAlive(), "still alive.* 1 engine::Node");
}

}  // namespace
}  // namespace engine
