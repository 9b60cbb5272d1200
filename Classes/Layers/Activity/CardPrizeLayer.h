#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/EditBox.h"

namespace game {

// The dialog in which the player redeems a gift code.
class CardPrizeLayer : public engine::Layer {
 public:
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
