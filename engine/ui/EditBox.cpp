/*
 * Shows a line of text over an optional background and opens the input when the finger that landed
 * on it lifts inside. Resizing and a new background both lead to `refresh`, while `layOut` cuts or
 * shrinks the text to the current width.
 */
#include "engine/ui/EditBox.h"

#include <algorithm>

#include "engine/base/Utf8.h"

namespace engine {
namespace {

// Between the text and the left and right edges.
constexpr float kTextInset = 10;

// The longest end of the text that fits the width.
std::string_view endThatFits(std::string_view text, const TextStyle& style, float width) {
  float excess = measure(text, style.font, style.size) - width;
  size_t position = 0;
  // Drops whole characters from the front, never half of a UTF-8 sequence, and takes each one's
  // own width off the excess.
  while (excess > 0 && position < text.size()) {
    const size_t begin = position;
    utf8::next(text, position);
    excess -= measure(text.substr(begin, position - begin), style.font, style.size);
  }
  return text.substr(position);
}

}  // namespace

EditBox::EditBox() {
  inheritTouchPriority();
  setTouch(TouchMode::Single);
}

bool EditBox::init(Size size, std::string_view background, const TextStyle& style) {
  setStyle(style);
  if (!background.empty()) setBackground(NineSlice::create(background));
  setSize(size);
  return true;
}

void EditBox::setBackground(NineSlice* background) {
  replacePart(background_, Ref<NineSlice>(background), Depth::Background);
  setSize(size());
}

void EditBox::setSize(Size size) {
  TextInput::setSize(size);
  if (background_) background_->setSize(size);
  center(background_);
  refresh();
}

void EditBox::layOut(Label& label, std::string_view shown, TextStyle style) {
  // At least 1, since a box narrower than 20 would give a negative width and scale.
  const float room = std::max(size().width - 2 * kTextInset, 1.0f);
  const bool isPlaceholder = text().empty();
  // A placeholder that is too long is drawn smaller instead: its start matters.
  const float width = isPlaceholder ? std::max(room, measure(shown, style.font, style.size)) : room;
  style.box = {width, lineHeight(style.font, style.size)};
  style.vAlign = VAlign::Top;
  label.setText(endThatFits(shown, style, width));
  label.setStyle(style);
  // In a box 220 wide the room is 200: a placeholder measuring 400 is laid out at 400 and scaled
  // by 0.5, other text by 1.
  label.setScale(room / width);
  center(&label);
}

bool EditBox::onTouchBegan(Touch& touch) {
  if (!isEnabled() || !isHitAt(touch.location)) return false;
  finger_ = touch.id;
  return true;
}

void EditBox::onTouchEnded(Touch& touch) {
  if (finger_ == touch.id && isHitAt(touch.location)) open();
}

void EditBox::onScrollBegan(Node& view, Touch& touch) {
  // Once a view around the box scrolls, lifting the finger must not open the keyboard.
  if (finger_ == touch.id && isWithin(view)) finger_.reset();
}

}  // namespace engine
