/*
 * Keeps the state of the smithy's forge in three slots of its record: the lock, the start of the
 * heat and its length. The constructor cools the forge to the given moment, so that everything
 * asked or done afterwards works on current values. A blow adds one step of heat and may lock it.
 */
#include "Classes/Rules/Forge.h"

namespace game {

Forge::Forge(DBBuild& smithy, int64_t now) : smithy_(smithy), now_(now) { cool(); }

bool Forge::isLocked() const { return slotOf(smithy_, ExDataStrengthenCount) == 1; }

int Forge::secondsLeft() const { return heat() > 0 ? saturate(since() + heat() - now_) : 0; }

int Forge::quenchingPrice() const {
  const int minutes = secondsLeft() / kSecondsInMinute;
  // 125 seconds left hold 2 full minutes and cost 3 gold.
  return minutes > 0 ? minutes + 1 : 0;
}

void Forge::strike(int spareBlows) {
  const int64_t step = constant(kForgeStepSeconds);
  store(false, heat() == 0 ? now_ : since(), heat() + step);
  if (secondsLeft() >= step * spareBlows + constant(kForgeSpareSeconds)) store(true, since(), heat());
}

// It cools in whole steps, and a locked one all at once.
void Forge::cool() {
  if (heat() == 0 && !isLocked()) return;
  const int64_t elapsed = now_ - since(), step = constant(kForgeStepSeconds);
  if (elapsed >= heat()) return quench();
  if (isLocked() || step < 1) return;
  // With steps of 100, 250 elapsed seconds take off 200. The start moves by the same 200, so the
  // other 50 still count and secondsLeft stays as it was.
  const int64_t cooled = elapsed - elapsed % step;
  store(false, since() + cooled, heat() - cooled);
}

void Forge::store(bool locked, int64_t since, int64_t heat) {
  setSlot(smithy_, ExDataStrengthenCount, locked);
  setSlot(smithy_, ExDataFirstStrengthenTime, since);
  setSlot(smithy_, ExDataTotalTime, heat);
}

int blowPrice(const equipmentsRecord& piece, int enhanceLevel) {
  return saturate(piece.enhanceBaseCost + int64_t{piece.enhanceStepCost} * enhanceLevel);
}

}  // namespace game
