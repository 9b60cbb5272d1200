#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "Classes/Data/TableBase.h"

namespace game {

// The "Class::method" keys that component rows may name.
using HandlerKeys = std::set<std::string, std::less<>>;

struct PackReport {
  // What the pack has is wrong: damaged files and rows, references that lead nowhere, broken rules.
  std::vector<DataProblem> broken;
  // What the client asks for by a fixed id or key, and the pack lacks.
  std::vector<DataProblem> missing;
};

// Reads the pack in `folder` as the client would, without touching the game's own tables, and walks all its
// references. Without `handlers`, only the form of handler keys is checked.
PackReport checkPack(const std::string& folder, const std::optional<HandlerKeys>& handlers = std::nullopt);

}  // namespace game
