/*
 * Rules for raids and shields, kept in the tent's record. Its `lasttime` and slots hold the
 * moments at which a rest, a shield or a pause ends, so nothing has to count down.
 */
#include "Classes/Rules/Raids.h"

namespace game {

bool awaitsPractice(const DBBuild& building) {
  const buildingRecord& kind = buildingRow(building);
  if (kind.buildType != BT_TENT || kind.level > kPracticeTentLevel) return false;
  for (int slot = HFPVE_BE_WIN_1; slot <= HFPVE_BE_WIN_5; ++slot) {
    if (slotOf(building, slot) != 1) return true;
  }
  return false;
}

void restAfterRaid(DBBuild& tent, int64_t raidedAt) {
  tent.set_lasttime(raidedAt + constant(kRaidRestSeconds));
}

int raidsLeft(int raidsToday, int leftForSale) {
  // With 3 of the 5 still for sale, 2 were bought and extend the day's allowance. A negative
  // `leftForSale` counts as none left.
  const int64_t bought = int64_t{kRaidsForSalePerDay} - std::max(leftForSale, 0);
  return std::max(saturate(constant(kRaidsPerDay) + bought - raidsToday), 0);
}

int shieldPrice(int kind) {
  return kind >= 0 && kind < HFBSCDT_COUNT ? constant(kFirstShieldPrice + kind) : 0;
}

int64_t shieldPauseEnd(const DBBuild& tent, int kind) { return slotOf(tent, kFirstShieldPauseSlot + kind); }

void raiseShield(DBBuild& tent, int kind, int64_t now) {
  // A running shield is prolonged from its end: with 2 hours left, one of 8 hours ends 10 hours
  // from now. The pause counts from now in either case.
  const int64_t start = std::max(now, slotOf(tent, HF_EDF_SHIELD));
  const int64_t hours = constant(kFirstShieldHours + kind), pause = constant(kFirstShieldPauseHours + kind);
  setSlot(tent, HF_EDF_SHIELD, start + hours * kSecondsInHour);
  setSlot(tent, kFirstShieldPauseSlot + kind, now + pause * kSecondsInHour);
}

}  // namespace game
