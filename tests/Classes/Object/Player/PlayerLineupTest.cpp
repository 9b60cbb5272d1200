/*
 * Checks moving heroes between bag and field, strengthening them by feeding other heroes, and the
 * values worked out from tables, skills, relations and equipment. SmallGame supplies small tables
 * and given() sets up the bags, whose slots are filled in the order listed. Lineup changes show on
 * the client before the server answers, so most results are read before settle() and the requests
 * after it. Refused moves must leave no request and no difference from the peer.
 */
#include "Classes/Core/NoticeNames.h"
#include "Classes/Object/Player/HeroValues.h"
#include "tests/Classes/Object/Player/SmallGame.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

int64_t valueOf(int bag, int slot, int index) {
  return me().GetItemExData(me().GetBagItemByBagIndex(bag, slot), index);
}

TEST(PlayerLineup, TheFieldRefusesWithAReasonAndChangesNothing) {
  SmallGame game;
  // Leadership: 7 on the field, and 7, 8, 6 in the bag, out of 14.
  game.given({"hero 1001 1 0 0", "hero 1004 1", "hero 1002 1", "hero 1003 1"});
  // The field has rows 0 to 2 and columns 0 to 3, so row 3, column 4 and the empty bag slot 3 are
  // refused without a text. Hero 1004 is another evolution of 1001 and may not stand beside him;
  // 1002 would need 7 + 8 = 15 of 14.
  const auto refusal = [&](int slot, int row, int col) {
    EXPECT_FALSE(me().Up_Hero(slot, row, col));
    return game.takeToasts();
  };
  EXPECT_THAT(refusal(3, 0, 1), IsEmpty());
  EXPECT_THAT(refusal(2, 3, 0), IsEmpty());
  EXPECT_THAT(refusal(2, 0, 4), IsEmpty());
  EXPECT_THAT(refusal(0, 0, 1), ElementsAre(text(1437)));
  EXPECT_THAT(refusal(1, 0, 1), ElementsAre(text(1439)));

  game.given({"hero 1005 1 2 3", "bag HERO 3 5"});
  // Hero 1002 would replace 1005, whose leadership is 5, but 7 + 8 = 15 is still over 14. The
  // three heroes fill the bag's three slots, so nobody can come down either.
  EXPECT_THAT(refusal(1, 2, 3), ElementsAre(text(1439)));
  EXPECT_FALSE(me().Down_Hero(0, true));
  EXPECT_THAT(game.takeToasts(), ElementsAre(text(1436)));
  // Place 1, 1 is empty, so one more hero would stand on the field, and the text depends on the
  // level. The closing level 1 shows that nothing is kept from the levels before it.
  for (const auto& [level, textId] :
       {std::pair{9, 1776}, {10, 1777}, {20, 1778}, {54, 1781}, {55, 1438}, {1, 1776}}) {
    me().SetAttribute(PDT_LEVEL, level, false);
    EXPECT_THAT(refusal(2, 1, 1), ElementsAre(text(textId))) << level;
  }
  game.settle();
  EXPECT_THAT(game.peer().requests(), IsEmpty());
  EXPECT_EQ(game.differences(), "");
}

TEST(PlayerLineup, CampsAddToTheLeadership) {
  SmallGame game;
  GetTable().building.loadNamed("id=1 buildType=4 funcId=1\nid=2 buildType=7 funcId=1");
  GetTable().buildingFunction.loadNamed("id=1 param2=5");
  game.given({"building 1 2 2", "building 1 6 6", "building 2 9 9", "hero 1001 1 0 0", "hero 1003 1 0 1"});
  // Each of the two buildings of type 4 adds 5. The one of type 7 adds nothing, though it has the
  // same function.
  EXPECT_EQ(me().GetCost(), 14 + 5 + 5);
  EXPECT_EQ(me().GetTotleCost(), 7 + 6);
  // While the field's bag is marked for an update its heroes are not counted, so the total falls
  // to 0.
  me().SetUpdateBag(HEROUSED, true);
  EXPECT_EQ(me().GetTotleCost(), 0);
}

