#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Layer.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"

namespace game {

// An area for typing several lines, such as a letter. A tap anywhere on it opens the keyboard. Give it its
// size, priority, placeholder and text before it enters the stage.
class TextFieldCtrl : public engine::Layer {
 public:
  static engine::Ref<TextFieldCtrl> create() { return engine::make<TextFieldCtrl>(); }

  void setPlaceHolder(std::string_view text) { placeholder_ = text; }
  void setText(std::string_view text) { initialText_ = text; }
  // In characters; 0 or less is no limit.
  void setMaxLen(int characters) { maxLength_ = characters; }
  // Empty until it has entered.
  std::string getText() const;

  void touchText();
  void onEnter() override;

 private:
  void initTextField();
  void showLastLine();

  std::string placeholder_, initialText_;
  int maxLength_ = -1;
  engine::Ref<engine::TextField> field_;
  engine::Ref<engine::ScrollView> view_;
};

}  // namespace game
