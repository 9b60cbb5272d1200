#include "engine/draw/PlainPng.h"

#include <libdeflate.h>

#include <cstring>
#include <memory>

#include "engine/draw/SparePixels.h"

namespace engine {
namespace {

constexpr size_t kSignatureBytes = 8, kNumberBytes = 4, kKindBytes = 4;
// What follows width and height in the header: 8 bits, RGBA, and the standard methods without interlacing.
constexpr std::string_view kPlainFormat{"\x08\x06\0\0\0", 5};

// Each row begins with a byte that says from which neighbours its pixels are predicted.
enum Filter : uint8_t { kNone, kLeft, kAbove, kAverage, kPaeth };

uint32_t numberAt(std::string_view bytes) {
  uint32_t number = 0;
  for (const unsigned char byte : bytes.substr(0, kNumberBytes)) number = number << 8 | byte;
  return number;
}

std::optional<std::string> compressedRows(std::string_view file) {
  constexpr size_t kFrameBytes = kNumberBytes + kKindBytes + kNumberBytes;
  std::string rows;
  rows.reserve(file.size());
  for (file.remove_prefix(kSignatureBytes); file.size() >= kFrameBytes;) {
    const size_t length = numberAt(file);
    if (length > file.size() - kFrameBytes) break;
    const std::string_view chunk = file.substr(kNumberBytes, kKindBytes + length);
    const std::string_view kind = chunk.substr(0, kKindBytes), content = chunk.substr(kKindBytes);
    if (libdeflate_crc32(0, chunk.data(), chunk.size()) != numberAt(file.substr(kNumberBytes + chunk.size())))
      break;
    if (kind == "IEND") return rows;
    if (kind == "gAMA" || (kind == "IHDR" && !content.ends_with(kPlainFormat))) break;
    if (kind == "IDAT") rows += content;
    file.remove_prefix(kFrameBytes + length);
  }
  return std::nullopt;
}

// The four channels of a pixel, with room for sums and differences.
using Channels [[gnu::vector_size(16)]] = int16_t;
using Bytes [[gnu::vector_size(16)]] = uint8_t;
using Words [[gnu::vector_size(16)]] = uint32_t;

Channels spread(uint32_t pixel) {
  return Channels(__builtin_shufflevector(Bytes(Words{pixel}), Bytes{}, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20, 5,
                                          21, 6, 22, 7, 23));
}

uint32_t gather(Channels channels) {
  const auto bytes = Bytes(channels);
  return Words(
      __builtin_shufflevector(bytes, bytes, 0, 2, 4, 6, 8, 10, 12, 14, 16, 18, 20, 22, 24, 26, 28, 30))[0];
}

Channels magnitude(Channels value) { return value > -value ? value : -value; }

// For each channel, the neighbour that is nearest to left + above - corner.
uint32_t paeth(uint32_t leftPixel, uint32_t abovePixel, uint32_t cornerPixel) {
  if (abovePixel == cornerPixel) return leftPixel;
  const Channels left = spread(leftPixel), above = spread(abovePixel), corner = spread(cornerPixel);
  const Channels toLeft = magnitude(above - corner), toAbove = magnitude(left - corner),
                 toCorner = magnitude(left + above - corner - corner);
  const Channels other = toAbove <= toCorner ? above : corner;
  return gather(toLeft <= (toAbove < toCorner ? toAbove : toCorner) ? left : other);
}

// These two treat the four bytes apart, so that none carries into its neighbour.
constexpr uint32_t kLowBits = 0x7F7F7F7F;
uint32_t sum(uint32_t a, uint32_t b) { return ((a & kLowBits) + (b & kLowBits)) ^ ((a ^ b) & ~kLowBits); }
uint32_t average(uint32_t a, uint32_t b) { return (a & b) + ((a ^ b) >> 1 & kLowBits); }

uint32_t pixelAt(const void* place) {
  uint32_t pixel;
  std::memcpy(&pixel, place, sizeof pixel);
  return pixel;
}

// `row` may overlap the differences as long as it begins before them.
template <class Predict>
void restore(const uint8_t* differences, const Pixel* rowAbove, Pixel* row, int width, Predict predict) {
  uint32_t left = 0, corner = 0;
  for (int x = 0; x < width; ++x) {
    const uint32_t above = pixelAt(rowAbove + x);
    left = sum(pixelAt(differences + x * sizeof(Pixel)), predict(left, above, corner));
    std::memcpy(static_cast<void*>(row + x), &left, sizeof left);
    corner = above;
  }
}

bool restoreRow(const uint8_t* stored, const Pixel* rowAbove, Pixel* row, int width) {
  const auto with = [&](auto predict) {
    restore(stored + sizeof(Filter), rowAbove, row, width, predict);
    return true;
  };
  switch (*stored) {
    case kNone:
      std::memmove(static_cast<void*>(row), stored + sizeof(Filter), width * sizeof(Pixel));
      return true;
    case kLeft:
      return with([](uint32_t left, uint32_t, uint32_t) { return left; });
    case kAbove:
      return with([](uint32_t, uint32_t above, uint32_t) { return above; });
    case kAverage:
      return with([](uint32_t left, uint32_t above, uint32_t) { return average(left, above); });
    case kPaeth:
      return with([](uint32_t left, uint32_t above, uint32_t corner) { return paeth(left, above, corner); });
  }
  return false;
}

bool inflate(std::string_view compressed, uint8_t* bytes, size_t count) {
  const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> inflater(
      libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
  return inflater && libdeflate_zlib_decompress(inflater.get(), compressed.data(), compressed.size(), bytes,
                                                count, nullptr) == LIBDEFLATE_SUCCESS;
}

}  // namespace

bool readPlainPng(std::string_view file, Image& image) {
  const std::optional<std::string> compressed = compressedRows(file);
  if (!compressed) return false;

  // The rows are inflated into the image's own memory, and close up over the filters' bytes as they are
  // restored.
  const size_t count = static_cast<size_t>(image.width) * image.height;
  const size_t storedRowBytes = sizeof(Filter) + image.width * sizeof(Pixel);
  image.pixels = sparePixels().take(count + image.height);
  auto* const stored = reinterpret_cast<uint8_t*>(image.pixels.data());
  if (!inflate(*compressed, stored, storedRowBytes * image.height)) return false;

  const std::vector<Pixel> blankRow(image.width);
  for (int y = 0; y < image.height; ++y) {
    const Pixel* rowAbove = y > 0 ? &image.at(0, y - 1) : blankRow.data();
    if (!restoreRow(stored + y * storedRowBytes, rowAbove, &image.at(0, y), image.width)) return false;
  }
  image.pixels.resize(count);
  return true;
}

}  // namespace engine
