#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <utility>

namespace engine {

// A stored function that takes all the arguments or none. It may be empty, and may replace itself or destroy
// its owner while it runs. Copies share the function.
template <class... Args>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}
  template <class Function>
  requires(!std::same_as<Function, Callback> &&
           (std::invocable<Function&, Args...> || std::invocable<Function&>)) Callback(Function function) {
    // Only a `std::function` has this, and it may be empty.
    if constexpr (requires { function.target_type(); }) {
      if (!function) return;
    }
    if constexpr (std::invocable<Function&, Args...>)
      store(std::move(function));
    else
      store([function = std::move(function)](Args...) mutable { function(); });
  }

  explicit operator bool() const { return function_ != nullptr; }
  void operator()(Args... args) const {
    if (const auto held = function_) (*held)(args...);
  }

 private:
  using Stored = std::function<void(Args...)>;
  void store(Stored function) { function_ = std::make_shared<Stored>(std::move(function)); }

  std::shared_ptr<Stored> function_;
};

}  // namespace engine
