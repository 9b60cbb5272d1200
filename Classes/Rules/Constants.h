// The numbers that all rules are tuned with: the rows of the constant and the price table by name, and the
// units that they count in.
//
// The rules are plain functions for the player model and the loopback server alike. Their look-ups report no
// missing row, as a key may come from a client; tools/packcheck finds the rows that a pack lacks.
#pragma once

#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"

namespace game {

inline constexpr int kSecondsInMinute = 60, kSecondsInHour = 3600, kSecondsInDay = 86400;

// Not even a gift or a purchase takes a player's stamina beyond this.
inline constexpr int kMostStamina = 80;

// A new player chooses one of so many heroes.
inline constexpr int kStartingHeroes = 3;

// Rows of the constant table. tools/packcheck asks a pack for each that has a name here, so rows that the
// code counts on from a "First" are named as well.
enum Constant : uint8_t {
  kFirstStartingHero = 0,
  kSecondStartingHero = 1,
  kThirdStartingHero = 2,
  kStaminaPurchasesPerDay = 4,
  kPaidRecruitsPerDay = 5,
  kBuilderStrengthForSalePerDay = 6,
  kChatLinesKept = 7,
  kStaminaPerStep = 8,
  kStaminaStepSeconds = 9,
  kDonationToLeagueItself = 10,
  kDrawsPerVioletHero = 11,
  kVisitorPercent = 12,
  kVisitsPerDay = 13,
  kForgeStepSeconds = 14,
  kForgeSpareSeconds = 15,
  kFirstFreeCastHours = 16,
  kSecondFreeCastHours = 17,
  kThirdFreeCastHours = 18,
  kArenaLockSeconds = 21,
  kBuilderStrengthStepSeconds = 22,
  kRaidsPerDay = 23,
  kRaidRestSeconds = 24,
  kFirstShieldPrice = 25,
  kSecondShieldPrice = 26,
  kThirdShieldPrice = 27,
  kFirstShieldHours = 28,
  kSecondShieldHours = 29,
  kThirdShieldHours = 30,
  kFirstShieldPauseHours = 31,
  kSecondShieldPauseHours = 32,
  kThirdShieldPauseHours = 33,
  kSecondHousePrice = 34,
  kThirdHousePrice = 35,
  kFourthHousePrice = 36,
  kFavourRatio = 37,
  kFavoursPerDay = 38,
};

// Further rows, which only the server reads.
enum ServerConstant : uint8_t {
  kMailLifeDays = 39,
  kChallengesPerDay = 40,
  kArenaSecondsPerChallenge = 41,
  kFreeRecruitsPerDay = 42,
  kPurchasesOfLeagueOfferPerDay = 43,
  kCatchesInNet = 44,
  kBrighterStarPercent = 45,
  kUniversalPieceOdds = 46,
  kUniversalPiecesFound = 47,
  kGuestRestSeconds = 48,
  kLootPercent = 49,
  kRaidPointsPerStar = 50,
  kRaidPointsForDefence = 51,
  kBossRestSeconds = 52,
  kEncouragedPercent = 53,
  kBossSilverPercent = 54,
};

// Rows of the price table that ConsumptionDefine lacks or calls by another name.
enum PriceRow : uint8_t { kResearchHastening = 13, kBuilderWaking = 16 };

// The row, or else one that holds the defaults of tables.txt.
template <typename Record>
const Record& rowOf(const CTableInstance<Record>& table, int key) {
  static constexpr Record kStandIn;
  const Record* row = table.find(key);
  return row ? *row : kStandIn;
}

inline int constant(int row) { return rowOf(GetTable().constant, row).value; }
inline const consumptionRecord& priceRow(int row) { return rowOf(GetTable().consumption, row); }

// How many steps an amount takes; a started one counts. 0 without a length of the step.
constexpr int64_t startedSteps(int64_t amount, int64_t step) {
  return amount <= 0 || step <= 0 ? 0 : (amount - 1) / step + 1;
}

}  // namespace game
