#pragma once

#include "peer/PlayerLink.h"
#include "peer/calls/Reply.h"

namespace peer {

// What is done with the items in the bags: moving, sorting, selling, opening gifts.
class BagCalls : public virtual PlayerLink {
 public:
  bool Move_item(Int fromBag, Int fromSlot, Int toBag, Int toSlot, Int count) override;
  bool SortBag(Int bag) override;
  SellItemResult SellItem(Int bag, const long long& itemId, Int count) override {
    return replyWith<SellItemResult>(sell(bag, itemId, count));
  }
  GotGiftMsg UseGiftItem(Int bag, Int slot, const unsigned long long& itemId) override;
  HadItemIDList GetHadItemIDList(Int itemType) override;

 private:
  ErrorCodes sell(int bag, uint64_t itemId, int count);
  ErrorCodes open(int bag, int slot, uint64_t itemId, AwardList& contents);
};

}  // namespace peer
