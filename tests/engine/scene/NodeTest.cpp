/*
 * Checks the scene tree: how long objects live while their own callbacks run, when scenes switch,
 * how positions and opacity pass down, and that parent and child links stay consistent. Scene
 * changes alter the stack at once, but the running scene changes only when the app steps, so the
 * tests ask for a change, step, and then compare the recorded hook calls. Lifetime is observed
 * through Weak references, which turn false once the last Ref is gone.
 */
#include <gmock/gmock.h>

#include <random>

#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"
#include "engine/test/TestApp.h"

namespace engine {
namespace {

using testing::ElementsAre;

// make() gives an empty Ref when init() returns false.
struct Picky : Node {
  bool init(bool works) { return works; }
};

TEST(References, WeakAndGuardedCallbacksEndWithTheirObject) {
  TestApp app;
  EXPECT_FALSE(make<Picky>(false));

  Ref<Picky> node = make<Picky>(true);
  const Weak<Node> weak = node;
  const std::function<int(int)> doubled = guard(node, [](int n) { return 2 * n; });
  EXPECT_EQ(doubled(4), 8);
  node.reset();
  EXPECT_FALSE(weak);
  // Once its object is gone, a guarded function skips its body and returns the default value, here
  // 0.
  EXPECT_EQ(doubled(4), 0);
}

// Removes itself and its scene, and then still uses its members.
struct Quitter : Layer {
  // The first two calls take away what keeps this node alive, yet the last line still reads and
  // writes through it. Whoever calls quit() must therefore hold the node until it returns.
  void quit() {
    remove();
    director().replace(Scene::create());
    *finished = !isOnStage();
  }
  bool onTouchBegan(Touch&) override {
    quit();
    return true;
  }
  // Must be set before the trigger, since quit() writes through it without a check.
  bool* finished = nullptr;
};

TEST(References, ANodeThatRemovesItselfAndItsSceneFinishesItsCall) {
  TestApp app;
  const std::pair<const char*, std::function<void(Quitter*)>> ways[] = {
      {"timer", [](Quitter* q) { q->once("quit", 0, [q] { q->quit(); }); }},
      {"action", [](Quitter* q) { q->run(act::call([q] { q->quit(); })); }},
      {"reply", [](Quitter* q) { guard(q, [q] { q->quit(); })(); }},
      {"notice",
       [](Quitter* q) {
         notices().observe(q, "quit", [q] { q->quit(); });
         notices().post("quit");
       }},
      {"touch",
       [&](Quitter* q) {
         q->setTouch(TouchMode::Single);
         app.tap({1, 1});
       }},
  };
  // Every way of calling into a node gets its own scene. The test keeps only Weak references, so
  // it can't be what holds the node.
  for (const auto& [way, trigger] : ways) {
    bool finished = false;
    app.show(make<Quitter>());
    const Weak<Quitter> quitter = app.find<Quitter>();
    const Weak<Scene> scene = director().running();
    quitter->finished = &finished;
    trigger(quitter.get());
    // Lets the timer and the action run and the requested scene take over, which releases the old
    // scene.
    app.step();
    EXPECT_TRUE(finished) << way;
    EXPECT_FALSE(quitter || scene) << way;
  }
}

TEST(References, WhatIsNoNodeIsHeldWhileItsTimerOrObserverRuns) {
  TestApp app;
  Ref<Object> owned;
  int finished = 0;
  const auto dropIt = [&] {
    // The exchanged Ref is a temporary that dies at the end of this line. The object is still
    // there on the next line only if the timeline or the notices hold it during the call.
    const Weak<Object> weak = std::exchange(owned, nullptr);
    if (weak) ++finished;
  };
  owned = construct<Object>();
  director().timeline().schedule(owned, "drop", 0, dropIt);
  app.advance(1);
  owned = construct<Object>();
  notices().observe(owned, "drop", dropIt);
  notices().post("drop");
  EXPECT_EQ(finished, 2);
}

struct Telling : Scene {
  bool init(std::string name, std::vector<std::string>* told) {
    name_ = std::move(name);
    told_ = told;
    return Scene::init();
  }
  void onEnter() override {
    Scene::onEnter();
    // Entering is noted after the base class has entered and leaving before it leaves, so both
    // notes are made while the scene is on stage.
    told_->push_back("enter " + name_);
  }
  void onExit() override {
    told_->push_back("exit " + name_);
    Scene::onExit();
  }
  std::string name_;
  std::vector<std::string>* told_;
};

TEST(Scenes, TheStackChangesAtOnceAndOnlyTheLastTopEnters) {
  std::vector<std::string> told;
  TestApp app;
  app.run(make<Telling>("city", &told));
  Scene* const city = director().running();
  int ticks = 0;
  city->schedule("tick", 0, [&] { ++ticks; });
  // Set after city has entered, so the list below has no "changed" for it.
  director().setSceneChangedHook([&](Scene&) { told.push_back("changed"); });

  director().push(make<Telling>("loading", &told));
  // The replace hits "loading" before any step has run, so that scene never enters or exits.
  director().replace(make<Telling>("fight", &told));
  EXPECT_EQ(director().running(), city);
  EXPECT_EQ(director().below(), city);
  EXPECT_NE(director().top(), city);
  app.advance(1);
  // The step that switches scenes still runs city's timers first, which gives one tick. Covered by
  // another scene, city gets no more but keeps its timer.
  EXPECT_EQ(ticks, 1);

  director().popToRoot();
  app.step();
  // The first step still belongs to "fight" and ends with the switch back, so city ticks again in
  // the second.
  app.step();
  EXPECT_EQ(ticks, 2);
  EXPECT_THAT(told, ElementsAre("enter city", "exit city", "enter fight", "changed", "exit fight",
                                "enter city", "changed"));
}

TEST(Scenes, AReplacedOneLosesItsTimersAndActionsEvenIfItRunsAgain) {
  TestApp app;
  const Ref<Node> node = Node::create();
  app.show(node);
  const Ref<Scene> kept = director().running();
  node->once("late", 1, [] { FAIL(); });
  node->run(act::moveBy(1, {10, 0}));
  app.run(Scene::create());
  // The Ref kept the scene alive, but being replaced cleared its timers and actions, so two
  // seconds pass without effect.
  app.run(kept);
  app.advance(2);
  EXPECT_EQ(node->position(), Point());
}

TEST(Scenes, OnePopTooManyLeavesTheLastScene) {
  TestApp app;
  app.run(Scene::create());
  Scene* const city = director().running();
  director().push(Scene::create());
  app.step();
  director().pop();
  // The first pop returns to city. The second finds just the root left and must not empty the
  // stack or end the program.
  director().pop();
  app.step();
  EXPECT_EQ(director().running(), city);
  EXPECT_FALSE(director().hasEnded());
}

TEST(Scenes, WhatAHookAsksForIsTheNextSwitch) {
  std::vector<std::string> told;
  TestApp app;
  // The hook clears itself while it runs and then still uses its captures, so the director must
  // keep the function alive until it returns. The name is too long for the usual small string
  // buffer, so its text lies on the heap.
  director().setSceneChangedHook([&told, name = std::string("the login screen, by a long name")](Scene&) {
    director().setSceneChangedHook({});
    director().replace(make<Telling>(name, &told));
  });
  app.run(make<Telling>("boot", &told));
  EXPECT_THAT(std::exchange(told, {}), ElementsAre("enter boot"));
  app.step();
  EXPECT_THAT(told, ElementsAre("exit boot", testing::StartsWith("enter the login")));
}

TEST(Node, ALayerIsPlacedByItsCornerAndGrowsAboutItsCentre) {
  TestApp app;
  EXPECT_EQ(construct<Layer>()->size(), Size());
  auto layer = Layer::create();
  layer->setPosition({10, 20});
  EXPECT_EQ(layer->boundingBox(), Rect(10, 20, 960, 640));
  layer->setScale(1.5);
  // The centre stays at (10 + 480, 20 + 320) = (490, 340). Half of 1440 by 960 taken from it gives
  // the corner (-230, -140).
  EXPECT_EQ(layer->boundingBox(), Rect(-230, -140, 1440, 960));
  layer->setPositionByAnchor(true);
  EXPECT_EQ(layer->boundingBox().center(), Point(10, 20));
}

TEST(Node, ConversionsFollowEveryChangeAbove) {
  TestApp app;
  auto outer = Node::create(), middle = Node::create(), inner = Node::create();
  outer->add(middle);
  middle->add(inner);
  inner->setPosition({10, 0});
  EXPECT_EQ(inner->toWorld({}), Point(10, 0));

  const uint32_t version = inner->version();
  outer->setPosition({100, 100});
  outer->setScale(2, 3);
  outer->setRotation(90);
  EXPECT_NE(inner->version(), version);
  // Worked through: (0, 1) is (10, 1) in middle, scaled (20, 3), turned 90 degrees clockwise (3,
  // -20), and moved (103, 80).
  EXPECT_LT(inner->toWorld({0, 1}).distanceTo({103, 80}), 1e-3);
  EXPECT_LT(inner->toLocal({103, 80}).distanceTo({0, 1}), 1e-3);

  inner->setSize({50, 50});
  // A scale of 0 has no inverse. The whole node falls onto (100, 100), and still nothing there may
  // be hit.
  outer->setScale(0);
  EXPECT_FALSE(inner->isHitAt({100, 100}));
}

TEST(Node, OpacityPassesDownOnlyWhenAsked) {
  TestApp app;
  auto bubble = Node::create(), holder = Node::create(), icon = Node::create();
  bubble->add(holder);
  holder->add(icon);
  bubble->setOpacity(51);
  EXPECT_EQ(icon->drawnOpacity(), 255);
  // Set on bubble alone, this reaches the grandchild through holder, which asked for nothing
  // itself.
  bubble->setFadeChildren(true);
  EXPECT_EQ(icon->drawnOpacity(), 51);
}

TEST(Node, APieceAddedWhileWalkingStandsDirectlyAfterItsEqual) {
  TestApp app;
  auto line = Node::create();
  // The arguments are order and tag. The extreme orders go wrong if they are compared by
  // subtraction, which overflows.
  line->add(Node::create(), INT32_MAX, 30);
  line->add(Node::create(), 1, 10);
  line->add(Node::create(), INT32_MIN, 0);
  std::vector<int> walked;
  // Walks by index and reads the size anew each time, because add() changes the list during the
  // walk.
  for (size_t i = 0; i < line->children().size(); ++i) {
    walked.push_back(line->children()[i]->tag());
    if (walked.back() == 10) line->add(Node::create(), 1, 11);
  }
  EXPECT_THAT(walked, ElementsAre(0, 10, 11, 30));
}

TEST(Node, ActionsSurviveAChangeOfParentButNotARemoval) {
  TestApp app;
  auto from = Node::create(), node = Node::create();
  from->add(node);
  app.show(from);
  node->run(act::moveBy(1, {60, 0}));
  // Adding a node that already has a parent moves it, and its action goes on to x = 30 at half
  // time. The remove() below drops the action for good.
  director().running()->add(node);
  app.advance(0.5);
  EXPECT_TRUE(from->children().empty());

  node->remove();
  from->add(node);
  app.advance(0.5);
  EXPECT_NEAR(node->position().x, 30, 1e-3);
}

// Calls `meddle` from its hooks, at every point where a screen may act.
struct Meddler : Node {
  void onEnter() override {
    EXPECT_FALSE(std::exchange(entered, true));
    Node::onEnter();
    meddle();
  }
  void onExit() override {
    meddle();
    EXPECT_TRUE(std::exchange(entered, false));
    Node::onExit();
    meddle();
  }
  // Must be set before the node enters or leaves a stage, since calling an empty function throws.
  std::function<void()> meddle;
  bool entered = false;
};

TEST(Node, HooksMayMoveAndRemoveAnyNodeAndTheTreeStaysWhole) {
  constexpr int kNodes = 6, kRounds = 3000, kChangesARound = 4;
  TestApp app;
  app.run(Scene::create());
  Scene& scene = *director().running();
  std::vector<Ref<Node>> nodes;
  // The fixed seed makes each run repeat the same changes, so a failing round can be reproduced.
  std::mt19937 random(1);
  int changesLeft = 0;
  const auto change = [&] {
    if (changesLeft == 0 || random() % 2 == 0) return;
    // Counted down before acting, because add() and remove() run hooks that call this function
    // again. The budget is what ends that recursion.
    --changesLeft;
    // Both may be the same node, or one may lie below the other, so add() is also asked for
    // impossible parents.
    Node *const node = nodes[random() % kNodes], *const other = nodes[random() % kNodes];
    const auto choice = random() % 4;
    if (choice == 0) return node->remove();
    (choice == 1 ? &scene : other)->add(node);
  };
  for (int i = 0; i < kNodes; ++i) as<Meddler>(nodes.emplace_back(make<Meddler>()))->meddle = change;

  const auto timesListed = [](const Node& parent, const Node* node) {
    return std::count(parent.children().begin(), parent.children().end(), node);
  };
  for (int round = 0; round < kRounds && !testing::Test::HasFailure(); ++round) {
    SCOPED_TRACE(round);
    changesLeft = kChangesARound;
    change();
    for (const Ref<Node>& node : nodes) {
      EXPECT_EQ(node->isOnStage(), node->isWithin(scene));
      // Compares a count with a truth value, so a node listed twice fails just like one missing
      // from its parent.
      EXPECT_EQ(timesListed(scene, node), node->parent() == &scene);
      for (const Ref<Node>& other : nodes) EXPECT_EQ(timesListed(*other, node), node->parent() == other);
    }
  }
  // The hooks refer to locals that die before app does. Nodes are therefore taken off the stage
  // here, with no changes left to make.
  changesLeft = 0;
  for (const Ref<Node>& node : nodes) node->remove();
}

}  // namespace
}  // namespace engine
