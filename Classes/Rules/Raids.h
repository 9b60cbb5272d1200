// The tent: who may raid other cities and when, and the shields that keep raiders away.
#pragma once

#include "Classes/Rules/Buildings.h"

namespace game {

// At its first level the tent sends heroes to practice camps only. Raids begin with the second.
inline constexpr int kPracticeTentLevel = 1, kRaidTentLevel = 2;
inline constexpr int kRaidCamps = HFPVE_BE_WIN_5 - HFPVE_BE_WIN_1 + 1;
// Whether this is a tent that can't rise yet, as not each of the camps has been beaten.
bool awaitsPractice(const DBBuild& building);
// The hall's level from which a city may have a tent.
inline constexpr int kHallLevelForRaids = 4;

// A raid is fought on the city's grid, on which a hero covers a square of cells. He starts on the ring around
// the city, which is just as wide. So many cities are offered at a time.
inline constexpr int kRaiderCells = 2;
inline constexpr int kRaidTargets = 8;

// The tent's `lasttime` is the end of the rest after a raid.
void restAfterRaid(DBBuild& tent, int64_t raidedAt);
// How many raids the day still allows. A player who buys one has one less left for sale.
inline constexpr int kRaidsForSalePerDay = 5;
int raidsLeft(int raidsToday, int leftForSale);

// Shields come in kinds, by HomeFightBuyShieldCDDefine. Each is for sale again only after a pause, and lasts
// from the end of the present one.
int shieldPrice(int kind);
int64_t shieldPauseEnd(const DBBuild& tent, int kind);
void raiseShield(DBBuild& tent, int kind, int64_t now);

}  // namespace game
