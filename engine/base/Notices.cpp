#include "engine/base/Notices.h"

#include <algorithm>

namespace engine {

void Notices::observe(Object* target, std::string_view name, Observer observer) {
  removeWhere([](const Entry& entry) { return !entry.target; });
  const bool known = std::any_of(entries_.begin(), entries_.end(), [&](const auto& entry) {
    return entry->target == target && entry->name == name;
  });
  if (!known)
    entries_.push_back(std::make_shared<Entry>(Entry{target, std::string(name), std::move(observer)}));
}

void Notices::remove(const Object* target, std::string_view name) {
  removeWhere([&](const Entry& entry) { return entry.target == target && entry.name == name; });
}

void Notices::removeAll(const Object* target) {
  removeWhere([&](const Entry& entry) { return entry.target == target; });
}

void Notices::clear() {
  removeWhere([](const Entry&) { return true; });
}

void Notices::removeWhere(const std::function<bool(const Entry&)>& matches) {
  // What the observers hold dies only after the list is in order again: its destructors may come here too.
  std::vector<std::shared_ptr<Entry>> removed;
  std::erase_if(entries_, [&](const std::shared_ptr<Entry>& entry) {
    if (!matches(*entry)) return false;
    entry->target.reset();
    removed.push_back(entry);
    return true;
  });
}

void Notices::post(std::string_view name, const std::any& value) {
  std::vector<std::shared_ptr<Entry>> listening;
  for (const auto& entry : entries_)
    if (entry->name == name) listening.push_back(entry);
  for (const auto& entry : listening)
    if (const Ref<Object> held = entry->target.lock()) entry->observer(value);
}

Notices& notices() {
  static auto* const instance = new Notices;
  return *instance;
}

}  // namespace engine
