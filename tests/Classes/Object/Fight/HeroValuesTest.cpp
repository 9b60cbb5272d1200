/*
 * Checks hero values in two places that must agree: the formulas behind a hero's card and the
 * units of a running fight. loadHeroTables fills the global tables, so a test that relies on them
 * calls it before asking for a value. The main tests build a lineup or a friend from cards,
 * compute a value with GetHeroData and compare it with the unit that the same cards produce in a
 * SmallFight. The others look at growth, damage kinds, experience and the preview.
 */
#include <gmock/gmock.h>

#include "Classes/Object/Fight/HeroFormulas.h"
#include "tests/Classes/Object/Fight/SmallFight.h"

namespace game::test {
namespace {
constexpr int kHero = 10;
constexpr int kSword = 15;

// The hero has a relation with the rider (+10 % DAMAGE) and one with the sword (+3 hit points a level). From
// level 20 its skill adds 5 FORCE, or 15 once learned further. The sword adds 7 DAMAGE and 2 for each
// enhancement.
void loadHeroTables() {
  loadSmallTables({.fight = "playerOrigin=1,1",
                   .heroes =
                       "id=10 troopType=110 growthGrade=7 force=25 command=30 intelligence=20 agility=135 "
                       "hpBase=20 relation0=1 relation1=2 defaultSkill0=7 skillUnlockLevel0=20 leadership=7 "
                       "maxLevel=15\nid=11 troopType=101 growthGrade=8 feedExp=500",
                   .skills = "id=7 passive=1 attrBonus=3\nid=8 passive=1 attrBonus=4"});
  Table& tables = GetTable();
  tables.growth.loadNamed(
      "id=8\nid=7 ratePoint0=50 ratePoint2=1000 ratePoint3=1400 ratePoint4=2400 ratePoint13=9000");
  tables.troop.loadNamed(
      "id=110 troopClass=1 damageFactor=100 spiritsFactor=50 defenseFactor=10 explosiveFactor=10 hpFactor=25 "
      "moves=4\n"
      "id=102 troopClass=3");
  tables.modifier.loadNamed(
      "id=1 attr0=9 mode0=1 value0=1000\nid=2 attr1=8 perLevel1=3\nid=3 attr0=3 value0=5\nid=4 attr0=3 "
      "value0=15\n"
      "id=5 attr0=9 value0=7 perLevel0=2");
  // The only class loaded below is 1, so the second relation, which names class 9 and piece 15,
  // can be met by the sword alone.
  tables.relation.loadNamed("id=1 requiredClass0=1 bonus=1\nid=2 requiredClass0=9 requiredEquip=15 bonus=2");
  tables.heroClass.loadNamed("id=1 heroes0=2 heroes1=3");
  tables.equipment.loadNamed("id=15 bonus2=5");
}

TEST(HeroValues, FollowTheGrowthCurve) {
  loadHeroTables();
  // Rate points lie ten values apart: 25 is halfway between point 2 (1000) and point 3 (1400),
  // hence 1200. Point 12 is not set and counts as 0, so 129 gives 9/10 of 9000. Beyond either end
  // the last rate holds.
  for (const auto& [value, rate] :
       {std::pair{-5, 50}, {0, 50}, {20, 1000}, {25, 1200}, {129, 8100}, {135, 9000}}) {
    EXPECT_EQ(GetAttrRate(value, 7), rate) << value;
  }
}

TEST(HeroValues, AreTheSameOnTheCardAndInAFight) {
  struct Case {
    const char* name;
    int level;
    int companion;
    bool armed;
    int learned;
    HeroDataType type;
    int expected;
  };
  // Rates are ten-thousandths: FORCE 25 has the rate 1200, which is the 0.12 in the first case.
  // The 5 FORCE from level 20 on raise both parts of DAMAGE, as 30 has the rate 1400: 60 + 280 =
  // 340. The learned skill's 15 replace those 5 and are not added to them.
  const Case cases[] = {
      {"2 * 25 + 10 * 100 * 0.12", 10, kNone, false, kNone, DAMAGE, 170},
      {"16 * 20 + 10 * 25 * 0.8", 10, kNone, false, kNone, HP, 520},
      {"2 * 20 + 10 * 50 * 0.1", 10, kNone, false, kNone, SPIRITS, 90},
      {"2 * 135 + 10 * 10 * 0.9", 10, kNone, false, kNone, EXPLOSIVE, 360},
      {"moves", 10, kNone, false, kNone, MOVES, 4},
      {"with the rider", 10, kRider, false, kNone, DAMAGE, 187},
      {"with the sword: 170 + 7 + 2 * 4", 10, kNone, true, kNone, DAMAGE, 185},
      {"the sword's relation", 10, kNone, true, kNone, HP, 550},
      {"the skill is still closed", 19, kNone, false, 8, FORCE, 25},
      {"2 * 30 + 20 * 100 * 0.14", 20, kNone, false, kNone, DAMAGE, 340},
      {"the learned skill", 20, kNone, false, 8, FORCE, 40},
  };
  loadHeroTables();
  for (const Case& each : cases) {
    // The sword has the number 77. An unarmed hero points to 78, which no item has, so the sword
    // is in the lineup but does not count.
    Lineup lineup;
    *lineup.equipment.add_items() = card(kSword, {0, 4}, 77);
    *lineup.heroes.add_items() =
        card(kHero, {each.level, 0, 0, kNone, each.armed ? 77 : 78, kNone, each.learned});
    if (each.companion != kNone) *lineup.heroes.add_items() = card(each.companion, {1, 0, 1});
    EXPECT_EQ(GetHeroData(lineup, kHero, each.level, each.type, &lineup.heroes.items(0)), each.expected)
        << each.name;

    SmallFight fight;
    fight.Player_Hero_Init(lineup, Player, kPlayerArea);
    fight.begin();
    EXPECT_EQ(fight.heroes.at(0)->GetDataValue(each.type), each.expected) << each.name;
  }
}

TEST(HeroValues, AFriendBringsHisOwnEquipment) {
  loadHeroTables();
  FriendInfo guest;
  *guest.mutable_hero() = card(kHero, {10, 0, 0, 5});
  *guest.mutable_weapon() = card(kSword, {0, 1});
  // The lineup is empty, so the sword can only come from the guest: 170 + 7 + 2 * 1 = 179.
  EXPECT_EQ(GetHeroData({}, kHero, 10, DAMAGE, &guest.hero(), true, &guest), 179);
  EXPECT_EQ(GetHeroData({}, kHero, 10, DAMAGE, &guest.hero(), false, &guest), 170);

  SmallFight fight;
  fight.FriendsHeroInit(guest, kPlayerArea, 10002);
  // 10002 is one row and two columns from the origin 1,1.
  EXPECT_EQ(fight.terrain.occupantAt({2, 3})->GetDataValue(DAMAGE), 179);
}

TEST(HeroValues, AnyHeroOfAClassCountsOnTheCardButOnlyTheFirstInAFight) {
  loadHeroTables();
  Lineup lineup;
  *lineup.heroes.add_items() = card(kHero, {10, 0, 0});
  *lineup.heroes.add_items() = card(kSage, {1, 0, 1});
  EXPECT_EQ(GetHeroData(lineup, kHero, 10, DAMAGE), 187);
  SmallFight fight;
  // The rider is first in the class but stands here as a Friend, and the lineup holds only the
  // second one, so the 10 % are missing. He takes index 0, which puts the hero at 1.
  fight.add(kRider, {0, 0}, Friend);
  fight.Player_Hero_Init(lineup, Player, kPlayerArea);
  fight.begin();
  EXPECT_EQ(fight.heroes.at(1)->GetDataValue(DAMAGE), 170);
}

TEST(HeroValues, TheTroopTypeDecidesTheKindOfDamage) {
  for (const auto& [troop, type] :
       {std::pair{142, kMagicDamage}, {140, kPhysicalDamage}, {105, kMagicDamage}, {108, kPhysicalDamage}}) {
    loadSmallTables({.heroes = "id=10 growthGrade=8 troopType=" + std::to_string(troop)});
    EXPECT_EQ(SmallFight().add(10, {0, 0}, Player).Get_DamageType(), type) << troop;
  }
}

// With leadership 7 a level costs 8 times its number.
TEST(HeroValues, Strengthening) {
  loadHeroTables();
  const DBItem hero = card(kHero, {4, 5});
  const DBItem potion = card(11, {1, 0});
  EXPECT_EQ(GetLevelUpNeedExpById(kHero, 4), 32);
  EXPECT_EQ(feedExperience(hero), 8 + 47) << "nine tenths of 5 + 8 + 16 + 24";
  EXPECT_EQ(feedExperience(potion), 500);
  // Levels 4 to 10 add up to 49 and levels 4 to 14 to 99, where maxLevel 15 ends the climb. The 5
  // points already gained are taken off.
  EXPECT_EQ(GetNeedExpToMax(&hero, 1), 8 * 49 - 5) << "to level 11";
  EXPECT_EQ(GetNeedExpToMax(&hero, 50), 8 * 99 - 5) << "to level 15";
  EXPECT_EQ(GetNeedExpToMax(&potion, 50), 0);
  EXPECT_EQ(GetHeroLevelUpNeedMoney(1001), 6000);
}

TEST(HeroValues, ThePreviewShowsFirstCandidatesOnFirstPositions) {
  // Slot 0 starts its candidates with -1 and slot 4 has -1 for a position, so neither is shown,
  // though both name hero 6.
  loadSmallTables({.fight =
                       "boss1=6 boss1Positions=0,1;2,2 slotHeroes0=-1,6 slotPositions0=1,1 slotHeroes3=2,6 "
                       "slotPositions3=2,0 slotHeroes4=6 slotPositions4=-1"});
  EXPECT_THAT(GetFightHero(1), testing::ElementsAre(testing::FieldsAre(kBandit, Enemy, 0, 1),
                                                    testing::FieldsAre(kRider, Friend, 2, 0)));
}

}  // namespace
}  // namespace game::test
