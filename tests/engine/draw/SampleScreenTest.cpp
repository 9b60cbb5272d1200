/*
 * Draws the crowded screen and checks its cost in batches and texture memory, then compares the
 * window's picture with the one a canvas gives.
 */
#include "tests/engine/draw/SampleScreen.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/Texture.h"
#include "tests/engine/draw/DrawFixture.h"

namespace engine {
namespace {

using Crowd = FrameFixture;

TEST_F(Crowd, OfAThousandNodesNeedsFewBatchesAndLittleMemory) {
  const auto screen = SampleScreen::create();
  ASSERT_EQ(std::ssize(screen->children()), SampleScreen::kNodes);
  draw(screen);
  EXPECT_LE(Renderer::current()->drawCalls(), 10);
  EXPECT_LE(Texture::bytesInUse(), 64u << 20);
  // The last card has its corner at (864, 512) and its middle at (912, 576), which is 48 and 64
  // short of the far corner.
  EXPECT_NE(at(kDesignSize.width - 48, kDesignSize.height - 64), kBlack) << "the last card is drawn too";
}

// A software driver fills the window by another path than a canvas.
TEST_F(Crowd, EnlargedLooksTheSameInTheWindowAsOnACanvas) {
  const auto screen = SampleScreen::create();
  screen->setScale(1.3f);
  draw(screen);
  auto canvas = Canvas::create(kDesignSize);
  canvas->begin();
  // Black goes in first, so that both images have the same ground behind the cards.
  canvas->draw(*ColorLayer::create({0, 0, 0}));
  canvas->draw(*screen);
  canvas->end();

  const Image expected = canvas->read();
  int differing = 0;
  for (size_t i = 0; i < frame.pixels.size(); ++i)
    differing += difference(frame.pixels[i], expected.pixels[i]) > 16;
  // Edges may round differently, so a few of the 614,400 pixels may differ.
  EXPECT_LT(differing, 1000);
}

}  // namespace
}  // namespace engine
