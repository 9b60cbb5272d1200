#pragma once

// Look-ups in the repeated fields of the records, by a value or by what `key` makes of each entry.

#include <algorithm>
#include <functional>

namespace peer {

// The first match, or null.
template <typename List, typename Value, typename Key = std::identity>
auto* findBy(List& list, const Value& value, Key key = {}) {
  const auto found = std::find_if(list.begin(), list.end(),
                                  [&](const auto& entry) { return std::invoke(key, entry) == value; });
  return found == list.end() ? nullptr : &*found;
}

// Removes every match and says whether there was one.
template <typename List, typename Value, typename Key = std::identity>
bool eraseBy(List& list, Value value, Key key = {}) {
  const auto gone = std::remove_if(list.begin(), list.end(),
                                   [&](const auto& entry) { return std::invoke(key, entry) == value; });
  const bool any = gone != list.end();
  list.erase(gone, list.end());
  return any;
}

}  // namespace peer
