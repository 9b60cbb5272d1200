/*
 * Sends gained goods flying to the resource bar and names them in a toast. setFlyingGoods() has to
 * come before flyGoods(), since both work on one shared group.
 */
#include "Classes/Object/Building/Gains.h"

#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Items/FlyItemLayer.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Util/Format.h"

namespace game {

constexpr int kCityFlyingGroup = 0;

void setFlyingGoods(int itemId, engine::Node* source) {
  const engine::Ref<FlyItemLayer> layer = FlyItemLayer::shareFly();
  // Clearing first means that only the goods named last will fly.
  layer->getGroup(kCityFlyingGroup).clearItem();
  layer->getGroup(kCityFlyingGroup).pushItem(itemId, source);
}

void flyGoods() {
  const engine::Ref<FlyItemLayer> layer = FlyItemLayer::shareFly();
  // The locations are worked out before the flight starts.
  layer->getGroup(kCityFlyingGroup).calLocation(true);
  layer->getGroup(kCityFlyingGroup).flyAllItem();
  ValueLayer::refresh();
}

void toastGain(int itemId, int amount) {
  toastOnceDone(formatText("%s%s%d", itemName(itemId), localText("homelayer_increase"), amount));
}

}  // namespace game
