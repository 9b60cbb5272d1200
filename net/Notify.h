#pragma once

#include <functional>
#include <utility>

namespace net {

// Calls a callback if there is one. It runs a copy, so the callback may replace itself.
template <typename... Parameters, typename... Arguments>
void notify(std::function<void(Parameters...)> callback, Arguments&&... arguments) {
  if (callback) callback(std::forward<Arguments>(arguments)...);
}

}  // namespace net
