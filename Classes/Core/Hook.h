// A call that goes up the house, from the global state, the model or a screen to something that it may not
// include, is a hook. Each is declared in Hooks/, in the header of the area that fills it:
//
//   inline Hook<void(int bagType)> openBag;                           // Hooks/MainScreen.h
//   const FillHooks fill([] { hook::openBag = &MainLayer::openBag; });  // the owner's source file
//   hook::openBag(type);                                              // any caller
//
// Tests listen by filling one themselves. A test fails for a hook that nobody fills.
#pragma once

#include <functional>
#include <source_location>
#include <utility>
#include <vector>

namespace game {

// What all hooks have in common. They live as long as the process, so that any destructor may call one.
class AnyHook {
 public:
  AnyHook(const AnyHook&) = delete;

  static const std::vector<AnyHook*>& all();
  // The function that it gives puts back what all hooks hold now.
  static std::function<void()> rememberAll();

  const std::source_location& declaredAt() const { return declaredAt_; }
  virtual explicit operator bool() const = 0;

 protected:
  explicit AnyHook(std::source_location declaredAt);
  ~AnyHook() = default;

 private:
  virtual std::function<void()> remember() = 0;

  std::source_location declaredAt_;
};

template <class Signature>
class Hook;

// A function that somebody else fills in. Until then a call does nothing and answers zero, false or null.
template <class Result, class... Parameters>
class Hook<Result(Parameters...)> final : public AnyHook {
 public:
  using Function = std::function<Result(Parameters...)>;

  Hook(std::source_location declaredAt = std::source_location::current()) : AnyHook(declaredAt) {}

  Hook& operator=(Function function) {
    function_ = std::move(function);
    return *this;
  }
  const Function& function() const { return function_; }
  explicit operator bool() const override { return static_cast<bool>(function_); }

  Result operator()(Parameters... arguments) const {
    if (!function_) return Result();
    return function_(std::forward<Parameters>(arguments)...);
  }

 private:
  std::function<void()> remember() override {
    return [this, held = function_] { function_ = held; };
  }

  Function& function_ = *new Function;
};

// Fills hooks when the program loads. The library that holds one must be linked WHOLE.
struct FillHooks {
  explicit FillHooks(void (*fill)()) { fill(); }
};

}  // namespace game
