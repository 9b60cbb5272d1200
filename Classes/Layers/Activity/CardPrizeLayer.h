#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/EditBox.h"

namespace game {

// The dialog in which the player redeems a gift code.
class CardPrizeLayer : public engine::Layer {
 public:
  enum Row { kPanel = 21200, kPrompt = 21201, kCodeBox = 21202, kConfirm = 21203, kClose = 21204 };

  static engine::Ref<CardPrizeLayer> createCardPrizeLayer(int priority) {
    return engine::make<CardPrizeLayer>(priority);
  }
  bool init(int priority);

  void onConfirmClick();
  void onCloseClick() { remove(); }

 private:
  void editBoxTextChanged();

  engine::Ref<engine::EditBox> codeBox_;
};

}  // namespace game
