/*
 * Checks what a purchase costs and does once it is applied, and which purchases and draws are
 * turned away before a request is sent. Most tests call Buy_Result directly through completes(),
 * so they see the effect without a reply from the server; Send_Buy is used where the refusal
 * itself matters. Some kinds depend on hooks that stand for the screens, and without these they do
 * not complete.
 */
#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/Hooks/Boss.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Object/Player/My_Buy.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Kinds.h"
#include "tests/Classes/Object/Player/SmallGame.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kHour = 3600;

// Applies a purchase for 10 gold, and answers whether it ended with its notice and its callback.
bool completes(int kind, int target, int amount = 1) {
  // Must exist before the purchase is applied, or it would miss the notice.
  NoticeCount notices(notice::bought(kind));
  int callbacks = 0;
  My_Buy purchase(kind, PDT_GOLD, 10, target, amount);
  purchase.setCallback([&] { ++callbacks; });
  purchase.Buy_Result();
  // Notice and callback go together: both come, or neither does.
  EXPECT_EQ(notices.take(), callbacks);
  return callbacks == 1;
}

TEST(Purchases, WhatThePlayerCannotPayIsNotSent) {
  SmallGame game;
  game.given({"attribute PDT_GOLD 9", "attribute PDT_MONEY 9"});
  // Gold and silver each have their own text; a purchase in wood is held back without one.
  const struct {
    int kind, currency;
    std::vector<std::string> toasts;
  } cases[] = {{BT_ATTRIBUTE, PDT_GOLD, {text(1442)}},
               {BT_BOSS_BUFF, PDT_MONEY, {text(1441)}},
               {BT_BOSS_BUFF, PDT_GOLD, {text(1442)}},
               {BT_BOSS_BUFF, PDT_WOOD, {}}};
  for (const auto& each : cases) {
    My_Buy(each.kind, each.currency, 10, 0, 1).Send_Buy();
    EXPECT_EQ(game.takeToasts(), each.toasts);
  }
  game.settle();
  EXPECT_THAT(game.peer().requests(), IsEmpty());
  // Having exactly the price is enough. The shield below passes Catch_Buy although it costs 10 and
  // the player has 9.
  EXPECT_TRUE(My_Buy(BT_ATTRIBUTE, PDT_GOLD, 9, 0, 1).Catch_Buy());
  EXPECT_TRUE(My_Buy(BT_HOME_FIGHT_SHIELD, PDT_GOLD, 10, 0, 1).Catch_Buy());
}

TEST(Purchases, EachKindHasItsEffect) {
  SmallGame game;
  game.given({"attribute PDT_GOLD 100", "attribute PDT_PHYSICAL 45", "exdata 120 10003", "exdata 67 1"});
  GetTable().stage.loadNamed("id=4 entriesExData=120");

  EXPECT_FALSE(completes(kBuyBagSlots, PIECE, 7));
  EXPECT_EQ(me().GetBagNowCount(PIECE), 8);
  hook::reloadBagPage = [](int bag) { return bag == PIECE; };
  EXPECT_TRUE(completes(kBuyBagSlots, PIECE, 8));

  EXPECT_TRUE(completes(BT_ATTRIBUTE, PDT_PHYSICAL, 30));
  EXPECT_EQ(me().GetAttribute(PDT_PHYSICAL), 75);
  EXPECT_TRUE(completes(BT_ATTRIBUTE, PDT_WOOD, 30));
  // The purchase is paid and completes, but wood is not raised by it.
  EXPECT_EQ(me().GetAttribute(PDT_WOOD), 0);

  EXPECT_TRUE(completes(BT_FUBEN, 4));
  // One purchase adds 1 to the ten thousands and takes 1 from the digits below: 10003 becomes
  // 20002.
  EXPECT_EQ(me().GetExData(120), 20002);
  EXPECT_TRUE(completes(BT_HOME_FIGHT_COUNT, 0));
  EXPECT_TRUE(completes(BT_HOME_FIGHT_COUNT, 0));
  EXPECT_EQ(me().GetExData(BuyHomeFightTimes), 0);
  EXPECT_TRUE(completes(9, 0));
  // 70 gold is gone after eight purchases at 10, so one of them was not charged.
  EXPECT_EQ(me().GetAttribute(PDT_GOLD), 30);
}

