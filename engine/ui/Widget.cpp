/*
 * Searches a tree of named nodes, keeps a widget's switches and passes finger events on to its
 * listener. Switches, colour and grey all end in the virtual `showState`, through which each kind
 * redraws itself. `WidgetLayer` calls `hear`, which updates the pushed look before `clicked` and
 * the listener run.
 */
#include "engine/ui/Widget.h"

#include "engine/ui/ClickSound.h"
#include "engine/ui/WidgetLayer.h"

namespace engine {

std::vector<Widget*> Widget::widgets() {
  std::vector<Widget*> found;
  std::vector<Node*> queue{this};
  for (size_t next = 0; next < queue.size(); ++next) {
    Node* const node = queue[next];
    if (Widget* widget = as<Widget>(node)) found.push_back(widget);
    for (const Ref<Node>& child : node->children())
      if (!as<WidgetLayer>(child)) queue.push_back(child);
  }
  return found;
}

Widget* Widget::find(std::string_view name) {
  for (Widget* widget : widgets())
    if (widget->name_ == name) return widget;
  return nullptr;
}

void Widget::setTouchable(bool touchable) {
  touchable_ = touchable;
  showState();
}

void Widget::setEnabled(bool enabled) {
  enabled_ = enabled;
  showState();
}

void Widget::setBright(bool bright) {
  bright_ = bright;
  showState();
}

void Widget::setColor(Color color) {
  Composite::setColor(color);
  showState();
}

void Widget::setGrey(bool grey) {
  Composite::setGrey(grey);
  showState();
}

void Widget::showGrey(bool dim) {
  for (const Ref<Node>& part : parts()) part->setGrey(dim || isGrey());
}

void Widget::onClick(Listener<Widget&> listener) {
  // An empty listener must not be wrapped: the lambda itself would count as a listener, and a
  // plain widget would go on taking fingers.
  if (!listener) return onTouch({});
  onTouch([listener = std::move(listener)](Widget& widget, int event) {
    if (event != Ended) return;
    playClickSound(kNoSound);
    listener(widget);
  });
}

bool Widget::isTouchableAt(Point world) const {
  return touchable_ && enabled_ && isOnStage() && isHitAt(world);
}

void Widget::hear(Event event, bool pushed) {
  // The listener may remove the widget from its tree, so this reference keeps it alive until the
  // call is over.
  const Ref<Widget> held = this;
  if (pushed != std::exchange(pushed_, pushed)) showState();
  if (event == Ended) clicked();
  listener_(*this, event);
}

}  // namespace engine
