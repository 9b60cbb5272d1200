/*
 * Writes and reads one narrow kind of PNG, eight-bit RGBA without interlacing, in a single pixel
 * buffer. Encoding turns each row into differences in place, compresses them and wraps them in
 * chunks; reading checks the chunks, inflates their joined content and undoes the row filters in
 * place. Stored rows are one byte longer than pixel rows, so encoding goes from the last row up
 * and reading from the first row down. Whatever the reader does not handle makes it return false.
 */
#include "engine/draw/PlainPng.h"

#include <libdeflate.h>

#include <bit>
#include <cstring>
#include <memory>
#include <utility>

#include "engine/draw/SparePixels.h"

namespace engine {
namespace {

constexpr std::string_view kSignature = "\x89PNG\r\n\x1A\n";
constexpr size_t kNumberBytes = 4, kKindBytes = 4;
// What follows width and height in the header: 8 bits, RGBA, and the standard methods without interlacing.
constexpr std::string_view kPlainFormat{"\x08\x06\0\0\0", 5};

// Each row begins with a byte that says from which neighbours its pixels are predicted.
enum Filter : uint8_t { kNone, kLeft, kAbove, kAverage, kPaeth };

// The highest byte comes first: 00 00 01 2C is 300.
uint32_t numberAt(std::string_view bytes) {
  uint32_t number = 0;
  for (const unsigned char byte : bytes.substr(0, kNumberBytes)) number = number << 8 | byte;
  return number;
}

// Each chunk is a length, a kind, the content and a checksum. Nothing is returned for a cut-off
// file, a wrong checksum, a gamma chunk or another pixel format; other kinds are skipped.
std::optional<std::string> compressedRows(std::string_view file) {
  constexpr size_t kFrameBytes = kNumberBytes + kKindBytes + kNumberBytes;
  std::string rows;
  rows.reserve(file.size());
  for (file.remove_prefix(kSignature.size()); file.size() >= kFrameBytes;) {
    const size_t length = numberAt(file);
    // The loop's condition keeps the subtraction from wrapping, while adding to an untrusted
    // `length` is avoided.
    if (length > file.size() - kFrameBytes) break;
    const std::string_view chunk = file.substr(kNumberBytes, kKindBytes + length);
    const std::string_view kind = chunk.substr(0, kKindBytes), content = chunk.substr(kKindBytes);
    // The checksum covers kind and content, not the length.
    if (libdeflate_crc32(0, chunk.data(), chunk.size()) != numberAt(file.substr(kNumberBytes + chunk.size())))
      break;
    if (kind == "IEND") return rows;
    if (kind == "gAMA" || (kind == "IHDR" && !content.ends_with(kPlainFormat))) break;
    // The content may be split over several chunks at any byte; joined, they form one zlib stream.
    if (kind == "IDAT") rows += content;
    file.remove_prefix(kFrameBytes + length);
  }
  return std::nullopt;
}

// The four channels of a pixel, with room for sums and differences.
using Channels [[gnu::vector_size(16)]] = int16_t;
using Bytes [[gnu::vector_size(16)]] = uint8_t;
using Words [[gnu::vector_size(16)]] = uint32_t;

// Puts a zero byte after each byte, which makes 16-bit numbers of them on a little-endian machine.
// `gather` takes the even bytes back.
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
  // A shortcut: the estimate then equals `left`, at distance 0.
  if (abovePixel == cornerPixel) return leftPixel;
  const Channels left = spread(leftPixel), above = spread(abovePixel), corner = spread(cornerPixel);
  // The estimate's distance to `left` is above - corner, as `left` cancels out. With left 10,
  // above 20 and corner 12 the estimate is 18, the distances are 8, 2 and 6, and `above` wins.
  // Ties go to left, then above, as PNG demands.
  const Channels toLeft = magnitude(above - corner), toAbove = magnitude(left - corner),
                 toCorner = magnitude(left + above - corner - corner);
  const Channels other = toAbove <= toCorner ? above : corner;
  return gather(toLeft <= (toAbove < toCorner ? toAbove : toCorner) ? left : other);
}

// These treat the four bytes apart, so that none carries into its neighbour.
constexpr uint32_t kLowBits = 0x7F7F7F7F;
// Adds the lower seven bits, whose carry stops in the top bit, and then mixes in the top bits by
// exclusive or. For bytes FF and 02: 7F + 02 = 81, and 81 ^ 80 = 01.
uint32_t sum(uint32_t a, uint32_t b) { return ((a & kLowBits) + (b & kLowBits)) ^ ((a ^ b) & ~kLowBits); }
// In each byte ~a is -a - 1, so ~(~a + b) is a - b.
uint32_t difference(uint32_t a, uint32_t b) { return ~sum(~a, b); }
// Rounds down without a ninth bit: 255 and 254 give 254 + 0. The mask drops the bit that the shift
// brings in from the next byte.
uint32_t average(uint32_t a, uint32_t b) { return (a & b) + ((a ^ b) >> 1 & kLowBits); }

// Copied, since the filter bytes leave the stored pixels unaligned.
uint32_t pixelAt(const void* place) {
  uint32_t pixel;
  std::memcpy(&pixel, place, sizeof pixel);
  return pixel;
}

// `row` may overlap the differences as long as it begins before them.
template <class Predict>
void restore(const uint8_t* differences, const Pixel* rowAbove, Pixel* row, int width, Predict predict) {
  // Neighbours beyond the left edge count as 0.
  uint32_t left = 0, corner = 0;
  for (int x = 0; x < width; ++x) {
    const uint32_t above = pixelAt(rowAbove + x);
    // The difference is read before the pixel is written, which is what lets the two overlap.
    left = sum(pixelAt(differences + x * sizeof(Pixel)), predict(left, above, corner));
    std::memcpy(static_cast<void*>(row + x), &left, sizeof left);
    corner = above;
  }
}

// False for a filter byte above 4.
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
  // With no place given for the actual size, libdeflate succeeds only if the data fills exactly
  // `count` bytes.
  return inflater && libdeflate_zlib_decompress(inflater.get(), compressed.data(), compressed.size(), bytes,
                                                count, nullptr) == LIBDEFLATE_SUCCESS;
}

