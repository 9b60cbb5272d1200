#pragma once

#include <functional>
#include <string_view>

#include "engine/scene/Node.h"

namespace game {

// A sign that floats over a building.
struct BubbleSpec {
  int row = 842;
  // The file of the icon in it, and the row that places the icon. Without an icon the bubble stands still.
  std::string_view icon;
  int iconPlace = 852;
  int z = 30;
  // What a tap does, for a row that is a button.
  std::function<void()> onTap;
};

// Leaves the fingers on a sign to the map, which they may go on to drag or pinch.
void leaveFingersToMap(engine::Node& bubble);
// Does what a tap there does, if the sign is a button and shown at that point of the screen. Answers whether.
bool tapBubble(engine::Node* bubble, engine::Point place);

// Lets the node float up and down for good.
void startBobbing(engine::Node& node);

}  // namespace game
