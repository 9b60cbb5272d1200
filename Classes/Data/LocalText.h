// The game's own words, in UTF-8 for the screen.
#pragma once

#include <string>

#include "Classes/Data/Cells.h"
#include "Classes/Data/TableHelper.h"

namespace game {

// A dictionary text with the arguments filled in; empty without such an entry.
template <typename... Arguments>
std::string localText(int id, const Arguments&... arguments) {
  return TableHelper::GetLocalDictUtf8Content(id, arguments...);
}

// A text of the string table, or else `key` itself.
inline std::string localText(const char* key) { return TableHelper::GetLocalString(key); }

// What a table's cell says: the dictionary text that it refers to, or else its own.
inline std::string localText(const Text& cell) { return TableHelper::GetLocalDictUtf8Content(cell); }

// The word for stamina, wood or stone; empty for anything else.
std::string resourceName(int attribute);

}  // namespace game
