/*
 * Credits awards to the signed-in player's attributes, then has the resource bar redrawn.
 * payAwardRow takes them from a table row, receiveContents from a gift whose counts it corrects to
 * what arrived.
 */
#include "Classes/Object/Player/AwardRows.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {

void payAwardRow(int awardId, bool clamp) {
  // An unknown id gives null, and the loop then pays nothing. Slots with a negative item or count
  // are skipped.
  const awardRecord* award = GetTable().award[awardId];
  for (size_t slot = 0; award && slot < award->awardItem.size(); ++slot) {
    const int itemId = award->awardItem[slot];
    if (itemId >= 0 && award->awardCount[slot] >= 0)
      GetPlayer()->AddAttributeItem(itemId, award->awardCount[slot], clamp && itemId != PDT_PHYSICAL);
  }
  hook::refreshResourceBar();
}

AwardList receiveContents(AwardList contents) {
  GamePlayer& player = *GetPlayer();
  for (ItemPair& entry : *contents.mutable_itemlist()) {
    // Read before the gain, so that the difference shows what fitted: 950 in a store of 1000,
    // given 100, reports 50.
    const int itemId = saturate(entry.type()), before = player.GetAttribute(itemId);
    const bool isAttribute = player.AddAttributeItem(itemId, saturate(entry.count()), itemId != PDT_PHYSICAL);
    // Experience has no limit, but turns into levels.
    if (isAttribute && itemId != PDT_EXPERIENCE)
      entry.set_count(std::max(player.GetAttribute(itemId) - before, 0));
  }
  hook::refreshResourceBar();
  return contents;
}

}  // namespace game
