/*
 * Exercises the bags of the player model: how pushes, moves, deletions, gifts and awards change
 * their slots. Items are known by their server id as well as by bag and slot, and much here checks
 * that the id wins when the two disagree. Some operations change the client before the server has
 * answered, so those tests let the reply arrive and then compare both sides. Hero and equipment
 * point at each other by id, and whatever removes one end has to clear the other.
 */
#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Share.h"
#include "tests/Classes/Object/Player/SmallGame.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The trailing space lets several changes be joined into one push.
std::string change(int bag, int slot, int item, uint64_t id, int count) {
  return formatText(
      "ChangedItems { BagType: %d BagIndex: %d ItemID: %d ItemGUID: %d ItemCount: %d ExData {} } ", bag, slot,
      item, id, count);
}

// The slot must be occupied, as the result is used without a check.
uint64_t idIn(int bag, int slot) { return me().GetBagItemByBagIndex(bag, slot)->id(); }

// Writes both ends of the link: the hero holds the equipment's id in the given place, and the
// equipment holds the hero's id.
void wear(int heroBag, int heroSlot, int place, int equipmentSlot) {
  me().SetBagItemExData(heroBag, heroSlot, place, idIn(EQUIP, equipmentSlot));
  me().SetBagItemExData(EQUIP, equipmentSlot, EEDT_HERO, idIn(heroBag, heroSlot));
}

TEST(PlayerBags, APushLandsWhereTheServerHasTheItem) {
  SmallGame game;
  game.given({"item CARRY 100 1", "item CARRY 100 2", "item CARRY 100 3", "item CARRY 100 4"});
  // Leaves a gap at slot 2 between occupied slots, which tells "first free slot" from "after the
  // last item".
  game.remote().removeItem(CARRY, idIn(CARRY, 2));
  game.fetch();
  ASSERT_EQ(me().GetFirstSpaceIndex(CARRY), 2);
  const uint64_t first = idIn(CARRY, 0), last = idIn(CARRY, 3), fresh = 900;
  const std::string untouched = "0:100 1:100*2 3:100*4";
  // A change finds its item by id, so one push can let the first and the last stack trade places.
  // A new item for slot 7 goes to the first free slot, 2. Count 0 removes a known item and does
  // nothing for an unknown one. A bag type out of range or a change without a count is ignored.
  const std::pair<std::string, std::string> cases[] = {
      {change(CARRY, 3, 100, last, 9), "0:100 1:100*2 3:100*9"},
      // The server says otherwise when the model then asks.
      {change(CARRY, 3, 200, fresh, 1), untouched},
      {change(CARRY, 4, 200, fresh, 1), untouched + " 4:200"},
      {change(CARRY, 7, 200, fresh, 1), "0:100 1:100*2 2:200 3:100*4"},
      {change(CARRY, 3, 100, first, 1) + change(CARRY, 0, 100, last, 4), "0:100*4 1:100*2 3:100"},
      {change(CARRY, 3, 100, last, 0), "0:100 1:100*2"},
      {change(CARRY, 3, 100, fresh, 0), untouched},
      {change(CARRY, 2, 200, 901, 1) + change(CARRY, 4, 200, 902, 1) + change(CARRY, 5, 200, 903, 1) +
           change(CARRY, 4, 200, 902, 6),
       untouched},
      {change(BAGTYPECOUNT, 0, 200, fresh, 1) + change(-1, 0, 200, fresh, 1), untouched},
      {formatText("ChangedItems { BagType: 0 BagIndex: 3 ItemID: 100 ItemGUID: %d }", last), untouched},
  };
  for (const auto& [changes, slots] : cases) {
    // Each row starts again from the server's three stacks, because the pushes changed the client
    // alone.
    game.fetch();
    game.push("ItemsChanged msg { " + changes + " }");
    EXPECT_EQ(slotsOf(CARRY), slots) << changes;
  }
}

TEST(PlayerBags, NewHeroesAndEquipmentEnterTheirBooks) {
  SmallGame game;
  std::vector<std::string> entries;
  hook::addToHeroBook = [&](int id) { entries.push_back("hero " + std::to_string(id)); };
  hook::addToEquipmentBook = [&](int id) { entries.push_back("equipment " + std::to_string(id)); };
  game.push("ItemsChanged msg { " + change(HERO, 0, 1001, 901, 1) + change(EQUIP, 0, 302, 902, 1) +
            change(CARRY, 0, 100, 903, 1) + change(HERO, 0, 1001, 901, 1) + " }");
  // The hero came twice under the same id and is entered once. The carried item belongs to neither
  // book.
  EXPECT_THAT(entries, ElementsAre("hero 1001", "equipment 302"));
}

