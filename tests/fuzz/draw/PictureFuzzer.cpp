#include <cstdlib>

#include "engine/draw/Image.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::string_view file(reinterpret_cast<const char*>(data), size);
  const auto header = engine::Image::readSize(file);
  const auto image = engine::Image::decode(file);
  // A screen must be laid out the same with and without a renderer.
  if (image && (!header || header->width != image->width || header->height != image->height)) std::abort();
  return 0;
}
