// Badges, typed texts, barrages and the notice strip.
#include "Classes/Layers/Common/Dialogs/NoticeLayer.h"
#include "Classes/Layers/Common/Texts/ShowText.h"
#include "Classes/Layers/Common/Toolkit/NumInCircleNode.h"
#include "Classes/Scene/Fight/Barrage.h"
#include "tests/Classes/Layers/Widgets/WidgetGame.h"

namespace game {
namespace {

using namespace engine;

TEST(Badge, ShowsOneToNinetyNineAndBouncesBack) {
  TestGame game;
  const auto badge = NumInCircleNode::create(0);
  game.show(badge);
  const std::pair<int, std::string> cases[] = {{-3, ""}, {7, "7"}, {99, "99"}, {250, "99"}, {0, ""}};
  for (const auto& [number, text] : cases) {
    badge->updateNum(number);
    const auto* label = game.find<GlyphLabel>();
    // A badge without a label and one with an empty text are both accepted as blank.
    EXPECT_EQ(label ? label->text() : "", text) << number;
  }
  badge->PlayAction(3);
  game.advance(1.6);
  EXPECT_GT(badge->position().y, 10);
  game.advance(3);
  EXPECT_NEAR(badge->position().y, 0, 0.001);
}

TEST(TypedText, KnowsItsSizeAndTimeAndTypesWholeCharacters) {
  TestGame game;
  const auto text = ShowText::create("一二三四五六七八九十", 0.1f, {130, 0});
  game.show(text);
  const Size whole = text->size();
  EXPECT_GT(whole.height, 50);
  EXPECT_FALSE(text->isVisible());
  // Two characters stand at the start and one follows every 0.1 s, so ten need 8 × 0.1 s. After
  // 0.15 s there are three, and a single character needs no time at all.
  EXPECT_FLOAT_EQ(text->getNeedTime(), 0.8f);
  EXPECT_EQ(ShowText::create("一", 0.1f, {})->getNeedTime(), 0);

  text->startShowByTime();
  game.advance(0.15);
  EXPECT_TRUE(game.withText("一二三"));
  game.advance(0.7);
  EXPECT_TRUE(game.withText("一二三四五六七八九十"));

  // At 9 seconds a character the clock could not get this far. startShow() goes by frames, and
  // seven of them bring four characters.
  const auto quick = ShowText::create("一二三四五", 9, {});
  game.show(quick);
  quick->startShow();
  for (int frame = 0; frame < 7; ++frame) game.step();
  EXPECT_TRUE(game.withText("一二三四"));
}

TEST(BarrageLines, AreFiveAtMostAndAllLeaveTheScreen) {
  TestGame game;
  EXPECT_FALSE(Barrage::create({}));
  // Six lines are asked for and five are made. An empty list makes no barrage.
  const auto barrage = Barrage::create(std::vector<int>(6, 1220));
  game.show(barrage);
  ASSERT_EQ(barrage->children().size(), 5u);
  EXPECT_EQ(barrage->child(1)->position(), Point(1060, 280));
  barrage->startShow();
  game.advance(5.2);
  for (const Node* line : barrage->children()) EXPECT_LT(line->worldBox().right(), 0);
}

// The queue of notices is static and outlives scenes, so it is emptied after each test to keep one
// test's notices out of the next.
class NoticeStrip : public testing::Test {
 protected:
  NoticeStrip() { enterNewScene(); }
  ~NoticeStrip() override { NoticeLayer::m_Notices.clear(); }

  // Points strip at the new scene's layer, so banner() and text() no longer look at the old one.
  void enterNewScene() {
    const auto scene = Scene::create();
    strip = NoticeLayer::AddTo(*scene);
    game.run(scene);
  }
  Node* banner() const { return strip->children().front(); }
  Node* text() const { return banner()->child(1001)->child(1000); }

  // Declared before strip, so that the layer is released while the game still exists.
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
  // One pass takes between 13 and 24 seconds. A lifetime of 25 therefore ends during the second
  // pass, never in the first or after the second.
  NoticeLayer::show(std::string(40, 'W'), 25);
  game.step();
  // The way is from the starting place to the point where the text's own width has left on the
  // left, at 80 units a second.
  const float outside = text()->position().x, passSeconds = (outside + text()->size().width) / 80;
  ASSERT_GT(passSeconds, 13);
  ASSERT_LT(passSeconds, 24);
  // The strip takes 0.4 s to appear, and 5 s of scrolling then cover 400 units.
  game.advance(0.4 + 5);
  EXPECT_NEAR(text()->position().x, outside - 400, 3);

  enterNewScene();
  game.step();
  // The new scene goes on from the place reached, not from the start.
  EXPECT_NEAR(text()->position().x, outside - 400, 5);
  // The remainder of the first pass plus 0.2 s. The text is back at its start and has not set off
  // again.
  game.advance(0.4 + passSeconds - 5 + 0.2);
  EXPECT_EQ(text()->position().x, outside);

  game.advance(passSeconds);
  EXPECT_LT(text()->boundingBox().right(), 30) << "the second pass is a whole one, beyond the lifetime";
  game.advance(0.4);
  EXPECT_FALSE(banner()->isVisible());
}

}  // namespace
}  // namespace game