TEST(PlayerBags, AnItemIsCountedAndTakenOverItsBags) {
  SmallGame game;
  game.given({"item STORE 100 5", "item CARRY 100 3", "item CARRY 200 1", "item CARRY 100 3",
              "item PIECE 100 9", "attribute PDT_GOLD 40"});
  // 5 in the store and 3 + 3 carried make 11; the 9 in PIECE are not counted.
  EXPECT_EQ(me().GetItemCount(SmallGame::kOre), 11);
  EXPECT_EQ(me().GetBagItemCount(CARRY, SmallGame::kOre), 6);
  me().Del_item(SmallGame::kOre, 5);
  me().Del_item(SmallGame::kOre, 1);
  // A negative count must not add anything: 11 less 5 and 1 stays 5.
  me().Del_item(SmallGame::kOre, -4);
  EXPECT_EQ(me().GetItemCount(SmallGame::kOre), 5);
  // Asking for more than there is takes the 5 that are left and stops at empty slots.
  me().Del_item(SmallGame::kOre, 9);
  EXPECT_EQ(slotsOf(CARRY), "1:200");
  EXPECT_EQ(slotsOf(STORE), "");

  // An attribute's number works as an item id too, so gold is paid through the same call: 40 less
  // 15 is 25.
  me().Del_item(PDT_GOLD, 15);
  EXPECT_EQ(me().GetItemCount(PDT_GOLD), 25);
  EXPECT_FALSE(me().AddAttributeItem(SmallGame::kOre, 1, true));
}

TEST(PlayerBags, WhoeverLeavesBreaksTheLinkBetweenHeroAndEquipment) {
  SmallGame game;
  game.given({"hero 1001 1", "hero 1002 1 0 0", "equipment 301 0", "equipment 302 0", "equipment 301 0"});
  wear(HERO, 0, HEDT_EQUIP_WEAPON, 0);
  wear(HEROUSED, 0, HEDT_EQUIP_ARMOR, 1);
  wear(HEROUSED, 0, HEDT_EQUIP_WEAPON, 2);
  const DBItem* onField = me().GetUpHeroItem(SmallGame::kGifted);
  ASSERT_TRUE(me().CheckHeroEquip(onField, SmallGame::kMail));

  // Removing the hero frees his weapon; -1 means that nobody wears it. Below, the link is broken
  // from the other side, by setting the armor's count to 0.
  me().Del_item(HERO, 0, 1);
  EXPECT_EQ(me().GetItemExData(me().GetBagItemByBagIndex(EQUIP, 0), EEDT_HERO), -1);
  me().SetBagItemCount(EQUIP, idIn(EQUIP, 1), 0);
  EXPECT_EQ(me().GetItemExData(onField, HEDT_EQUIP_ARMOR), -1);
  EXPECT_FALSE(me().CheckHeroEquip(onField, SmallGame::kMail));
  // The hero's other piece must stay on: only the link to the removed armor is cut.
  EXPECT_TRUE(me().CheckHeroEquip(onField, SmallGame::kSword));

  EXPECT_TRUE(me().IsCanEquip(SmallGame::kPlain, WEAPON, SmallGame::kSword));
  EXPECT_FALSE(me().IsCanEquip(SmallGame::kPlain, ASSIST, SmallGame::kSword));
  EXPECT_FALSE(me().IsCanEquip(SmallGame::kPlain, ARMOR, SmallGame::kMail));
  EXPECT_FALSE(me().IsCanEquip(SmallGame::kPlain, GIFT, SmallGame::kSword));
}

TEST(PlayerBags, APieceComesOffAlsoWhenItsRowTellsNoSlot) {
  SmallGame game;
  constexpr int kMissingRow = 999'999;
  // The place normally follows from the item's table row. A missing row or one that is no
  // equipment can't tell it, and the piece must still come off with both ends of the link cleared.
  for (const int item : {kMissingRow, int{SmallGame::kOre}, int{SmallGame::kSword}}) {
    game.given({"hero 1001 1", "equipment 301 0"});
    me().SetBagItemTableId(EQUIP, 0, item);
    wear(HERO, 0, HEDT_EQUIP_WEAPON, 0);
    EXPECT_TRUE(me().takeOff(idIn(HERO, 0), idIn(EQUIP, 0))) << item;
    EXPECT_EQ(me().GetItemExData(me().GetBagItemByBagIndex(HERO, 0), HEDT_EQUIP_WEAPON), -1);
    EXPECT_EQ(me().GetItemExData(me().GetBagItemByBagIndex(EQUIP, 0), EEDT_HERO), -1);
  }
}

