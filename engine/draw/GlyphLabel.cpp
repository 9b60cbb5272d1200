/*
 * Turns text into rows of small pictures, one for each character the font has. A font comes from a
 * text file of "image", "line" and "char" entries, or from a picture cut into equal cells; fonts
 * from files stay in a cache. The label measures and draws with the same walk over its text:
 * layOut runs it with a visitor that does nothing, just to get the size, and build runs it again
 * to add the pictures to the mesh. A change to the walk therefore reaches both.
 */
#include "engine/draw/GlyphLabel.h"

#include <algorithm>
#include <sstream>

#include "engine/base/Files.h"
#include "engine/base/Utf8.h"
#include "engine/draw/Numbers.h"

namespace engine {
namespace {

// More cells than these are no font, but a wrong cell size.
constexpr int kMostCells = 4096;

// By the file found.
std::unordered_map<std::string, Ref<GlyphFont>>& loadedFonts() {
  // Never freed, so no font is destroyed while the program shuts down.
  static auto* fonts = new std::unordered_map<std::string, Ref<GlyphFont>>;
  return *fonts;
}

bool isLength(int points) { return points >= 0 && points <= kMaxImageSide; }

}  // namespace

Ref<GlyphFont> GlyphFont::load(std::string_view name) {
  std::string path = files().find(name);
  // Two names that lead to one path share a font. A failed read is not stored, so the next call
  // tries again.
  if (const auto loaded = loadedFonts().find(path); loaded != loadedFonts().end()) return loaded->second;
  Ref<GlyphFont> font = read(name);
  if (font) loadedFonts().emplace(std::move(path), font);
  return font;
}

void GlyphFont::clearCache() { loadedFonts().clear(); }

Ref<GlyphFont> GlyphFont::read(std::string_view name) {
  const auto refuse = [name](const std::string& reason) {
    reportBadFile(name, reason);
    return nullptr;
  };
  const auto text = files().read(name);
  if (!text) return refuse("is missing");

  auto font = construct<GlyphFont>();
  Ref<Picture> picture;
  std::istringstream lines(*text);
  for (std::string keyword, rest; lines >> keyword;) {
    // At the end of the text getline fails before it touches `rest`, and a last keyword without
    // values would otherwise get those of the entry before it.
    rest.clear();
    std::getline(lines >> std::ws, rest);
    if (rest.ends_with('\r')) rest.pop_back();
    if (keyword == "image" && !rest.empty()) {
      // The name counts from the font file's own folder. The picture serves the "char" entries
      // that follow, until another "image" replaces it.
      picture = pictures().get(folderOf(name) + rest);
      if (!picture) return nullptr;
    } else if (!font->readEntry(keyword, rest, picture)) {
      return refuse("has a bad line: " + keyword + " " + rest);
    }
  }
  if (font->lineHeight_ == 0 || font->glyphs_.empty())
    return refuse("is no picture font: it needs \"line\" and \"char\"");
  return font;
}

// "line" height, or "char" code x y w h advance.
bool GlyphFont::readEntry(std::string_view keyword, std::string_view values, const Picture* picture) {
  // Values that cannot be read become an empty list, which fails both count checks below.
  const std::vector<int> n = readNumbers(values).value_or(std::vector<int>());
  if (keyword == "line" && n.size() == 1 && isLength(n[0])) {
    lineHeight_ = n[0];
    return true;
  }
  if (keyword != "char" || n.size() != 6 || !picture) return false;
  const Rect rect{n[1], n[2], n[3], n[4]};
  if (n[0] < 0 || !picture->covers(rect) || !isLength(n[5])) return false;
  glyphs_[n[0]] = {picture->part(rect), static_cast<float>(n[5])};
  return true;
}

Ref<GlyphFont> GlyphFont::fromCells(const Ref<Picture>& picture, Size cell, char32_t first) {
  if (!picture || picture->cellCount(cell) == 0) return nullptr;
  auto font = construct<GlyphFont>();
  font->lineHeight_ = cell.height;
  const int count = std::min(picture->cellCount(cell), kMostCells);
  // With `first` as '0', cell 3 becomes the character '3'.
  for (int i = 0; i < count; ++i) font->glyphs_[first + i] = {picture->cell(cell, i), cell.width};
  return font;
}

const GlyphFont::Glyph* GlyphFont::glyph(char32_t character) const {
  const auto found = glyphs_.find(character);
  return found == glyphs_.end() ? nullptr : &found->second;
}

Ref<GlyphLabel> GlyphLabel::create(std::string_view text, std::string_view fontFile) {
  return make<GlyphLabel>(text, GlyphFont::load(fontFile));
}

Ref<GlyphLabel> GlyphLabel::create(std::string_view text, std::string_view pictureFile, Size cell,
                                   char32_t first) {
  return make<GlyphLabel>(text, GlyphFont::fromCells(pictures().get(pictureFile), cell, first));
}

bool GlyphLabel::init(std::string_view text, Ref<GlyphFont> font) {
  if (!font) return false;
  font_ = std::move(font);
  setText(text);
  return true;
}

void GlyphLabel::setText(std::string_view text) {
  if (text == text_) return;
  text_ = text;
  layOut();
}

// Gives `visit` each glyph with the left end of its line's middle, counted from the top left; answers the
// size.
template <class Visit>
Size GlyphLabel::walk(Visit visit) const {
  if (text_.empty()) return {};
  Size size{0, font_->lineHeight()};
  float x = 0;
  for (size_t at = 0; at < text_.size();) {
    const char32_t character = utf8::next(text_, at);
    if (character == U'\n') {
      x = 0;
      size.height += font_->lineHeight();
    } else if (const GlyphFont::Glyph* glyph = font_->glyph(character)) {
      visit(*glyph->picture, Point(x, size.height - font_->lineHeight() / 2));
      // Rimmed characters overlap, and the last one's rim counts too.
      size.width = std::max(size.width, x + std::max(glyph->advance, glyph->picture->size().width));
      x += glyph->advance;
    }
  }
  return size;
}

void GlyphLabel::layOut() {
  setSize(walk([](const Picture&, Point) {}));
  rebuild();
}

void GlyphLabel::build(Mesh& mesh) {
  walk([&](const Picture& picture, Point pen) {
    const Size glyph = picture.fullSize();
    // The walk counts down from the top, the mesh up from the foot: in a label 40 high, a glyph 16
    // high on a first line of 20 starts at 40 - 10 - 8 = 22.
    mesh.add(picture, {Point(pen.x, std::floor(size().height - pen.y - glyph.height / 2)), glyph});
  });
}

}  // namespace engine
