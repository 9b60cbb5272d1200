#pragma once

#include <algorithm>
#include <climits>
#include <cstdint>

#include "Classes/Data/Table.h"

namespace peer {

class PlayerState;

using game::GetTable;

constexpr int kSecondsPerMinute = 60;
constexpr int kSecondsPerHour = 3600;
// Ratios in the tables count in ten-thousandths.
constexpr int kWhole = 10000;

// Rows of the constants table. Those "First..." are followed by one row for each further kind.
enum Constant {
  kFirstStartingHero = 0,
  kStaminaPurchasesPerDay = 4,
  kPaidRecruitsPerDay = 5,
  kBuilderStrengthForSalePerDay = 6,
  kStaminaPerStep = 8,
  kStaminaStepSeconds = 9,
  kDonationToLeagueItself = 10,
  kDrawsPerVioletHero = 11,
  kVisitorPercent = 12,
  kVisitsPerDay = 13,
  kSmithyStepSeconds = 14,
  kSmithySpareSeconds = 15,
  kFirstFreeCastHours = 16,
  kBuilderStrengthStepSeconds = 22,
  kFirstShieldPrice = 25,
  kFirstShieldHours = 28,
  kFirstShieldPauseHours = 31,
  kSecondHousePrice = 34,
  kFavourRatio = 37,
  kFavoursPerDay = 38,
};

// Extra data and flags that the shared records don't name.
constexpr int kStarPosition = 41;
constexpr int kCityOpened = 9;
constexpr int kFreeStarDrawUsed = 28;

// A stage's counter holds the day's purchases times this, plus the entries used.
constexpr int kEntryPurchaseUnit = 10000;

constexpr int kFormationRows = 3;
constexpr int kFormationColumns = 4;
constexpr bool isFormationCell(int row, int col) {
  return row >= 0 && row < kFormationRows && col >= 0 && col < kFormationColumns;
}

// The chests of the daily missions, counted from 1.
constexpr int kActivityChests = 5;
constexpr int activityChestFlag(int chest) { return chest + 2; }

// 0 without such a row.
int constant(int id);

// How much the player's VIP level adds to a daily allowance.
int vipAddition(const PlayerState& player, int counter);

// The table's row, or without a word in the log its default row: the key may come from a client.
template <typename Record>
const Record& rowOf(const game::CTableInstance<Record>& table, int key) {
  static const Record missing;
  const Record* row = table.find(key);
  return row ? *row : missing;
}

constexpr int saturated(int64_t value) { return std::clamp<int64_t>(value, INT_MIN, INT_MAX); }

constexpr int64_t startedSteps(int64_t amount, int64_t step) {
  return amount <= 0 || step <= 0 ? 0 : (amount + step - 1) / step;
}

}  // namespace peer