TEST(PlayerLineup, HeroesMoveBeforeTheServerAnswers) {
  SmallGame game;
  game.given({"attribute PDT_LEVEL 3", "bag HEROUSED 4 12", "hero 1001 1 0 0", "hero 1002 1", "hero 1003 1",
              "hero 1004 1"});
  NoticeCount guideCloses(notice::kGuideClose);
  // A hero who leaves the bag leaves a gap and the others keep their slots: 1003 is still in slot
  // 1 after 1002 has gone, and 1001 later gets slot 2 from the hero who replaces him.
  ASSERT_TRUE(me().Up_Hero(0, 1, 2));
  ASSERT_TRUE(me().Up_Hero(1, 2, 3));
  // Another evolution of the same hero may take his place.
  ASSERT_TRUE(me().Up_Hero(2, 0, 0));
  EXPECT_EQ(slotsOf(HEROUSED), "0:1004 1:1002 2:1003");
  EXPECT_EQ(slotsOf(HERO), "2:1001");
  // The guide waits for a new place to be taken.
  EXPECT_EQ(guideCloses.take(), 2);

  // The first swap trades places with the hero standing there, the second moves to an empty place.
  // A position is row * 10000 + column: row 1, column 2 is 10002.
  ASSERT_TRUE(me().Swap_Hero(0, 1, 2));
  ASSERT_TRUE(me().Swap_Hero(2, 2, 0));
  EXPECT_THAT((std::array{valueOf(HEROUSED, 0, HEDT_POSITION), valueOf(HEROUSED, 1, HEDT_POSITION),
                          valueOf(HEROUSED, 2, HEDT_POSITION)}),
              ElementsAre(10002, 0, 20000));

  // The field closes up, so 1002 and 1003 each move down a slot, while 1004 takes the first gap in
  // the bag.
  ASSERT_TRUE(me().Down_Hero(0, true));
  EXPECT_EQ(slotsOf(HEROUSED), "0:1002 1:1003");
  EXPECT_EQ(slotsOf(HERO), "0:1004 2:1001");
  game.settle();
  EXPECT_THAT(game.peer().requests("HeroOnFight"),
              ElementsAre("key: 0 row: 1 col: 2", "key: 1 row: 2 col: 3", "key: 2 row: 0 col: 0"));
  EXPECT_THAT(game.peer().requests("HeroReset"), ElementsAre("key: 0"));
}

TEST(PlayerLineup, StrengtheningChecksInOrder) {
  SmallGame game;
  game.given(
      {"hero 1001 1", "hero 1006 1", "hero 1001 12", "attribute PDT_MONEY 599", "attribute PDT_LEVEL 30"});
  // The cases show which check wins. The hero at level 12 is refused as fully grown although the
  // card offered, slot 4, does not exist. After that come a missing card, the hero himself as a
  // card, and the same card twice. The last case is sound but for silver: a card costs 600, and
  // the player has 599.
  const struct {
    int bag, slot;
    std::vector<int> fed;
    int answer;
    std::vector<std::string> toasts;
  } cases[] = {{CARRY, 0, {}, -1},     {HERO, 4, {}, -7},
               {HEROUSED, 0, {1}, -2}, {HERO, 2, {4}, -10, {text(1440, 12, 12)}},
               {HERO, 0, {1, 4}, -4},  {HERO, 0, {1, 0}, -5},
               {HERO, 0, {1, 1}, -6},  {HERO, 0, {1}, -9, {text(1441)}}};
  for (const auto& each : cases) {
    EXPECT_EQ(me().Qianghua(each.bag, each.slot, each.fed), each.answer);
    EXPECT_EQ(game.takeToasts(), each.toasts) << each.answer;
  }
  game.settle();
  EXPECT_THAT(game.peer().requests(), IsEmpty());
  EXPECT_EQ(game.differences(), "");
}

