#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <utility>

namespace engine {

// A function that a control calls. It takes all the arguments or none, may be empty, and may replace itself
// or destroy its control while it runs.
template <class... Args>
class Listener {
 public:
  Listener() = default;
  Listener(std::nullptr_t) {}
  template <class Function>
  requires(!std::same_as<Function, Listener> &&
           (std::invocable<Function&, Args...> || std::invocable<Function&>)) Listener(Function function) {
    if constexpr (requires { function.target_type(); }) {
      if (!function) return;
    }
    if constexpr (std::invocable<Function&, Args...>)
      function_ = std::make_shared<Stored>(std::move(function));
    else
      function_ = std::make_shared<Stored>([function = std::move(function)](Args...) mutable { function(); });
  }

  explicit operator bool() const { return function_ != nullptr; }
  void operator()(Args... args) const {
    if (const auto held = function_) (*held)(args...);
  }

 private:
  using Stored = std::function<void(Args...)>;
  std::shared_ptr<Stored> function_;
};

}  // namespace engine
