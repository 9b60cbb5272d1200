#pragma once

#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/draw/Picture.h"

struct FT_SizeRec_;

namespace engine {

// One font at one size: the widths of its characters and their white pictures, each made once.
class Typeface : public Object {
 public:
  struct Glyph {
    Ref<Picture> picture;  // null for a blank
    Point corner;          // its lower left corner, from the pen on the base line
  };

  // How much a character covers of each pixel, row by row from the top.
  struct Shape {
    float advance = 0;
    Point corner;
    int width = 0, height = 0;
    std::vector<uint8_t> coverage;
  };

  // Never null: falls back to the default font, and without that to blank boxes.
  static Ref<Typeface> get(std::string_view font, float size);
  static void clearCache();

  class File;
  bool init(Ref<File> file, float size);
  Typeface();
  ~Typeface() override;

  float lineHeight() const { return lineHeight_; }
  // From the foot of a line up to its base line.
  float baseLine() const { return baseLine_; }
  // False for a character that is drawn as a blank box.
  bool has(char32_t character) const;
  // Whole points.
  float advance(char32_t character);
  // With an outline width, the character grown by that much on all sides.
  const Glyph& glyph(char32_t character, float outlineWidth);

 private:
  bool load(char32_t character) const;
  const Shape& shape(char32_t character);
  Shape render(char32_t character) const;
  Shape blankBox(char32_t character) const;

  Ref<File> file_;
  FT_SizeRec_* scaling_ = nullptr;
  float size_ = 0;
  float lineHeight_ = 0;
  float baseLine_ = 0;
  std::unordered_map<char32_t, Shape> shapes_;
  std::unordered_map<uint64_t, Glyph> glyphs_;  // by outline width and character
};

}  // namespace engine
