/*
 * Wraps the text at the width of `box_`, then grows the field around the finished label.
 */
#include "engine/ui/TextField.h"

#include <algorithm>

namespace engine {

bool TextField::init(std::string_view placeholder, const TextStyle& style) {
  box_ = style.box;
  setStyle(style);
  setPlaceholder(placeholder);
  return true;
}

void TextField::setSize(Size box) {
  box_ = box;
  refresh();
}

void TextField::layOut(Label& label, std::string_view shown, TextStyle style) {
  style.box = {box_.width, 0};
  label.setText(shown);
  label.setStyle(style);
  // The base's setter is named because the field's own would store the grown size as its box and
  // refresh again, without end.
  TextInput::setSize({std::max(box_.width, label.size().width), std::max(box_.height, label.size().height)});
  label.setAnchor({0, 1});
  label.setPosition({0, size().height});
}

}  // namespace engine
