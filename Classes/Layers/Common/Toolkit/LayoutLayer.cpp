#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Util/WarnOnce.h"

namespace game {

using namespace engine;

Ref<LayoutLayer> LayoutLayer::create(std::string_view file, std::optional<int> priority) {
  Ref<LayoutLayer> layer = make<LayoutLayer>();
  const Ref<Widget> root = createWidgetFromJsonFile(file);
  layer->file_ = file;
  layer->setRoot(root ? root : Widget::create());
  layer->setSize(layer->root()->size());
  if (priority) layer->setTouchPriority(*priority);
  return layer;
}

void LayoutLayer::setText(std::string_view labelName, std::string_view text) {
  widget<LabelWidget>(labelName).setText(text);
}

void LayoutLayer::onClick(std::string_view name, Listener<Widget&> listener) {
  widget(name).onClick(std::move(listener));
}

void LayoutLayer::adoptStandIn(std::string_view name, Widget& standIn) {
  warnOnce("layouts", file_ + ": no widget \"" + std::string(name) + "\" of the kind that its screen needs");
  standIn.setName(name);
  standIn.setVisible(false);
  root()->add(&standIn);
}

}  // namespace game
