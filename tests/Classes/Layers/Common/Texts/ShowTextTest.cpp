/*
 * Checks that a text typed out bit by bit knows its full size and duration beforehand and grows by
 * whole characters.
 */
#include "Classes/Layers/Common/Texts/ShowText.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using namespace engine;

TEST(ShowText, KnowsItsSizeAndTimeAndTypesWholeCharacters) {
  TestGame game;
  const auto text = ShowText::create("一二三四五六七八九十", 0.1f, {130, 0});
  game.show(text);
  const Size whole = text->size();
  EXPECT_GT(whole.height, 50);
  EXPECT_FALSE(text->isVisible());
  // Two characters stand there at once, so ten need eight steps of 0.1 seconds, and a single one
  // needs none.
  EXPECT_FLOAT_EQ(text->getNeedTime(), 0.8f);
  EXPECT_EQ(ShowText::create("一", 0.1f, {})->getNeedTime(), 0);

  text->startShowByTime();
  game.advance(0.15);
  EXPECT_TRUE(game.withText("一二三"));
  game.advance(0.7);
  EXPECT_TRUE(game.withText("一二三四五六七八九十"));

  const auto quick = ShowText::create("一二三四五", 9, {});
  game.show(quick);
  // Started this way, it ignores the 9 seconds per character.
  quick->startShow();
  for (int frame = 0; frame < 7; ++frame) game.step();
  EXPECT_TRUE(game.withText("一二三四"));
}

}  // namespace
}  // namespace game
