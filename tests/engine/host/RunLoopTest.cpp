/*
 * Checks the order in which touches, keys, changes between background and foreground, and queued
 * functions reach a game, and how long a step the loop reports. The host posts events, a step
 * hands them on, and Listener and Game write what they receive into one shared list. The tests
 * compare that list, so the order across both is visible.
 */
#include <gmock/gmock.h>

#include <thread>

#include "engine/base/EngineThread.h"
#include "engine/base/Notices.h"
#include "engine/scene/Layer.h"
#include "engine/test/TestApp.h"
#include "engine/ui/EditBox.h"

namespace engine {
namespace {

using testing::ElementsAre;
using Heard = std::vector<std::string>;

class Listener : public Layer {
 public:
  // The list is kept by reference and must outlive the layer.
  explicit Listener(Heard& heard) : heard_(heard) {
    setTouch(TouchMode::Single);
    setKeys(true);
    notices().observe(this, kForegroundNotice, [this] { heard_.push_back("notice"); });
  }
  bool onTouchBegan(Touch&) override {
    // True takes the finger, so its end or cancellation comes here too.
    heard_.push_back("began");
    return true;
  }
  void onTouchEnded(Touch&) override { heard_.push_back("ended"); }
  void onTouchCancelled(Touch&) override { heard_.push_back("cancelled"); }
  void keyBackClicked() override { heard_.push_back("back"); }

 private:
  Heard& heard_;
};

struct Game : Application {
  bool launched() override { return true; }
  void toBackground() override {
    // The base acts first and the word is written after it.
    Application::toBackground();
    heard.push_back("background");
  }
  void toForeground() override {
    Application::toForeground();
    heard.push_back("foreground");
  }
  Heard heard;
};

struct Lifecycle : testing::Test {
  Lifecycle() { app.launch(game); }
  // Members are destroyed in reverse order, so the app goes before the game it was launched with.
  Game game;
  TestApp app;
};

TEST_F(Lifecycle, EventsOfOneStepComeInOrderBeforeQueuedFunctions) {
  app.show(construct<Listener>(game.heard));
  runOnEngineThread([&] { game.heard.push_back("queued"); });
  app.host().post([](EventSink& sink) {
    const Finger finger[] = {{0, {10, 10}}};
    sink.touch(TouchPhase::Began, finger);
    sink.key(Key::Back);
    sink.touch(TouchPhase::Ended, finger);
  });
  // This function is queued while the events of the step are handled, so it has to wait for the
  // next step, unlike the one queued before.
  app.host().post([&](EventSink&) { runOnEngineThread([&] { game.heard.push_back("answer"); }); });
  app.step();
  // Taking the list out empties it, so the next check sees the second step alone.
  EXPECT_THAT(std::exchange(game.heard, {}), ElementsAre("began", "back", "ended", "queued"));
  app.step();
  EXPECT_THAT(game.heard, ElementsAre("answer"));
}

TEST_F(Lifecycle, TheBackgroundCancelsFingersAndHoldsEverythingElseBack) {
  app.show(construct<Listener>(game.heard));
  // The finger stays down, which leaves something to cancel.
  app.press({10, 10});
  app.toBackground();
  // The second call must add nothing, and so must the second return below.
  app.toBackground();
  runOnEngineThread([&] { game.heard.push_back("queued"); });
  // Input that comes while in the background is dropped, whereas the queued function is kept until
  // the return.
  app.lift();
  app.tap({10, 10});
  app.back();
  app.toForeground();
  app.toForeground();
  EXPECT_THAT(game.heard, ElementsAre("began", "cancelled", "background", "foreground", "notice", "queued"));
}

TEST_F(Lifecycle, TheOpenInputGetsTheKeysAndBackClosesItFirst) {
  const Ref<Listener> screen = construct<Listener>(game.heard);
  const Ref<EditBox> box = EditBox::create({200, 40});
  box->setPosition({200, 200});
  // Otherwise the tap on the box could add touch words to the list.
  screen->setTouch(TouchMode::Off);
  screen->add(box);
  app.show(screen);

  app.tapNode(box);
  EXPECT_TRUE(app.host().isKeyboardOpen());
  app.type("关云长");
  // Removes one whole character, though it takes three bytes in UTF-8.
  app.backspace();
  app.back();
  EXPECT_FALSE(app.host().isKeyboardOpen());
  EXPECT_EQ(app.withText("关云"), box);
  // With the keyboard closed, this one reaches the screen.
  app.back();
  EXPECT_THAT(game.heard, ElementsAre("back"));
}

TEST_F(Lifecycle, NeedsNoScene) {
  app.tap({10, 10});
  app.back();
  app.toBackground();
  app.toForeground();
  EXPECT_THAT(game.heard, ElementsAre("background", "foreground"));
}

TEST(RunLoop, AStepAfterALongOneDoesNotJump) {
  OffscreenHost host;
  RunLoop loop(host);
  const Ref<Object> target = construct<Object>();
  std::vector<float> steps;
  director().timeline().schedule(target, "watch", 0, [&](float seconds) {
    steps.push_back(seconds);
    // A pause of 120 milliseconds, of which the next step is told no more than 100.
    if (steps.size() == 1) std::this_thread::sleep_for(std::chrono::milliseconds(120));
    // Quitting is posted as an event, and one more call is expected before the loop ends.
    if (steps.size() == 2) host.post(&EventSink::quit);
  });
  loop.run();
  ASSERT_EQ(steps.size(), 3);
  EXPECT_FLOAT_EQ(steps[1], 0.1f);
}

TEST(Host, OpensWebAddressesOnly) {
  TestApp app;
  // What passes is http or https in either case, at the very start, with something after it and no
  // space or line break. Characters that mean something to a shell are passed on unchanged.
  for (const char* refused : {"", "http://", "file:///etc/passwd", "--help", "javascript:alert(1)",
                              "example.org/http://", "http://example.org/a b", "http://example.org/\nrm"})
    EXPECT_FALSE(host()->openAddress(refused)) << refused;
  EXPECT_TRUE(host()->openAddress("http://example.org/?a=1&b=$(id)"));
  EXPECT_TRUE(host()->openAddress("HTTPS://example.org"));
  EXPECT_THAT(app.host().openedAddresses(),
              ElementsAre("http://example.org/?a=1&b=$(id)", "HTTPS://example.org"));
}

}  // namespace
}  // namespace engine
