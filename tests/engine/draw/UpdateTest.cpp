// A window draws only what differs from what it shows. Whatever changes, its frame must equal one that is
// drawn whole.
#include <GLES2/gl2.h>

#include <random>

#include "engine/draw/Canvas.h"
#include "engine/draw/ClipNode.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "tests/engine/draw/DrawFixture.h"
#include "tests/engine/draw/SampleScreen.h"

namespace engine {
namespace {

// Each call makes a new picture, even for the same colour.
Ref<Picture> square(Pixel color) { return Picture::fromImage(Image(20, 20, color)); }

// update leaves the partly drawn result in frame, and expectWholeFrame then compares it with a
// full drawing. Call them in that order for the same node and size.
struct Updated : FrameFixture {
  // False when the frame needs no showing.
  bool update(Node* node, Size frameSize = kDesignSize) {
    // An age of 1 says that the buffer still holds the frame before this one.
    const bool changed = Renderer::current()->updateFrame(node, frameSize, 1);
    frame = Renderer::current()->readFrame();
    return changed;
  }
  void expectWholeFrame(Node* node, std::string_view after, Size frameSize = kDesignSize) {
    // A copy, since draw puts the whole frame in the same field.
    const Image shown = frame;
    draw(node, frameSize);
    int differing = 0;
    // A software driver rounds differently when it draws only a part.
    for (size_t i = 0; i < frame.pixels.size(); ++i)
      differing += difference(frame.pixels[i], shown.pixels[i]) > 8;
    EXPECT_EQ(differing, 0) << "pixels, after " << after;
  }
};

TEST_F(Updated, AFrameShowsEveryChangeThatCanBeSeen) {
  auto root = ColorLayer::create({90, 120, 70});
  // The two squares overlap by half a side, so a change of their order can be seen.
  auto sprite = placed(Sprite::create(square(kRed)), {300, 300}, root);
  auto other = placed(Sprite::create(square(kGreen)), {310, 310}, root);
  other->setVisible(false);
  auto clip = placed(ClipNode::create({0, 0, 50, 50}), {500, 100}, root);
  auto text = placed(Label::create("攻击 120"), {10, 10}, clip);
  auto canvas = Canvas::create({20, 20});
  // This sprite shows the canvas's picture, so drawing into the canvas must count as a change
  // although no node is touched.
  placed(Sprite::create(canvas->picture()), {100, 500}, root);
  // It has no parent and reaches the screen only by way of the canvas.
  auto drawn = placed(Sprite::create(square(kBlue)), {});
  EXPECT_TRUE(update(root));

  // The steps run in order, and each starts from what the one before left: the move to -400 goes
  // unseen because the sprite was already out at -300.
  const struct {
    const char* what;
    bool isSeen;
    std::function<void()> make;
  } changes[] = {
      {"nothing", false, [] {}},
      {"a move", true, [&] { sprite->setX(305); }},
      {"a move out of the screen", true, [&] { sprite->setX(-300); }},
      {"a move outside the screen", false, [&] { sprite->setX(-400); }},
      {"the way back", true, [&] { sprite->setX(300); }},
      {"another colour of a hidden node", false,
       [&] {
         other->setColor({200, 200, 200});
       }},
      {"its appearance", true, [&] { other->setVisible(true); }},
      {"another order", true, [&] { sprite->setZ(1); }},
      {"the smallest change of opacity", true, [&] { sprite->setOpacity(254); }},
      {"grey", true, [&] { sprite->setGrey(true); }},
      {"another text", true, [&] { text->setText("守"); }},
      {"a text that leaves its clip", true, [&] { text->setX(60); }},
      {"a move outside the clip", false, [&] { text->setX(70); }},
      {"drawing into a canvas", true,
       [&] {
         canvas->begin();
         canvas->draw(*drawn);
         canvas->end();
       }},
      {"an emptied canvas", true, [&] { canvas->clear(); }},
      // The new picture takes the place of the old one on the page.
      {"another picture in the same place", true,
       [&] {
         sprite->setPicture({});
         sprite->setPicture(square(kWhite));
       }},
  };
  for (const auto& change : changes) {
    change.make();
    EXPECT_EQ(update(root), change.isSeen) << change.what;
    // This also draws the whole frame, so a fault in one step does not carry over into the next.
    expectWholeFrame(root, change.what);
  }
}

TEST_F(Updated, ACrowdThatMovesHereAndThereLeavesNoTrace) {
  const auto screen = SampleScreen::create();
  // The default seed gives the same sequence in each run, so a failure can be repeated.
  std::minstd_rand random;
  const auto upTo = [&](int limit) { return static_cast<int>(random() % limit); };
  for (const Size frameSize : {kDesignSize, Size(777, 540), Size(500, 640)}) {
    // The rounds start from a frame that already has this size.
    update(screen, frameSize);
    for (int round = 0; round < 5; ++round) {
      // One to 64 moves, in powers of two; a node may be picked more than once.
      for (int moving = 1 << upTo(7); moving > 0; --moving) {
        Node& node = *screen->children()[upTo(SampleScreen::kNodes)];
        // Each axis shifts by -6 to about 6.7, mostly by fractions of a pixel, which tests how the
        // edges of the redrawn part are rounded.
        node.setPosition(node.position() + Point(upTo(90) / 7.f - 6, upTo(90) / 7.f - 6));
        node.setRotation(upTo(3) * 15);
        node.setScale(0.5f + upTo(8) / 8.f);
        node.setVisible(upTo(5) > 0);
      }
      update(screen, frameSize);
      expectWholeFrame(screen, "round " + std::to_string(round), frameSize);
    }
  }
}

// Drivers take turns with several buffers. The red tells what was left as it was.
TEST_F(Updated, AnOlderFrameGetsAllThatHasChangedSince) {
  auto root = ColorLayer::create({0, 0, 0});
  auto left = placed(Sprite::create(square(kWhite)), {100, 300}, root);
  auto right = placed(Sprite::create(square(kWhite)), {800, 300}, root);
  // A first whole frame, against which the later changes are measured.
  draw(root);
  const auto updateOnRed = [&](int age) {
    // glClear keeps to the scissor rectangle, so one left on would keep the red from part of the
    // buffer.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(1, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    EXPECT_TRUE(Renderer::current()->updateFrame(root, kDesignSize, age));
    frame = Renderer::current()->readFrame();
    // One point in the left square, one on the ground between and one in the right square.
    return std::array{at(110, 310), at(480, 310), at(810, 310)};
  };
  left->setOpacity(0);
  EXPECT_EQ(updateOnRed(1), (std::array{kBlack, kRed, kRed}));
  right->setOpacity(0);
  // A buffer two frames old has missed both changes, so the left square is drawn again although it
  // did not change this time.
  EXPECT_EQ(updateOnRed(2), (std::array{kBlack, kRed, kBlack}));
  left->setOpacity(255);
  EXPECT_EQ(updateOnRed(0), (std::array{kWhite, kBlack, kBlack})) << "an unknown buffer is drawn whole";
  right->setOpacity(255);
  EXPECT_EQ(updateOnRed(9), (std::array{kWhite, kBlack, kWhite})) << "so is one that is too old";
}

}  // namespace
}  // namespace engine
