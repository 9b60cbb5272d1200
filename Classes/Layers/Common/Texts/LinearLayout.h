#pragma once

#include <string_view>
#include <vector>

#include "Classes/Layers/Common/Texts/ViewGroup.h"

namespace game {

// Rich text in lines: chat, help pages, notices, prices. `line` and `paragraph` give a finished one; for more
// than one text, add them, set the fields, and call `calculateAllLines` and `updateLayout`.
class LinearLayout : public ViewGroup {
 public:
  enum SizeMode {
    // Wraps at the node's width and leaves its size alone.
    kOwnSize = 0,
    // Wraps at `m_maxWidth` and is as high as its lines.
    kFixedWidth = 1,
    // Does not wrap. Once computed, it has the fixed width of its widest line.
    kUnbounded = 2,
  };
  // Only the horizontal part shows.
  enum LayoutAlign {
    kTopLeft,
    kTopCenter,
    kTopRight,
    kLeft,
    kCenter,
    kRight,
    kBottomLeft,
    kBottomCenter,
    kBottomRight
  };
  // Where pieces of different height meet in their line.
  enum ChildAlign { kLineTop, kLineMiddle, kLineBottom };

  struct oneLineStruct {
    std::vector<engine::Weak<engine::Node>> nodes;
    float width = 0, height = 0;
  };

  static engine::Ref<LinearLayout> create() { return engine::make<LinearLayout>(); }
  // In the game's font; the size is known at once, and the anchor is the lower left corner.
  static engine::Ref<LinearLayout> line(std::string_view text, int fontSize, engine::Color color = {});
  static engine::Ref<LinearLayout> paragraph(std::string_view text, float width, int fontSize,
                                             engine::Color color = {}, int align = kBottomLeft);

  // Breaks the children into lines, cutting labels in two where a line ends, and takes its size.
  void calculateAllLines();
  // Puts the children in their places.
  void updateLayout() override;
  engine::Point getLayoutAnchorPoint() const;
  engine::Point getChildAnchorPoint() const;

  float m_maxWidth = 0;
  float m_totalHeight = 0;
  int m_layoutAlign = kBottomLeft;
  ChildAlign m_childAlign = kLineBottom;
  SizeMode m_sizeMode = kOwnSize;
  std::vector<oneLineStruct> m_lines;

 private:
  void show(std::string_view text, int fontSize, engine::Color color);
  float widthLimit() const;
  void flow(engine::Node& child, float limit);
  void flowAcrossLineEnd(engine::Label& label, float limit);
  void join(engine::Node& child);
  void closeLine() { m_lines.emplace_back(); }
  void fitLines();
};

}  // namespace game
