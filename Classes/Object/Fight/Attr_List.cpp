/*
 * Sums in 64 bits what the bonuses without a fight condition add, then clamps the total to an int.
 */
#include "Classes/Object/Fight/Attr_List.h"

#include "Classes/Object/Fight/HeroFormulas.h"

namespace game {

int Attr_List::Calculate(HeroDataType type, float& factor) const {
  int64_t sum = 0;
  for (const Bonus& bonus : bonuses_) {
    if (bonus.modifier->fightCondition == kNone)
      sum += GetOneAttr(factor, type, *bonus.modifier, bonus.level);
  }
  return saturate(sum);
}

}  // namespace game
