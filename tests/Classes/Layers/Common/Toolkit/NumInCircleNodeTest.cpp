/*
 * Checks that a number badge limits what it shows and that its bounce ends where it began.
 */
#include "Classes/Layers/Common/Toolkit/NumInCircleNode.h"
#include "engine/draw/GlyphLabel.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using namespace engine;

TEST(Badge, ShowsOneToNinetyNineAndBouncesBack) {
  TestGame game;
  const auto badge = NumInCircleNode::create(0);
  game.show(badge);
  // Zero and below leave no label at all, and larger numbers stop at 99.
  const std::pair<int, std::string> cases[] = {{-3, ""}, {7, "7"}, {99, "99"}, {250, "99"}, {0, ""}};
  for (const auto& [number, text] : cases) {
    badge->updateNum(number);
    const auto* label = game.find<GlyphLabel>();
    EXPECT_EQ(label ? label->text() : "", text) << number;
  }
  badge->PlayAction(3);
  // The badge is in the air after 1.6 seconds and must have landed without drift after 4.6.
  game.advance(1.6);
  EXPECT_GT(badge->position().y, 10);
  game.advance(3);
  EXPECT_NEAR(badge->position().y, 0, 0.001);
}

}  // namespace
}  // namespace game
