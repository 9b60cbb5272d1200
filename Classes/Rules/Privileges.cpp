#include "Classes/Rules/Privileges.h"

namespace game {
namespace {

// The level at which the league has its first technology of that kind; null without one.
const leaguetecRecord* reachedLevel(const LeagueSciences& sciences, int kind) {
  for (const LeagueScience& science : sciences) {
    const leaguetecRecord* level = GetTable().technology.find(science.id());
    if (level && level->tecType == kind) return level;
  }
  return nullptr;
}

}  // namespace

int vipAddition(int vipLevel, int counter) {
  const vipRecord& row = vipRow(vipLevel);
  for (size_t i = 0; i < row.exDataKey.size(); ++i) {
    if (row.exDataKey[i] == counter) return std::max(row.exDataAddition[i], 0);
  }
  return 0;
}

int allowanceLeft(int vipLevel, int counter, int value) {
  return saturate(int64_t{value} + vipAddition(vipLevel, counter));
}

int openShelves(const LeagueSciences& sciences) {
  const leaguetecRecord* shop = reachedLevel(sciences, LS_LEAGUE_SHOP);
  return shop ? shop->level : kNone;
}

int leagueShare(const LeagueSciences& sciences, int kind) {
  const leaguetecRecord* level = reachedLevel(sciences, kind);
  return level ? saturate(int64_t{kWhole} + level->bonus) : kWhole;
}

// Rounding the product to single precision is part of the rule.
int raisedByLeague(const LeagueSciences& sciences, int kind, int amount) {
  const int64_t share = leagueShare(sciences, kind);
  // That rounding must not nibble at a gain which has no bonus.
  return share == kWhole ? amount : truncated(static_cast<float>(share * amount) / kWhole);
}

int donationScore(int silver, int gold) {
  return saturate(int64_t{silver / kDonatedSilverUnit} * priceRow(DonateMoneyChangeToScore).param1 +
                  int64_t{gold / kDonatedGoldUnit} * priceRow(DonateGoldChangeToScore).param1);
}

}  // namespace game
