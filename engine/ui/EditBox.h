#pragma once

#include <optional>

#include "engine/draw/NineSlice.h"
#include "engine/ui/TextInput.h"

namespace engine {

// One line of input on a stretched background; a tap opens the keyboard. Of a text that is too long it shows
// the end.
class EditBox : public TextInput {
 public:
  EditBox();
  // Never null. The background may be empty.
  static Ref<EditBox> create(Size size, std::string_view background = {}, const TextStyle& style = {}) {
    return make<EditBox>(size, background, style);
  }
  bool init(Size size, std::string_view background = {}, const TextStyle& style = {});

  void setBackground(NineSlice* background);
  void setSize(Size size) override;

  bool onTouchBegan(Touch& touch) override;
  void onTouchEnded(Touch& touch) override;
  void onScrollBegan(Node& view, Touch& touch) override;

 protected:
  void layOut(Label& label, std::string_view shown, TextStyle style) override;

 private:
  Ref<NineSlice> background_;
  std::optional<int> finger_;
};

}  // namespace engine
