#pragma once

#include "engine/ui/TextInput.h"

namespace engine {

// Bare text that the player types, wrapping and growing. It takes no fingers: its owner attaches it.
class TextField : public TextInput {
 public:
  // The style's box is the field's: see `setSize`.
  static Ref<TextField> create(std::string_view placeholder = {}, const TextStyle& style = {}) {
    return make<TextField>(placeholder, style);
  }
  bool init(std::string_view placeholder, const TextStyle& style = {});

  // The text wraps at this width, and the field is at least this high. (0, 0) fits the text.
  void setSize(Size box) override;
  // Opens the keyboard.
  void attach() { open(); }

 protected:
  void layOut(Label& label, std::string_view shown, TextStyle style) override;

 private:
  Size box_;
};

}  // namespace engine
