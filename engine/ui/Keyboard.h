#pragma once

#include <functional>
#include <string_view>

#include "engine/base/Object.h"

namespace engine {

class TextInput;

// Stands between the host's keyboard and the one input that is open.
class Keyboard {
 public:
  // The host's side: the hook is told when to show and hide its keyboard. What is typed while no input is
  // open is dropped.
  void setHostHook(std::function<void(bool open)> hook) { hostHook_ = std::move(hook); }
  void insertText(std::string_view utf8);
  void deleteBackward();
  void pressReturn();

  bool isOpen() const { return static_cast<bool>(input_); }
  // Null while it is closed.
  TextInput* input() const { return input_.get(); }
  void close() { turnTo(nullptr); }

 private:
  friend class TextInput;
  void turnTo(TextInput* input);

  Weak<TextInput> input_;
  std::function<void(bool)> hostHook_;
};

Keyboard& keyboard();

}  // namespace engine
