// The game's own words, in UTF-8 for the screen.
#pragma once

#include <string>

#include "Classes/Data/TableHelper.h"

namespace game {

// A dictionary text with the arguments filled in; empty without such an entry.
template <typename... Arguments>
std::string localText(int id, const Arguments&... arguments) {
  return TableHelper::GetLocalDictUtf8Content(id, arguments...);
}

// A text of the string table, or else `key` itself.
inline std::string localText(const char* key) { return TableHelper::GetLocalString(key); }

}  // namespace game
