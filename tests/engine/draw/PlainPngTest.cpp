/*
 * Holds the engine's own PNG reader and writer against libpng. Files written by libpng are read
 * with readPlainPng(), which fills an image that already has the expected size and returns false
 * for what it does not take; files from encodePlainPng() are read back by libpng. Noise is used in
 * place of pictures, so that a wrong byte is unlikely to go unnoticed.
 */
#include "engine/draw/PlainPng.h"

#include <gtest/gtest.h>
#include <png.h>

#include <random>

namespace engine {
namespace {

// Noise of few values, so that neighbours often tie, and of all values, so that sums overflow.
Image noise(int width, int height) {
  Image image(width, height);
  std::mt19937 random(1);
  for (int y = 0; y < height; ++y) {
    const auto shade = [&] { return random() % (y < height / 2 ? 3 : 256); };
    for (int x = 0; x < width; ++x) image.at(x, y) = Pixel(shade(), shade(), shade(), shade());
  }
  return image;
}

// Stores the pixels as they are, in several chunks.
std::string encode(Image image, int filter, int interlacing = PNG_INTERLACE_NONE) {
  std::string file;
  png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
  png_infop info = png_create_info_struct(png);
  // Without captures, since libpng takes a plain function pointer; the string comes back through
  // the io pointer set below.
  const auto append = [](png_structp png, png_bytep bytes, size_t count) {
    static_cast<std::string*>(png_get_io_ptr(png))->append(bytes, bytes + count);
  };
  png_set_write_fn(png, &file, append, [](png_structp) {});
  png_set_IHDR(png, info, image.width, image.height, 8, PNG_COLOR_TYPE_RGBA, interlacing, 0, 0);
  png_set_filter(png, 0, filter);
  std::vector<png_bytep> rows;
  // The rows point into the image itself, which must stay alive and unmoved until the file is
  // written.
  for (int y = 0; y < image.height; ++y) rows.push_back(&image.at(0, y).r);
  png_set_rows(png, info, rows.data());
  png_write_png(png, info, PNG_TRANSFORM_IDENTITY, nullptr);
  png_destroy_write_struct(&png, &info);
  return file;
}

TEST(PlainPng, UndoesEveryFilter) {
  // Width 1 has no neighbour to the left within the row and height 1 no row above, the edges where
  // filters count missing neighbours as zero.
  for (const Image& original : {noise(131, 60), noise(1, 9), noise(2, 1)}) {
    for (const int filter :
         {PNG_FILTER_NONE, PNG_FILTER_SUB, PNG_FILTER_UP, PNG_FILTER_AVG, PNG_FILTER_PAETH}) {
      Image image(original.width, original.height);
      ASSERT_TRUE(readPlainPng(encode(original, filter), image)) << filter;
      // The noise has colours above their opacity, so equality also shows that the reader passes
      // on the stored bytes without multiplying.
      EXPECT_TRUE(image.pixels == original.pixels) << filter;
    }
  }
}

TEST(PlainPng, RefusesAFileThatIsCutChangedOrOfAnotherSize) {
  Image image = noise(6, 4);
  const std::string file = encode(image, PNG_ALL_FILTERS);
  // The first 8 bytes are the PNG signature. Behind it, one flipped bit anywhere must be noticed,
  // and so must an end at any place.
  for (size_t at = 8; at < file.size(); ++at) {
    std::string changed = file;
    changed[at] ^= 0x40;
    EXPECT_FALSE(readPlainPng(changed, image)) << at;
    EXPECT_FALSE(readPlainPng(file.substr(0, at), image)) << at;
  }
  for (const int height : {3, 5})
    EXPECT_FALSE(readPlainPng(encode(noise(6, height), PNG_ALL_FILTERS), image));
}

TEST(PlainPng, WhatItWritesTheLibraryReads) {
  Image image = noise(131, 60);
  // At full opacity, colours are the same with and without multiplying, so libpng's plain values
  // can be compared directly.
  for (Pixel& pixel : image.pixels) pixel.a = 255;
  for (const Compression compression : {Compression::None, Compression::Fast}) {
    const std::string file = encodePlainPng(image, compression);
    // No format is asked for, so libpng hands out the file's own; the pixels match only if that is
    // 8-bit RGBA.
    png_image png{.version = PNG_IMAGE_VERSION};
    ASSERT_TRUE(png_image_begin_read_from_memory(&png, file.data(), file.size()));
    std::vector<Pixel> pixels(png.width * png.height);
    ASSERT_TRUE(png_image_finish_read(&png, nullptr, pixels.data(), 0, nullptr));
    EXPECT_TRUE(pixels == image.pixels);
  }
}

TEST(PlainPng, LeavesOtherKindsToTheLibrary) {
  Image image = noise(20, 20);
  const std::string plain = encode(image, PNG_ALL_FILTERS),
                    interlaced = encode(image, PNG_ALL_FILTERS, PNG_INTERLACE_ADAM7);
  EXPECT_FALSE(readPlainPng(interlaced, image));
  // The refused file still decodes by the other way, with the same result as its plain twin.
  EXPECT_TRUE(Image::decode(interlaced)->pixels == Image::decode(plain)->pixels);
}

}  // namespace
}  // namespace engine
