#include "peer/calls/MarketCalls.h"

#include "peer/rules/City.h"
#include "peer/rules/Market.h"

namespace peer {
namespace {

int currencyOf(int cell) { return cell == PDT_GOLD ? PDT_GOLD : PDT_MONEY; }

}  // namespace

// A shop whose time is up is not restocked here: the player gets what he was shown.
ErrorCodes MarketCalls::buyGoods(int key, int place) {
  DBBuild* market = buildingAt(player(), key, {BT_BLACKMARKET});
  if (!market) return ERR_BUILDING_NO_SERVICE;
  if (place < 0 || place >= MaxMarketItem) return ERR_ARGUMNET_ERROR;
  if (soldSlot(place) >= market->exdata_size()) return ERR_ITEM_DO_NOT_EXIST;
  const game::itemRecord* item = GetTable().item.find(saturated(slotOf(*market, goodsSlot(place))));
  if (!item) return ERR_ITEM_DO_NOT_EXIST;
  if (slotOf(*market, soldSlot(place)) != 0) return ERR_BUILDING_MARKET_BUY;
  const bool needsRoom = item->bag >= 0 && item->bag < BAGTYPECOUNT;
  if (needsRoom && player().freeSlots(static_cast<PlayerBagType>(item->bag)) < 1) return ERR_BAG_NEED_ONE;
  if (const ErrorCodes error = booked().charge(currencyOf(item->marketCurrency), item->marketPrice))
    return error;
  setSlot(*market, soldSlot(place), 1);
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
  if (!card || cardId != cardOfShop(shop)) return ERR_BUILDING_CARD_NOT_EXIST;
  if (shop == SilverMarket &&
      player().exData(DayRefreshBlackMarketCount) < vipAddition(player(), DayRefreshBlackMarketCount)) {
    pushed().count(DayRefreshBlackMarketCount);
  } else if (const ErrorCodes error = booked().charge(currencyOf(card->costType), card->costAmount)) {
    return error;
  }
  restock(world().dice, *market, shop, world().now());
  return ERR_OK;
}

}  // namespace peer
