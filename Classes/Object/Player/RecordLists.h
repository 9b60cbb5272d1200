// Looking into the lists of the stored records, whether repeated fields or vectors.
#pragma once

#include <algorithm>
#include <iterator>

namespace game {

// Null beyond the list.
template <class List>
auto* entryAt(List& list, int position) {
  return position >= 0 && position < std::ssize(list) ? &list[position] : nullptr;
}

// Null when none matches.
template <class List, class Test>
auto* firstWhere(List& list, Test matches) {
  const auto found = std::find_if(list.begin(), list.end(), matches);
  return found == list.end() ? nullptr : &*found;
}

// The others keep their order. False when none matches.
template <class List, class Test>
bool eraseFirst(List& list, Test matches) {
  const auto found = std::find_if(list.begin(), list.end(), matches);
  if (found == list.end()) return false;
  list.erase(found);
  return true;
}

template <class List, class Value>
bool contains(const List& list, const Value& value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

}  // namespace game
