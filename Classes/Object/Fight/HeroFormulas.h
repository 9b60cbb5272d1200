#pragma once

// A hero's values as the screens show them, and what strengthening costs and gives. Plain functions of the
// tables and their arguments, for the player model and for a server alike.
//
// A unit in a fight (HeroBase) shares the growth curve and the modifiers with these, but rounds only once, so
// its values can be a point higher.

#include <vector>

#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/Lineup.h"

namespace game {

// The growth rate at an attribute value, for a row of the growth table.
float GetAttrRate(int value, int attrUpKey);

// What a row of the modifier table adds to one value at a level; its shares are multiplied into `multiplier`.
int GetOneAttr(float& multiplier, HeroDataType type, const refattrRecord& modifier, int level);

// The same for all bonuses of a piece of equipment.
int GetEquipAttr(float& multiplier, HeroDataType type, int equipItemId, int enhanceLevel);

// Whether a hero of the class stands in the formation.
bool Check_HeroClass(const Lineup& lineup, int classId);

// Whether a relation holds for `hero`, which may be null.
bool Check_Relation(const Lineup& lineup, int relationId, const DBItem* hero);

// One value of a hero with its relations, skills and, if asked for, equipment. Without `hero` the table's
// skills count and no equipment. With `fightFriend` the equipment is that friend's.
int GetHeroData(const Lineup& lineup, int heroId, int level, HeroDataType type, const DBItem* hero = nullptr,
                bool withEquipment = true, const FriendInfo* fightFriend = nullptr);

// The experience that takes a hero from `level` to the next.
int GetLevelUpNeedExp(int base, int level);
int GetLevelUpNeedExpById(int heroItemId, int level);

// The experience that a hero gives as strengthening material, before the league's bonus.
int feedExperience(const DBItem& hero);

inline constexpr int kLevelsAbovePlayer = 10;
// The highest level that strengthening can give this card at this player level.
int strengtheningCap(const DBItem& hero, int playerLevel);

// The experience that a hero lacks to the highest level that it can have at this player level. 0 for null.
int GetNeedExpToMax(const DBItem* hero, int playerLevel);

// The silver that feeding so much experience costs.
int GetHeroLevelUpNeedMoney(int exp);

// The side of a unit that a stage places.
inline OwnerType ownerOnStage(const heroRecord& hero) {
  return hero.side > 0 ? Enemy : hero.side == 0 ? Friend : Player;
}

// A unit of a stage as the preview shows it: the first of its candidates on the first of its positions.
struct PreviewUnit {
  int heroId;
  OwnerType owner;
  int row;
  int col;
};
std::vector<PreviewUnit> GetFightHero(int fightId);

}  // namespace game
