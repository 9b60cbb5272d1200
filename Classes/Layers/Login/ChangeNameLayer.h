#pragma once

#include "Classes/Layers/Common/Dialogs/MenuBaseLayer.h"
#include "engine/ui/EditBox.h"

namespace game {

// The page on which a player buys his character a new name.
class ChangeNameLayer : public MenuBaseLayer {
 public:
  static engine::Ref<ChangeNameLayer> create(int priority) { return engine::make<ChangeNameLayer>(priority); }
  bool init(int priority) override;

  void onOk();
  void onCancel() { remove(); }

 private:
  engine::Ref<engine::Node> initBK() override;
  void onSetCharacterNameResult(int error);
  void showError(int error);
  // The error takes the place of the hint.
  void setErrorShown(bool shown);

  engine::Ref<engine::EditBox> nameBox_;
  engine::Ref<engine::Label> error_;
  engine::Ref<engine::Node> hint_;
  // For a refusal that has no text of its own.
  std::string plainError_;
};

}  // namespace game
