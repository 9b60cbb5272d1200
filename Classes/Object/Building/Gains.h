// What the player sees of the goods that he gains in a city.
#pragma once

#include "engine/scene/Node.h"

namespace game {

// Goods fly to the resource bar: a frame or a bubble says what will fly and from where,
// and the gain sends it off and refreshes the bar.
void setFlyingGoods(int itemId, engine::Node* source);
void flyGoods();

// The toast "<resource> + <amount>".
void toastGain(int itemId, int amount);

}  // namespace game
