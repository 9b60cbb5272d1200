#pragma once

#include <optional>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/My_Buy.h"
#include "engine/scene/Layer.h"

namespace game {

// What the two buy dialogs share: the panel that stops everything behind it, and the purchase, which waits
// here until the player sends or drops it.
class PurchaseLayer : public engine::Layer {
 public:
  // Puts the dialog on top of the running scene; one that is open there is cancelled.
  void open();

  void Buy();
  void Cancel();

  void onEnter() override;

 protected:
  enum Row { kRowNote = 189 };

  void initFrame(const My_Buy& purchase);
  void addButtons();
  // In their place, when there is nothing to buy.
  void addCloseButton();
  // Null when the currency has none.
  engine::Ref<engine::Sprite> createCurrencyIcon() const;
  // What was bought will fly from this node once the server has agreed.
  void flyFrom(engine::Node* node) const;

  const Rows rows_{this};

 private:
  std::optional<My_Buy> purchase_;
  engine::Ref<engine::Menu> menu_;
};

}  // namespace game
