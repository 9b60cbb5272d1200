/*
 * Checks the strip that shows queued notices one after another. The queue is static and the strip
 * belongs to a scene, so a notice can outlive the scene in which it began.
 */
#include "Classes/Layers/Common/Dialogs/NoticeLayer.h"
#include "tests/Classes/Layers/Common/WidgetGame.h"

namespace game {
namespace {

using namespace engine;

class NoticeStrip : public testing::Test {
 protected:
  NoticeStrip() { enterNewScene(); }
  // The queue is shared by the whole program, so leftovers would turn up in the next test.
  ~NoticeStrip() override { NoticeLayer::m_Notices.clear(); }

  // Points strip at the new scene's layer, so banner() and text() follow the change.
  void enterNewScene() {
    const auto scene = Scene::create();
    strip = NoticeLayer::AddTo(*scene);
    game.run(scene);
  }
  Node* banner() const { return strip->children().front(); }
  Node* text() const { return banner()->child(NoticeLayer::kWindowTag)->child(NoticeLayer::kTextTag); }

  TestGame game;
  Ref<NoticeLayer> strip;
};

TEST_F(NoticeStrip, ShowsNoticesInTurnAndThenHides) {
  NoticeLayer::show("first");
  NoticeLayer::show("second", 1);
  game.advance(10);
  ASSERT_TRUE(game.withText("first") && !game.withText("second"));
  EXPECT_NEAR(text()->worldBox().center().x, 480, 1);
  game.advance(1.1);
  EXPECT_TRUE(!game.withText("first") && game.withText("second"));
  game.advance(2);
  EXPECT_FALSE(banner()->isVisible());
}

TEST_F(NoticeStrip, ScrollsALongOneAcrossScenesAndFinishesThePass) {
  NoticeLayer::show(std::string(40, 'W'), 25);
  game.step();
  const float outside = text()->position().x, passSeconds = (outside + text()->size().width) / 80;
  // Between 13 and 24 seconds, one pass ends before the lifetime of 25, but two take longer, so
  // the second must run past it.
  ASSERT_GT(passSeconds, 13);
  ASSERT_LT(passSeconds, 24);
  // After 0.4 seconds at rest, 5 seconds at 80 units each make the 400 below.
  game.advance(0.4 + 5);
  EXPECT_NEAR(text()->position().x, outside - 400, 3);

  enterNewScene();
  game.step();
  EXPECT_NEAR(text()->position().x, outside - 400, 5);
  // The new scene rests for 0.4 seconds again before it finishes the pass. The extra 0.2 falls
  // into the rest before the second pass, so the text stands exactly at its start.
  game.advance(0.4 + passSeconds - 5 + 0.2);
  EXPECT_EQ(text()->position().x, outside);

  game.advance(passSeconds);
  EXPECT_LT(text()->boundingBox().right(), 30) << "the second pass is a whole one, beyond the lifetime";
  game.advance(0.4);
  EXPECT_FALSE(banner()->isVisible());
}

}  // namespace
}  // namespace game
