// Reports faults in the game's data, which are often met again on every frame.
#pragma once

#include <string>

namespace game {

// Logs a warning unless the same one has been logged before. May be called on any thread.
void warnOnce(const char* tag, const std::string& text);

}  // namespace game
