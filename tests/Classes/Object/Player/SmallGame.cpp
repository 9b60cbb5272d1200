/*
 * Replaces the sample tables and the sample player by a tiny world that tests can reckon by hand.
 * The constructor first loads the rows, then empties the server's record according to them, and at
 * last has the client fetch the result. Tests go on from there with server commands or pushes,
 * each of which waits until the game has settled. Requests and toasts caused by the preparation
 * are cleared, so a test sees only its own.
 */
#include "tests/Classes/Object/Player/SmallGame.h"

#include "engine/base/Notices.h"

namespace game {
namespace {

// The rows refer to each other by linkId: gift 200 opens contents 1, which give 30 of item 2 and
// one sword 301, and the sword in turn uses equipment row 1.
void loadItems() {
  std::string rows = R"(
id=2 bag=-1 bagMask=2 linkId=60
id=100 bag=0 bagMask=3 stackMax=10
id=200 bag=0 stackMax=10 type=500 linkId=1 useLevel=2 giftBagMask=17
id=301 bag=4 bagMask=16 type=1001 linkId=1
id=302 bag=4 bagMask=16 type=1002 linkId=2
)";
  // Attributes are items too, under the number of their type, and lie in no bag.
  for (int type : {PDT_MONEY, PDT_GOLD, PDT_EXPERIENCE, PDT_WOOD, PDT_STONE, PDT_BUILDERPHYSICAL}) {
    rows += formatText("id=%d bag=-1 bagMask=%d\n", type, type);
  }
  // Relies on the card ids being consecutive, from 1001 to 1006. Each card links to the hero of
  // the same id.
  for (int card = SmallGame::kPlain; card <= SmallGame::kSparring; ++card) {
    rows += formatText("id=%d bag=2 bagMask=12 type=10000 linkId=%d\n", card, card);
  }
  GetTable().item.loadNamed(rows);
  GetTable().giftContents.loadNamed(
      "id=1 allGiven=10000 entryItem0=2 entryCount0=30 entryItem1=301 entryCount1=1");
  GetTable().equipment.loadNamed("id=1 kind=2 bonus0=6 bonus2=7 buff=1\nid=2 kind=9");
  GetTable().buff.loadNamed("id=1 description=灼烧");
}

// The heroes share all values of the common part and differ only in what is written beside their
// names, so a test can put a different result down to that.
void loadHeroes() {
  const std::string common =
      " force=50 command=40 intelligence=30 agility=25 hpBase=60 troopType=1 growthGrade=1 maxLevel=12";
  std::string rows;
  for (const char* hero :
       {"id=1001 name=plain leadership=7 weaponKinds=4 armorKinds=4",
        "id=1002 name=gifted leadership=8 defaultSkill0=10 defaultSkill3=20 skillUnlockLevel3=20 relation0=1 "
        "relation1=2",
        "id=1003 name=comrade leadership=6", "id=1004 name=plain leadership=7",
        "id=1005 name=cheap leadership=5", "id=1006 name=sparring leadership=6 feedExp=100"}) {
    rows += hero + common + '\n';
  }
  GetTable().hero.loadNamed(rows);

  // The rate at attribute value x is 20 + 4 x.
  std::string growth = "id=1";
  // Point p stands for the attribute value 10 p. Point 5 holds 20 + 40 * 5 = 220, which is 20 + 4
  // * 50, the rate for the common force of 50.
  for (int point = 0; point <= 13; ++point) growth += formatText(" ratePoint%d=%d", point, 20 + 40 * point);
  GetTable().growth.loadNamed(growth);
  GetTable().troop.loadNamed(
      "id=1 damageFactor=5000 spiritsFactor=2500 defenseFactor=4000 explosiveFactor=1000 hpFactor=625 "
      "moves=3");
  GetTable().skill.loadNamed("id=10 attrBonus=1\nid=11 attrBonus=3\nid=20 attrBonus=2");
  GetTable().heroClass.loadNamed("id=1 heroes4=1003");
  // These are the two relations of the gifted hero. The first needs class 1, which lists hero
  // 1003, the comrade; the second needs the sword 301.
  GetTable().relation.loadNamed("id=1 requiredClass0=1 bonus=4\nid=2 requiredEquip=301 bonus=5");
  GetTable().modifier.loadNamed(R"(
id=1 attr0=3 value0=5 perLevel0=1
id=2 attr0=10 mode0=1 value0=1000 attr1=10 mode1=1 value1=1000
id=3 attr0=3 value0=30
id=4 attr0=8 value0=100
id=5 attr0=6 value0=7
id=6 attr0=3 value0=10 perLevel0=2 attr1=7 value1=40
id=7 attr1=9 mode1=1 value1=5000
)");
}

// Limits grow with the level in small steps, so that one level up is enough to change them: the
// formation has 2, 3 and 4 slots.
void loadProgress() {
  GetTable().level.loadNamed(R"(
id=1 expToNext=100 leadershipCap=14 formationSlots=2 fightSpeedCap=1
id=2 expToNext=120 leadershipCap=20 formationSlots=3 fightSpeedCap=1
id=3 expToNext=300 leadershipCap=40 formationSlots=4 fightSpeedCap=2
)");
  GetTable().vip.loadNamed(R"(
id=0 exDataKey0=43 exDataAddition0=-1
id=1 fightSpeed=1 skillRateBonus=2500 levyWithoutCooldown=1 exDataKey2=43 exDataAddition2=3 exDataKey3=49 exDataAddition3=2
id=2 fightSpeed=2 releasePkCooldown=1 exDataKey9=43 exDataAddition9=10000000
)");
  GetTable().constant.loadNamed(R"(
id=4 value=2
id=5 value=10
id=6 value=4
id=7 value=3
id=8 value=2
id=9 value=360
id=29 value=48
id=32 value=100
)");
  GetTable().consumption.loadNamed(
      "id=2 param1=30 param2=20 param3=10 countExData=43\nid=12 param1=100 param2=5 param3=110");
}

}  // namespace

