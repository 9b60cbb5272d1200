// Looks over the texts on the screen for what no player should see.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {

// One line for each shown text below `root` that holds an unfilled conversion, a raw key or a character that
// its font lacks, or that lies off the screen. Lists, and maps that are larger than the screen, may reach
// beyond it. Nothing at or below an excused node is looked at, nor what the player is typing.
std::vector<std::string> textFaults(const Node& root, const std::function<bool(const Node&)>& isExcused);

}  // namespace engine
