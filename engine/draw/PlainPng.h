// Nearly every picture of a game is a PNG file of the plainest kind: four bytes to a pixel, not interlaced,
// no gamma. Reading these here takes a fraction of libpng's time, which is most of what opening a page costs.
#pragma once

#include <string_view>

#include "engine/draw/Image.h"

namespace engine {

// Gives pixels to an image that has the file's size already; the colours are not multiplied by the opacity.
// False for a file of another kind, and for a damaged one.
bool readPlainPng(std::string_view file, Image& image);

// The numbers are libdeflate's levels.
enum class Compression { None = 0, Fast = 1 };
// The bytes of the file; empty for an image without pixels.
std::string encodePlainPng(Image image, Compression compression);

}  // namespace engine
