#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// What a hero gains from other cards beyond levels: his evolution, and higher skills.
class TrainingCalls : public virtual PlayerLink {
 public:
  int HeroEvolution(Int bag, Int slot, Int materialSlot) override { return evolve(bag, slot, materialSlot); }
  ErrorCodes HeroSkillLevelup(Int bag, const long long& heroId, Int skillId,
                              const Int64Array& materialIds) override;

 private:
  ErrorCodes evolve(int bag, int slot, int materialSlot);
  // ERR_OK, or why this card of the hero bag may not be used up.
  ErrorCodes checkSpendable(const DBItem& card);
  int64_t owned(const game::itemRecord& item);
  void spend(const game::itemRecord& item, int count);
  void leaveLineup(DBItem hero);
};

}  // namespace peer
