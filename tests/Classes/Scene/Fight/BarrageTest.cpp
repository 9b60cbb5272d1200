/*
 * Checks that a barrage refuses an empty list, shows five lines at most and carries them all off
 * the left edge.
 */
#include "Classes/Scene/Fight/Barrage.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using namespace engine;

TEST(BarrageLines, AreFiveAtMostAndAllLeaveTheScreen) {
  TestGame game;
  EXPECT_FALSE(Barrage::create({}));
  // Six entries, one more than may be shown.
  const auto barrage = Barrage::create(std::vector<int>(6, 1220));
  game.show(barrage);
  ASSERT_EQ(barrage->children().size(), 5u);
  EXPECT_EQ(barrage->child(1)->position(), Point(1060, 280));
  barrage->startShow();
  game.advance(5.2);
  for (const Node* line : barrage->children()) EXPECT_LT(line->worldBox().right(), 0);
}

}  // namespace
}  // namespace game
