/*
 * Measures text with typefaces looked up by font and size, and holds the name of the default font.
 */
#include "engine/draw/Font.h"

#include "engine/base/Utf8.h"
#include "engine/draw/Typeface.h"

namespace engine {
namespace {

std::string& defaultFile() {
  static auto* file = new std::string;
  return *file;
}

}  // namespace

void setDefaultFont(std::string_view file) {
  if (file == defaultFile()) return;
  defaultFile() = file;
  // Typefaces may have been opened with the former default in place of a font that was not found,
  // so they have to be looked up anew.
  Typeface::clearCache();
}

const std::string& defaultFont() { return defaultFile(); }

float measure(std::string_view text, std::string_view font, float size) {
  const Ref<Typeface> typeface = Typeface::get(font, size);
  float width = 0;
  for (size_t at = 0; at < text.size();) width += typeface->advance(utf8::next(text, at));
  return width;
}

float lineHeight(std::string_view font, float size) { return Typeface::get(font, size)->lineHeight(); }

}  // namespace engine
