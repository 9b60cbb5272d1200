#pragma once

#include <functional>

namespace game {

// One purchase with silver or gold. It is a plain value: a dialog keeps a copy until the player confirms, and
// the request keeps its own until the reply.
class My_Buy {
 public:
  // The flying items that set off when a purchase has gone through.
  static constexpr int kFlyingGroup = 100000;

  My_Buy(int kind, int currency, int price, int target, int amount, int left = 0)
      : kind(kind), currency(currency), price(price), target(target), amount(amount), left(left) {}

  // Runs after a successful purchase. Guard it if it touches a screen.
  void setCallback(std::function<void()> run) { callback_ = std::move(run); }

  // Whether the player can pay; if not, he is told.
  bool Catch_Buy() const;
  // Checks and sends.
  void Send_Buy() const;
  // Applies a successful purchase to the model and the screens.
  void Buy_Result() const;

  // A BuyTypeDefine, or kBuyBagSlots.
  int kind;
  // PDT_MONEY or PDT_GOLD.
  int currency;
  int price;
  // What is bought for: by kind a bag, an attribute, a stage or a kind of shield.
  int target;
  int amount;
  // How many more the player may buy today, for the dialog's text.
  int left;

 private:
  void pay() const;
  // False when the purchase ends without notice and callback, because its screen has gone.
  bool apply() const;

  std::function<void()> callback_;
};

}  // namespace game
