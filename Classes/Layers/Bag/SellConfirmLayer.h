#pragma once

#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"

namespace game {

// Lets a button step once at a tap, and again and again while it is held. Its owner adds it as a child.
class ButtonRepeatAction : public engine::Node {
 public:
  static engine::Ref<ButtonRepeatAction> create(engine::Widget& button, std::function<void()> step) {
    return engine::make<ButtonRepeatAction>(button, std::move(step));
  }
  bool init(engine::Widget& button, std::function<void()> step);

 private:
  void onTouchEvent(int event);
  void onTimeCount();

  std::function<void()> step_;
  bool fired_ = false;
};

// Asks how many of a stack to sell, and shows the silver that they bring.
class SellConfirmLayer : public engine::Layer {
 public:
  static engine::Ref<SellConfirmLayer> create(const BagItem& cell, int priority) {
    return engine::make<SellConfirmLayer>(cell, priority);
  }
  bool init(const BagItem& cell, int priority);

  // Runs when the items have left the bag, while `target` lives.
  void setSellCallbackTarget(const engine::Object* target, std::function<void()> run) {
    onSold_ = engine::guard(target, std::move(run));
  }
  void onOkClick();
  void onCancelClick() { remove(); }

 private:
  void onNumberValueChanged(int count);
  bool isPrecious() const;
  int money() const;

  // A copy, which is on no screen.
  engine::Ref<BagItem> cell_;
  engine::Ref<LayoutLayer> layout_;
  int count_ = -1;
  std::function<void()> onSold_;
};

}  // namespace game
