// The builders, one in each house: who takes the next job, how long he rests after it, and what waking him
// costs. A house's `lasttime` is when its builder is free again.
#pragma once

#include "Classes/Rules/Buildings.h"

namespace game {

// The share of a rest that the houses leave. With an `upgraded` table id, as if each house of that id were a
// level higher.
float restFactor(const Buildings& city, int upgraded = kNone);
int restSeconds(const buildingRecord& job, float factor);

// The first idle one, else the one who is free first. Null in a city without houses.
DBBuild* nextBuilder(Buildings& city, int64_t now);
// Sends him to work on that row, after which he rests.
void employ(DBBuild& house, const buildingRecord& job, float factor, int64_t now);
// Lets those who rest follow a change of the factor.
void rescaleRests(Buildings& city, float oldFactor, int64_t now);

// The gold that ends a rest now, in full or as a favour.
int wakingPrice(const DBBuild& house, bool favour, int64_t now);
// The full price from which the day's favours are offered. One that was accepted also holds when the price
// has fallen below it meanwhile.
inline constexpr int kLeastPriceForFavour = 4;

}  // namespace game
