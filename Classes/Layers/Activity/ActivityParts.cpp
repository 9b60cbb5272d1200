/*
 * Holds the helpers that several activity pages share: turning a card, replacing layout widgets
 * and letting items fly. For a flight, readyToFly fills a group first and flyGroup then launches
 * that same group.
 */
#include "Classes/Layers/Activity/ActivityParts.h"

#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Items/FlyItemLayer.h"
#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "engine/scene/Actions.h"

namespace game {

using namespace engine;

Action turnCardAction(std::function<void()> showFace) {
  constexpr double kHalfSeconds = 0.5;
  constexpr float kQuarter = 90;
  // The first quarter ends on edge, where the face is put in. The second runs from 270 to 360, so
  // the card ends flat and the right way round.
  return act::seq{act::turnOver(kHalfSeconds, 0, kQuarter), act::call(std::move(showFace)),
                  act::turnOver(kHalfSeconds, 3 * kQuarter, kQuarter)};
}

void ActivityCard::turnCard(int itemId) {
  if (isShowCard()) return;
  // Set before the animation, so isShowCard is true at once and another call during the turn is
  // ignored.
  itemId_ = itemId;
  run(turnCardAction([this] {
    removeAll();
    createItem();
  }));
}

void switchWidget(Widget& widget, bool on) {
  widget.setEnabled(on);
  widget.setBright(on);
}

void setDescription(LayoutLayer& layout, std::string_view labelName, int textId) {
  auto& label = layout.widget<LabelWidget>(labelName);
  label.setText(localText(textId));
  label.setAlignment(label.style().hAlign, VAlign::Top);
}

void replaceWidget(LayoutLayer& layout, std::string_view name, Node* node) {
  Widget& place = layout.widget(name);
  place.setVisible(false);
  UIWidgetHelper::setNodePos(&place, node);
  layout.add(node);
}

FlyItemGroup& flyingGroup(int number) {
  // Without a scene there is no layer that would keep the group.
  static FlyItemGroup homeless;
  const Ref<FlyItemLayer> layer = FlyItemLayer::shareFly();
  return layer->parent() ? layer->getGroup(number) : homeless;
}

void readyToFly(int itemId, Node* source, int group) {
  // Whatever was left in the group would otherwise fly along.
  flyingGroup(group).clearItem();
  flyingGroup(group).pushItem(itemId, source, 0);
}

void flyGroup(int group) {
  // The locations are worked out just before the start.
  flyingGroup(group).calLocation(true);
  flyingGroup(group).flyAllItem();
}

}  // namespace game
