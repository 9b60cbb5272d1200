/*
 * Draws small nodes through the render helpers, saves the result as a PNG and reads single pixels
 * back, so that orientation, scale and transparency are judged on the finished picture. The test
 * pictures are painted only in their upper half or cut by such a mask, which makes an upside-down
 * result show. The last two tests draw nothing: they ask a scene for its highest z order and
 * follow a window's scale over time.
 */
#include "Classes/Core/RenderHelpers.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/SceneTags.h"
#include "engine/base/Files.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/Image.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using engine::Image;
using engine::Node;
using engine::Pixel;
using engine::Ref;
using engine::Sprite;

constexpr Pixel kRed{255, 0, 0, 255}, kWhite{255, 255, 255, 255}, kClear{};

// 8 by 8 pixels, of which the upper half is painted.
Ref<Sprite> upperHalf(Pixel colour) {
  Image image(8, 8);
  std::fill_n(image.pixels.begin(), image.pixels.size() / 2, colour);
  return Sprite::create(engine::Picture::fromImage(image));
}

Image shotOf(Node* node) {
  EXPECT_TRUE(screenShot(node, "shot.png"));
  return *Image::decode(*engine::files().read(engine::files().writableFolder() + "shot.png"));
}

TEST(RenderHelpers, AMaskCutsAPictureWhichStaysUpright) {
  TestGame game(engine::Draw);
  const auto picture = Sprite::create(engine::Picture::fromImage(Image(8, 8, kRed)));
  const Image shot = shotOf(maskedSpriteWithSprite(picture, upperHalf(kWhite)));
  // Row 1 lies under the painted half of the mask and row 6 under its clear half, so a flipped
  // picture would swap the two results.
  EXPECT_EQ(shot.at(4, 1), kRed);
  EXPECT_EQ(shot.at(4, 6), kClear);
}

TEST(RenderHelpers, AHiddenNodeIsDrawnAtItsScaleAndLeftAsItWas) {
  TestGame game(engine::Draw);
  const auto node = upperHalf(kRed);
  node->setPosition({300, 200});
  node->setScale(2);
  node->setVisible(false);

  const Image shot = shotOf(createSpriteByNode(node));
  EXPECT_EQ(shot.width, 16);
  // At scale 2 the painted rows 0 to 3 become rows 0 to 7, so row 2 is red and row 13 is clear.
  EXPECT_EQ(shot.at(14, 2), kRed);
  EXPECT_EQ(shot.at(14, 13), kClear);
  EXPECT_EQ(getRenderTexture(node)->size(), engine::Size(8, 8));
  EXPECT_FALSE(node->isVisible());
  // The box is centred on the position: 300 - 16 / 2 = 292 and 200 - 16 / 2 = 192.
  EXPECT_EQ(node->boundingBox(), engine::Rect(292, 192, 16, 16));
  EXPECT_FALSE(createSpriteByNode(Node::create()));
}

TEST(RenderHelpers, TheHighestZLeavesOutToastsAndTheOverlay) {
  TestGame game;
  hook::isToast = [](const Node& node) { return engine::as<engine::ColorLayer>(&node) != nullptr; };
  Node* scene = engine::director().running();
  scene->add(Node::create(), scene_z::kTop);
  scene->add(engine::ColorLayer::create({}), scene_z::kFirstToast);
  EXPECT_EQ(getSceneMaxZorder(), 0);
  scene->add(Node::create(), 7);
  scene->add(Node::create(), 3);
  EXPECT_EQ(getSceneMaxZorder(), 7);
}

TEST(RenderHelpers, AWindowPopsInToItsOwnScale) {
  TestGame game;
  const auto window = Node::create();
  window->setScale(2);
  game.show(window);
  playEnterAction(window);
  EXPECT_LT(window->scaleX(), 2);
  game.advance(0.08);
  // After 0.08 seconds the scale has shot past 2, and after 0.13 it must be back at exactly 2.
  EXPECT_GT(window->scaleX(), 2);
  game.advance(0.05);
  EXPECT_EQ(window->scaleX(), 2);
}

}  // namespace
}  // namespace game
