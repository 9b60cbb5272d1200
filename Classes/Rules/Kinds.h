// The numbers that the tables and the server write for kinds, where the shared records have no enumeration.
#pragma once

namespace game {

// Rows of the mission type table; daily missions have DayMissionTypeId. Only growth awards wait to be
// claimed.
enum MissionType { kStoryMissionType = 0, kGrowthAwardType = 1 };
// What a mission counts.
enum MissionGoal {
  kGoalFlagOrBuilding = 0,
  kGoalCounter = 1,
  kGoalPlayerLevel = 2,
  kGoalStage = 3,
  kGoalChapterStars = 29,
};
// Where a mission's go-to button leads.
enum MissionJump {
  kToStage = 0,
  kToHeroes = 2,
  kToBag = 3,
  kToCity = 4,
  kToFriendSearch = 5,
  kToDailyHub = 6,
  kToMainScreen = 7,
};

// Awards of the sign-in table.
enum SignAwardKind { kDailySignIn = 0, kInvitation = 1, kMonthlySignIn = 3, kTavernFeast = 4 };

// Shops of the store table. The league's shelves have the numbers below.
enum Shop { kHeroShop = 5, kPieceExchange = 6 };
inline constexpr int kLeagueShelves = 5;

// The troop types that heroes lead; towers have higher ones. From the archers on they strike from afar.
enum Troop {
  kFootmen = 101,
  kRiders = 102,
  kSpearmen = 103,
  kArchers = 104,
  kSages = 105,
  kHealers = 106,
  kEngineers = 107,
};
inline constexpr int kTroopTypes = kEngineers - kFootmen + 1;

// What a row of the building table asks for, besides its price.
enum BuildingRequirement { kNeedsHallLevel = 0, kNeedsPlayerLevel = 1 };

// The kind of purchase that BuyTypeDefine lacks: `target` is the bag, `amount` the last slot that opens.
inline constexpr int kBuyBagSlots = 0;

// Records of the arena.
enum DuelRecord { kWasChallenger = 0, kWasChallenged = 1 };

enum WorldBossNews { kBossCame = 0, kBossGone = 1 };

// What the server answers in place of a private line to somebody who is not online.
inline constexpr char kNotOnline[] = "@notlogin";

}  // namespace game
