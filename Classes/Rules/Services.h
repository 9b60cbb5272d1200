// What the city's buildings do for their lord besides producing: levies, tea, fishing and the black market.
#pragma once

#include "Classes/Rules/Buildings.h"

namespace game {

// How many levies a day allows. A forced one costs gold, more each time, and needs no pause.
int leviesPerDay(bool forced, int vipLevel);
int forcedLevyPrice(int forcedToday);
// The seconds between two ordinary ones.
int levyPause(int vipLevel);

// On the local clock. At the end hour the tea is over.
inline constexpr int kTeaHour = 12, kTeaEndHour = 22;
bool isTeaTime(int64_t now);
int teasPerDay(int vipLevel);

// The three ways to fish are FishSilver, FishGold and FishNet; nobody else asks about another card.
constexpr bool isFishing(int card) { return card >= FishSilver && card <= FishNet; }
constexpr PlayerDataType fishingCurrency(int card) { return card == FishSilver ? PDT_MONEY : PDT_GOLD; }
// When the pond has the next free cast of that kind.
int64_t nextFreeCast(const DBBuild& pond, int card);
void useFreeCast(DBBuild& pond, int card, int64_t now);

// The black market's shops, SilverMarket and GoldMarket, keep the time of their last restocking in the slot
// of their own number, and behind those two slots for each of the goods.
inline constexpr int kGoodsPerShop = MaxMarketItem / MarketCount;
constexpr int goodsSlot(int place) { return MarketCount + ItemParamCount * place; }
constexpr int soldSlot(int place) { return goodsSlot(place) + 1; }
// The row of the card table with a shop's goods and the price of new ones.
constexpr int cardOfShop(int shop) { return BlackMarket0 + shop; }
// The market takes silver for whatever is not priced in gold.
constexpr PlayerDataType marketCurrency(int cell) { return cell == PDT_GOLD ? PDT_GOLD : PDT_MONEY; }
// How often new ones are free today. Only the silver shop offers that, to a high VIP level.
int freeRestockingsLeft(int shop, int vipLevel, int freeToday);
// When the shop has new goods by itself.
int64_t nextRestocking(const DBBuild& market, int shop);

}  // namespace game
