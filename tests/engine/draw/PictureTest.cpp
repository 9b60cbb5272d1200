/*
 * Follows pictures from the encoded file to their place on a texture page. Images are decoded and
 * packed on their own first; then the cache behind pictures() is tested for sizes, replacement,
 * limits and loading in the background. Sizes and caching need no renderer and use the plain
 * fixture, while tests of pixels, shared pages and texture memory use the drawing one. Whether a
 * picture lives on depends on who holds a Ref to it, so the tests use Weak to watch without
 * holding.
 */
#include "engine/draw/Picture.h"

#include <random>

#include "engine/draw/ShelfPacker.h"
#include "engine/draw/SparePixels.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "tests/engine/draw/DrawFixture.h"

namespace engine {
namespace {

using PictureSizes = FileFixture;
using Pictures = FrameFixture;

// The pack's backdrop with a header that claims 65,000 x 65,000 pixels.
std::string hugeJpeg() {
  // The length is given because the third byte is zero. In a JPEG frame header the height and
  // width follow these five bytes, two bytes each, and 0xFDE8 is 65,000.
  constexpr std::string_view kFrameHeader("\xFF\xC0\x00\x11\x08", 5);
  std::string jpeg = *files().read("gallery/backdrop.jpg");
  return jpeg.replace(jpeg.find(kFrameHeader) + kFrameHeader.size(), 4, "\xFD\xE8\xFD\xE8");
}

TEST(Image, PngKeepsHalfTransparentColours) {
  // Colours are kept multiplied by opacity, but a PNG stores them undivided by it: 100 at opacity
  // 128 is written as 199 and must round back to 100.
  const Image image(3, 2, {100, 50, 0, 128});
  EXPECT_EQ(Image::decode(image.encodePng())->pixels, image.pixels);
}

TEST(Image, EveryShadeAndOpacityIsDecodedExactlyIntoUsedMemory) {
  // An odd number of pixels, so that some are left over from the groups of four.
  Image image(401, 257);
  for (int opacity = 0; opacity < 256; ++opacity) {
    // No colour may exceed its opacity, hence the bound of the loop. The offset of 1 puts the last
    // row at 256, the image's last.
    for (int shade = 0; shade <= opacity; ++shade)
      image.at(shade + 1, opacity + 1) = Pixel(shade, opacity - shade, shade / 2, opacity);
  }
  // 401 x 257 leaves one pixel over after groups of four, and this is the one.
  image.at(400, 256) = {100, 50, 0, 128};
  // Hands over a larger buffer full of other values for reuse, so a pixel that decoding fails to
  // write would show.
  sparePixels().keep(Image(2048, 1280, {1, 2, 3, 4}).pixels);
  EXPECT_TRUE(Image::decode(image.encodePng())->pixels == image.pixels);
}

TEST(ShelfPacker, PlacesNeverOverlapAndAllRoomComesBack) {
  constexpr int kSide = 256;
  ShelfPacker packer(kSide);
  std::vector<PixelRect> taken;
  // The fixed seed makes each run take and return the same places.
  std::mt19937 random(1);
  for (int round = 0; round < 2000; ++round) {
    const auto place = packer.take(1 + random() % 60, 1 + random() % 60);
    if (!place) {
      // When nothing fits, a random place is returned, so that gaps open in the middle too. There
      // is always one to return, since an empty packer has room for sides of up to 60.
      std::swap(taken[random() % taken.size()], taken.back());
      packer.giveBack(taken.back());
      taken.pop_back();
      continue;
    }
    ASSERT_TRUE(place->x + place->width <= kSide && place->y + place->height <= kSide);
    for (const PixelRect& other : taken) {
      ASSERT_TRUE(place->x >= other.x + other.width || other.x >= place->x + place->width ||
                  place->y >= other.y + other.height || other.y >= place->y + place->height);
    }
    taken.push_back(*place);
  }
  for (const PixelRect& place : taken) packer.giveBack(place);
  // The full square fits only if the returned pieces have joined into one again.
  EXPECT_TRUE(packer.take(kSide, kSide));
}

TEST_F(PictureSizes, AreKnownWithoutARenderer) {
  write("a.png", Image(30, 20));
  EXPECT_EQ(Sprite::create("a.png")->size(), Size(30, 20));
  EXPECT_GT(pictures().get("gallery/backdrop.jpg")->size().width, 0);
}

TEST_F(PictureSizes, EndAtTheLargestSide) {
  write("widest.png", Image(kMaxImageSide, 1));
  EXPECT_TRUE(pictures().get("widest.png"));
  write("tall.png", Image(1, kMaxImageSide + 1));
  write("huge.jpg", hugeJpeg());
  for (const char* name : {"tall.png", "huge.jpg"}) {
    EXPECT_FALSE(pictures().get(name));
    expectOneWarningAbout(name);
  }
}

TEST_F(PictureSizes, ADownloadedFileReplacesTheCachedOne) {
  const Ref<Picture> packaged = pictures().get("gallery/wine.png");
  EXPECT_EQ(pictures().get("gallery/wine.png"), packaged);
  // The writable folder lies before the pack, so the new file is found at once without clearing
  // the cache.
  write("gallery/wine.png", Image(7, 5));
  EXPECT_EQ(pictures().get("gallery/wine.png")->size(), Size(7, 5));
}

TEST_F(PictureSizes, TheCacheDropsUnusedOnesOnlyWhenTheyGrowTooMany) {
  const std::string file = Image(1024, 1024).encodePng();
  const auto load = [&](int number) {
    const std::string name = std::to_string(number) + ".png";
    write(name, file);
    return pictures().get(name);
  };
  const Ref<Picture> shown = load(0);
  const Weak<Picture> unused = load(1).get();
  // Each picture takes 1024 x 1024 x 4 bytes, or 4 MiB. Six of them, 24 MiB, stay below the limit
  // and twelve go beyond it.
  for (int number = 2; number < 6; ++number) load(number);
  EXPECT_TRUE(unused);
  for (int number = 6; number < 12; ++number) load(number);
  EXPECT_FALSE(unused);
  // A picture still in use survives the clearing, and writing the same bytes again does not
  // replace it.
  EXPECT_EQ(load(0), shown);
}

TEST_F(Pictures, BadFilesGiveNullAndOneWarning) {
  const std::string png = quarters(64, 64).encodePng(), jpeg = *files().read("gallery/backdrop.jpg");
  write("cut.png", png.substr(0, png.size() / 2));
  write("cut.jpg", jpeg.substr(0, jpeg.size() / 2));
  write("wide.png", Image(kMaxImageSide + 1, 1));
  write("huge.jpg", hugeJpeg());
  write("text.png", "<html>not found</html>");
  write("empty.png", "");
  for (const char* name :
       {"missing.png", "cut.png", "cut.jpg", "wide.png", "huge.jpg", "text.png", "empty.png"}) {
    SCOPED_TRACE(name);
    EXPECT_FALSE(pictures().get(name));
    // Asking twice for a bad file must not log a second warning.
    EXPECT_FALSE(Sprite::create(name));
    expectOneWarningAbout(name);
  }
}

TEST_F(Pictures, LoadedLaterArriveInOrderInAStepAlsoWhenMissing) {
  write("a.png", quarters(8, 4));
  std::vector<float> widths;
  for (const char* name : {"a.png", "missing.png", "a.png"}) {
    pictures().getLater(
        name, [&](Ref<Picture> picture) { widths.push_back(picture ? picture->size().width : -1); });
  }
  // The worker is done after this, but the callbacks wait for the next step. The missing file
  // keeps its turn and arrives as null, here noted as -1.
  pictures().waitForWorker();
  EXPECT_TRUE(widths.empty());
  app.step();
  EXPECT_EQ(widths, (std::vector<float>{8, -1, 8}));
  draw(placed(Sprite::create("a.png"), {}));
  EXPECT_EQ(at(0, 0), kBlue);
}

TEST_F(Pictures, OutliveTheCacheOnTheirSharedPage) {
  write("a.png", quarters(8, 8));
  auto sprite = placed(Sprite::create("a.png"), {});
  pictures().clear();
  // Takes room on the same page after the cache was cleared. If the sprite's room had been given
  // up with the cache, white could now cover it.
  const auto other = Picture::fromImage(Image(8, 8, kWhite));
  draw(sprite);
  EXPECT_EQ(at(0, 7), kRed);
  EXPECT_EQ(&other->area()->texture(), &sprite->picture()->area()->texture());
}

TEST_F(Pictures, ComingAndGoingReuseTheRoomOfOnePage) {
  const Image image(500, 500);
  // Keeps the page in use; without it the page would go away with each passing picture, and reuse
  // of its room would not be tested.
  auto pin = Picture::fromImage(Image(4, 4));
  const size_t onePage = Texture::bytesInUse();
  for (int i = 0; i < 20; ++i) {
    const auto passing = Picture::fromImage(image);
    ASSERT_EQ(Texture::bytesInUse(), onePage);
  }
  pin.reset();
  EXPECT_EQ(Texture::bytesInUse(), 0u);
}

}  // namespace
}  // namespace engine
