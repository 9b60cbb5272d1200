/*
 * Draws small trees of nodes and compares single pixels, or at the end a whole scene, with known
 * colours. Most pictures have four differently coloured quarters, so a pixel's colour tells which
 * part of the picture landed there and whether it was mirrored. A test places a node by its lower
 * left corner, calls draw() and then reads the captured frame with at(), which counts rows from
 * below; an Image read from a canvas or a file counts them from above. Each draw() replaces the
 * frame, so pixels must be read before the next one.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/draw/Canvas.h"
#include "engine/draw/ClipNode.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/Gauge.h"
#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "tests/engine/draw/DrawFixture.h"

namespace engine {
namespace {

// Drivers round differently.
MATCHER_P(IsAbout, expected, testing::PrintToString(expected)) { return difference(arg, expected) <= 3; }

Ref<Picture> quartered(int side) { return Picture::fromImage(quarters(side, side)); }

// Pixels are judged by their centres, hence the 0.5. Those outside the circle keep the image's
// initial transparent value: with side 40 the corner's centre is about 27.6 from the middle, more
// than the radius of 20.
Image disc(int side) {
  Image image(side, side);
  for (int y = 0; y < side; ++y) {
    for (int x = 0; x < side; ++x) {
      if (Point(x + 0.5, y + 0.5).distanceTo(Size(side, side).center()) <= side / 2) image.at(x, y) = kWhite;
    }
  }
  return image;
}

struct Drawn : FrameFixture {
  // Cuts a picture to a disc. The mask goes first and replaces what the canvas holds; the picture
  // then stays only where the mask left opaque pixels, so the two draws cannot change places. The
  // mask is sized by the width alone, so the picture must be square.
  static Ref<Canvas> masked(Ref<Picture> picture) {
    auto canvas = Canvas::create(picture->size());
    auto mask = placed(Sprite::create(Picture::fromImage(disc(picture->size().width))), {});
    auto face = placed(Sprite::create(picture), {});
    mask->setBlend(Blend::Replace);
    face->setBlend(Blend::KeepWhereOpaque);
    canvas->begin();
    canvas->draw(*mask);
    canvas->draw(*face);
    canvas->end();
    return canvas;
  }
};

TEST_F(Drawn, SpritesFollowEveryChangeOfThemselvesAndTheirParents) {
  auto parent = Node::create();
  auto sprite = placed(Sprite::create(quartered(20)), {}, parent);
  // The changes add up: each row starts from the state the row before it left. With both flips on,
  // moving the parent by -10 brings column 15 of the sprite under the tested pixel, which turns
  // green into red. Grey is 0.299 x 255 = 76 for pure red. The parent's opacity has no effect
  // until its children are told to fade with it, and then 100 x 128 / 255 = 50.
  const std::pair<std::function<void()>, Pixel> changes[] = {
      {[] {}, kBlue},
      {[&] { sprite->setFlipX(true); }, kWhite},
      {[&] { sprite->setFlipY(true); }, kGreen},
      {[&] {
         parent->setPosition({-10, 0});
       },
       kRed},
      {[&] { sprite->setGrey(true); }, {76, 76, 76, 255}},
      {[&] {
         sprite->setGrey(false), sprite->setColor({100, 255, 255});
       },
       {100, 0, 0, 255}},
      {[&] { parent->setOpacity(128); }, {100, 0, 0, 255}},
      {[&] { parent->setFadeChildren(true); }, {50, 0, 0, 255}},
      {[&] { sprite->setPicture(Picture::fromImage(Image(20, 20, kBlue))); }, {0, 0, 128, 255}},
      {[&] { sprite->setPicture(sprite->picture()->part({})); }, kBlack},
  };
  // Drawing after each change, not once at the end, shows that nothing computed for an earlier
  // frame is kept too long.
  for (const auto& [change, expected] : changes) {
    change();
    draw(parent);
    EXPECT_THAT(at(5, 5), IsAbout(expected));
  }
}

TEST_F(Drawn, ATrimmedFrameKeepsItsPlaceAlsoMirrored) {
  // The 4 x 4 picture stands 1 from the left and 2 from the top of a 20 x 20 frame. It fills
  // columns 1 to 4 and, counted from below, rows 14 to 17; mirrored within the whole frame,
  // columns 15 to 18.
  auto sprite =
      placed(Sprite::create(Picture::fromImage(Image(4, 4, kRed))->withMargin({1, 2}, {20, 20})), {});
  draw(sprite);
  EXPECT_THAT((std::array{at(1, 17), at(4, 14), at(0, 17), at(1, 18)}),
              testing::ElementsAre(kRed, kRed, kBlack, kBlack));
  sprite->setFlipX(true);
  draw(sprite);
  EXPECT_THAT((std::array{at(18, 17), at(15, 14), at(19, 17)}), testing::ElementsAre(kRed, kRed, kBlack));
}

TEST_F(Drawn, StretchedPicturesTakeNothingFromTheirNeighboursOnThePage) {
  // The green pictures are made just before and after the red one, and kept alive, so that they
  // can lie beside it. Smoothing at the edges of the enlarged sprite would then mix in green.
  const auto before = Picture::fromImage(Image(2, 2, kGreen));
  auto sprite = placed(Sprite::create(Picture::fromImage(Image(2, 2, kRed))), {});
  const auto after = Picture::fromImage(Image(2, 2, kGreen));
  sprite->setScale(20);
  draw(sprite);
  EXPECT_THAT((std::array{at(0, 0), at(39, 39)}), testing::Each(IsAbout(kRed)));
}

TEST_F(Drawn, AnEnlargedTileTakesNothingFromItsNeighboursInTheSet) {
  // Cell 0 is the red quarter, with green to its right and blue below. The corners tested after
  // enlarging are those that touch these neighbours.
  auto tile = placed(Sprite::create(quartered(16)->cell({8, 8}, 0)->sealed()), {});
  tile->setScale(5);
  draw(tile);
  EXPECT_THAT((std::array{at(0, 0), at(39, 0), at(39, 39)}), testing::Each(IsAbout(kRed)));
}

TEST_F(Drawn, TextBetweenPixelsIsAsSharpAsOnThem) {
  draw(placed(Label::create("攻击 120"), {10, 10}));
  const Image sharp = frame;
  EXPECT_THAT(sharp.pixels, testing::Contains(IsAbout(kWhite)));
  // Both coordinates round to 10, so the frame must match the first one in each pixel.
  draw(placed(Label::create("攻击 120"), {10.4, 9.6}));
  EXPECT_TRUE(frame.pixels == sharp.pixels);
}

TEST_F(Drawn, ClipsNestAndFollowTheLetterBox) {
  auto outer = ClipNode::create({0, 0, 400, 400});
  auto inner = placed(ClipNode::create({0, 0, 600, 100}), {200, 200}, outer);
  inner->add(ColorLayer::create({255, 0, 0}));
  auto root = ColorLayer::create({0, 0, 255});
  root->add(outer);
  root->add(ColorLayer::create({0, 255, 0}, 255, {10, 10}));

  // Half size, with bars of 160 pixels left and right.
  draw(root, {800, 320});
  // The clips share x 200 to 400 and y 200 to 300. At half size, and moved right by the bar, that
  // is columns 100 + 160 = 260 to 359 and rows 100 to 149; the pixels just outside must show the
  // blue root.
  const std::pair<Point, Pixel> expected[] = {{{159, 0}, kBlack},   {{160, 0}, kGreen},  {{639, 319}, kBlue},
                                              {{640, 319}, kBlack}, {{259, 100}, kBlue}, {{260, 100}, kRed},
                                              {{359, 149}, kRed},   {{360, 149}, kBlue}, {{359, 150}, kBlue}};
  for (const auto& [p, pixel] : expected) EXPECT_THAT(at(p.x, p.y), IsAbout(pixel)) << p.x << ", " << p.y;
  // These points are in design units, not frame pixels. The second lies in the inner clip but
  // beyond the outer one, which ends at 400.
  EXPECT_TRUE(inner->children()[0]->isExposedAt({300, 250}));
  EXPECT_FALSE(inner->children()[0]->isExposedAt({450, 250}));
}

TEST_F(Drawn, GaugesShowThePartAskedFor) {
  // The expected colours stand for upper left, upper right, lower left and lower right. For a bar,
  // the midpoint is the side it grows from and the rate picks the axis that shrinks; a radial
  // gauge fills clockwise from the top, so 25 percent is the upper right quarter.
  const struct {
    Gauge::Kind kind;
    Point midpoint, rate;
    float percent;
    std::array<Pixel, 4> quarters;
  } cases[] = {
      {Gauge::Kind::Bar, {0, 0}, {1, 0}, 50, {kRed, kBlack, kBlue, kBlack}},
      {Gauge::Kind::Bar, {1, 0}, {1, 0}, 50, {kBlack, kGreen, kBlack, kWhite}},
      {Gauge::Kind::Bar, {0, 1}, {0, 1}, 50, {kRed, kGreen, kBlack, kBlack}},
      {Gauge::Kind::Radial, {0.5, 0.5}, {}, 0, {kBlack, kBlack, kBlack, kBlack}},
      {Gauge::Kind::Radial, {0.5, 0.5}, {}, 25, {kBlack, kGreen, kBlack, kBlack}},
      {Gauge::Kind::Radial, {0.5, 0.5}, {}, 75, {kBlack, kGreen, kBlue, kWhite}},
      {Gauge::Kind::Radial, {0.5, 0.5}, {}, 100, {kRed, kGreen, kBlue, kWhite}},
  };
  for (const auto& c : cases) {
    auto gauge = placed(Gauge::create(quartered(40), c.kind), {});
    gauge->setMidpoint(c.midpoint);
    gauge->setRate(c.rate);
    gauge->setPercent(c.percent);
    draw(gauge);
    EXPECT_EQ((std::array{at(12, 35), at(35, 28), at(5, 12), at(28, 5)}), c.quarters) << c.percent;
  }
}

TEST_F(Drawn, NineSlicesKeepTheirCapsUntilTheyMustShrink) {
  auto slice = placed(NineSlice::create(quartered(20), {4, 4, 2, 2}), {});
  slice->setSize({100, 60});
  draw(slice);
  // The rectangle {4, 4, 2, 2} is the part that stretches, which leaves caps of 4 on the left and
  // top and 14 on the right and bottom. At width 100 the middle grows to 82, so the right cap
  // starts at 86 and its change from red to green, 4 columns in, falls on 90.
  EXPECT_THAT((std::array{at(89, 10), at(90, 10), at(90, 9), at(100, 9)}),
              testing::ElementsAre(kRed, kGreen, kWhite, kBlack));
  // The caps need 4 + 14 = 18 but have 9, so they must shrink; the outer corners still show and
  // nothing reaches past the size.
  slice->setSize({9, 9});
  draw(slice);
  EXPECT_THAT((std::array{at(0, 8), at(8, 0), at(9, 0)}), testing::ElementsAre(kRed, kWhite, kBlack));
  EXPECT_EQ(NineSlice::create("missing.png")->size(), Size());
}

TEST_F(Drawn, ACanvasSavesUprightWhatItStoresUpsideDown) {
  const auto canvas = masked(quartered(40));
  ASSERT_TRUE(canvas->savePng("share.png"));
  // Row 15 from the top is red in an upright picture and would be blue in one saved upside down.
  // The corner lies outside the disc and stays transparent.
  const Image saved = *Image::decode(*files().read("share.png"));
  EXPECT_THAT((std::array{saved.at(15, 15), saved.at(0, 0)}), testing::ElementsAre(kRed, Pixel{}));
  // A file cannot serve as a folder, so this save fails and reports it.
  EXPECT_FALSE(canvas->savePng("share.png/below.png"));

  // Here row 15 counts from below, where an upright sprite would be blue. Red shows that the
  // canvas's picture is stored upside down.
  draw(placed(Sprite::create(canvas->picture()), {}));
  EXPECT_EQ(at(15, 15), kRed);
}

TEST_F(Drawn, ACanvasTakesThePlaceOfTheNodesParent) {
  // The parent's position and scale must not reach the canvas; the clip's own offset of 10 still
  // counts. Columns 10 to 19 are therefore red, and column 25, which the sprite would cover in
  // green, is clipped away.
  auto parent = placed(Node::create(), {300, 200});
  parent->setScale(2);
  auto clip = placed(ClipNode::create({0, 0, 10, 20}), {10, 0}, parent);
  placed(Sprite::create(quartered(20)), {}, clip);
  auto canvas = Canvas::create({30, 20});
  canvas->begin();
  canvas->draw(*clip);
  canvas->end();
  const Image image = canvas->read();
  EXPECT_THAT((std::array{image.at(5, 5), image.at(15, 5), image.at(25, 5)}),
              testing::ElementsAre(Pixel{}, kRed, Pixel{}));
}

using Undrawn = FileFixture;

TEST_F(Undrawn, ACanvasHasItsSizeAndSavesNothing) {
  auto canvas = Canvas::create({30, 20});
  canvas->begin();
  canvas->draw(*Label::create("攻"));
  canvas->end();
  EXPECT_EQ(canvas->picture()->size(), Size(30, 20));
  EXPECT_FALSE(canvas->savePng("share.png"));
  EXPECT_FALSE(Canvas::create({0, 20}));
}

// After a wanted change of the look, copy the picture that the failure names over the stored one.
TEST_F(Drawn, EveryKindOfNodeLooksAsStored) {
  auto root = ColorLayer::create({90, 120, 70});
  const auto picture = quartered(60);
  placed(Sprite::create(picture), {10, 170}, root);
  placed(Sprite::create(picture), {80, 170}, root)->setGrey(true);
  auto turned = placed(Sprite::create(picture), {150, 190}, root);
  turned->setRotation(30);
  turned->setScale(0.7f);
  turned->setOpacity(160);
  // The flip sets the canvas's picture upright again.
  placed(Sprite::create(masked(picture)->picture()), {230, 170}, root)->setFlipY(true);
  placed(Gauge::create(picture, Gauge::Kind::Radial), {295, 170}, root)->setPercent(65);
  placed(NineSlice::create(Picture::fromImage(disc(30))), {10, 90}, root)->setSize({220, 70});
  placed(Label::create("点将台前 attack 120，三军待发", {.size = 20,
                                                         .color = {85, 37, 29},
                                                         .box = {200, 70},
                                                         .hAlign = HAlign::Center,
                                                         .vAlign = VAlign::Center}),
         {20, 90}, root);
  const TextStyle outlined{.size = 32, .color = {255, 223, 140}, .outline = {{46, 17, 0}, 3}};
  placed(Label::create("魏蜀吴 攻击 +80% \xFF", outlined), {10, 30}, root);
  placed(Label::create("裁剪文字", outlined), {-10, 0},
         placed(ClipNode::create({0, 10, 100, 40}), {245, 105}, root));

  // The same tree goes to a canvas and to the frame, and both are held against the stored picture.
  auto canvas = Canvas::create({360, 240});
  canvas->begin();
  canvas->draw(*root);
  canvas->end();
  draw(root);

  // An unreadable file becomes empty text, which does not decode. The loop is then skipped, and
  // the test still fails after writing the new picture.
  const auto stored = Image::decode(
      files().read(std::filesystem::absolute("tests/engine/draw/expected.png").string()).value_or(""));
  const Image fromCanvas = canvas->read();
  // A position can count twice, once for the canvas and once for the frame. Channel differences up
  // to 16 are let pass, and up to 100 larger ones in total.
  int differing = 0;
  for (int y = 0; stored && y < stored->height; ++y) {
    for (int x = 0; x < stored->width; ++x) {
      differing += difference(stored->at(x, y), fromCanvas.at(x, y)) > 16;
      differing += difference(stored->at(x, y), at(x, stored->height - 1 - y)) > 16;
    }
  }
  if (stored && differing <= 100) return;
  // Both paths are relative to the working directory, so the test has to be started from the
  // folder that holds tests and build.
  const std::string actual = std::filesystem::absolute("build/drawn.png");
  fromCanvas.savePng(actual);
  FAIL() << differing << " pixels differ from expected.png; see " << actual;
}

}  // namespace
}  // namespace engine
