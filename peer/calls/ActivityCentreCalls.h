#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// The activity centre's own: rankings, gift codes, its two shops, recruiting, the stars and the eight cards.
class ActivityCentreCalls : public virtual PlayerLink {
 public:
  RankListMsg GetRankingList(Int) override;
  GotGiftMsg ReceiveRankListAward(Int type) override;
  GotGiftMsg ExchangeGift(Text code) override;
  ErrorCodes PlayerShopBuy(Int key) override;
  ActiveAwardMsg RecruitHero(const long long& heroId) override;
  ActiveAwardMsg SaveStar(Int) override;
  ActiveAwardMsg GossipAward(Int place) override;

 private:
  bool isBelow(int level) { return player().attribute(PDT_LEVEL) < level; }
  // Uses up a free recruit, or else pays for one.
  ErrorCodes payForRecruit();
  // Takes them from the stacks of the carry bag, or nothing when it holds too few.
  ErrorCodes takePieces(int itemId, int count);
  AwardList draw(int card);
};

}  // namespace peer
