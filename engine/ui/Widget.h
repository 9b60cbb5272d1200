#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Composite.h"
#include "engine/ui/Listener.h"

namespace engine {

// A named node of a layout file; Widgets.h has the kinds. It gets its fingers from the `WidgetLayer` above
// it. Plain nodes may be added to it, and `removeAll` leaves its own look.
class Widget : public Composite {
 public:
  // `Ended`: lifted on the widget. Every other end of a finger is `Cancelled`.
  enum Event { Began = 0, Moved = 1, Ended = 2, Cancelled = 3 };
  // The room that a stacking panel leaves around it.
  struct Margin {
    float above = 0, below = 0;
  };

  static Ref<Widget> create() { return make<Widget>(); }

  const std::string& name() const { return name_; }
  void setName(std::string_view name) { name_ = name; }
  // Itself and the widgets below it, breadth first, without those of other widget layers.
  std::vector<Widget*> widgets();
  // The first of them with this name; null when there is none or it is no `T`.
  Widget* find(std::string_view name);
  template <class T>
  T* find(std::string_view name) {
    return as<T>(find(name));
  }

  // Three separate switches. A widget takes fingers while it is touchable and enabled, and is drawn grey
  // unless it is bright and enabled.
  bool isTouchable() const { return touchable_; }
  void setTouchable(bool touchable);
  bool isEnabled() const { return enabled_; }
  void setEnabled(bool enabled);
  bool isBright() const { return bright_; }
  void setBright(bool bright);
  // Whether a finger is on it.
  bool isPushed() const { return pushed_; }
  // Tints its picture or text.
  void setColor(Color color) override;
  void setGrey(bool grey) override;

  Margin margin() const { return margin_; }
  void setMargin(Margin margin) { margin_ = margin; }

  // There is one listener, which takes `(Widget&, int event)`; an empty one takes it off.
  void onTouch(Listener<Widget&, int> listener) { listener_ = std::move(listener); }
  // Sets a listener that hears only `Ended`. It takes the widget, or nothing.
  void onClick(Listener<Widget&> listener);

 protected:
  bool isDim() const { return !bright_ || !enabled_; }
  // Whether it takes fingers without a listener too.
  virtual bool isControl() const { return false; }
  // Before the listener hears `Ended`.
  virtual void clicked() {}
  // It was pushed, let go, dimmed, brightened or tinted.
  virtual void showState() { showGrey(isDim()); }
  // Greys the parts when `dim`, or when the widget itself is grey.
  void showGrey(bool dim);

 private:
  friend class WidgetLayer;
  bool wantsFingers() const { return isControl() || listener_; }
  bool isTouchableAt(Point world) const;
  void hear(Event event, bool pushed);

  std::string name_;
  Listener<Widget&, int> listener_;
  Margin margin_;
  bool touchable_ = true, enabled_ = true, bright_ = true, pushed_ = false;
};

}  // namespace engine
