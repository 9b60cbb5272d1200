#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Picture files may come from the network; wider or higher ones are refused.
constexpr int kMaxImageSide = 4096;

struct Pixel {
  uint8_t r = 0, g = 0, b = 0, a = 0;
  bool operator==(const Pixel&) const = default;
};

struct PixelSize {
  int width = 0, height = 0;
};

// Pixels in memory, row by row from the top, with the colours already multiplied by the opacity.
// Needs no renderer and may be used on any thread.
struct Image {
  int width = 0, height = 0;
  std::vector<Pixel> pixels;

  Image() = default;
  Image(int width, int height, Pixel fill = {});

  // Both read the bytes of a PNG or JPEG file and give nothing for a damaged or oversized one.
  static std::optional<Image> decode(std::string_view file);
  static std::optional<PixelSize> readSize(std::string_view file);

  Pixel& at(int x, int y) { return pixels[static_cast<size_t>(y) * width + x]; }
  Pixel at(int x, int y) const { return pixels[static_cast<size_t>(y) * width + x]; }
  void flipRows();
  void swapRedAndBlue();
  // The bytes of a PNG file; empty for an image without pixels.
  std::string encodePng() const;
  // A relative path lies in the writable folder.
  bool savePng(const std::string& path) const;
};

}  // namespace engine
