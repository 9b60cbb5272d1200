#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/ui/WidgetLayer.h"
#include "engine/ui/Widgets.h"

namespace game {

// The part of a screen that comes from a layout file, as large as its root widget.
//
//   layout_ = LayoutLayer::create("ui/mail.json");
//   layout_->setText("title", mail.title);
//   layout_->onClick("close_button", [this] { remove(); });
class LayoutLayer : public engine::WidgetLayer {
 public:
  // Never null: a missing or damaged file is logged and gives an empty layout. Without a priority it takes
  // that of its layer.
  static engine::Ref<LayoutLayer> create(std::string_view file, std::optional<int> priority = {});

  // For a widget that is missing or is no `T`, the log names it and a hidden one stands in.
  template <class T = engine::Widget>
  T& widget(std::string_view name) {
    if (T* found = find<T>(name)) return *found;
    const engine::Ref<T> standIn = T::create();
    adoptStandIn(name, *standIn);
    return *standIn;
  }
  void setText(std::string_view labelName, std::string_view text);
  void onClick(std::string_view name, engine::Listener<engine::Widget&> listener);

 private:
  void adoptStandIn(std::string_view name, engine::Widget& standIn);

  std::string file_;
};

}  // namespace game
