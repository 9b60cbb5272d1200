#pragma once

#include "peer/PlayerLink.h"
#include "peer/calls/Reply.h"

namespace peer {

// Buying at the black market, and paying its traders to show other goods.
class MarketCalls : public virtual PlayerLink {
 public:
  BuildingOperateResult CityMarketBuy(Int key, Int place) override { return cityReply(buyGoods(key, place)); }
  BuildingOperateResult CityMarketReset(Int key, Int cardId, Int shop) override {
    return cityReply(changeGoods(key, cardId, shop));
  }

 private:
  ErrorCodes buyGoods(int key, int place);
  ErrorCodes changeGoods(int key, int cardId, int shop);
};

}  // namespace peer
