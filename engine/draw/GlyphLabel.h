#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/draw/MeshNode.h"

namespace engine {

// Characters that are parts of one picture.
class GlyphFont : public Object {
 public:
  struct Glyph {
    Ref<Picture> picture;
    float advance;
  };

  // A ".fnt" file, read once. Null, and one warning in the log, for a missing or damaged one.
  static Ref<GlyphFont> load(std::string_view name);
  // Equal cells, row by row from the top left, for the characters from `first` on. Null for a null picture or
  // one smaller than a cell.
  static Ref<GlyphFont> fromCells(const Ref<Picture>& picture, Size cell, char32_t first);
  static void clearCache();

  // Null for a character that the font does not have.
  const Glyph* glyph(char32_t character) const;
  float lineHeight() const { return lineHeight_; }

 private:
  static Ref<GlyphFont> read(std::string_view name);
  bool readEntry(std::string_view keyword, std::string_view values, const Picture* picture);

  std::unordered_map<char32_t, Glyph> glyphs_;
  float lineHeight_ = 0;
};

// Text in painted characters, such as the damage numbers of a fight. Characters that the font lacks are
// skipped. The node's colour tints them; white keeps their own colours.
class GlyphLabel : public MeshNode {
 public:
  // Null when the font or the picture is missing.
  static Ref<GlyphLabel> create(std::string_view text, std::string_view fontFile);
  static Ref<GlyphLabel> create(std::string_view text, std::string_view pictureFile, Size cell,
                                char32_t first);
  using MeshNode::init;
  bool init(std::string_view text, Ref<GlyphFont> font);

  const std::string& text() const { return text_; }
  void setText(std::string_view text);

 protected:
  void build(Mesh& mesh) override;

 private:
  void layOut();
  template <class Visit>
  Size walk(Visit visit) const;

  Ref<GlyphFont> font_;
  std::string text_;
};

}  // namespace engine
