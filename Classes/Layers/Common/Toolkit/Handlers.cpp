/*
 * Keeps one table of handlers for menu items and one for buttons, and joins their keys into a set.
 */
#include "Classes/Layers/Common/Toolkit/Handlers.h"

namespace game {

HandlerRegistry<engine::MenuItem>& g_CallbackList() {
  // Built at first use, because static handler lists in other source files may register before
  // this file's own statics exist.
  static HandlerRegistry<engine::MenuItem> registry;
  return registry;
}

HandlerRegistry<engine::Button>& g_ControlCallbackList() {
  static HandlerRegistry<engine::Button> registry;
  return registry;
}

std::set<std::string, std::less<>> handlerKeys() {
  std::set<std::string, std::less<>> keys;
  for (const auto& entry : g_CallbackList()) keys.insert(entry.first);
  for (const auto& entry : g_ControlCallbackList()) keys.insert(entry.first);
  return keys;
}

}  // namespace game
