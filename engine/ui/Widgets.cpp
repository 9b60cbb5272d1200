/*
 * Draws each kind of widget from parts that follow its state. A setter stores its value and, where
 * the look depends on it, calls `showState`, which picks picture and tint through virtual methods,
 * fits the parts to the size and greys them. Overrides call their base's `showState` at a chosen
 * point, because greying reaches only the parts that exist by then. Labels go the other way and
 * take their size from the text.
 */
#include "engine/ui/Widgets.h"

#include <algorithm>

#include "engine/draw/ColorLayer.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/EditBox.h"

namespace engine {
namespace {

constexpr int kOpaque = 255;
// What is left of its brightness to a pushed button that has no picture for that.
constexpr float kPushedBrightness = 0.75f;

}  // namespace

void ImageWidget::setPicture(Ref<Picture> picture) {
  picture_ = std::move(picture);
  // `Widget::setSize` leaves `sized_` alone, so a later picture may still change the size; a size
  // from outside fixes it.
  if (picture_ && !sized_) Widget::setSize(picture_->fullSize());
  showState();
}

void ImageWidget::setPicture(std::string_view file) { setPicture(pictures().get(file)); }

void ImageWidget::setSliced(bool sliced) {
  sliced_ = sliced;
  showState();
}

void ImageWidget::setSize(Size size) {
  sized_ = true;
  Widget::setSize(size);
  showState();
}

void ImageWidget::showState() {
  cover(face_, shownPicture(), Depth::Background);
  Widget::showState();
}

void ImageWidget::cover(Ref<Node>& part, Picture* picture, Depth depth) {
  if (!picture) return replacePart<Node>(part, nullptr, depth);
  if (sliced_) {
    if (!as<NineSlice>(part)) replacePart<Node>(part, NineSlice::create(), depth);
    as<NineSlice>(part)->setPicture(picture);
    part->setSize(size());
  } else {
    if (!as<Sprite>(part)) replacePart<Node>(part, Sprite::create(), depth);
    as<Sprite>(part)->setPicture(picture);
    // For a widget of 100 by 20 and a picture of 50 by 40 the scale is 2 and 0.5. A picture
    // without width or height would make this divide by zero.
    const Size natural = part->size();
    if (natural.width > 0 && natural.height > 0)
      part->setScale(size().width / natural.width, size().height / natural.height);
  }
  part->setColor(tint());
  center(part);
}

PanelWidget::PanelWidget() = default;
PanelWidget::~PanelWidget() = default;

void PanelWidget::setFill(Color color, int opacity) {
  fillOpacity_ = std::clamp(opacity, 0, kOpaque);
  replacePart(fill_, ColorLayer::create(color), Depth::Fill);
  showState();
}

void PanelWidget::clearFill() { replacePart<ColorLayer>(fill_, nullptr, Depth::Fill); }

void PanelWidget::setOpacity(int opacity) {
  ImageWidget::setOpacity(opacity);
  showState();
}

void PanelWidget::showState() {
  ImageWidget::showState();
  stack();
  if (!fill_) return;
  fill_->setSize(size());
  // Both opacities count: a fill of 128 in a panel at 128 is drawn at 128 * 128 / 255, about 64.
  fill_->setOpacity(fillOpacity_ * opacity() / kOpaque);
}

void PanelWidget::setStacked(bool stacked) {
  stacked_ = stacked;
  stack();
}

void PanelWidget::add(Node* child, int z, int tag) {
  ImageWidget::add(child, z, tag);
  stack();
}

// Children grow, hide and leave without telling the panel.
void PanelWidget::visit(Painter& painter) {
  stack();
  ImageWidget::visit(painter);
}

// Works down from the top, as y grows upwards. In a panel 200 high, a child 40 high with margins
// of 10 above and 5 below has its bottom at 150; with an anchor of 0.5 its y is 170, and the next
// child starts from 145.
void PanelWidget::stack() {
  if (!stacked_) return;
  float top = size().height;
  for (const Ref<Node>& child : children()) {
    Widget* widget = as<Widget>(child);
    if (!widget || !widget->isVisible()) continue;
    const float height = widget->size().height * std::abs(widget->scaleY());
    const float bottom = top - widget->margin().above - height;
    widget->setY(bottom + height * widget->anchor().y);
    top = bottom - widget->margin().below;
  }
}

void ButtonWidget::setPressedPicture(Ref<Picture> picture) {
  pressed_ = std::move(picture);
  showState();
}

void ButtonWidget::setDisabledPicture(Ref<Picture> picture) {
  disabled_ = std::move(picture);
  showState();
}

const std::string& ButtonWidget::text() const {
  static const std::string none;
  return title_ ? title_->text() : none;
}

Label& ButtonWidget::titleLabel() {
  if (!title_) {
    replacePart(title_, Label::create(), Depth::Text);
    showState();
  }
  return *title_;
}

Picture* ButtonWidget::shownPicture() const {
  if (isDim() && disabled_) return disabled_;
  return isPushed() && pressed_ ? pressed_ : picture();
}

Color ButtonWidget::tint() const {
  // A pressed picture shows the push by itself, so only a button without one is darkened: a
  // channel of 200 becomes 150.
  if (!isPushed() || pressed_) return color();
  const auto darkened = [](int channel) { return static_cast<int>(channel * kPushedBrightness); };
  return {darkened(color().r), darkened(color().g), darkened(color().b)};
}

void ButtonWidget::showState() {
  ImageWidget::showState();
  // The base has greyed a dim button. A disabled picture shows that state by itself, so this takes
  // the grey back, unless the widget is grey as a whole.
  showGrey(isDim() && !disabled_);
  center(title_);
}

void CheckWidget::setChecked(bool checked) {
  checked_ = checked;
  showState();
}

void CheckWidget::setCheckedPicture(Ref<Picture> picture) {
  checkedPicture_ = std::move(picture);
  showState();
}

void CheckWidget::showState() {
  // The mark comes before the base call, so that it is greyed with the other parts.
  cover(mark_, checked_ ? checkedPicture_.get() : nullptr, Depth::Picture);
  ButtonWidget::showState();
}

LabelWidget::LabelWidget() : label_(Label::create()) { addPart(label_, Depth::Text); }

void LabelWidget::setText(std::string_view text) {
  label_->setText(text);
  fitText();
}

void LabelWidget::setStyle(const TextStyle& style) {
  label_->setStyle(style);
  // Keeps the widget's colour in step with the style, or the next `showState` would put the old
  // one back.
  setColor(style.color);
  fitText();
}

void LabelWidget::setFont(std::string_view font) {
  label_->setFont(font);
  fitText();
}

void LabelWidget::setFontSize(float size) {
  label_->setFontSize(size);
  fitText();
}

void LabelWidget::setSize(Size box) {
  label_->setBox(box);
  fitText();
}

void LabelWidget::showState() {
  label_->setColor(color());
  Widget::showState();
}

void LabelWidget::fitText() {
  // Not the override, which sets the wrapping box and would call `fitText` again without end.
  Widget::setSize(label_->size());
  center(label_);
}

InputWidget::InputWidget() : box_(EditBox::create({})) { addPart(box_, Depth::Text); }

InputWidget::~InputWidget() = default;

const std::string& InputWidget::text() const { return box_->text(); }

void InputWidget::setText(std::string_view text) { box_->setText(text); }

void InputWidget::showState() {
  ImageWidget::showState();
  box_->setEnabled(isEnabled() && isTouchable());
  box_->setSize(size());
  center(box_);
}

}  // namespace engine
