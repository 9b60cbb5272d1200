#pragma once

#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

// Shows a player's avatar, or any item's tile, as all that a layout's panel holds.
inline void showFaceIn(engine::Node& panel, int itemId) {
  panel.removeAll();
  const auto face = ItemNode::create(itemId);
  stretchTo(*face, panel.size());
  addAt(panel, face, panel.size().center());
}

}  // namespace game
