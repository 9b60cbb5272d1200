// Reads a file of the game through the search paths, so that a downloaded copy wins over the packaged one.
#pragma once

#include <optional>
#include <string>

namespace game {

// Nothing when the file is missing.
std::optional<std::string> loadWholeFile(const std::string& name);

}  // namespace game
