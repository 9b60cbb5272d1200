#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/draw/Label.h"
#include "engine/ui/Composite.h"
#include "engine/ui/Listener.h"

namespace engine {

// The numbers are those that the screens pass.
enum class InputMode { Numeric = 2, SingleLine = 6 };
// What a host may write on its return key.
enum class ReturnKind { Done = 1, Send = 2 };

// The editor that `EditBox` and `TextField` share. The caret stays at the end, where characters are added
// and taken off; the placeholder shows while there are none.
class TextInput : public Composite {
 public:
  // Takes the input, or nothing.
  using Handler = Listener<TextInput&>;

  TextInput();

  const std::string& text() const { return text_; }
  // Is neither limited nor reported.
  void setText(std::string_view text);
  // In characters.
  int length() const;
  const std::string& placeholder() const { return placeholder_; }
  void setPlaceholder(std::string_view text);

  // Box and vertical alignment of a style are the input's own business.
  const TextStyle& style() const { return style_; }
  // Sets the placeholder's style too.
  void setStyle(const TextStyle& style);
  void setPlaceholderStyle(const TextStyle& style);
  // The text's colour.
  void setColor(Color color) override;
  void setOpacity(int opacity) override;

  // In characters; 0 or less is no limit.
  void setMaxLength(int characters) { maxLength_ = characters; }
  // Numeric takes digits only.
  void setInputMode(InputMode mode) { mode_ = mode; }
  ReturnKind returnKind() const { return returnKind_; }
  void setReturnKind(ReturnKind kind) { returnKind_ = kind; }
  // Shows a dot for each character.
  void setPassword(bool password);
  bool isEnabled() const { return enabled_; }
  void setEnabled(bool enabled);

  // After the player has changed the text; the handler may set it again.
  void onChanged(Handler handler) { changed_ = std::move(handler); }
  // After return has closed the keyboard.
  void onReturn(Handler handler) { returned_ = std::move(handler); }
  // Is asked for each typed character, and answers true to refuse it.
  void refuseInsert(std::function<bool(std::string_view character)> refuses) {
    refuses_ = std::move(refuses);
  }

  // Takes the keyboard, if it is enabled and on stage, until return, a finger elsewhere, or it leaves.
  void open();
  void close();
  bool isOpen() const;

  void onExit() override;

 protected:
  // Sets and places the label; `style` has no box.
  virtual void layOut(Label& label, std::string_view shown, TextStyle style) = 0;
  void refresh();

 private:
  friend class Keyboard;
  class FingerWatch;

  void opened();
  void closed();
  void insert(std::string_view text);
  void deleteBackward();
  bool accepts(char32_t character, std::string_view bytes) const;
  std::string shownText() const;
  void placeCaret();

  std::string text_, placeholder_;
  TextStyle style_, placeholderStyle_;
  Ref<Label> label_;
  Ref<Node> caret_, watch_;
  Handler changed_, returned_;
  std::function<bool(std::string_view)> refuses_;
  int maxLength_ = 0;
  InputMode mode_ = InputMode::SingleLine;
  ReturnKind returnKind_ = ReturnKind::Done;
  bool password_ = false, enabled_ = true;
};

}  // namespace engine
