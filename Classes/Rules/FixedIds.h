// The ids on which the tables, the server and the screens agree, and which the shared records don't name:
// flags, counters, items and awards. What limits play stands in Limits.h.
#pragma once

#include "DataContract.pb.h"

namespace game {

// The player's flags.
namespace ex_flag {
// A chest of the daily missions has been opened, counted from 1.
constexpr int chestOpened(int chest) { return chest + 2; }
// The player has watched the city open.
inline constexpr int kCityOpened = 9;
// Opens the box of VIP level 0.
inline constexpr int kFirstRecharge = 10;
// That box waits; those of the higher levels follow.
inline constexpr int kFirstVipBox = VIP1Award - 1;
// Today's award of RT_LEVEL has been taken; those of the other rankings follow.
inline constexpr int kFirstRankAward = 22;
inline constexpr int kFreeStarDrawUsed = 28;
// The main screen shows its button for the heroes.
inline constexpr int kHeroesUnlocked = 301;
inline constexpr int kStrengtheningUnlocked = 302;
inline constexpr int kSignInAwardDue = 303;
// The line-up page shows the way to strengthening.
inline constexpr int kStrengtheningShown = 305;
// The player may open the city.
inline constexpr int kCityUnlocked = 309;
// The guide has explained reinforcements; this is also the second star of the first stage.
inline constexpr int kReinforcementsTaught = 601;
}  // namespace ex_flag

// The player's extra data.
namespace ex_data {
inline constexpr int kMerit = 36;
// The row of the astrology table on which the light stands.
inline constexpr int kAstrologyStar = 41;
inline constexpr int kDaysSignedInThisMonth = 150;
}  // namespace ex_data

// Items. A universal piece stands in for any other of its quality; there is one for some qualities.
inline constexpr int kBlueUniversalPiece = 20300, kVioletUniversalPiece = 20301;
constexpr bool isUniversalPiece(int itemId) {
  return itemId == kBlueUniversalPiece || itemId == kVioletUniversalPiece;
}
// -1 for the other qualities.
constexpr int universalPieceFor(int quality) {
  return quality == Blue ? kBlueUniversalPiece : quality == Purple ? kVioletUniversalPiece : -1;
}
// The cards below this one only give experience.
inline constexpr int kFirstHeroCard = 10000;
// Item types that start a game.
inline constexpr int kPairsGameItem = 5000, kKiteGameItem = 5001;

// Rows of the award table. The chests that a day's missions open are counted from 1.
constexpr int awardOfChest(int chest) { return chest + 1; }
inline constexpr int kFirstShareAward = 604;

}  // namespace game
