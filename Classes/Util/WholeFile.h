// Reads a file of the game through the search paths, so that a downloaded copy wins over the packaged one.
#pragma once

#include <optional>
#include <string>

namespace game {

// Nothing when the file is missing.
std::optional<std::string> loadWholeFile(const std::string& name);

// Whether a downloaded copy hides the packaged file.
bool isDownloaded(const std::string& name);

// Removes a downloaded copy that is of no use and would lock the player out at every start. True when the
// packaged file serves again.
bool dropDownload(const std::string& name);

}  // namespace game
