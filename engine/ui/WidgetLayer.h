#pragma once

#include <string_view>

#include "engine/scene/Layer.h"
#include "engine/ui/Widget.h"

namespace engine {

// Shows a layout and takes the fingers for all its widgets, at one priority. The frontmost button, check or
// widget with a listener under a finger gets and swallows it; a finger on none passes on.
class WidgetLayer : public Layer {
 public:
  WidgetLayer();
  static Ref<WidgetLayer> create(Widget* root = nullptr);

  // May be null.
  Widget* root() const { return root_; }
  void setRoot(Widget* root);
  // Null without a root, without that name, or for a widget that is no `T`.
  template <class T = Widget>
  T* find(std::string_view name) const {
    return root_ ? root_->find<T>(name) : nullptr;
  }

  void onExit() override;
  bool onTouchBegan(Touch& touch) override;
  void onTouchMoved(Touch& touch) override;
  void onTouchEnded(Touch& touch) override;
  void onTouchCancelled(Touch& touch) override;
  void onScrollBegan(Node& view, Touch& touch) override;

 private:
  Widget* frontmostIn(Node& node, Point world) const;
  bool follows(const Touch& touch) const { return pressed_ && touch.id == finger_; }
  void endPress(Widget::Event event);

  Ref<Widget> root_;
  Weak<Widget> pressed_;
  int finger_ = 0;
};

}  // namespace engine
