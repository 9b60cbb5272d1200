/*
 * Sells goods from a black market building and restocks its shops. The building's extra data holds
 * two slots for each place, one with the item on offer and one that tells whether it is sold.
 * buyGoods reads both and marks the second; changeGoods has one shop filled anew, free of charge
 * while the day's allowance lasts.
 */
#include "peer/calls/MarketCalls.h"

#include "peer/rules/City.h"
#include "peer/rules/Market.h"

namespace peer {
// A shop whose time is up is not restocked here: the player gets what he was shown.
ErrorCodes MarketCalls::buyGoods(int key, int place) {
  DBBuild* market = buildingAt(player(), key, {BT_BLACKMARKET});
  if (!market) return ERR_BUILDING_NO_SERVICE;
  if (place < 0 || place >= MaxMarketItem) return ERR_ARGUMNET_ERROR;
  // A market whose data ends before this slot has nothing on offer at this place.
  if (game::soldSlot(place) >= market->exdata_size()) return ERR_ITEM_DO_NOT_EXIST;
  const game::itemRecord* item = GetTable().item.find(saturate(slotOf(*market, game::goodsSlot(place))));
  if (!item) return ERR_ITEM_DO_NOT_EXIST;
  if (slotOf(*market, game::soldSlot(place)) != 0) return ERR_BUILDING_MARKET_BUY;
  const bool needsRoom = item->bag >= 0 && item->bag < BAGTYPECOUNT;
  if (needsRoom && player().freeSlots(static_cast<PlayerBagType>(item->bag)) < 1) return ERR_BAG_NEED_ONE;
  // Charging is the last step that can refuse, so a failed check before it costs the player
  // nothing.
  if (const ErrorCodes error = booked().charge(game::marketCurrency(item->marketCurrency), item->marketPrice))
    return error;
  setSlot(*market, game::soldSlot(place), 1);
  AwardList goods;
  addAward(goods, item->id, 1);
  pushed().grant(goods);
  return ERR_OK;
}

ErrorCodes MarketCalls::changeGoods(int key, int cardId, int shop) {
  DBBuild* market = buildingAt(player(), key, {BT_BLACKMARKET});
  if (!market) return ERR_BUILDING_NO_SERVICE;
  if (shop < 0 || shop >= MarketCount) return ERR_ARGUMNET_ERROR;
  const game::maincardRecord* card = GetTable().card.find(cardId);
  // The card the client names must be the one that belongs to the shop, since its cost is charged
  // below.
  if (!card || cardId != game::cardOfShop(shop)) return ERR_BUILDING_CARD_NOT_EXIST;
  if (game::freeRestockingsLeft(shop, player().attribute(PDT_VIPLEVEL),
                                player().exData(DayRefreshBlackMarketCount)) > 0) {
    pushed().count(DayRefreshBlackMarketCount);
  } else if (const ErrorCodes error =
                 booked().charge(game::marketCurrency(card->costType), card->costAmount)) {
    return error;
  }
  restock(world().dice, *market, shop, world().now());
  return ERR_OK;
}

}  // namespace peer
