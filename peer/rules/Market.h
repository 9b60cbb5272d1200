#pragma once

// The black market's two shops. Their goods and clocks lie in the building's extra data.

#include "peer/rules/Awards.h"

namespace peer {

constexpr int kGoodsPerShop = MaxMarketItem / MarketCount;

constexpr int goodsSlot(int place) { return MarketCount + ItemParamCount * place; }
constexpr int soldSlot(int place) { return goodsSlot(place) + 1; }

// The row of the card table with a shop's goods and the price of new ones.
constexpr int cardOfShop(int shop) { return BlackMarket0 + shop; }

// Draws new goods for one shop and starts its clock.
void restock(Dice& dice, DBBuild& market, int shop, int64_t now);
// The same for each shop that has never had goods, or whose time is up.
void restockDueShops(Dice& dice, DBBuild& market, int64_t now);

}  // namespace peer
