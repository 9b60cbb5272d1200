#include "engine/draw/Label.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "engine/draw/Typeface.h"

namespace engine {
namespace {

// In parts of the font size.
constexpr float kHeavyRim = 0.18f;

bool isOfLatinWord(char32_t c) {
  return (c >= U'0' && c <= U'9') || (c >= U'A' && c <= U'Z') || (c >= U'a' && c <= U'z');
}

// How much of the room that is left over lies before the text: none, half or all, in whole points.
template <class Align>
float roomBefore(Align align, float room) {
  return std::floor(room * std::clamp(static_cast<int>(align), 0, 2) / 2);
}

}  // namespace

Label::Label() = default;

Label::~Label() = default;

bool Label::init(std::string_view text, const TextStyle& style) {
  text_ = text;
  setStyle(style);
  return true;
}

void Label::setText(std::string_view text) {
  if (text == text_) return;
  text_ = text;
  layOut();
}

TextStyle Label::style() const {
  TextStyle style = style_;
  style.color = color();
  return style;
}

void Label::setStyle(const TextStyle& style) {
  style_ = style;
  setColor(style.color);
  layOut();
}

void Label::setFont(std::string_view font) {
  style_.font = font;
  layOut();
}

void Label::setFontSize(float size) {
  style_.size = size;
  layOut();
}

void Label::setOutline(Outline outline) {
  style_.outline = outline;
  rebuild();
}

void Label::setBox(Size box) {
  style_.box = box;
  layOut();
}

void Label::setAlignment(HAlign horizontal, VAlign vertical) {
  style_.hAlign = horizontal;
  style_.vAlign = vertical;
  rebuild();
}

float Label::lineHeight() const { return typeface_ ? typeface_->lineHeight() : 0; }

void Label::layOut() {
  typeface_ = Typeface::get(style_.font, style_.size);
  characters_.clear();
  for (size_t at = 0; at < text_.size();) characters_ += utf8::next(text_, at);

  lines_.clear();
  float widest = 0;
  for (size_t begin = 0; !characters_.empty();) {
    const Line line = lines_.emplace_back(takeLine(begin));
    widest = std::max(widest, line.width);
    if (line.end == characters_.size()) break;
    begin = characters_[line.end] == U'\n' ? line.end + 1 : line.end;
  }
  const Size box = style_.box;
  setSize({box.width > 0 ? box.width : widest, box.height > 0 ? box.height : lines_.size() * lineHeight()});
  rebuild();
}

// A line holds at least one character, however narrow the box.
Label::Line Label::takeLine(size_t begin) const {
  const float limit = style_.box.width;
  Line line{begin, begin, 0};
  for (; line.end < characters_.size() && characters_[line.end] != U'\n'; ++line.end) {
    const float advance = typeface_->advance(characters_[line.end]);
    if (limit > 0 && line.end > begin && advance > 0 && line.width + advance > limit)
      return withoutCutWord(line);
    line.width += advance;
  }
  return line;
}

// A word that the line's end would cut goes to the next line, if it fits there. So does the character before
// a per cent sign or a Chinese comma or stop, which must not begin a line.
Label::Line Label::withoutCutWord(Line line) const {
  constexpr std::u32string_view kClosingMarks = U"，。、；：！？）」』》”%％";
  if (kClosingMarks.find(characters_[line.end]) != kClosingMarks.npos && line.end - line.begin > 1)
    line.width -= typeface_->advance(characters_[--line.end]);
  if (!isOfLatinWord(characters_[line.end])) return line;
  Line shorter = line;
  while (shorter.end > line.begin && isOfLatinWord(characters_[shorter.end - 1])) {
    shorter.width -= typeface_->advance(characters_[--shorter.end]);
  }
  if (shorter.end == line.begin) return line;
  float wordWidth = 0;
  for (size_t i = shorter.end; i < characters_.size() && isOfLatinWord(characters_[i]); ++i) {
    wordWidth += typeface_->advance(characters_[i]);
    if (wordWidth > style_.box.width) return line;
  }
  return shorter;
}

// The left end of the line's foot. An empty text has one line for this purpose.
Point Label::lineOrigin(size_t index) const {
  const float width = lines_.empty() ? 0 : lines_[index].width;
  const float textHeight = std::max(lineCount(), 1) * lineHeight();
  const float top = std::floor(size().height) - roomBefore(style_.vAlign, size().height - textHeight);
  return {roomBefore(style_.hAlign, size().width - width), top - (index + 1) * lineHeight()};
}

Point Label::endOfText() const {
  return lines_.empty() ? lineOrigin(0) : lineOrigin(lines_.size() - 1) + Point(lines_.back().width, 0);
}

void Label::build(Mesh& mesh) {
  if (style_.outline.width > 0) addGlyphs(mesh, style_.outline.width, style_.outline.color);
  addGlyphs(mesh, 0, {});
  // Small strokes cover their pixels only in part, and a heavy rim would shine through and drown their
  // colour.
  if (style_.outline.width >= style_.size * kHeavyRim) addGlyphs(mesh, 0, {});
}

void Label::addGlyphs(Mesh& mesh, float outlineWidth, std::optional<Color> ownColor) const {
  for (size_t index = 0; index < lines_.size(); ++index) {
    Point pen = lineOrigin(index) + Point(0, typeface_->baseLine());
    for (size_t i = lines_[index].begin; i < lines_[index].end; ++i) {
      const Typeface::Glyph& glyph = typeface_->glyph(characters_[i], outlineWidth);
      if (glyph.picture) mesh.add(*glyph.picture, {pen + glyph.corner, glyph.picture->size()}, ownColor);
      pen.x += typeface_->advance(characters_[i]);
    }
  }
}

}  // namespace engine
