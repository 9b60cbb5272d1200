#include "peer/rules/Market.h"

#include "peer/rules/City.h"

namespace peer {

void restock(Dice& dice, DBBuild& market, int shop, int64_t now) {
  setSlot(market, shop, now);
  for (int place = shop * kGoodsPerShop; place < (shop + 1) * kGoodsPerShop; ++place) {
    AwardList drawn;
    drawCard(dice, rowOf(GetTable().card, cardOfShop(shop)), drawn);
    setSlot(market, goodsSlot(place),
            drawn.itemlist().empty() ? PlayerState::kNone : drawn.itemlist(0).type());
    setSlot(market, soldSlot(place), 0);
  }
}

void restockDueShops(Dice& dice, DBBuild& market, int64_t now) {
  const game::buildingfuncRecord& function = functionOf(market);
  for (const int shop : {SilverMarket, GoldMarket}) {
    const int64_t hours = shop == SilverMarket ? function.param1 : function.param2;
    const int64_t stocked = slotOf(market, shop);
    if (stocked <= 0 || now >= stocked + hours * kSecondsPerHour) restock(dice, market, shop, now);
  }
}

}  // namespace peer
