// The hero formulas for the signed-in player: with his formation, his equipment, his level and his league.
// The arithmetic is in HeroFormulas.h.
#pragma once

#include <string>

#include "Classes/Object/Fight/HeroFormulas.h"

namespace game {

// One value of a hero. Without `hero` the table's skills count and no equipment; with `fightFriend` the
// equipment is that of `friendInfo`.
int GetHeroData(int heroId, int level, HeroDataType type, const DBItem* hero = nullptr,
                bool withEquipment = true, bool fightFriend = false, const FriendInfo* friendInfo = nullptr);

// No class is on the field while that bag is stale.
bool Check_HeroClass(int classId);
bool Check_Relation(int relationId, const DBItem* hero);

// What a piece of equipment gives, one line for each bonus, and with `withBuff` its special effect.
std::string GetEquipAttrUTF8(int equipItemId, int enhanceLevel, bool withBuff);

// The experience that a hero gives as strengthening material, with the league's bonus. 0 for null.
int GetProvideExp(const DBItem* hero);
// The experience that a hero lacks to the highest level that the player's level allows. 0 for null.
int GetNeedExpToMax(const DBItem* hero);

struct HeroProgress {
  int level;
  // Inside that level.
  int experience;
};
HeroProgress progressAfterFeeding(const DBItem& hero, int experience);

}  // namespace game
