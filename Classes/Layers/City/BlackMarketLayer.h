// The black market's goods. The server fills the shops; the player pays only once it has agreed.
#pragma once

#include <array>
#include <memory>

#include "Classes/Core/GrowingPause.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "DataContract.pb.h"

namespace game {

// The page with both shops.
class BlackMarketLayer : public engine::Layer {
 public:
  enum Row {
    kCellPlace = 630,
    kCurrencyPlace = 631,
    kPrice = 632,
    kBuy = 633,
    kRefresh = 634,
    kTime = 635,
    kTimeCaption = 636,
    kRefreshCurrencyPlace = 637,
    kRefreshPrice = 638,
    kFirstShopPlace = 639,
    kSoldGround = 1325,
    kFreeCaption = 1326,
    kFreeCount = 1327,
    kQuestionPlace = 10130,
  };

  static engine::Ref<BlackMarketLayer> create(const DBBuild& market, int priority) {
    return engine::make<BlackMarketLayer>(market, priority);
  }
  bool init(const DBBuild& market, int priority);

  // Opens an item's details.
  void touchItem(int itemId);
};

// Four goods, the time until they change, and the button that changes them now.
class BlackMarketShop : public engine::Node {
 public:
  static constexpr int kGoods = MaxMarketItem / MarketCount;

  // `shop` is SilverMarket or GoldMarket. The page is to be its parent.
  static engine::Ref<BlackMarketShop> createWithItem(BlackMarketLayer* page, int createId, int shop) {
    return engine::make<BlackMarketShop>(page, createId, shop);
  }
  bool init(BlackMarketLayer* page, int createId, int shop);

  void touchRefresh();
  // `place` counts through both shops.
  void buyItem(int place);

 private:
  int key() const;
  void requestItemState();
  void follow();
  void updateTime();
  void onTime();
  void updateItem();
  void showItem(engine::Node& stall, int place);
  void updateFreshCost();
  void requestFreshItem();

  const Rows rows_{this};
  BlackMarketLayer* page_ = nullptr;
  int createId_ = -1, shop_ = 0;
  // When the goods change, on the server's clock.
  int64_t endTime_ = 0;
  // Lives as long as the server has not answered.
  std::weak_ptr<void> asking_;
  GrowingPause pause_;
  bool clockWasSet_ = false;
  std::array<engine::Ref<engine::Node>, kGoods> stalls_;
  engine::Ref<engine::Label> time_;
  engine::Ref<engine::Node> cost_;
};

}  // namespace game
