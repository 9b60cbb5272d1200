/*
 * Fits typed text into a label. `showWithinBox` first lets `asOneLine` replace what would break a
 * line, then the height of the box decides: one line is cut by its measured width, a paragraph by
 * a search for the number of characters that fit. The two functions that add a row send their text
 * down the same path; `withoutColorTags` stands apart from it.
 */
#include "Classes/Layers/Common/Texts/TypedText.h"

#include "Classes/Layers/Common/Texts/StringUnit.h"
#include "engine/base/Utf8.h"

namespace game {
namespace {

using namespace engine;

constexpr std::string_view kEllipsis = "…";
constexpr size_t kColorTagLength = 10;
// No box holds more; it spares the measuring of a text without end.
constexpr size_t kMostCharacters = 2000;

void showOneLine(Label& label, const std::string& line) {
  const TextStyle style = label.style();
  const float width = style.box.width;
  if (width <= 0 || measure(line, style.font, style.size) <= width) return label.setText(line);
  std::string_view rest = line;
  // The ellipsis gets its room first: a box of 100 and an ellipsis of 12 leave 88. In a box
  // narrower than the ellipsis the room is negative, nothing is kept, and the ellipsis stands
  // alone.
  const float room = width - measure(kEllipsis, style.font, style.size);
  std::string kept(StringUnit::cutStringByWidth(rest, room, style.font, static_cast<int>(style.size)));
  label.setText(kept.append(kEllipsis));
}

void showParagraph(Label& label, const std::string& text) {
  const Size box = label.style().box;
  // A box 50 high with lines of 20 holds 2 whole lines. One is allowed even when the box is lower
  // than a line.
  const int mostLines = std::max(static_cast<int>(box.height / label.lineHeight()), 1);
  const auto fits = [&](std::string_view shown) {
    // The label itself does the measuring, so each trial leaves its text in it.
    label.setText(shown);
    return label.lineCount() <= mostLines;
  };
  const auto cutAt = [&](size_t count) { return std::string(utf8::prefix(text, count)).append(kEllipsis); };
  // Without a height the label counts all its lines.
  label.setBox({box.width, 0});
  if (!fits(text)) {
    // `fitting` is the longest cut taken to fit, `tooMany` one that does not; they close in until
    // they are neighbours. With 8 characters of which 5 fit, it tries 4, 6 and 5. A cut of 0, the
    // bare ellipsis, is accepted untried.
    size_t fitting = 0, tooMany = utf8::length(text);
    while (tooMany - fitting > 1) {
      const size_t middle = (fitting + tooMany) / 2;
      (fits(cutAt(middle)) ? fitting : tooMany) = middle;
    }
    // The last trial may have been one that was too long, so the chosen cut is set again.
    label.setText(cutAt(fitting));
  }
  label.setBox(box);
}

}  // namespace

std::string asOneLine(std::string_view text) {
  std::string line;
  line.reserve(text.size());
  for (size_t position = 0; position < text.size();) {
    const size_t start = position;
    // This call moves `position` on, which is why the loop has no step of its own.
    const char32_t character = utf8::next(text, position);
    if (character < ' ')
      line += ' ';
    else if (character == utf8::kBroken)
      line += '?';
    else
      line += text.substr(start, position - start);
  }
  return line;
}

void showWithinBox(Label& label, std::string_view text) {
  const std::string line = asOneLine(utf8::prefix(text, kMostCharacters));
  label.style().box.height > 0 ? showParagraph(label, line) : showOneLine(label, line);
}

Ref<Label> addWithinBox(int row, Node* parent, std::string_view text, const RowOptions& options) {
  Ref<Label> label = Rows().add<Label>(row, parent, options);
  showWithinBox(*label, text);
  return label;
}

Ref<Label> addAfterCaption(int row, Node* parent, std::string_view text, const RowOptions& options) {
  Ref<Label> label = Rows().add<Label>(row, parent, options);
  // The row's own text is copied before the label is overwritten, and shares the box with what
  // follows it.
  showWithinBox(*label, std::string(label->text()).append(text));
  return label;
}

std::string withoutColorTags(std::string_view text) {
  std::string plain;
  while (!text.empty()) {
    const char first = text.front();
    if (first != '{' && first != '}') plain += first;
    // The tag is counted in characters but removed in bytes, so none is split: {#00ff0000Hi} loses
    // ten and leaves Hi. Other text may go byte by byte, because a brace does not occur inside a
    // longer UTF-8 character.
    text.remove_prefix(first == '{' ? utf8::prefix(text, kColorTagLength).size() : 1);
  }
  return plain;
}

}  // namespace game
