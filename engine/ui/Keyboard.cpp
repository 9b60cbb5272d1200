/*
 * Passes typed input to the open text input and tells old input, new input and host, in that
 * order, when it changes.
 */
#include "engine/ui/Keyboard.h"

#include "engine/ui/TextInput.h"

namespace engine {

void Keyboard::turnTo(TextInput* input) {
  const Ref<TextInput> old = std::exchange(input_, input).lock();
  if (old == input) return;
  if (old) old->closed();
  if (input) input->opened();
  if (hostHook_) hostHook_(input != nullptr);
}

void Keyboard::insertText(std::string_view utf8) {
  if (const Ref<TextInput> input = input_.lock()) input->insert(utf8);
}

void Keyboard::deleteBackward() {
  if (const Ref<TextInput> input = input_.lock()) input->deleteBackward();
}

void Keyboard::pressReturn() {
  const Ref<TextInput> input = input_.lock();
  if (!input) return;
  // Closes first, so an input that the handler opens stays open.
  close();
  input->returned_(*input);
}

Keyboard& keyboard() {
  static auto* const instance = new Keyboard;
  return *instance;
}

}  // namespace engine
