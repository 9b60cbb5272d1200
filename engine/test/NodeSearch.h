// Finding and describing nodes the way a player sees them: only what is shown counts, the front first.
// The parts of a control, such as its background and title, count as the control.
#pragma once

#include <functional>
#include <string>

#include "engine/scene/Node.h"

namespace engine {

// The frontmost shown node at or below `root` that matches; null when there is none.
Node* findShown(Node* root, const std::function<bool(Node&)>& matches);

// What a label shows, also as the title or text of a control; nothing for other nodes.
std::optional<std::string> textOf(const Node& node);

// One line: Button tag=3 z=1 [100 20 120 50] "Enter". The box is the one on the screen.
std::string describe(const Node& node);
// One line for each shown node, children indented under their parent.
std::string describeTree(const Node* root);

}  // namespace engine
