/*
 * Works out a hero's values for display, the experience and silver of strengthening, and the units
 * that a stage preview shows. GetHeroData packs its arguments into a HeroQuery, and valueOf builds
 * the value: a base from the tables, then the bonuses of relations, skills and equipment. Flat
 * bonuses go into a sum, percentages into one multiplier that is applied at the end. A fighting
 * value grows from an attribute, which is itself a full valueOf, so the two levels call each
 * other. No state is kept between calls.
 */
#include "Classes/Object/Fight/HeroFormulas.h"

#include <cmath>

#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Fight/HeroGrowth.h"

namespace game {
namespace {
constexpr int kRateStep = 10;
enum ModifierMode { kAdds = 0, kMultiplies = 1 };
// From this selector on, a modifier also adds a share of one of the hero's own values.
constexpr int kFirstShareSelector = 3;
constexpr float kExpKeptWhenFed = 0.9f;
constexpr double kSilverPerExp = 0.6;
constexpr int kSilverStep = 10;

// The arguments of GetHeroData that stay the same for all values of one hero.
struct HeroQuery {
  const Lineup& lineup;
  const heroRecord& row;
  int level;
  // Null when only the table's hero is meant; then the table's skills count and no equipment.
  const DBItem* hero;
  bool withEquipment;
  const FriendInfo* fightFriend;
  // Gathered once by GetHeroData, because one value can need the pieces twice: for itself and for
  // the attribute that it grows from.
  WornPieces ownPieces;
};

// Declared ahead because grownFrom calls it, while it reaches grownFrom through baseValue. The
// recursion ends after one step, since an attribute's base comes straight from the table.
int valueOf(const HeroQuery& query, HeroDataType type);

int tableValue(const heroRecord& hero, int type) {
  switch (type) {
    case FORCE:
      return hero.force;
    case COMMAND:
      return hero.command;
    case INTELLIGENCE:
      return hero.intelligence;
    case AGILITY:
      return hero.agility;
    default:
      return 0;
  }
}

int grown(const HeroQuery& query, int attribute, int factor, Growth growth) {
  // The attribute counts twice, in the start value and in the rate. For health with attribute 100,
  // level 10, rate 50 and factor 100 this is 16 * 100 + 10 * 50 * 100 / 1250 = 1640.
  const float perLevels = static_cast<float>(query.level) * GetAttrRate(attribute, query.row.growthGrade);
  return truncated(growth.start(attribute) + perLevels * static_cast<float>(factor) / growth.divisor);
}

// A friend's equipment counts for the fighting value, but not for the attribute that it grows from.
int grownFrom(HeroQuery query, HeroDataType source, int factor) {
  // The query is a copy, so the caller still has its friend. The attribute is then worked out with
  // the hero's own pieces.
  query.fightFriend = nullptr;
  return grown(query, valueOf(query, source), factor, kFightingGrowth);
}

int baseValue(const HeroQuery& query, HeroDataType type) {
  const bzRecord& troop = GetTable().troop.row(query.row.troopType);
  switch (type) {
    case HP:
    case MAXHP:
      return grown(query, query.row.hpBase, troop.hpFactor, kHealthGrowth);
    case DAMAGE:
      return grownFrom(query, FORCE, troop.damageFactor);
    case DEFENSE:
      return grownFrom(query, COMMAND, troop.defenseFactor);
    case SPIRITS:
      return grownFrom(query, INTELLIGENCE, troop.spiritsFactor);
    case EXPLOSIVE:
      return grownFrom(query, AGILITY, troop.explosiveFactor);
    case MOVES:
      return troop.moves;
    default:
      return tableValue(query.row, type);
  }
}

// The bonus of a skill or relation. A share is taken of the value before any bonus, so that it can't feed
// itself.
int64_t heroBonus(const HeroQuery& query, float& multiplier, HeroDataType type, int modifierId) {
  if (modifierId == kNone) return 0;
  const refattrRecord& modifier = GetTable().modifier.row(modifierId);
  int64_t sum = GetOneAttr(multiplier, type, modifier, query.level);
  for (size_t i = 0; i < modifier.attr.size(); ++i) {
    if (modifier.attr[i] == type && modifier.mode[i] == kAdds &&
        modifier.scaleCondition[i] >= kFirstShareSelector) {
      // The percentage is in ten-thousandths: with a base value of 2000, a share of 500 adds 100.
      sum += int64_t{baseValue(query, type)} * modifier.scalePercent[i] / kWhole;
    }
  }
  return sum;
}

bool affects(int modifierId, HeroDataType type) {
  return modifierId != kNone && std::ranges::count(GetTable().modifier.row(modifierId).attr, type) > 0;
}

int64_t relationBonuses(const HeroQuery& query, float& multiplier, HeroDataType type) {
  // Current health is looked up as the maximum, so a relation that raises MAXHP raises HP alike.
  if (type == HP) type = MAXHP;
  int64_t sum = 0;
  for (int relationId : query.row.relation) {
    // Whether a relation holds takes a search of the bags; most have no bearing on this value anyway.
    const int bonus = relationId == kNone ? kNone : GetTable().relation.row(relationId).bonus;
    if (!affects(bonus, type) || !Check_Relation(query.lineup, relationId, query.hero)) continue;
    sum += heroBonus(query, multiplier, type, bonus);
  }
  return sum;
}

int64_t skillBonuses(const HeroQuery& query, float& multiplier, HeroDataType type) {
  int64_t sum = 0;
  for (int slot = 0; slot < std::ssize(query.row.defaultSkill); ++slot) {
    // A negative default skill means that the slot is not in use. A slot with unlock level 20
    // counts from level 20 on, not after it.
    if (query.row.defaultSkill[slot] < 0 || query.row.skillUnlockLevel[slot] > query.level) continue;
    // What the card has learned replaces the table's skill in that slot; without a card or a
    // stored value the table's skill stands.
    const int learned = query.hero ? itemExNumber(*query.hero, HEDT_SKILL + slot) : kNone;
    const int skillId = learned == kNone ? query.row.defaultSkill[slot] : learned;
    sum += heroBonus(query, multiplier, type, GetTable().skill.row(skillId).attrBonus);
  }
  return sum;
}

WornPieces piecesOfFriend(const HeroQuery& query) {
  WornPieces pieces{};
  for (size_t i = 0; i < pieces.size(); ++i) {
    const int slot = kEquipmentSlots[i];
    // A friend's piece counts only in a slot where the hero has a piece of his own. The hero must
    // not be null here, which valueOf checks before it asks for equipment.
    if (itemExData(*query.hero, slot) != kNone) pieces[i] = wornByFriend(*query.fightFriend, slot);
  }
  return pieces;
}

int64_t equipmentBonuses(const HeroQuery& query, float& multiplier, HeroDataType type) {
  int64_t sum = 0;
  for (const DBItem* piece : query.fightFriend ? piecesOfFriend(query) : query.ownPieces) {
    if (piece)
      sum += GetEquipAttr(multiplier, type, tableIdOf(*piece), itemExNumber(*piece, EEDT_ENHANCELEVEL));
  }
  return sum;
}

int valueOf(const HeroQuery& query, HeroDataType type) {
  float multiplier = 1;
  int64_t sum = baseValue(query, type);
  sum += relationBonuses(query, multiplier, type);
  sum += skillBonuses(query, multiplier, type);
  if (query.withEquipment && query.hero) sum += equipmentBonuses(query, multiplier, type);
  // The multiplier covers the base and all flat bonuses, whatever order they came in. A base of
  // 1000 with 200 added and a multiplier of 1.25 gives 1500.
  return truncated(multiplier * static_cast<float>(sum));
}

const heroRecord& heroOfCard(int itemId) { return GetTable().hero.row(linkedId(itemId)); }

// Worked out in 64 bits, so that doubling a large leadership can't overflow before it is clamped.
int expBase(const heroRecord& hero) { return saturate(2 * int64_t{hero.leadership} - 10); }

// The experience from the start of level `from` to the start of level `to`. A card may name any level, and is
// believed up to the hero's highest.
int64_t expBetween(const heroRecord& hero, int from, int to) {
  // The end level is left out: from 1 to 4 adds the needs of levels 1, 2 and 3. If `to` is not
  // above `from`, the sum is 0.
  int64_t sum = 0;
  for (int level = std::max(from, 0); level < std::min(to, hero.maxLevel); ++level)
    sum += GetLevelUpNeedExp(expBase(hero), level);
  return sum;
}
}  // namespace

float GetAttrRate(int value, int attrUpKey) {
  const auto& points = GetTable().growth.row(attrUpKey).ratePoint;
  // The rate points lie 10 attribute points apart, and values between two points are interpolated.
  // An attribute of 25 between points of 100 and 140 gives 120. Below the first point and from the
  // last one on, the curve is flat.
  if (value <= 0) return static_cast<float>(points.front());
  const size_t below = value / kRateStep;
  if (below + 1 >= points.size()) return static_cast<float>(points.back());
  const auto rise = static_cast<float>(int64_t{points[below + 1]} - points[below]);
  return static_cast<float>(points[below]) + rise * static_cast<float>(value % kRateStep) / kRateStep;
}

int GetOneAttr(float& multiplier, HeroDataType type, const refattrRecord& modifier, int level) {
  int64_t sum = 0;
  for (size_t i = 0; i < modifier.attr.size(); ++i) {
    // A row may name the same value several times, and each entry counts. An adding entry with
    // value 50 and 3 per level gives 80 at level 10; a multiplying one ignores the level. Shares
    // of the hero's own values are left to heroBonus, so equipment brings none.
    if (modifier.attr[i] != type) continue;
    if (modifier.mode[i] == kMultiplies) raiseFactor(multiplier, modifier.value[i]);
    if (modifier.mode[i] == kAdds) sum += saturate(modifier.value[i] + int64_t{modifier.perLevel[i]} * level);
  }
  return saturate(sum);
}

int GetEquipAttr(float& multiplier, HeroDataType type, int equipItemId, int enhanceLevel) {
  int64_t sum = 0;
  for (int modifierId : GetTable().equipment.row(linkedId(equipItemId)).bonus) {
    if (modifierId == kNone) continue;
    sum += GetOneAttr(multiplier, type, GetTable().modifier.row(modifierId), enhanceLevel);
  }
  return saturate(sum);
}

bool Check_HeroClass(const Lineup& lineup, int classId) {
  const auto& members = GetTable().heroClass.row(classId).heroes;
  return std::ranges::any_of(lineup.heroes.items(), [&](const DBItem& card) {
    const int heroId = linkedId(tableIdOf(card));
    // An unknown card links to -1, which must not match an entry of that value in the class's
    // list.
    return heroId != kNone && std::ranges::count(members, heroId) > 0;
  });
}

bool Check_Relation(const Lineup& lineup, int relationId, const DBItem* hero) {
  const herorelationRecord* relation = relationId == kNone ? nullptr : GetTable().relation[relationId];
  if (!relation) return false;
  // There are two kinds of relation. Without a required piece, each class named must have a hero
  // in the formation, and unused entries pass. With one, the classes are not looked at: this hero
  // must wear the piece, so a null hero fails.
  if (relation->requiredEquip == kNone) {
    return std::ranges::all_of(relation->requiredClass, [&](int classId) {
      return classId == kNone || Check_HeroClass(lineup, classId);
    });
  }
  return hero && lineup.wears(*hero, relation->requiredEquip);
}

int GetHeroData(const Lineup& lineup, int heroId, int level, HeroDataType type, const DBItem* hero,
                bool withEquipment, const FriendInfo* fightFriend) {
  // Answered before the table is read, so a level comes back even for an unknown hero; other
  // values are then 0.
  if (type == LEVEL) return level;
  const heroRecord* row = GetTable().hero[heroId];
  if (!row || type == EXPERIENCE || type >= HERODATACOUNT) return 0;
  if (type == UNITTYPE) return row->troopType;
  const WornPieces pieces = hero && withEquipment ? lineup.allWorn(*hero) : WornPieces{};
  return valueOf({lineup, *row, level, hero, withEquipment, fightFriend, pieces}, type);
}

// Leadership 55 makes a base of 100, whose power is 1000, so level 5 takes 5000.
int GetLevelUpNeedExp(int base, int level) { return truncated(level * std::pow(base, 1.5)); }

int GetLevelUpNeedExpById(int heroItemId, int level) {
  return GetLevelUpNeedExp(expBase(heroOfCard(heroItemId)), level);
}

int feedExperience(const DBItem& hero) {
  const heroRecord& row = heroOfCard(tableIdOf(hero));
  if (row.feedExp != kNone) return row.feedExp;
  // A feeding value in the table overrides all this. Otherwise nine tenths of what the hero has
  // gathered is kept, plus the need of level 1. At base 100, a level 3 hero with no experience
  // towards the next level has gathered 3000 and gives 2700 + 1000 = 3700.
  const int64_t gathered = itemExNumber(hero, HEDT_EXPERIENCE) + expBetween(row, 1, levelOf(hero));
  const int64_t kept = truncated(static_cast<float>(gathered) * kExpKeptWhenFed);
  return saturate(GetLevelUpNeedExp(expBase(row), 1) + kept);
}

int strengtheningCap(const DBItem& hero, int playerLevel) {
  return std::min(heroOfCard(tableIdOf(hero)).maxLevel, saturate(int64_t{playerLevel} + kLevelsAbovePlayer));
}

int GetNeedExpToMax(const DBItem* hero, int playerLevel) {
  if (!hero) return 0;
  const heroRecord& row = heroOfCard(tableIdOf(*hero));
  const int level = levelOf(*hero);
  const int cap = strengtheningCap(*hero, playerLevel);
  if (row.feedExp != kNone || level >= cap) return 0;
  // Experience already gathered at the present level is taken off. At base 100, going from level
  // 28 to a cap of 30 with 500 gathered lacks 28000 + 29000 - 500 = 56500.
  return saturate(expBetween(row, level, cap) - itemExNumber(*hero, HEDT_EXPERIENCE));
}

int GetHeroLevelUpNeedMoney(int exp) {
  // The fraction is dropped before the step is applied, so prices move in tens: 106 experience
  // gives 63.6, then 63, and costs 630.
  return saturate(int64_t{truncated(exp * kSilverPerExp)} * kSilverStep);
}

std::vector<PreviewUnit> GetFightHero(int fightId) {
  const fightRecord& fight = GetTable().fight.row(fightId);
  std::vector<PreviewUnit> units;
  const auto add = [&](int heroId, const IntLists& positions) {
    // A position needs both a row and a column, and a unit without one is left out of the preview.
    if (heroId == kNone || positions.empty() || positions[0].size() < 2) return;
    units.push_back({heroId, ownerOnStage(GetTable().hero.row(heroId)), positions[0][0], positions[0][1]});
  };
  add(fight.boss1, fight.boss1Positions);
  // The second boss is shown only if the stage has a first.
  if (fight.boss1 != kNone) add(fight.boss2, fight.boss2Positions);
  for (size_t slot = 0; slot < fight.slotHeroes.size(); ++slot) {
    if (!fight.slotHeroes[slot].empty()) add(fight.slotHeroes[slot][0], fight.slotPositions[slot]);
  }
  return units;
}

}  // namespace game