TEST(PlayerBags, AMoveStacksSwapsOrFillsAnEmptySlot) {
  SmallGame game;
  game.given({"item CARRY 100 3", "item CARRY 100 4", "item CARRY 100 9", "item CARRY 200 1"});
  me().RequestBagInfo(STORE);
  game.settle();
  // A stack holds 10. 3 onto 4 gives 7 and empties slot 0, while 3 onto 9 fills the stack and
  // leaves 2 behind. A different item changes places. A move onto itself, past the end of the
  // store or from an empty slot is refused.
  const struct {
    int from, toBag, to;
    bool moves;
    const char *carry, *store;
  } cases[] = {
      {0, CARRY, 1, true, "1:100*7 2:100*9 3:200", ""},
      {0, CARRY, 2, true, "0:100*2 1:100*4 2:100*10 3:200", ""},
      {0, CARRY, 3, true, "0:200 1:100*4 2:100*9 3:100*3", ""},
      {0, STORE, 4, true, "1:100*4 2:100*9 3:200", "4:100*3"},
      {0, CARRY, 0, false, "0:100*3 1:100*4 2:100*9 3:200", ""},
      {0, STORE, 5, false, "0:100*3 1:100*4 2:100*9 3:200", ""},
      {4, CARRY, 0, false, "0:100*3 1:100*4 2:100*9 3:200", ""},
  };
  for (const auto& each : cases) {
    // The server will refuse the move. The client shows it at once, as the slot checks below see,
    // and must undo it when the refusal arrives, so each row starts from the same four stacks.
    if (each.moves) game.peer().command("reply Move_item ReturnValue: false");
    EXPECT_EQ(me().Move_item(CARRY, each.from, each.toBag, each.to), each.moves);
    EXPECT_EQ(slotsOf(CARRY), each.carry);
    EXPECT_EQ(slotsOf(STORE), each.store);
    game.settle();
    EXPECT_EQ(game.differences(), "");
  }
}

TEST(PlayerBags, OnlyAStaleBagIsFetchedAndABadReplyLeavesItAlone) {
  SmallGame game;
  game.given({"item CARRY 100 3"});
  int runs = 0;
  me().getBagItems(CARRY, [&] { ++runs; });
  // The bag is current, so the callback runs inside the call, without waiting for the server.
  EXPECT_EQ(runs, 1);

  me().SetUpdateBag(CARRY, true);
  // A refusal, a reply without a bag and a reply for a bag type out of range: each must leave the
  // contents and the stale mark alone, so that a later call asks again.
  for (const char* fault :
       {"refuse GetBagInfo ERR_UNKNOWN", "reply GetBagInfo Error: ERR_OK",
        "reply GetBagInfo Error: ERR_OK Bag { Type: BAGTYPECOUNT MaxCount: 1 Count: 1 }"}) {
    game.peer().command(fault);
    me().getBagItems(CARRY, [&] { ++runs; });
    game.settle();
    EXPECT_EQ(slotsOf(CARRY), "0:100*3") << fault;
    EXPECT_TRUE(me().NeedUpdateBag(CARRY)) << fault;
  }
  // The callback runs after a failed fetch too, once for each of the three, or the waiting screen
  // would hang. The refusal alone is reported as an error.
  EXPECT_EQ(runs, 4);
  EXPECT_THAT(game.takeErrors(), ElementsAre(ERR_UNKNOWN));

  // A screen that waits for its bag gets it even after the time-out.
  game.peer().command("delay GetBagInfo 12");
  me().getBagItems(CARRY, [&] { ++runs; });
  game.advance(13);
  EXPECT_EQ(runs, 5);
  EXPECT_FALSE(me().NeedUpdateBag(CARRY));
}

