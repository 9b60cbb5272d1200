#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// What is drawn by lot: heroes in the tavern, catches at the pond, shards from the stars.
class DrawCalls : public virtual PlayerLink {
 public:
  GotGiftMsg CityWine(Int key, Int cardId) override;
  GotGiftMsg ActivityWine(Int activityId) override;
  BuildingOperateResult CityFish(Int key, Int cardId) override;
  Int32TwoArrayResult DoAstrology(Int mode, Int count) override;

 private:
  ErrorCodes feast(const game::maincardRecord& card, int guests, AwardList& heroes);
  ErrorCodes fish(int key, int cardId, AwardList& caught);
  ErrorCodes drawStar(bool otherPrice, Int32TwoArrayResult& draws);
};

}  // namespace peer
