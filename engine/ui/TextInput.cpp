/*
 * Edits a text at its end and shows it through a label that the subclass lays out. `open` turns
 * the shared keyboard to this input, and `insert` and `deleteBackward` carry out the typing.
 * Changes of text, style or opacity go through `refresh`, which lays out the label and then places
 * the caret. The caret and the finger watch exist only between `opened` and `closed`.
 */
#include "engine/ui/TextInput.h"

#include <limits>

#include "engine/base/Utf8.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Keyboard.h"

namespace engine {
namespace {

constexpr std::string_view kPasswordDot = "•";
constexpr float kCaretWidth = 2;
constexpr double kCaretBlinkSeconds = 0.5;
// A placeholder is paler than a text of the same colour.
constexpr float kPlaceholderStrength = 0.6f;

// Line breaks and tabs lie below the space, so a pasted text loses them.
bool isControlCharacter(char32_t character) {
  return character < U' ' || (character >= 0x7F && character < 0xA0);
}

}  // namespace

// Sees every finger before anyone can swallow it, and closes the input when one lands elsewhere, also on a
// page that has opened over it.
class TextInput::FingerWatch : public Node {
 public:
  FingerWatch() {
    setTouchPriority(std::numeric_limits<int>::min());
    setTouchClaim(Watch);
    setTouch(TouchMode::Single);
  }

  bool onTouchBegan(Touch& touch) override {
    if (!parent()->isHitAt(touch.location)) keyboard().close();
    // Refused in either case, since the watch needs nothing but the place where the finger lands.
    return false;
  }
};

TextInput::TextInput() : label_(Label::create()) { addPart(label_, Depth::Text); }

int TextInput::length() const { return static_cast<int>(utf8::length(text_)); }

void TextInput::setText(std::string_view text) {
  text_ = text;
  refresh();
}

void TextInput::setPlaceholder(std::string_view text) {
  placeholder_ = text;
  refresh();
}

void TextInput::setStyle(const TextStyle& style) {
  style_ = placeholderStyle_ = style;
  // Also refreshes, so both styles have to be stored before it. Called alone, it leaves the
  // placeholder's colour as it is.
  setColor(style.color);
}

void TextInput::setPlaceholderStyle(const TextStyle& style) {
  placeholderStyle_ = style;
  refresh();
}

void TextInput::setColor(Color color) {
  Composite::setColor(color);
  style_.color = color;
  refresh();
}

void TextInput::setOpacity(int opacity) {
  Composite::setOpacity(opacity);
  refresh();
}

void TextInput::setPassword(bool password) {
  password_ = password;
  refresh();
}

void TextInput::setEnabled(bool enabled) {
  enabled_ = enabled;
  if (!enabled) close();
}

void TextInput::open() {
  if (enabled_ && isOnStage()) keyboard().turnTo(this);
}

void TextInput::close() {
  // Without the check this would close the keyboard of another input.
  if (isOpen()) keyboard().close();
}

bool TextInput::isOpen() const { return keyboard().input() == this; }

void TextInput::onExit() {
  Composite::onExit();
  close();
}

void TextInput::opened() {
  replacePart<Node>(watch_, construct<FingerWatch>(), Depth::Fill);
  replacePart<Node>(caret_, ColorLayer::create(style_.color), Depth::Text);
  caret_->run(act::forever(
      act::seq{act::wait(kCaretBlinkSeconds), act::hide(), act::wait(kCaretBlinkSeconds), act::show()}));
  placeCaret();
}

void TextInput::closed() {
  // The members are null before the parts go, so a refresh during the removal places no caret.
  removePart(std::exchange(watch_, nullptr));
  removePart(std::exchange(caret_, nullptr));
}

bool TextInput::accepts(char32_t character, std::string_view bytes) const {
  if (character == utf8::kBroken || isControlCharacter(character)) return false;
  if (mode_ == InputMode::Numeric && (character < U'0' || character > U'9')) return false;
  // Counts what this insertion has added so far: with a limit of 5 and 3 characters present, a
  // paste of 4 adds 2.
  if (maxLength_ > 0 && length() >= maxLength_) return false;
  // Asked last, so the callback hears only of characters that passed the other rules.
  return !(refuses_ && refuses_(bytes));
}

// Character by character, so that a pasted text meets the same limits as a typed one.
void TextInput::insert(std::string_view text) {
  bool inserted = false;
  for (size_t position = 0; position < text.size();) {
    const size_t begin = position;
    const char32_t character = utf8::next(text, position);
    const std::string_view bytes = text.substr(begin, position - begin);
    if (!accepts(character, bytes)) continue;
    text_ += bytes;
    inserted = true;
  }
  // A paste is reported once as a whole, and not at all if each character was refused.
  if (!inserted) return;
  refresh();
  changed_(*this);
}

void TextInput::deleteBackward() {
  if (text_.empty()) return;
  // Cuts in front of a whole character, not a byte: "aé" has three bytes and its prefix of one
  // character has one, so both bytes of the é go.
  text_.resize(utf8::prefix(text_, length() - 1).size());
  refresh();
  changed_(*this);
}

std::string TextInput::shownText() const {
  if (text_.empty()) return placeholder_;
  if (!password_) return text_;
  std::string dots;
  for (int count = length(); count > 0; --count) dots += kPasswordDot;
  return dots;
}

void TextInput::refresh() {
  TextStyle style = text_.empty() ? placeholderStyle_ : style_;
  style.box = {};
  layOut(*label_, shownText(), std::move(style));
  // An opacity of 200 shows the placeholder at 120.
  label_->setOpacity(text_.empty() ? static_cast<int>(opacity() * kPlaceholderStrength) : opacity());
  placeCaret();
}

void TextInput::placeCaret() {
  if (!caret_) return;
  const Rect box = label_->boundingBox();
  // Taken from the text's style even while the placeholder shows, since the caret marks where
  // typed characters will stand.
  const float height = lineHeight(style_.font, style_.size);
  caret_->setColor(style_.color);
  caret_->setSize({kCaretWidth, height});
  if (!text_.empty()) return caret_->setPosition(box.origin() + label_->endOfText());
  // No text: where its first character will stand.
  const float share = static_cast<float>(style_.hAlign) / static_cast<float>(HAlign::Right);
  caret_->setPosition({box.x + box.width * share, box.top() - height});
}

}  // namespace engine