TEST(PlayerLineup, StrengtheningSpendsSilverAndCardsOnLevels) {
  // Two cards of 100 experience each are fed. What is left over at a limit is dropped: from level
  // 11 to 12 takes 88 of the 200, and the experience still ends at 0.
  const struct {
    const char* hero;
    int level, experience;
    // High enough that only the hero's own highest level, 12, holds him back.
    int playerLevel = 30;
  } cases[] = {
      // Level n takes 8 n: of 200, six levels take 168.
      {"hero 1001 1", 7, 32},
      {"hero 1001 11", 12, 0},
      // No hero gets more than ten levels ahead of the player.
      {"hero 1001 10", 11, 0, 1},
      // A hero of leadership 5 needs no experience, which must not raise him without end.
      {"hero 1005 1", 1, 200},
  };
  for (const auto& each : cases) {
    SmallGame game;
    game.given({"hero 1006 1", each.hero, "hero 1006 1", "attribute PDT_MONEY 1200",
                "attribute PDT_LEVEL " + std::to_string(each.playerLevel)});
    // The cards lie on both sides of the hero and are named out of order; spending them must not
    // move him from slot 1.
    ASSERT_EQ(me().Qianghua(HERO, 1, {2, 0}), PlayerLineup::kStrengthenSent);
    EXPECT_EQ(valueOf(HERO, 1, HEDT_LEVEL), each.level);
    EXPECT_EQ(valueOf(HERO, 1, HEDT_EXPERIENCE), each.experience);
    EXPECT_EQ(me().GetBagItemsCount(HERO), 1);
    EXPECT_EQ(me().GetAttribute(PDT_MONEY), 0);
    game.settle();
  }
}

TEST(HeroValues, GrowFromTheTables) {
  SmallGame game;
  // The rate is 20 + 4 * value, with the value kept between 0 and 130: -3 counts as 0 and gives
  // 20, 135 counts as 130 and gives 540.
  for (const auto& [value, rate] : {std::pair{-3, 20}, {25, 120}, {129, 536}, {135, 540}})
    EXPECT_EQ(GetAttrRate(value, 1), rate);
  // Fighting values have a fixed part and one that grows with level and rate. HP rests on 60,
  // whose rate is 260: 960 + 1300 = 2260 at level 10.
  const std::pair<HeroDataType, int> cases[] = {
      {UNITTYPE, 1},
      {LEVEL, 10},
      {EXPERIENCE, 0},
      {FORCE, 50},
      {MOVES, 3},
      {HP, 16 * 60 + 10 * 260 / 2},
      {DAMAGE, 2 * 50 + 10 * 220 / 2},
      {DEFENSE, 2 * 40 + 10 * 180 * 4 / 10},
      {SPIRITS, 2 * 30 + 10 * 140 / 4},
      {EXPLOSIVE, 2 * 25 + 10 * 120 / 10},
  };
  for (const auto& [type, value] : cases) EXPECT_EQ(GetHeroData(SmallGame::kPlain, 10, type), value) << type;
}

TEST(HeroValues, SkillsRelationsAndEquipmentAddTheirBonuses) {
  SmallGame game;
  game.given({"hero 1002 10", "equipment 301 3"});
  // A copy, so the skill and weapon set below do not touch the bag; GetHeroData sees them only
  // through the pointer.
  DBItem hero = *me().GetBagItem(HERO, 0);
  const auto value = [&](HeroDataType type, bool withEquipment = true) {
    return GetHeroData(SmallGame::kGifted, 10, type, &hero, withEquipment);
  };
  // The first skill gives 5 force and 1 for each level; the fourth 10 % defence twice, from level 20 on.
  EXPECT_EQ(GetHeroData(SmallGame::kGifted, 10, DAMAGE), 2 * 65 + 10 * 280 / 2);
  EXPECT_EQ(GetHeroData(SmallGame::kGifted, 19, DEFENSE), 1448);
  // The two tenths are applied one after the other: 80 + 20 * 180 * 4 / 10 is 1520, then 1672,
  // then 1839. Added together they would give 1824.
  EXPECT_EQ(GetHeroData(SmallGame::kGifted, 20, DEFENSE), 1839);

  // The sword gives 16 force, 40 health and half the damage again, and by a relation 7 agility.
  hero.mutable_exdata()->set_values(HEDT_SKILL, 10);
  // The weapon is tied to the hero by its item id, not by its slot in the bag.
  hero.mutable_exdata()->set_values(HEDT_EQUIP_WEAPON, me().GetBagItem(EQUIP, 0)->id());
  EXPECT_EQ(value(FORCE), 81);
  EXPECT_EQ(value(FORCE, false), 65);
  // The rate follows the raised force, 20 + 4 * 81 = 344, and the sword's half is added last, to
  // the whole sum.
  EXPECT_EQ(value(DAMAGE), (2 * 81 + 10 * 344 / 2) * 3 / 2);
  EXPECT_EQ(value(AGILITY), 32);
  // The sword's 40 health counts in HP but not in MAXHP; the comrade's 100 below counts in both.
  EXPECT_THAT((std::array{value(HP), value(MAXHP)}), ElementsAre(2300, 2260));

  // The comrade gives 100 health while he is known to be on the field.
  game.given({"hero 1003 1 0 0"});
  EXPECT_THAT((std::array{value(HP), value(MAXHP)}), ElementsAre(2400, 2360));
  me().SetUpdateBag(HEROUSED, true);
  // With the field marked for an update the comrade no longer counts, but the relation with the
  // sword, 7 agility, still holds.
  EXPECT_THAT((std::array{value(HP), value(AGILITY)}), ElementsAre(2300, 32));
  EXPECT_FALSE(Check_Relation(1, &hero));

  hero.mutable_exdata()->set_values(HEDT_SKILL, 11);
  // The first skill now gives 30 force where it gave 15, on a base of 50.
  EXPECT_EQ(value(FORCE, false), 80);

  FriendInfo lender;
  *lender.mutable_weapon() = *me().GetBagItem(EQUIP, 0);
  lender.mutable_weapon()->mutable_exdata()->set_values(EEDT_ENHANCELEVEL, 10);
  // The lender's weapon counts in place of the hero's own: 30 force at enhancement 10, where the
  // sword in the bag gives 16 at 3.
  EXPECT_EQ(GetHeroData(SmallGame::kGifted, 10, FORCE, &hero, true, true, &lender), 80 + 30);
}

