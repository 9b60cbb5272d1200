/*
 * Lays its children out in lines and splits labels that reach past the end of one. `show` adds the
 * text, `calculateAllLines` passes each child through `flow` into `m_lines` and settles the size,
 * and `updateLayout` places the lines from the top down. That order matters, since the placing
 * relies on the lines and the total height found before. The size mode decides how wide a line may
 * get.
 */
#include "Classes/Layers/Common/Texts/LinearLayout.h"

#include <algorithm>

#include "Classes/Core/RenderHelpers.h"

namespace game {
namespace {

using namespace engine;

constexpr float kUnboundedWidth = 100000;
constexpr float kEmptyLineHeight = 20;

float widthOf(const Node& node) { return node.size().width * node.scaleX(); }

}  // namespace

Ref<LinearLayout> LinearLayout::line(std::string_view text, int fontSize, Color color) {
  Ref<LinearLayout> layout = create();
  layout->m_sizeMode = kUnbounded;
  layout->show(text, fontSize, color);
  return layout;
}

Ref<LinearLayout> LinearLayout::paragraph(std::string_view text, float width, int fontSize, Color color,
                                          int align) {
  Ref<LinearLayout> layout = create();
  layout->m_sizeMode = kFixedWidth;
  layout->m_maxWidth = width;
  layout->m_layoutAlign = align;
  layout->show(text, fontSize, color);
  return layout;
}

void LinearLayout::show(std::string_view text, int fontSize, Color color) {
  addString(text, getDefaultFont(), fontSize, color);
  calculateAllLines();
  updateLayout();
}

// The alignment counts row by row through a grid of three columns: 5 is column 2 in row 1, which
// gives (1, 0.5). A value out of range is taken as bottom left.
Point LinearLayout::getLayoutAnchorPoint() const {
  constexpr int kColumns = 3;
  const int align = m_layoutAlign >= kTopLeft && m_layoutAlign <= kBottomRight ? m_layoutAlign : kBottomLeft;
  const int column = align % kColumns, row = align / kColumns;
  return {0.5 * column, 1 - 0.5 * row};
}

Point LinearLayout::getChildAnchorPoint() const { return {0, 1 - 0.5 * static_cast<int>(m_childAlign)}; }

float LinearLayout::widthLimit() const {
  if (m_sizeMode == kUnbounded) return kUnboundedWidth;
  return m_sizeMode == kFixedWidth ? m_maxWidth : size().width;
}

// Meanwhile the last of `m_lines` is the one that is being filled.
void LinearLayout::calculateAllLines() {
  const float limit = widthLimit();
  m_lines.assign(1, {});
  // The rest of a label that is cut becomes the next child.
  for (size_t index = 0; index < children().size(); ++index) flow(*children()[index], limit);
  // Without children this empties the list, and the height comes to 0.
  if (m_lines.back().width <= 0) m_lines.pop_back();
  fitLines();
}

void LinearLayout::flow(Node& child, float limit) {
  child.setAnchor(getChildAnchorPoint());
  oneLineStruct& line = m_lines.back();
  const float start = line.width, end = start + widthOf(child);
  auto* label = as<Label>(&child);
  // A label with a line break only ends the line. It does not join it, so `updateLayout` gives it
  // no place, and a line with nothing else on it still gets a height of 20.
  if (label && label->text().find('\n') != std::string::npos) {
    line.width = end;
    if (line.height == 0) line.height = kEmptyLineHeight;
    closeLine();
  } else if (end <= limit) {
    join(child);
    // A line that is exactly full is closed at once, so the next child starts on a new one.
    if (end == limit) closeLine();
  } else if (label) {
    flowAcrossLineEnd(*label, limit);
  } else {
    closeLine();
    if (start < limit) join(child);
  }
}

// With a limit of 100 and a line filled to 70, the label keeps the text that fits into 30, and the
// rest goes into a new label.
void LinearLayout::flowAcrossLineEnd(Label& label, float limit) {
  const TextStyle style = label.style();
  // A copy, because `rest` and `kept` are views into it and `setText` replaces the label's own
  // text while they are in use.
  const std::string whole = label.text();
  const float start = m_lines.back().width;
  std::string_view rest = whole;
  std::string_view kept =
      StringUnit::cutStringByWidth(rest, limit - start, style.font, static_cast<int>(style.size));
  // Nothing fits into what is left of this line, so the label gets another try on a fresh one.
  // There `start` is 0, so this cannot repeat.
  if (kept.empty() && start > 0) {
    closeLine();
    return flow(label, limit);
  }
  if (kept.empty()) {
    // A character that is wider than the whole line stands alone on one.
    kept = rest.substr(0, std::max(count_utf8_data_bytes_num(rest), 1));
    // At least one byte is taken even for a count of 0, so each rest is shorter than the one
    // before and the splitting comes to an end.
    rest.remove_prefix(kept.size());
  }
  // Has to come before `join`, which measures the label as it is then.
  label.setText(kept);
  if (!rest.empty()) add(Label::create(rest, style), label.z());
  join(label);
  closeLine();
}

void LinearLayout::join(Node& child) {
  oneLineStruct& line = m_lines.back();
  line.nodes.emplace_back(&child);
  line.width += widthOf(child);
  line.height = std::max(line.height, child.size().height * child.scaleY());
}

void LinearLayout::fitLines() {
  float widest = 0;
  m_totalHeight = 0;
  for (const oneLineStruct& line : m_lines) {
    widest = std::max(widest, line.width);
    m_totalHeight += line.height;
  }
  // The widest line becomes the fixed width, so a later calculation wraps at that width.
  if (m_sizeMode == kUnbounded) {
    m_sizeMode = kFixedWidth;
    m_maxWidth = widest;
  }
  if (m_sizeMode == kFixedWidth) setSize({m_maxWidth, m_totalHeight});
}

void LinearLayout::updateLayout() {
  const Size area = m_sizeMode == kOwnSize ? size() : Size(m_maxWidth, m_totalHeight);
  const float alignX = getLayoutAnchorPoint().x, alignY = getChildAnchorPoint().y;
  float top = area.height;
  for (const oneLineStruct& line : m_lines) {
    // A line of 120 in an area of 200 starts at 40 when centred. The height uses the anchor that
    // `flow` gave the children, so nodes of different heights line up by their tops, middles or
    // bottoms.
    Point place{(area.width - line.width) * alignX, top - line.height * (1 - alignY)};
    for (const Weak<Node>& node : line.nodes) {
      // The lines hold weak references: a child that is gone is skipped, and those after it move
      // up into its place.
      if (!node) continue;
      node->setPosition(place);
      place.x += widthOf(*node.get());
    }
    top -= line.height;
  }
}

}  // namespace game
