/*
 * Works out prices and daily limits from the rows of the price table, the player's VIP level and a
 * few constants. Where a counter of what is left for sale runs down, it is first turned into the
 * number already bought, from which the price rises. Sums are made in 64 bits where they could
 * outgrow an int, and saturate brings them back into range.
 */
#include "Classes/Rules/Prices.h"

#include "Classes/Rules/Items.h"
#include "Classes/Rules/Privileges.h"
#include "Classes/Rules/Raids.h"

namespace game {
namespace {

constexpr int kRecruitsQuotedIn = 10;
constexpr int kBossRestGoldPerMinute = 2;
constexpr int kMissionRefreshStep = 50;
constexpr int kLevelsPerPriceStep = 10, kEquipmentPriceUnit = 100;

}  // namespace

int risingPrice(int first, int step, int bought, int count) {
  // Adds up the price steps of all the purchases. With first 10, step 5, 2 bought and 3 wanted,
  // they cost 20, 25 and 30: 9 steps, 75 in all.
  const int64_t steps = int64_t{count} * bought + int64_t{count} * (count - 1) / 2;
  return saturate(int64_t{count} * first + steps * step);
}

Ration nextRation(ConsumptionDefine kind, int boughtToday) {
  const consumptionRecord& row = priceRow(kind);
  return {row.param1, risingPrice(row.param2, row.param3, boughtToday)};
}

int materialPrice(PlayerDataType resource, int amount) {
  // Each of the two is priced by the row that bears the other's name.
  const consumptionRecord& row = priceRow(resource == PDT_WOOD ? BuyStone : BuyWood);
  // A row with 100 and 2 gives 50 units for each gold; the check keeps a row without gold from
  // dividing by zero.
  const int perGold = row.param2 >= 1 ? row.param1 / row.param2 : 0;
  return saturate(startedSteps(amount, perGold));
}

int64_t firstPointsPrice(const consumptionRecord& row, int64_t count) {
  const int64_t first = row.param1, blockLength = row.param2, increase = row.param3;
  if (blockLength < 1) return saturate(count * first);
  // With first 2, blocks of 10 and an increase of 1, 25 points fill two blocks at 2 and 3, which
  // cost 50, and the 5 points left cost 4 each: 70 in all.
  const int64_t blocks = count / blockLength, rest = count % blockLength;
  // Each factor is bounded first, so that no table can make the products overflow.
  const int64_t firstAndLast = saturate(2 * first + (blocks - 1) * increase);
  return saturate(blockLength * blocks * firstAndLast / 2 + rest * saturate(first + blocks * increase));
}

int builderStrengthPrice(int boughtToday, int amount) {
  const consumptionRecord& row = priceRow(BuyBuilderPhysical);
  // The day's earlier points have been paid for, so their total is taken off.
  return saturate(firstPointsPrice(row, int64_t{boughtToday} + amount) - firstPointsPrice(row, boughtToday));
}

int staminaPurchasesPerDay(int vipLevel) {
  return saturate(int64_t{constant(kStaminaPurchasesPerDay)} + vipAddition(vipLevel, DayBuyPhysicalCount));
}

int builderStrengthPerDay(int vipLevel) {
  return saturate(int64_t{constant(kBuilderStrengthForSalePerDay)} +
                  vipAddition(vipLevel, DayBuyBuilderPhysicalValue));
}

int paidRecruitsPerDay(int vipLevel) {
  return saturate(int64_t{constant(kPaidRecruitsPerDay)} + vipAddition(vipLevel, DayChargeRecruitTimes));
}

int recruitPrice(int vipLevel, int leftForSale) {
  const consumptionRecord& row = priceRow(Recruit);
  const int firstPrice = row.param1, recruitsPerStep = row.param2, percentPerStep = row.param3;
  if (recruitsPerStep < 1) return 0;
  // Single precision is part of the rule, with the factor in double.
  auto price = static_cast<float>(firstPrice);
  const int64_t paid = int64_t{paidRecruitsPerDay(vipLevel)} - leftForSale;
  for (int64_t steps = paid / recruitsPerStep; steps > 0; --steps) {
    const float before = std::exchange(price, static_cast<float>(price * (percentPerStep / 100.0)));
    // Once a step no longer changes the price, the others can't either, so a long count of steps
    // ends early.
    if (price == before) break;
  }
  // Half of ten is added before the cut, so 126 becomes 130 and 124 becomes 120.
  const float half = kRecruitsQuotedIn / 2.f;
  return saturate(int64_t{truncated((price + half) / kRecruitsQuotedIn)} * kRecruitsQuotedIn);
}

int raidPrice(int leftForSale) {
  const consumptionRecord& row = priceRow(BuyHomeFightCount);
  // A counter below zero counts as zero, which keeps the price from rising past the last raid for
  // sale.
  return risingPrice(row.param1, row.param2, kRaidsForSalePerDay - std::max(leftForSale, 0));
}

int challengePrice(int leftForSale, int count) {
  const consumptionRecord& row = priceRow(BuyPvPCount);
  return risingPrice(row.param1, row.param2, kChallengesForSalePerDay - leftForSale, count);
}

int restPrice(int secondsLeft) {
  return saturate(startedSteps(secondsLeft, kSecondsInMinute) * priceRow(BuyPvPCD).param1);
}

// 59 seconds cost 2 gold, and 60 already cost 4.
int bossRestPrice(int secondsLeft) {
  // Nobody rests for an hour: only the minutes count.
  return (secondsLeft % kSecondsInHour / kSecondsInMinute + 1) * kBossRestGoldPerMinute;
}

int64_t bagSlotsPrice(int bagType, int openSlots, int lastSlot) {
  const int offset = rowOf(GetTable().bag, bagType).slotPriceOffset;
  int64_t price = 0;
  // Slot n costs n - 1 less the bag's offset. With an offset of 9, slots 11 to 13 cost 1 + 2 + 3.
  for (int slot = openSlots; slot <= lastSlot; ++slot) price += int64_t{slot} - 1 - offset;
  return price;
}

int missionRefreshPrice(int refreshesToday) {
  return saturate(int64_t{kMissionRefreshStep} * refreshesToday);
}

int sellingPrice(const itemRecord& item, int level) {
  int64_t price = item.sellPrice;
  // A negative price marks what can't be sold, so it is returned before any factor or rounding
  // touches it.
  if (price < 0) return item.sellPrice;
  if (item.type == HEROITEM) price *= level;
  // The price grows by its base every ten levels and is rounded up to hundreds: 130 at level 25
  // makes 390, sold for 400.
  if (isEquipment(item.type))
    price =
        startedSteps(price * (level / kLevelsPerPriceStep + 1), kEquipmentPriceUnit) * kEquipmentPriceUnit;
  return saturate(price);
}

}  // namespace game
