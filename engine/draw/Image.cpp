/*
 * Decodes PNG and JPEG bytes into premultiplied pixels, or reads just their size, and writes
 * images out as PNG. Decoding and size queries share one path: the first bytes of the file choose
 * the reader, the reader checks the size in the header, and only then is memory taken and filled.
 * PNG pixels are multiplied by their opacity afterwards, four at a time; JPEG pixels come out
 * opaque and need no such step.
 */
#include "engine/draw/Image.h"

#include <png.h>

#include <algorithm>
#include <bit>
#include <csetjmp>
#include <cstdio>
#include <cstring>
// jpeglib.h needs FILE declared before it.
#include <jpeglib.h>

#include "engine/base/Files.h"
#include "engine/draw/PlainPng.h"
#include "engine/draw/SparePixels.h"

namespace engine {
namespace {

constexpr std::string_view kPngSignature = "\x89PNG";
constexpr std::string_view kJpegSignature = "\xFF\xD8";
// Every scan of a progressive file walks the whole picture, so a small file of many scans could stall the
// game.
constexpr int kMaxJpegScans = 100;

enum class Reading { SizeOnly, Pixels };

bool isAcceptedSize(uint32_t width, uint32_t height) {
  return width >= 1 && height >= 1 && width <= kMaxImageSide && height <= kMaxImageSide;
}

void makeRoom(Image& image) {
  image.pixels = sparePixels().take(static_cast<size_t>(image.width) * image.height);
}

// Four pixels at once: the low bytes are red and blue, the high ones green and opacity.
using Quad [[gnu::vector_size(16)]] = uint16_t;
// Splitting each 16-bit lane into the channels named above holds only in this byte order.
static_assert(std::endian::native == std::endian::little);

Quad premultiplied(Quad quad) {
  const Quad low = quad & 0xFF, high = quad >> 8;
  // Each pixel's opacity sits in the odd lane of `high`; this copies it into both lanes of that
  // pixel, so that all its channels meet the same factor.
  const Quad opacity = __builtin_shufflevector(high, high, 1, 1, 3, 3, 5, 5, 7, 7);
  // Divides by 255 with rounding but without a division: 200 * 128 = 25600 gives 100. Even the
  // largest product, 65025, stays below 65536 on the way, so 16 bits are enough.
  const auto overFull = [](Quad product) { return (product + 128 + ((product + 128) >> 8)) >> 8; };
  // The opacity lanes are multiplied by 255 instead of by themselves, and the division then gives
  // them back unchanged.
  constexpr Quad kKeepsOpacity = {0, 255, 0, 255, 0, 255, 0, 255};
  return overFull(low * opacity) | overFull(high * (opacity | kKeepsOpacity)) << 8;
}

void premultiply(std::vector<Pixel>& pixels) {
  const auto convert = [](void* first, size_t bytes) {
    Quad quad{};
    std::memcpy(&quad, first, bytes);
    quad = premultiplied(quad);
    std::memcpy(first, &quad, bytes);
  };
  constexpr size_t kPixelsPerQuad = sizeof(Quad) / sizeof(Pixel);
  Pixel* const end = pixels.data() + pixels.size();
  Pixel* const rest = end - pixels.size() % kPixelsPerQuad;
  for (Pixel* pixel = pixels.data(); pixel != rest; pixel += kPixelsPerQuad) convert(pixel, sizeof(Quad));
  // The last 0 to 3 pixels go through a quad padded with zeros: of 10 pixels, 2 are left for this
  // call.
  convert(rest, (end - rest) * sizeof(Pixel));
}

bool readAnyPng(png_image& png, Image& image) {
  makeRoom(image);
  png.format = PNG_FORMAT_RGBA;
  // Without this flag libpng takes 16-bit files that name no colour space as linear, and their
  // colours would come out different from those of 8-bit files.
  png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
  return png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr);
}

bool readPng(std::string_view file, Reading reading, Image& image) {
  png_image png{.version = PNG_IMAGE_VERSION};
  bool read = png_image_begin_read_from_memory(&png, file.data(), file.size()) &&
              isAcceptedSize(png.width, png.height);
  if (read) {
    image.width = png.width;
    image.height = png.height;
  }
  if (read && reading == Reading::Pixels) {
    // When the plain reader declines, the general one makes room anew and fills the whole image
    // itself.
    read = readPlainPng(file, image) || readAnyPng(png, image);
    premultiply(image.pixels);
  }
  // A size query or a plain read never gets to the finishing call that would release libpng's
  // state, so it is released here on every path.
  png_image_free(&png);
  return read;
}

// The JPEG library reports a fault by calling back, and the call must not return.
class JpegReader {
 public:
  JpegReader() {
    // The handler and client_data go in before jpeg_create_decompress, which can already fail and
    // which keeps these two fields.
    jpeg_.err = jpeg_std_error(&errors_);
    jpeg_.client_data = this;
    errors_.error_exit = giveUp;
    // A cut file is only a warning to the library, which would fill the rest with grey.
    errors_.emit_message = [](j_common_ptr jpeg, int level) {
      if (level < 0) giveUp(jpeg);
    };
    progress_.progress_monitor = [](j_common_ptr jpeg) {
      if (reinterpret_cast<j_decompress_ptr>(jpeg)->input_scan_number > kMaxJpegScans) giveUp(jpeg);
    };
  }
  ~JpegReader() { jpeg_destroy_decompress(&jpeg_); }

