/*
 * Handles the signs over buildings, which take no touches themselves and get their taps through
 * tapBubble.
 */
#include "Classes/Object/Building/Bubble.h"

#include "engine/scene/Actions.h"
#include "engine/ui/Button.h"

namespace game {

namespace act = engine::act;

void leaveFingersToMap(engine::Node& bubble) { bubble.setTouch(engine::TouchMode::Off); }

bool tapBubble(engine::Node* bubble, engine::Point place) {
  auto* button = engine::as<engine::Button>(bubble);
  if (!button || !button->isHitAt(place)) return false;
  button->send(engine::Button::Release);
  return true;
}

void startBobbing(engine::Node& node) {
  // The moves of +10 and -10 cancel out each second, so the node never drifts.
  node.run(act::forever(act::seq{act::moveBy(0.5, {0, 10}), act::moveBy(0.5, {0, -10})}));
}

}  // namespace game
