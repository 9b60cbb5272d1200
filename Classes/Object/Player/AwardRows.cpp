#include "Classes/Object/Player/AwardRows.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {

void payAwardRow(int awardId, bool clamp) {
  const awardRecord* award = GetTable().award[awardId];
  for (size_t slot = 0; award && slot < award->awardItem.size(); ++slot) {
    const int itemId = award->awardItem[slot];
    if (itemId >= 0 && award->awardCount[slot] >= 0)
      GetPlayer()->AddAttributeItem(itemId, award->awardCount[slot], clamp && itemId != PDT_PHYSICAL);
  }
  hook::refreshResourceBar();
}

}  // namespace game
