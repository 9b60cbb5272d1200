#pragma once

#include "peer/PlayerLink.h"
#include "peer/calls/Reply.h"

namespace peer {

// The heroes: the first and the default one, the line-up, strengthening and what they wear.
class HeroCalls : public virtual PlayerLink {
 public:
  HeroOperateResult HeroSelect(Int itemId) override {
    return replyWith<HeroOperateResult>(chooseFirst(itemId));
  }
  ErrorCodes SetDefualtHero(const long long& heroId) override;

  HeroOperateResult HeroOnFight(Int slot, Int row, Int col) override {
    return replyWith<HeroOperateResult>(field(slot, row, col));
  }
  HeroOperateResult HeroReset(Int slot) override { return replyWith<HeroOperateResult>(withdraw(slot)); }
  HeroOperateResult HeroSwap(Int slot, Int row, Int col) override {
    return replyWith<HeroOperateResult>(reposition(slot, row, col));
  }

  ErrorCodes QiangHua(Int bag, Int slot, const Int32Array& fedSlots) override;
  HeroEquipResult HeroEquipAction(Int action, Int, const long long& heroId,
                                  const long long& itemId) override {
    return replyWith<HeroEquipResult>(equip(action, heroId, itemId));
  }

 private:
  ErrorCodes chooseFirst(int itemId);
  ErrorCodes field(int slot, int row, int col);
  ErrorCodes withdraw(int slot);
  ErrorCodes reposition(int slot, int row, int col);
  ErrorCodes equip(int action, uint64_t heroId, uint64_t itemId);
  DBItem* heroAt(int position);
  // Into the first free slot of the other hero bag.
  void transfer(PlayerBagType from, DBItem hero);
};

}  // namespace peer