// The order matters: the tables must be loaded before the bags are sized, because the size of the
// line-up comes from the first level's row.
SmallGame::SmallGame() {
  loadItems();
  loadHeroes();
  loadProgress();
  for (DBBag& bag : *remote().record.mutable_bags()) {
    bag.clear_items();
    // The line-up gets the 2 slots of level 1, every other bag 5.
    bag.set_count(bag.type() == HEROUSED ? GetTable().level.row(1).formationSlots : kBagSlots);
  }
  remote().record.mutable_city()->clear_buildings();
  // The comparison yields 1 for the level and 0 for all other attributes.
  for (int type = 0; type < PDT_COUNT; ++type)
    remote().setAttribute(static_cast<PlayerDataType>(type), type == PDT_LEVEL);
  for (int slot = 0; slot < MaxExDataCount; ++slot) remote().setExData(slot, 0);
  // No commands, only the fetch, the store bag and the clearing.
  given({});
}

// The store bag is requested separately from the fetch. Clearing comes after settling, since
// replies may still cause requests and toasts until then.
void SmallGame::given(std::initializer_list<std::string_view> commands) {
  for (std::string_view command : commands) peer().command(command);
  fetch();
  me().RequestBagInfo(STORE);
  settle();
  peer().clearRequests();
  takeToasts();
}

void SmallGame::push(std::string_view methodAndRecord) {
  peer().command("push " + std::string(methodAndRecord));
  settle();
}

// The multimap sorts by slot and keeps items that share one, so a doubly used slot shows up in the
// listing. Three pieces of ore in slot 0 and a sword in slot 2 give "0:100*3 2:301"; an empty bag
// gives an empty text.
std::string slotsOf(int bag) {
  std::multimap<uint32_t, const DBItem*> items;
  for (const DBItem& item : me().getBag(bag)->items()) items.emplace(item.bagindex(), &item);
  std::string listing;
  for (const auto& [slot, item] : items) {
    listing += formatText("%s%d:%d", listing.empty() ? "" : " ", slot, item->tableid());
    if (item->count() != 1) listing += formatText("*%d", item->count());
  }
  return listing;
}

// The callback holds this object's address, so a NoticeCount must stay where it was built as long
// as it listens.
NoticeCount::NoticeCount(const std::string& name) {
  engine::notices().observe(listener_, name, [this] { ++count_; });
}

}  // namespace game