std::string bytesOf(uint32_t number) {
  return {static_cast<char>(number >> 24), static_cast<char>(number >> 16), static_cast<char>(number >> 8),
          static_cast<char>(number)};
}

// `writeContent` appends to the file.
void addChunk(std::string& file, std::string_view kind, const auto& writeContent) {
  const size_t start = file.size(), checked = start + kNumberBytes;
  // Zeros hold the place of the length, which is known after the content is written.
  file.append(kNumberBytes, 0).append(kind);
  writeContent();
  file.replace(start, kNumberBytes, bytesOf(file.size() - checked - kKindBytes));
  file += bytesOf(libdeflate_crc32(0, &file[checked], file.size() - checked));
}

uint32_t unpremultiplied(Pixel p) {
  // Clear pixels are left alone, as their alpha cannot divide. Otherwise the result is rounded: 64
  // at alpha 128 becomes (16320 + 64) / 128 = 128.
  if (p.a != 255 && p.a != 0) {
    for (uint8_t* channel : {&p.r, &p.g, &p.b}) *channel = std::min(255, (*channel * 255 + p.a / 2) / p.a);
  }
  return std::bit_cast<uint32_t>(p);
}

// `stored` may overlap the row.
void storeRow(const Pixel* row, int width, uint8_t* stored) {
  // Moved behind the filter byte first; the loop then replaces each pixel by its difference to the
  // one before.
  std::memmove(stored + sizeof(Filter), row, width * sizeof(Pixel));
  *stored++ = kLeft;
  uint32_t left = 0;
  for (int x = 0; x < width; ++x, stored += sizeof(Pixel)) {
    const uint32_t pixel = unpremultiplied(std::bit_cast<Pixel>(pixelAt(stored)));
    // `exchange` returns the previous pixel and remembers this one, undiminished, for the next
    // step.
    const uint32_t change = difference(pixel, std::exchange(left, pixel));
    std::memcpy(stored, &change, sizeof change);
  }
}

void appendDeflated(std::string& file, const uint8_t* bytes, size_t count, Compression compression) {
  const std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)> deflater(
      libdeflate_alloc_compressor(static_cast<int>(compression)), libdeflate_free_compressor);
  if (!deflater) throw std::bad_alloc();
  const size_t start = file.size(), room = libdeflate_zlib_compress_bound(deflater.get(), count);
  // Grows to the worst case, then is cut to the length really written.
  file.resize(start + room);
  file.resize(start + libdeflate_zlib_compress(deflater.get(), bytes, count, &file[start], room));
}

size_t storedRowBytes(const Image& image) { return sizeof(Filter) + image.width * sizeof(Pixel); }

// With room for the filter's byte before each row.
size_t storedPixelCount(const Image& image) { return static_cast<size_t>(image.width + 1) * image.height; }

}  // namespace

std::string encodePlainPng(Image image, Compression compression) {
  if (image.pixels.empty()) return {};
  // May move the pixels, so `stored` is taken afterwards.
  image.pixels.resize(storedPixelCount(image));
  auto* const stored = reinterpret_cast<uint8_t*>(image.pixels.data());
  // From the last row up, as each row grows by a byte. At width 2, row 0 would fill bytes 0 to 8
  // and overwrite byte 8, where row 1 still begins.
  for (int y = image.height - 1; y >= 0; --y)
    storeRow(&image.at(0, y), image.width, stored + y * storedRowBytes(image));

  std::string file(kSignature);
  addChunk(file, "IHDR",
           [&] { file.append(bytesOf(image.width)).append(bytesOf(image.height)).append(kPlainFormat); });
  addChunk(file, "IDAT",
           [&] { appendDeflated(file, stored, image.height * storedRowBytes(image), compression); });
  addChunk(file, "IEND", [] {});
  sparePixels().keep(std::move(image.pixels));
  return file;
}

// The caller sets the image's width and height beforehand; they decide how many bytes must come
// out. Colours are left as stored, not multiplied by alpha. After a failure past the chunks, the
// pixels are unfinished.
bool readPlainPng(std::string_view file, Image& image) {
  const std::optional<std::string> compressed = compressedRows(file);
  if (!compressed) return false;

  // The rows are inflated into the image's own memory, and close up over the filters' bytes as they are
  // restored.
  image.pixels = sparePixels().take(storedPixelCount(image));
  auto* const stored = reinterpret_cast<uint8_t*>(image.pixels.data());
  if (!inflate(*compressed, stored, storedRowBytes(image) * image.height)) return false;

  // The top row is predicted from a row of zeros.
  const std::vector<Pixel> blankRow(image.width);
  for (int y = 0; y < image.height; ++y) {
    const Pixel* rowAbove = y > 0 ? &image.at(0, y - 1) : blankRow.data();
    // Row y is written y + 1 bytes before its differences, so it overwrites nothing still to be
    // read.
    if (!restoreRow(stored + y * storedRowBytes(image), rowAbove, &image.at(0, y), image.width)) return false;
  }
  // Cuts off the room that the filter bytes took.
  image.pixels.resize(static_cast<size_t>(image.width) * image.height);
  return true;
}

}  // namespace engine
