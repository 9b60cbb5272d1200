// What a screen does that opens over others:
//
//   bool GiftPanel::init(int priority) {
//     Layer::init();
//     makeModal(*this, priority);
//     playEnterAction(rows_.add(kPanel));
//     return true;
//   }
//   ...
//   showOnScene(GiftPanel::create(priority - 2), kGiftZ);
#pragma once

#include "engine/scene/Layer.h"

namespace game {

// Gives the layer, and so all controls in it, this priority, and keeps fingers from all that lies beneath it.
void makeModal(engine::Layer& layer, int priority);

// Darkens the whole screen behind the node's children, wherever the node stands, and keeps fingers from what
// it darkens.
void addShade(engine::Node& node);

// Puts the node's centre on that of the screen, for a node whose parent is the scene.
void centerOnScreen(engine::Node& node);

// Add the node to the running scene; nothing happens without one, or for null.
void showOnScene(engine::Node* node, int z = 0, int tag = engine::Node::kNoTag);
// Above all that is there, but for toasts, flying items and the waiting overlay.
void showOnTop(engine::Node* node, int tag = engine::Node::kNoTag);

}  // namespace game
