#include "Classes/Rules/Privileges.h"

namespace game {

int vipAddition(int vipLevel, int counter) {
  const vipRecord& row = vipRow(vipLevel);
  for (size_t i = 0; i < row.exDataKey.size(); ++i) {
    if (row.exDataKey[i] == counter) return std::max(row.exDataAddition[i], 0);
  }
  return 0;
}

int leagueShare(const LeagueSciences& sciences, int kind) {
  for (const LeagueScience& science : sciences) {
    const leaguetecRecord* level = GetTable().technology.find(science.id());
    if (level && level->tecType == kind) return saturate(int64_t{kWhole} + level->bonus);
  }
  return kWhole;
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