TEST(PlayerBags, AnAwardIsCheckedForRoom) {
  SmallGame game;
  game.given({"attribute PDT_PHYSICAL 50", "bag STORE 0 5"});
  // Action points are item 2 and their counts are added up over the whole award. From 50, award 1
  // gives 50 + 20 + 10 = 80, which just fits; award 2 gives 81 and is too much.
  GetTable().award.loadNamed(R"(
id=1 awardItem0=2 awardCount0=20 awardItem5=2 awardCount5=10
id=2 awardItem0=2 awardCount0=20 awardItem1=301 awardItem2=2 awardCount2=11 awardItem3=9 awardCount3=1
id=3 awardItem0=10 awardCount0=1 awardItem1=11 awardCount1=1
)");
  const auto checks = [](int award) {
    // The presets show whether a check wrote its result: what it doesn't find stays at -1 or
    // BAGTYPECOUNT.
    int resource = -1, strength = -1;
    PlayerBagType bag = BAGTYPECOUNT;
    EXPECT_EQ(me().IsAwardCityResFull(award, resource), award > 1);
    me().IsAwardPhysicalFull(award, strength);
    me().IsAwardContainBagItem(award, bag);
    return std::array<int, 3>{resource, strength, bag};
  };
  EXPECT_THAT(checks(1), ElementsAre(-1, -1, BAGTYPECOUNT));
  EXPECT_THAT(checks(2), ElementsAre(PDT_PHYSICAL, -1, EQUIP));
  EXPECT_THAT(checks(3), ElementsAre(PDT_STONE, PDT_PHYSICAL, BAGTYPECOUNT));

  PlayerBagType full = BAGTYPECOUNT;
  EXPECT_FALSE(me().IsHaveFullBag(full));
  me().SetBagNowCount(PIECE, 0);
  me().SetBagNowCount(EQUIP, 0);
  EXPECT_TRUE(me().IsHaveFullBag(full));
  // Neither bag has a place now, and EQUIP is the one reported.
  EXPECT_EQ(full, EQUIP);
}

TEST(PlayerBags, AGiftNeedsLevelAndRoom) {
  SmallGame game;
  game.given({"item CARRY 100 1", "item CARRY 200 1", "attribute PDT_PHYSICAL 51", "bag EQUIP 0 5"});
  // An item that is no gift is refused silently, while a gift above the player's level also
  // reports an error. After the level come the bags and then the resources, so each step below
  // removes one obstacle and meets the next.
  EXPECT_EQ(me().canUseGift(CARRY, 0), (GiftCheck{GiftCheck::kNotUsable, -1}));
  EXPECT_THAT(game.takeErrors(), IsEmpty());
  EXPECT_EQ(me().canUseGift(CARRY, 1), (GiftCheck{GiftCheck::kNotUsable, -1}));
  EXPECT_THAT(game.takeErrors(), ElementsAre(ERR_LEVEL_NOT_ENOUGH));
  me().SetAttribute(PDT_LEVEL, 2, false);
  EXPECT_EQ(me().canUseGift(CARRY, 1), (GiftCheck{GiftCheck::kBagFull, EQUIP}));
  me().SetBagNowCount(EQUIP, 1);
  // 51 action points are one too many for this gift, and 50 just leave room.
  EXPECT_EQ(me().canUseGift(CARRY, 1), (GiftCheck{GiftCheck::kResourceFull, PDT_PHYSICAL}));
  me().SetAttribute(PDT_PHYSICAL, 50, false);
  EXPECT_EQ(me().canUseGift(CARRY, 1), (GiftCheck{GiftCheck::kUsable, 0}));
}

TEST(PlayerBags, AnOpenedGiftIsTakenFromWhereItNowLies) {
  SmallGame game;
  game.given({"item CARRY 200 2", "item CARRY 100 1", "attribute PDT_PHYSICAL 45"});
  std::vector<int> shown, counts, offered;
  hook::offerShare = [&](int itemId) { offered.push_back(itemId); };
  hook::showAward = [&](const AwardList& list, int priority, int z) {
    shown = {list.itemlist_size(), priority, z};
    for (const ItemPair& entry : list.itemlist()) counts.push_back(saturate(entry.count()));
  };
  game.peer().command(
      "reply UseGiftItem Error: ERR_OK Items { ItemList { Type: 2 Count: 30 Level: 0 } "
      "ItemList { Type: 9 Count: 30 Level: 0 } ItemList { Type: 301 Count: 1 Level: 0 } }");
  me().useGift(CARRY, 0);
  // The player rearranges the bag while the request is under way. The gift leaves slot 0 first to
  // make room for the other item; taking the gift by its old slot would now use up the wrong one.
  me().SetBagItemIndex(CARRY, 0, 4);
  me().SetBagItemIndex(CARRY, 1, 0);
  game.settle();
  EXPECT_EQ(slotsOf(CARRY), "0:100 4:200");
  // Action points may pass the level at which they stop recovering; wood needs a store.
  EXPECT_EQ(me().GetAttribute(PDT_PHYSICAL), 75);
  EXPECT_EQ(me().GetAttribute(PDT_WOOD), 0);
  EXPECT_THAT(shown, ElementsAre(3, -7710, 10000));
  // The list that is shown has the amounts really received, so the wood that found no store
  // appears as 0 and not as 30.
  EXPECT_THAT(counts, ElementsAre(30, 0, 1));
  EXPECT_THAT(offered, testing::Contains(SmallGame::kSword));
  EXPECT_THAT(game.takeToasts(), ElementsAre(TableHelper::GetLocalString("useitemsucess")));
}

}  // namespace
}  // namespace game