TEST(Purchases, ThoseOfTheWorldBossNeedItsScreen) {
  SmallGame game;
  game.given({"attribute PDT_GOLD 100"});
  int fights = 0;
  hook::enterWorldBossFight = [&] { ++fights; };
  playerData().worldBoss.set_cdtime(77);
  // Without the screen neither kind completes, nothing is paid and the waiting time stays 77. With
  // it both are paid, 20 gold in all, and only one of them starts a fight.
  for (bool shown : {false, true}) {
    hook::isWorldBossShown = [shown] { return shown; };
    EXPECT_EQ(completes(BT_BOSS_CD, 0), shown);
    EXPECT_EQ(completes(BT_BOSS_BUFF, 0), shown);
    EXPECT_EQ(playerData().worldBoss.cdtime(), shown ? 0 : 77);
  }
  EXPECT_EQ(fights, 1);
  EXPECT_EQ(me().GetAttribute(PDT_GOLD), 80);
}

TEST(Purchases, AShieldBeginsWhereTheLastOneEnds) {
  SmallGame game;
  GetTable().building.loadNamed("id=1 buildType=17");
  game.given({"building 1 3 3"});
  DBBuild& tent = *me().getBuildByType(BT_TENT);
  // The shield's entry must exist before it is read; 0 means that none is running.
  tent.mutable_exdata()->Resize(HF_EDF_SHIELD + 1, 0);
  tent.set_lasttime(5);
  const int now = global().now();
  for (int shields : {1, 2}) {
    EXPECT_TRUE(completes(BT_HOME_FIGHT_SHIELD, HFBSCDT_TWODAY));
    // The second shield is added to the end of the first: 48 hours, then 96. The entry at 51 is
    // set to 100 hours from now each time and does not add up.
    EXPECT_EQ(tent.exdata(HF_EDF_SHIELD), now + shields * 48 * kHour);
    EXPECT_EQ(tent.exdata(51), now + 100 * kHour);
  }
  EXPECT_TRUE(completes(BT_HOMT_FIGHT_CD, 0));
  EXPECT_EQ(tent.lasttime(), now);
}

TEST(Purchases, AnAwardListRaisesOnlyAttributes) {
  SmallGame game;
  AwardList awards;
  // The plus signs turn the enumerators into int, since a braced list in a range for needs a
  // single type.
  for (int item : {+PDT_GOLD, +SmallGame::kOre, +PDT_WOOD, +PDT_GOLD}) {
    ItemPair& award = *awards.add_itemlist();
    award.set_type(item);
    award.set_count(50);
  }
  EXPECT_EQ(me().Do_Award(&awards).itemlist_size(), 4);
  // Both gold entries count, 2 * 50. The ore is returned in the list but raises nothing, and the
  // server knows of none of it, so the whole gain shows as a difference.
  EXPECT_EQ(game.differences(), "attribute 1: client 100, server 0\nattribute 9: client 50, server 0\n");
}

TEST(Purchases, AnAstrologyDrawChecksPriceAndRoom) {
  SmallGame game;
  GetTable().astrology.loadNamed("id=0 priceCard=1\nid=3 priceCard=1 altPriceCard=2");
  GetTable().card.loadNamed("id=1 costType=0 costAmount=100\nid=2 costType=1 costAmount=5");
  game.given({"flag 28", "attribute PDT_MONEY 299", "attribute PDT_GOLD 5", "bag CARRY 0 5"});
  EXPECT_EQ(me().DoAstrology(1, 1), PlayerAwards::kAstrologyUnknown);
  // Three draws at 100 silver cost 300, one more than the player has. Two are affordable, but the
  // bag has no slot.
  EXPECT_EQ(me().DoAstrology(0, 3), PlayerAwards::kAstrologyTooDear);
  EXPECT_EQ(me().DoAstrology(0, 2), PlayerAwards::kAstrologyBagFull);

  me().SetBagNowCount(CARRY, 1);
  // With the free draw unused, the three draws that were too dear a moment ago are sent.
  me().SetExFlag(ex_flag::kFreeStarDrawUsed, false);
  std::vector<int> animated;
  hook::animateAstrology = [&](const auto& items, const auto&) { animated = items; };
  game.peer().command("reply DoAstrology Error: ERR_OK Values1: [7, 8] Values2: [1, 3]");
  EXPECT_EQ(me().DoAstrology(0, 3), PlayerAwards::kAstrologySent);
  game.settle();
  EXPECT_THAT(animated, ElementsAre(7, 8));

  game.peer().command("reply DoAstrology Error: ERR_OK");
  // The star is 3 since the first reply, and row 3 names an altPriceCard, so the draw that was
  // unknown before goes out for 5 gold. Its reply has no values, and the star must stay at 3.
  EXPECT_EQ(me().DoAstrology(1, 1), PlayerAwards::kAstrologySent);
  game.settle();
  EXPECT_EQ(me().GetExData(ex_data::kAstrologyStar), 3);
}

}  // namespace
}  // namespace game
