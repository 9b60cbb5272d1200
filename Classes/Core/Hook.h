#pragma once

#include <functional>
#include <utility>

namespace game {

template <class Signature>
class Hook;

// A function that somebody else fills in. Until then a call does nothing and answers zero, false or null.
template <class Result, class... Parameters>
class Hook<Result(Parameters...)> {
 public:
  Hook& operator=(std::function<Result(Parameters...)> function) {
    function_ = std::move(function);
    return *this;
  }
  explicit operator bool() const { return static_cast<bool>(function_); }

  Result operator()(Parameters... arguments) const {
    if (!function_) return Result();
    return function_(std::forward<Parameters>(arguments)...);
  }

 private:
  std::function<Result(Parameters...)> function_;
};

}  // namespace game
