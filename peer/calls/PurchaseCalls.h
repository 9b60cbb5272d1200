#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// What is bought for gold or silver. The client names price and amount; they must be those of the tables.
class PurchaseCalls : public virtual PlayerLink {
 public:
  ErrorCodes BuyObjects(Int kind, Int currency, Int price, Int target, Int amount) override;

 private:
  struct Offer {
    int currency;
    int price;
    int target;
    int amount;
  };

  ErrorCodes buyBagSlots(const Offer& offer);
  ErrorCodes buyAttribute(const Offer& offer);
  ErrorCodes buyRation(const Offer& offer, ConsumptionDefine row);
  ErrorCodes buyMaterial(const Offer& offer);
  ErrorCodes buyBuilderStrength(const Offer& offer);
  ErrorCodes buyStageEntry(const Offer& offer);
  ErrorCodes buyBossReadiness(const Offer& offer);
  ErrorCodes buyEncouragement(const Offer& offer);
  ErrorCodes buyRaidReadiness(const Offer& offer, DBBuild& tent);
  ErrorCodes buyRaid(const Offer& offer);
  ErrorCodes buyShield(const Offer& offer, DBBuild& tent);
  // Takes the price, if it is the one offered.
  ErrorCodes settle(const Offer& offer, int64_t price, int currency = PDT_GOLD);
};

}  // namespace peer
