// What players pay for goods and favours, and how often a day. The prices of the buildings' own services
// stand with these: Builders.h, Forge.h, Research.h and Services.h.
#pragma once

#include "Classes/Rules/Constants.h"

namespace game {

// For `count` purchases after so many, each of which costs `step` more than the one before.
int risingPrice(int first, int step, int bought, int count = 1);

// Stamina (BuyPhysical) and silver (BuyMoney) come in rations, each of the day dearer than the last.
struct Ration {
  int amount;
  int price;
};
Ration nextRation(ConsumptionDefine kind, int boughtToday);
// The gold for wood or stone; 0 where there is no price.
int materialPrice(PlayerDataType resource, int amount);
// The gold for the day's first `count` points, by a row of the price table. They get dearer block by block.
int64_t firstPointsPrice(const consumptionRecord& row, int64_t count);
// The gold for that much more builder strength.
int builderStrengthPrice(int boughtToday, int amount);

int staminaPurchasesPerDay(int vipLevel);
int builderStrengthPerDay(int vipLevel);

// Recruits: the gold for the next, rounded to tens. The counter of those still for sale today runs down.
int paidRecruitsPerDay(int vipLevel);
int recruitPrice(int vipLevel, int leftForSale);

// Raids and the arena's challenges: the gold for the next. The counters of those still for sale today run
// down.
inline constexpr int kChallengesForSalePerDay = 30;
int raidPrice(int leftForSale);
int challengePrice(int leftForSale, int count = 1);
// The gold that ends the rest after one of them, for each started minute.
int restPrice(int secondsLeft);
// The world boss: the end of an attacker's rest, and what strengthens his blows.
inline constexpr int kEncouragementGold = 50, kEncouragementSilver = 200'000;
// What extra data `Reserved0` holds once a player has strengthened them against the boss of that index.
constexpr int64_t encouragedMark(int bossIndex) { return int64_t{bossIndex} * 10000 + 1; }
int bossRestPrice(int secondsLeft);

// The league's shop sells some goods a few times a day. Their counters hold how often they still do.
inline bool isSoldOut(const storeRecord& offer, int leftToday) {
  return offer.buyExData >= 0 && leftToday < 1;
}

// Opens a bag from so many slots up to and with `lastSlot`.
int64_t bagSlotsPrice(int bagType, int openSlots, int lastSlot);
inline constexpr int kRenamingGold = 100;
// New daily missions. The day's first are free.
int missionRefreshPrice(int refreshesToday);

// The silver for one of an item; negative for one that may not be sold. The level is a hero's own or how far
// a piece of equipment was strengthened.
int sellingPrice(const itemRecord& item, int level);

}  // namespace game
