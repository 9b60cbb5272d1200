#pragma once

#include <concepts>
#include <functional>
#include <utility>

namespace engine {

// A stored function that is offered one argument and need not take it.
template <class Argument>
class Callback {
 public:
  Callback() = default;
  template <class Function>
  requires(!std::same_as<Function, Callback> &&
           (std::invocable<Function&, Argument> || std::invocable<Function&>)) Callback(Function function) {
    if constexpr (std::invocable<Function&, Argument>)
      function_ = std::move(function);
    else
      function_ = [function = std::move(function)](Argument) mutable { function(); };
  }

  void operator()(Argument argument) const {
    if (function_) function_(argument);
  }

 private:
  std::function<void(Argument)> function_;
};

}  // namespace engine
