#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Font.h"
#include "engine/draw/MeshNode.h"

namespace engine {

class Typeface;

// The numbers are those of the tables and layout files.
enum class HAlign { Left = 0, Center = 1, Right = 2 };
enum class VAlign { Top = 0, Center = 1, Bottom = 2 };

// A rim outside the letters. It does not change the label's size; width 0 draws none.
struct Outline {
  Color color{0, 0, 0};
  float width = 0;

  bool operator==(const Outline&) const = default;
};

struct TextStyle {
  std::string font;  // empty: the default font
  float size = 24;
  Color color{255, 255, 255};  // the node's colour; it leaves the outline as it is
  Outline outline;
  Size box;  // (0, 0) fits the text, (w, 0) wraps with free height, (w, h) wraps in a box
  HAlign hAlign = HAlign::Left;
  VAlign vAlign = VAlign::Top;

  bool operator==(const TextStyle&) const = default;
};

// UTF-8 text in a TrueType font. Its size is right as soon as text or style changes; an empty text without a
// box has none.
class Label : public MeshNode {
 public:
  // Never null.
  static Ref<Label> create(std::string_view text = {}, const TextStyle& style = {}) {
    return make<Label>(text, style);
  }
  Label();
  ~Label() override;
  using MeshNode::init;
  bool init(std::string_view text, const TextStyle& style);

  const std::string& text() const { return text_; }
  void setText(std::string_view text);

  TextStyle style() const;
  void setStyle(const TextStyle& style);
  void setFont(std::string_view font);
  void setFontSize(float size);
  void setOutline(Outline outline);
  void setBox(Size box);
  void setAlignment(HAlign horizontal, VAlign vertical);

  int lineCount() const { return static_cast<int>(lines_.size()); }
  float lineHeight() const;
  // Where a caret after the last character stands: the foot of that line, in the label's space.
  Point endOfText() const;

 protected:
  void build(Mesh& mesh) override;

 private:
  struct Line {
    size_t begin, end;  // characters
    float width;
  };

  void layOut();
  Line takeLine(size_t begin) const;
  Line withoutCutWord(Line line) const;
  Point lineOrigin(size_t index) const;
  void addGlyphs(Mesh& mesh, float outlineWidth, std::optional<Color> ownColor) const;

  std::string text_;
  TextStyle style_;
  Ref<Typeface> typeface_;
  std::u32string characters_;
  std::vector<Line> lines_;
};

}  // namespace engine