TEST(HeroValues, ExperienceAndItsPrice) {
  SmallGame game;
  game.given({"hero 1001 4", "hero 1006 4", "hero 1001 11"});
  me().SetBagItemExData(HERO, 0, HEDT_EXPERIENCE, 5);
  const DBItem *hero = me().GetBagItem(HERO, 0), *sparring = me().GetBagItem(HERO, 1);
  // (2 * 8 - 10) ^ 1.5 is 14.697.
  EXPECT_EQ(GetLevelUpNeedExpById(SmallGame::kGifted, 10), 146);
  // 8, and nine tenths of 5 + 8 + 16 + 24.
  EXPECT_EQ(GetProvideExp(hero), 8 + 47);
  // To level 11, ten above the player's.
  EXPECT_EQ(GetNeedExpToMax(hero), 8 * (4 + 5 + 6 + 7 + 8 + 9 + 10) - 5);
  // He is at level 11 already, the limit for this player.
  EXPECT_EQ(GetNeedExpToMax(me().GetBagItem(HERO, 2)), 0);
  EXPECT_EQ(GetNeedExpToMax(sparring), 0);
  // A server may name any level; this hero's highest is 12.
  me().SetBagItemExData(HERO, 0, HEDT_LEVEL, std::numeric_limits<int64_t>::max());
  // Counted as level 12: levels 1 to 11 take 8 * 66 = 528, and nine tenths of 5 + 528, cut to a
  // whole number, is 479.
  EXPECT_EQ(GetProvideExp(hero), 8 + 479);
  EXPECT_EQ(GetHeroLevelUpNeedMoney(1001), 6000);

  // A bonus of 2500 is a quarter, raising the sparring hero's 100 to 125.
  GetTable().technology.loadNamed("id=1 tecType=5 bonus=2500");
  playerData().league.add_sciences()->set_id(1);
  me().SetLeagueId(1);
  EXPECT_EQ(GetProvideExp(sparring), 125);
}

TEST(HeroValues, EquipmentListsItsBonuses) {
  SmallGame game;
  // Each line's text id is 1666 plus the type of the value. No line break follows the last line,
  // and equipment without bonuses gives an empty string even when the extra line is asked for.
  const std::string bonuses =
      text(1666 + FORCE, 16) + '\n' + text(1666 + HP, 40) + '\n' + text(1666 + DAMAGE, 50);
  EXPECT_EQ(GetEquipAttrUTF8(SmallGame::kSword, 3, false), bonuses);
  EXPECT_EQ(GetEquipAttrUTF8(SmallGame::kSword, 3, true), bonuses + "\n灼烧");
  EXPECT_EQ(GetEquipAttrUTF8(SmallGame::kMail, 3, true), "");
  EXPECT_THAT(game.warnings(), IsEmpty());
}

}  // namespace
}  // namespace game
