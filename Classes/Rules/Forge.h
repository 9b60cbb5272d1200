// The smithy's forge. Each blow heats it and time cools it; too much heat locks it until it has cooled
// completely, or gold quenches it.
#pragma once

#include "Classes/Rules/Buildings.h"

namespace game {

class Forge {
 public:
  // As the smithy stands at that moment. Whatever changes it is written into the smithy's record at once.
  Forge(DBBuild& smithy, int64_t now);

  bool isLocked() const;
  // Until it is cold.
  int secondsLeft() const;
  // The gold that quenches it; 0 for less than a minute.
  int quenchingPrice() const;

  // `spareBlows` is how many more the lord's VIP level allows before it locks.
  void strike(int spareBlows);
  void quench() { store(false, 0, 0); }

 private:
  int64_t since() const { return saturate(slotOf(smithy_, ExDataFirstStrengthenTime)); }
  // In seconds from then on.
  int64_t heat() const { return saturate(slotOf(smithy_, ExDataTotalTime)); }
  void cool();
  void store(bool locked, int64_t since, int64_t heat);

  DBBuild& smithy_;
  int64_t now_;
};

// The silver for a blow at a piece that has been strengthened so far.
int blowPrice(const equipmentsRecord& piece, int enhanceLevel);

}  // namespace game
