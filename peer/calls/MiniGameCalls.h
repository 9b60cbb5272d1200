#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// The two games that items start. The item's link names the draw that their heroes come from.
class MiniGameCalls : public virtual PlayerLink {
 public:
  Int32ArrayResult UseDuiduiPeng(Int bag, Int slot, const unsigned long long& itemId) override;
  void DuiduiPengResult(Int first, Int second) override;
  Int32ArrayResult UseHeroBird(Int bag, Int slot, const unsigned long long& itemId) override;
  void HeroBirdResult(Int index, Int heroId, Int distance, Int count) override;

 private:
  // Takes the item, and draws that many heroes, different ones as far as the draw has them.
  ErrorCodes begin(int itemType, int bag, int slot, uint64_t itemId, size_t heroCount,
                   std::vector<int>& heroes);
  void award(int heroId, int count);
};

}  // namespace peer
