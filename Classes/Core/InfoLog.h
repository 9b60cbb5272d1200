#pragma once

#include <string_view>

namespace game {

// Writes one line of the game's own log, behind the id of the calling thread.
void logInfo(std::string_view text);

}  // namespace game
