/*
 * Supplies the hero formulas with the signed-in player's lineup, level and league. While the field
 * bag is stale, values and relations are worked out from a makeshift lineup that holds only the
 * hero's own equipment, so that outdated neighbours do not count. The rest turns equipment bonuses
 * into text and works out what feeding a hero gives.
 */
#include "Classes/Object/Player/HeroValues.h"

#include "Classes/Data/LocalText.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/LeagueTecHelper.h"

namespace game {
namespace {

// The dictionary holds one text for each HeroDataType from here on.
constexpr int kTextFirstBonus = 1666;
constexpr int kModeAdds = 0;
constexpr int kTenThousandthsPerPercent = 100;

bool isFieldStale() { return GetPlayer()->NeedUpdateBag(HEROUSED); }

// Nobody on the field, and of the equipment only what `hero` wears.
Lineup loneLineup(const DBItem* hero) {
  // Holds copies of the worn pieces, so it does not depend on the player's records. Without a hero
  // it stays empty.
  Lineup lone;
  for (const DBItem* piece : hero ? playerData().lineup.allWorn(*hero) : WornPieces{}) {
    if (piece) *lone.equipment.add_items() = *piece;
  }
  return lone;
}

// An adding bonus grows with the enhance level: value 100 with 20 per level gives 200 at level 5.
// The other modes hold ten-thousandths and ignore the level, so 1500 is shown as 15 percent.
std::string bonusText(const refattrRecord& bonus, size_t effect, int enhanceLevel) {
  const int amount = bonus.mode[effect] == kModeAdds
                         ? saturate(bonus.value[effect] + int64_t{bonus.perLevel[effect]} * enhanceLevel)
                         : bonus.value[effect] / kTenThousandthsPerPercent;
  return localText(saturate(int64_t{kTextFirstBonus} + bonus.attr[effect]), amount);
}

}  // namespace

int GetHeroData(int heroId, int level, HeroDataType type, const DBItem* hero, bool withEquipment,
                bool fightFriend, const FriendInfo* friendInfo) {
  // An empty FriendInfo stands in for a missing one, because a null wearer would mean that no
  // friend is concerned.
  const FriendInfo* wearer = !fightFriend ? nullptr
                             : friendInfo ? friendInfo
                                          : &FriendInfo::default_instance();
  // Both calls go to the overload that takes a lineup, not back to this function.
  if (isFieldStale()) return GetHeroData(loneLineup(hero), heroId, level, type, hero, withEquipment, wearer);
  return GetHeroData(playerData().lineup, heroId, level, type, hero, withEquipment, wearer);
}

bool Check_HeroClass(int classId) { return !isFieldStale() && Check_HeroClass(playerData().lineup, classId); }

bool Check_Relation(int relationId, const DBItem* hero) {
  if (isFieldStale()) return Check_Relation(loneLineup(hero), relationId, hero);
  return Check_Relation(playerData().lineup, relationId, hero);
}

std::string GetEquipAttrUTF8(int equipItemId, int enhanceLevel, bool withBuff) {
  // An item that links to no equipment row gives an empty text.
  const equipmentsRecord* equipment = GetTable().equipment[linkedId(equipItemId)];
  if (!equipment) return {};
  std::string text;
  for (int bonusId : equipment->bonus) {
    const refattrRecord& bonus = GetTable().modifier.row(bonusId);
    for (size_t effect = 0; effect < bonus.attr.size(); ++effect) {
      if (bonus.attr[effect] == kNone) continue;
      if (!text.empty()) text += '\n';
      text += bonusText(bonus, effect, enhanceLevel);
    }
  }
  if (withBuff && equipment->buff != kNone)
    text += '\n' + GetTable().buff.row(equipment->buff).description.utf8();
  return text;
}

// The league's bonus is applied in place to the sum.
int GetProvideExp(const DBItem* hero) {
  int experience = hero ? feedExperience(*hero) : 0;
  LeagueTecHelper::calStrongUp(experience);
  return experience;
}

int GetNeedExpToMax(const DBItem* hero) { return GetNeedExpToMax(hero, GetPlayer()->level()); }

// Climbs level by level, paying each level's need from what is gathered. A hero at level 3 with 50
// experience who is fed 300, where levels 3 and 4 need 100 and 200, goes from 350 to 250 to 50 and
// ends at level 5 with 50. The sum is kept in 64 bits against overflow.
HeroProgress progressAfterFeeding(const DBItem& hero, int experience) {
  const int maxLevel = strengtheningCap(hero, GetPlayer()->level());
  int64_t gathered = int64_t{itemExNumber(hero, HEDT_EXPERIENCE)} + experience;
  for (int level = levelOf(hero); level < maxLevel; ++level) {
    const int need = GetLevelUpNeedExpById(tableIdOf(hero), level);
    // A need of zero or less also ends the climb, so a level without a usable need is never
    // passed.
    if (need <= 0 || gathered < need) return {level, saturate(gathered)};
    gathered -= need;
  }
  // At the cap the surplus experience is dropped. The maximum keeps a hero who is already above
  // the cap from losing levels.
  return {std::max(maxLevel, levelOf(hero)), 0};
}

}  // namespace game
