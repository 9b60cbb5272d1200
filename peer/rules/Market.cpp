/*
 * Replaces the goods of each shop whose restocking time has come, and restarts its clock at the
 * given moment.
 */
#include "peer/rules/Market.h"

#include "peer/rules/City.h"

namespace peer {

void restock(Dice& dice, DBBuild& market, int shop, int64_t now) {
  setSlot(market, shop, now);
  for (int place = shop * game::kGoodsPerShop; place < (shop + 1) * game::kGoodsPerShop; ++place) {
    AwardList drawn;
    drawCard(dice, rowOf(GetTable().card, game::cardOfShop(shop)), drawn);
    // An empty draw writes kNone, so the former goods never stay on sale.
    setSlot(market, game::goodsSlot(place),
            drawn.itemlist().empty() ? PlayerState::kNone : drawn.itemlist(0).type());
    setSlot(market, game::soldSlot(place), 0);
  }
}

void restockDueShops(Dice& dice, DBBuild& market, int64_t now) {
  for (const int shop : {SilverMarket, GoldMarket}) {
    if (now >= game::nextRestocking(market, shop)) restock(dice, market, shop, now);
  }
}

}  // namespace peer
