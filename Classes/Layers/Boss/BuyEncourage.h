#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

// Sells the encouragement that strengthens a player's attacks on the present boss, once, for gold or silver.
class BuyEncourage : public engine::Layer {
 public:
  static engine::Ref<BuyEncourage> create(int touchPriority) {
    return engine::make<BuyEncourage>(touchPriority);
  }
  bool init(int touchPriority);

  void BuyUseGold();
  void BuyUseBaiying();
  void Close() { remove(); }

 private:
  void offer(int currency, int price, const char* questionKey);
  void showBought();

  const Rows rows_{this};
  engine::Ref<engine::Node> panel_;
  engine::Ref<engine::Label> title_;
  engine::Ref<engine::Button> goldButton_, silverButton_;
};

}  // namespace game
