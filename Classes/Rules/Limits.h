// What limits play and no table tunes: how long a text may be, how often something can be done, and when.
#pragma once

namespace game {

// In characters: a lord's or a league's name, a league's declaration, a line of the chat.
inline constexpr int kLongestName = 6, kLongestDeclaration = 40, kLongestChatLine = 140;

// The chests that a day's missions open.
inline constexpr int kActivityChests = 5, kPointsPerChest = 20;
inline constexpr int kDailyMissions = 6;
inline constexpr int kShareAwardsPerDay = 3;
inline constexpr int kInvasionsPerDay = 1;
// A friend's gift gives so much.
inline constexpr int kStaminaPerGift = 1;
inline constexpr int kArenaOpponents = 5;
// The world boss comes twice a day, at these hours of the server's clock.
inline constexpr int kFirstBossHour = 13, kSecondBossHour = 21;

// Lit on so many days in a row, the stars pay.
inline constexpr int kStarsInRow = 7;
// Of the eight cards, a player turns three a day.
inline constexpr int kGossipCards = 8, kGossipPicks = 3;
// Of the pairs, a player may turn so many. A flight of the kite meets so many heroes, and from this distance
// on it brings each twice.
inline constexpr int kPairsGameTries = 7, kKiteGameHeroes = 10, kKiteDoubleDistance = 20000;

}  // namespace game
