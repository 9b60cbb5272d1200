#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

// Sells the encouragement that strengthens a player's attacks on the present boss, once, for gold or silver.
class BuyEncourage : public engine::Layer {
 public:
  enum Row {
    kPanel = 6513,
    kTitle = 6514,
    kGoldPicture = 6515,
    kSilverPicture = 6516,
    kGoldButton = 6517,
    kSilverButton = 6518,
    kClose = 6519,
    kGoldPrice = 6520,
    kSilverPrice = 6521,
    kBoughtMark = 6522,
  };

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
