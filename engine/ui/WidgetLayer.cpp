/*
 * Leads one finger at a time to the widget under it. `onTouchBegan` finds that widget and
 * remembers it weakly with the finger's id; later events go to it alone, until `endPress` forgets
 * it with `Ended` or `Cancelled`. A scroll, a new press or the layer's exit cancels it as well.
 */
#include "engine/ui/WidgetLayer.h"

namespace engine {

WidgetLayer::WidgetLayer() {
  inheritTouchPriority();
  setTouch(TouchMode::Single);
}

Ref<WidgetLayer> WidgetLayer::create(Widget* root) {
  Ref<WidgetLayer> layer = make<WidgetLayer>();
  layer->setRoot(root);
  return layer;
}

void WidgetLayer::setRoot(Widget* root) {
  if (root == root_) return;
  if (const Ref<Widget> old = std::exchange(root_, root)) old->remove();
  add(root);
}

// Against the drawing order, in which children below z 0 lie behind their parent.
Widget* WidgetLayer::frontmostIn(Node& node, Point world) const {
  if (!node.isVisible() || (&node != this && as<WidgetLayer>(&node))) return nullptr;
  Widget* own = as<Widget>(&node);
  if (own && !(own->wantsFingers() && own->isTouchableAt(world))) own = nullptr;
  for (auto child = node.children().rbegin(); child != node.children().rend(); ++child) {
    // Children are tried from the last to the first: with z of -1, 0 and 2 the order is 2, 0, the
    // widget itself. When the widget does not take the finger, the child at -1 gets its turn too.
    if (own && (*child)->z() < 0) break;
    if (Widget* found = frontmostIn(**child, world)) return found;
  }
  return own;
}

void WidgetLayer::endPress(Widget::Event event) {
  // `pressed_` is emptied first, so a listener that takes the layer off the stage does not hear
  // `Cancelled` from `onExit` after its `Ended`.
  if (const Ref<Widget> widget = std::exchange(pressed_, nullptr).lock()) widget->hear(event, false);
}

void WidgetLayer::onExit() {
  Layer::onExit();
  endPress(Widget::Cancelled);
}

bool WidgetLayer::onTouchBegan(Touch& touch) {
  const Ref<Widget> widget = frontmostIn(*this, touch.location);
  if (!widget) return false;
  endPress(Widget::Cancelled);
  pressed_ = widget;
  finger_ = touch.id;
  widget->hear(Widget::Began, true);
  return true;
}

void WidgetLayer::onTouchMoved(Touch& touch) {
  if (follows(touch)) pressed_->hear(Widget::Moved, pressed_->isTouchableAt(touch.location));
}

void WidgetLayer::onTouchEnded(Touch& touch) {
  if (follows(touch)) endPress(pressed_->isTouchableAt(touch.location) ? Widget::Ended : Widget::Cancelled);
}

void WidgetLayer::onTouchCancelled(Touch& touch) {
  if (follows(touch)) endPress(Widget::Cancelled);
}

void WidgetLayer::onScrollBegan(Node& view, Touch& touch) {
  if (follows(touch) && pressed_->isWithin(view)) endPress(Widget::Cancelled);
}

}  // namespace engine
