#pragma once

#include <array>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "DataContract.pb.h"

namespace game {

// The tent's three shields against raids. Each can be bought again only after a pause.
class BuyDefenceShiledLayer : public engine::Layer {
 public:
  // Each "First..." is followed by a row for each further kind of shield.
  enum Row {
    kFirstButton = 707,
    kDays = 729,
    kPriceGround = 731,
    kPrice = 732,
    kStatus = 733,
    kFirstPicture = 735,
    kTitle = 738
  };

  static engine::Ref<BuyDefenceShiledLayer> createWithPriority(engine::Size size, int priority) {
    return engine::make<BuyDefenceShiledLayer>(size, priority);
  }
  bool init(engine::Size size, int priority);

  // The seconds left of that kind's pause; -1 without a tent.
  static int _getBuyDefenceShieldCDTime(int kind);
  // 0 for what is no HomeFightBuyShieldCDType.
  static int _getBuyShieldNeedMoney(int kind);
  static void ControlButtonCallBackBuyShield(int kind);

  void update(float) override;

 private:
  struct Offer {
    engine::Ref<engine::Node> lock;
    engine::Ref<engine::Label> status;
  };

  void _AddBuyNode(int kind);

  const Rows rows_{this};
  std::array<Offer, HFBSCDT_COUNT> offers_;
};

}  // namespace game
