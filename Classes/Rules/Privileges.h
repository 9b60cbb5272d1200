// What raises a player above others: his VIP level, and the technologies of his league.
#pragma once

#include "Classes/Rules/Constants.h"

namespace game {

inline constexpr int kTopVipLevel = 10;
// A level without a row has no privilege.
inline const vipRecord& vipRow(int vipLevel) { return rowOf(GetTable().vip, vipLevel); }
// How much the level adds to a daily allowance, by its ExDataDefine counter.
int vipAddition(int vipLevel, int counter);
// What is left of an allowance whose counter runs down. What the level adds is used up by counting below
// zero.
int allowanceLeft(int vipLevel, int counter, int value);
// Whoever needs no rest after a challenge in the arena.
inline bool isSparedArenaRest(int vipLevel) { return vipRow(vipLevel).releasePkCooldown == 1; }
// By how much his heroes' skills succeed more often, in ten-thousandths.
inline int skillRateBonus(int vipLevel) { return std::max(vipRow(vipLevel).skillRateBonus, 0); }

using LeagueSciences = google::protobuf::RepeatedPtrField<LeagueScience>;

// How many of the shop's shelves are open; kNone without a shop.
int openShelves(const LeagueSciences& sciences);
// An amount with what the league has researched for that LeagueScienceType.
int raisedByLeague(const LeagueSciences& sciences, int kind, int amount);
// The same as a share, in ten-thousandths: 10000 changes nothing.
int leagueShare(const LeagueSciences& sciences, int kind);
// The score for a donation to the league. It counts whole units only.
inline constexpr int kDonatedSilverUnit = 10000, kDonatedGoldUnit = 10;
int donationScore(int silver, int gold);

}  // namespace game