  bool read(std::string_view file, Reading reading, Image& image) {
    // A fault anywhere below comes back here with 1 and ends the read. The jump skips destructors,
    // so no local that needs one may be alive here or in readRows while the library runs.
    if (setjmp(escape_)) return false;
    jpeg_create_decompress(&jpeg_);
    // Creating the decompressor clears this field, so it cannot be set in the constructor with the
    // others.
    jpeg_.progress = &progress_;
    jpeg_mem_src(&jpeg_, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&jpeg_, TRUE);
    if (!isAcceptedSize(jpeg_.image_width, jpeg_.image_height)) return false;
    image.width = jpeg_.image_width;
    image.height = jpeg_.image_height;
    if (reading == Reading::Pixels) readRows(image);
    return true;
  }

 private:
  [[noreturn]] static void giveUp(j_common_ptr jpeg) {
    std::longjmp(static_cast<JpegReader*>(jpeg->client_data)->escape_, 1);
  }

  void readRows(Image& image) {
    makeRoom(image);
    // Reading the header sets a default here and starting the decompression fixes the choice, so
    // it belongs between the two.
    jpeg_.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg_);
    for (int y = 0; y < image.height; ++y) {
      auto* row = reinterpret_cast<JSAMPROW>(&image.at(0, y));
      jpeg_read_scanlines(&jpeg_, &row, 1);
    }
  }

  jpeg_decompress_struct jpeg_{};
  jpeg_error_mgr errors_{};
  jpeg_progress_mgr progress_{};
  std::jmp_buf escape_;
};

bool readFile(std::string_view file, Reading reading, Image& image) {
  if (file.starts_with(kPngSignature)) return readPng(file, reading, image);
  return file.starts_with(kJpegSignature) && JpegReader().read(file, reading, image);
}

}  // namespace

Image::Image(int width, int height, Pixel fill)
    : width(width), height(height), pixels(static_cast<size_t>(width) * height, fill) {}

std::optional<Image> Image::decode(std::string_view file) {
  Image image;
  if (!readFile(file, Reading::Pixels, image)) return std::nullopt;
  return image;
}

std::optional<PixelSize> Image::readSize(std::string_view file) {
  Image image;
  if (!readFile(file, Reading::SizeOnly, image)) return std::nullopt;
  return PixelSize{image.width, image.height};
}

void Image::flipRows() {
  if (pixels.empty()) return;
  // Of 5 rows, 0 and 4 trade places, then 1 and 3, and the middle one stays.
  for (int y = 0; y < height / 2; ++y) std::swap_ranges(&at(0, y), &at(0, y) + width, &at(0, height - 1 - y));
}

void Image::swapRedAndBlue() {
  for (Pixel *pixel = pixels.data(), *end = pixel + pixels.size(); pixel != end; ++pixel) {
    *pixel = {pixel->b, pixel->g, pixel->r, pixel->a};
  }
}

std::string Image::encodePng() const { return encodePlainPng(*this, Compression::Fast); }

bool Image::savePng(const std::string& path) const {
  const std::string file = encodePng();
  return !file.empty() && files().write(path, file);
}

}  // namespace engine
