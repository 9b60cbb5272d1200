/*
 * Turns the touches of one finger into press, drag-out, release and cancel events for its
 * handlers, and shows the face that fits its state. finger_ says which finger the button follows,
 * and pushed_ whether that finger is over it. A change of title, background, size or state goes
 * through showState, which lays out the title and the backgrounds anew. Handlers may change the
 * button, so its own state is settled before they are called.
 */
#include "engine/ui/Button.h"

#include <algorithm>

namespace engine {
namespace {

constexpr float kPressedZoom = 1.1f;
// Between the title and the edge of a background that grows to hold it.
constexpr Size kTitleMargin{8, 2};

}  // namespace

Button::Button() : label_(Label::create()) {
  addPart(label_, Depth::Text);
  inheritTouchPriority();
  setTouch(TouchMode::Single);
}

Ref<Button> Button::create(std::string_view title, std::string_view background, const TextStyle& style) {
  return make<Button>(title, background, style);
}

bool Button::init(std::string_view title, std::string_view background, const TextStyle& style) {
  setTitleStyle(style);
  setTitle(title);
  setBackground(background);
  return true;
}

void Button::on(int events, Handler handler, std::string_view key) {
  // Events are bound once for a key: with Press already bound under it, asking for Press and
  // Release adds the new handler for Release alone. An empty key never matches.
  for (const Binding& binding : bindings_)
    if (!key.empty() && binding.key == key) events &= ~binding.events;
  if (events != 0) bindings_.push_back({events, std::move(handler), std::string(key)});
}

void Button::send(Event event) {
  // A handler may let go of the button or bind more handlers, hence the reference held here and
  // the copy of the list below.
  const Ref<Button> held = this;
  if (event == Release) playClickSound(soundId_);
  for (const Binding& binding : std::vector(bindings_))
    if (binding.events & event) binding.handler(*this, event);
}

void Button::setTitle(std::string_view title, State state) {
  faces_[state].title = title;
  showState();
}

void Button::setTitleColor(Color color, State state) {
  faces_[state].titleColor = color;
  showState();
}

void Button::setTitleStyle(const TextStyle& style) {
  label_->setStyle(style);
  setTitleColor(style.color);
}

void Button::setBackground(NineSlice* background, State state) {
  replacePart(faces_[state].background, Ref<NineSlice>(background), Depth::Background);
  showState();
}

void Button::setBackground(std::string_view file, State state) {
  setBackground(file.empty() ? nullptr : NineSlice::create(file), state);
}

void Button::setSize(Size size) {
  preferredSize_ = size;
  showState();
}

void Button::setColor(Color color) {
  Composite::setColor(color);
  for (const State state : {Normal, Highlighted})
    if (background(state)) background(state)->setColor(color);
}

Button::State Button::state() const {
  if (!enabled_) return Disabled;
  return pushed_ || highlighted_ ? Highlighted : Normal;
}

void Button::setEnabled(bool enabled) {
  enabled_ = enabled;
  showState();
  if (!enabled) cancelPress();
}

void Button::setHighlighted(bool highlighted) {
  highlighted_ = highlighted;
  showState();
}

void Button::showState() {
  const Face &face = faces_[state()], &normal = faces_[Normal];
  label_->setText(face.title ? *face.title : normal.title.value_or(""));
  label_->setColor(face.titleColor.value_or(normal.titleColor.value_or(Color())));
  // The title is set before this, as the fitting size is measured from it.
  Composite::setSize(preferredSize_ ? *preferredSize_ : fittingSize());
  center(label_);

  const NineSlice* shown =
      face.background && face.background->picture() ? face.background : normal.background;
  for (const Face& each : faces_) {
    if (!each.background) continue;
    each.background->setVisible(each.background == shown);
    each.background->setSize(size());
    center(each.background);
  }
}

// A 100 by 40 picture under a 120 by 20 title gives 136 by 40: the title with 8 on either side is
// wider than the picture, but with 2 above and below it is still lower.
Size Button::fittingSize() const {
  const Size title = label_->size();
  if (!background() || !background()->picture()) return title;
  const Size picture = background()->picture()->fullSize();
  if (label_->text().empty()) return picture;
  return {std::max(picture.width, title.width + 2 * kTitleMargin.width),
          std::max(picture.height, title.height + 2 * kTitleMargin.height)};
}

// The old zoom is undone before a new one is applied, so repeated pushes do not add up: 1 goes to
// 1.1, back to 1, then to 1.1.
void Button::setPushed(bool pushed) {
  pushed_ = pushed;
  const Point scale(scaleX(), scaleY());
  // A scale that was set under the finger is not the button's to undo.
  if (restingScale_ && scale == *restingScale_ * kPressedZoom) setScale(restingScale_->x, restingScale_->y);
  restingScale_.reset();
  if (pushed && zoomOnPress_) {
    restingScale_ = Point(scaleX(), scaleY());
    setScale(scaleX() * kPressedZoom, scaleY() * kPressedZoom);
  }
  showState();
}

void Button::cancelPress() {
  // finger_ is emptied before Cancel is sent, so a handler that disables the button in turn does
  // not cancel twice.
  if (!std::exchange(finger_, std::nullopt)) return;
  setPushed(false);
  send(Cancel);
}

void Button::onExit() {
  Composite::onExit();
  cancelPress();
}

bool Button::onTouchBegan(Touch& touch) {
  if (!enabled_ || !isHitAt(touch.location)) return false;
  // A second finger takes the button over; the press of the first ends with Cancel.
  cancelPress();
  finger_ = touch.id;
  setPushed(true);
  send(Press);
  return true;
}

void Button::onTouchMoved(Touch& touch) {
  if (finger_ != touch.id || isHitAt(touch.location) == pushed_) return;
  setPushed(!pushed_);
  if (!pushed_) send(DragOut);
}

void Button::onTouchEnded(Touch& touch) {
  if (finger_ != touch.id) return;
  const bool inside = isHitAt(touch.location), wasInside = pushed_;
  finger_.reset();
  setPushed(false);
  // A finger lifted outside sends DragOut only if it was last known inside; otherwise that was
  // sent already.
  if (inside || wasInside) send(inside ? Release : DragOut);
}

void Button::onTouchCancelled(Touch& touch) {
  if (finger_ == touch.id) cancelPress();
}

void Button::onScrollBegan(Node& view, Touch& touch) {
  if (finger_ == touch.id && isWithin(view)) cancelPress();
}

}  // namespace engine
