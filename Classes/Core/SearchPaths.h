#pragma once

namespace game {

// Lets the engine's files find what the game asks for: downloaded resources first, then the package.
void useGameSearchPaths();

}  // namespace game
