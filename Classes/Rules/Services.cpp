/*
 * Works out allowances, prices and waiting times of the city's services from constants, the VIP
 * level and the times in the buildings' slots. The day's counts come in as arguments. Only
 * `useFreeCast` writes anything: the moment from which `nextFreeCast` then counts.
 */
#include "Classes/Rules/Services.h"

#include "Classes/Rules/Prices.h"
#include "Classes/Rules/Privileges.h"
#include "Classes/Rules/Yields.h"
#include "Classes/Util/ClientTime.h"

namespace game {
namespace {

// The pond's slot with the moment of the last free cast.
constexpr int castSlot(int card) { return ExDataSilverTime + card - FishSilver; }

}  // namespace

int leviesPerDay(bool forced, int vipLevel) {
  if (!forced) return MaxNormalImposeCount;
  return saturate(int64_t{MaxForceImposeCount} + vipAddition(vipLevel, DayCityImposeForce));
}

int forcedLevyPrice(int forcedToday) {
  const consumptionRecord& price = priceRow(BuyCityImpose);
  return risingPrice(price.param1, price.param2, forcedToday);
}

int levyPause(int vipLevel) {
  return vipRow(vipLevel).levyWithoutCooldown == 1 ? 0 : int{ImposeIntervalTime};
}

bool isTeaTime(int64_t now) {
  int hour = 0;
  getDetailTime(saturate(now), nullptr, nullptr, nullptr, &hour, nullptr, nullptr);
  // Tea lasts from 12:00 to 21:59.
  return hour >= kTeaHour && hour < kTeaEndHour;
}

int teasPerDay(int vipLevel) {
  return saturate(int64_t{MaxDayDrinkTeaCount} + vipAddition(vipLevel, DayDrinkTeaCount));
}

int64_t nextFreeCast(const DBBuild& pond, int card) {
  const int64_t last = slotOf(pond, castSlot(card));
  // Without a stored cast the answer is 0, a moment long past, so the first one is free at once.
  if (last <= 0) return 0;
  return last + int64_t{constant(kFirstFreeCastHours + card - FishSilver)} * kSecondsInHour;
}

void useFreeCast(DBBuild& pond, int card, int64_t now) { setSlot(pond, castSlot(card), now); }

int freeRestockingsLeft(int shop, int vipLevel, int freeToday) {
  if (shop != SilverMarket) return 0;
  // More used than the VIP level allows gives 0: 3 allowed and 5 used is not -2.
  return std::max(saturate(int64_t{vipAddition(vipLevel, DayRefreshBlackMarketCount)} - freeToday), 0);
}

int64_t nextRestocking(const DBBuild& market, int shop) {
  const int64_t stocked = slotOf(market, shop);
  const int64_t hours = restockingHours(functionRow(market), shop);
  // A shop that was never stocked is due at once, whatever its hours.
  return stocked <= 0 ? 0 : stocked + hours * kSecondsInHour;
}

}  // namespace game
