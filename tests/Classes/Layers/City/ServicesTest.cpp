// The rules and refusals of the service buildings.
#include <gtest/gtest.h>

#include "Classes/Core/Global.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Bag/PropDetailsLayer.h"
#include "Classes/Layers/City/BlackMarketLayer.h"
#include "Classes/Layers/City/DrinkAnimation.h"
#include "Classes/Layers/City/EnhanceGoodsLayer.h"
#include "Classes/Layers/City/ResourcesBuyLayer.h"
#include "Classes/Layers/City/TowerLayers.h"
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Mission/MissionCompleteLayer.h"
#include "Classes/Object/Building/FishBuilding.h"
#include "Classes/Object/Building/InvaderPlungerBuilding.h"
#include "Classes/Object/Building/SmithyBuilding.h"
#include "Classes/Object/Building/TowerBuilding.h"
#include "Classes/Rules/Buildings.h"
#include "tests/support/CityGame.h"

namespace game {
namespace {

using namespace engine;

// Scenario commands name the same cells by number, for example slot 6 21 for the tower and timer 6
// 23 for the tent, so a change here has to be made there too.
constexpr GridCell kTavern{6, 11}, kSmithy{6, 17}, kTower{6, 21}, kMarket{9, 7}, kTent{6, 23}, kPond{13, 3};

int held(PlayerDataType attribute) { return GetPlayer()->GetAttribute(attribute); }
// The building must exist, since the pointer is used unchecked. Writes through the reference
// change the client's record alone.
DBBuild& building(BuildType type) { return *GetPlayer()->getBuildByType(type); }

// Waits for the answer as well. Tests that look for a toast or for a state before the answer use
// choose instead.
void press(CityGame& game, std::string_view text) {
  game.choose(text);
  game.settle();
}

// Hours go by for client and server alike.
void letPass(CityGame& game, int seconds) {
  // Both clocks move by the same amount. If one stayed behind, a waiting time would be over on one
  // side only.
  game.peer().command("clock " + std::to_string(seconds));
  global().setServerTime(global().now() + seconds);
  global().setSubTimeServerAndClient();
  // A little more than a second, so that whatever ticks once a second gets its turn.
  game.advance(1.1);
  game.settle();
}

TEST(PurchasePanels, OfferNoMoreThanThereIsRoomFor) {
  CityGame game;
  const auto panel = WoodsBuyLayer::create(0);
  ASSERT_EQ(GetPlayer()->GetMaxWoodCount(), 9400);
  // With a maximum of 9400 a fifth is 1880 and a half 4700, and filling up from 1000 takes 8400.
  // At 8900 there is room for 500, which caps all three. RecoverQuarter stands for the fifth.
  for (const auto& [wood, fifth, half, all] : {std::array{1000, 1880, 4700, 8400}, {8900, 500, 500, 500}}) {
    GetPlayer()->SetAttribute(PDT_WOOD, wood, false);
    EXPECT_EQ(panel->getBuyCount(RecoverQuarter), fifth);
    EXPECT_EQ(panel->getBuyCount(RecoverHalf), half);
    EXPECT_EQ(panel->getBuyCount(RecoverAll), all);
  }
}

TEST(Smithy, APieceAtThePlayersLevelCostsNothing) {
  // Puts the piece at the level limit from the start, so the second attempt is refused before
  // anything is paid.
  CityGame game({"equipment 503 20"});
  game.at(kSmithy)->openSpecialUI();
  game.choose("强化");
  EXPECT_EQ(game.toast(), "请先选择一件装备");
  game.at<SmithyBuilding>(kSmithy)->ControlButtonCallBackSelectEnhanceGoods();
  game.tapRow(EnhanceGoodsLayer::kPick);
  game.advance(0.5);
  game.choose("强化");
  EXPECT_EQ(game.toast(), "强化等级不能超过主公等级");
  EXPECT_EQ(game.differences(), "");
}

TEST(Smithy, ThePageFollowsWhatALostBlowHasBrought) {
  CityGame game;
  SmithyBuilding& smithy = *game.at<SmithyBuilding>(kSmithy);
  smithy.openSpecialUI();
  smithy.ControlButtonCallBackSelectEnhanceGoods();
  game.tapRow(EnhanceGoodsLayer::kPick);
  const std::string cost = game.textOfRow(SmithyBuilding::kCost);
  // Only the answer gets lost. The blow itself has been struck, so after the long wait the page
  // must show the cost of the next one.
  game.peer().command("drop EquipEnhance");
  game.choose("强化");
  game.advance(12);
  game.settle();
  EXPECT_EQ(game.differences(), "");
  EXPECT_NE(game.textOfRow(SmithyBuilding::kCost), cost);
}

TEST(Smithy, AsksForGoldOnlyWhereGoldHelps) {
  CityGame game;
  SmithyBuilding& smithy = *game.at<SmithyBuilding>(kSmithy);
  smithy.openSpecialUI();
  smithy.ControlButtonCallBackSelectEnhanceGoods();
  game.tapRow(EnhanceGoodsLayer::kPick);
  // Without slot 0 set, the 240 seconds block nothing and there is nothing to clear. Once slot 0
  // is 1, even 50 seconds stop a blow, but the player is told to wait and not asked for gold.
  building(BT_SMITHY).set_exdata(1, global().now());
  building(BT_SMITHY).set_exdata(2, 240);
  game.choose("清除冷却");
  EXPECT_EQ(game.toast(), "现在不必清除冷却");

  building(BT_SMITHY).set_exdata(0, 1);
  building(BT_SMITHY).set_exdata(2, 50);
  game.choose("强化");
  EXPECT_EQ(game.toast(), "炉火尚未冷却，请稍后再强化");
}

TEST(Shows, EndEvenIfTheirBuildingGoes) {
  CityGame game;
  game.at<SmithyBuilding>(kSmithy)->enhanceSuccess(3);
  game.at<FishBuilding>(kPond)->fishSuccess({301, 10012, -7}, FishNet);
  // Removes the buildings while both shows are running. The block layer must still be there at
  // this point, or its absence later would prove nothing.
  game.grid().resetContainer();
  ASSERT_TRUE(game.find<BlockLayer>());
  game.advance(9);
  EXPECT_FALSE(game.find<BlockLayer>());
}

TEST(Tavern, RefusedDrawsGiveBackGoldAndTheFreeDraw) {
  // Two refusals, one for each round of the loop. The flag at 0 means that the free draw has not
  // been used.
  CityGame game({"flag FirstWine 0", "refuse CityWine ERR_UNKNOWN 2"});
  for (const char* draw : {"招募一次", "招募十次"}) {
    game.at(kTavern)->openBuildNodeUI();
    press(game, draw);
    game.advance(0.1);
    EXPECT_FALSE(game.find<DrinkAnimation>());
    EXPECT_FALSE(GetPlayer()->hasExFlag(FirstWine));
    EXPECT_EQ(game.differences(), "");
  }
}

TEST(Tavern, ARefusedFeastGivesBackItsGold) {
  CityGame game({"refuse ActivityWine ERR_UNKNOWN"});
  const std::time_t now = global().now();
  // Moves on to one o'clock in the afternoon, local time, whatever the hour is now: at 15 the sum
  // gives 22 hours, at 13 it gives none.
  letPass(game, (13 + 24 - std::localtime(&now)->tm_hour) % 24 * 3600);
  game.fetch();
  GetPlayer()->initWinHouseActivityLottory();
  GetPlayer()->updateWinHouseActivityLottory();
  game.at(kTavern)->openBuildNodeUI();
  press(game, "赴宴招募");
  // Makes sure that the feast was asked for. Otherwise untouched gold would say nothing about a
  // refund.
  ASSERT_EQ(game.peer().requests("ActivityWine").size(), 1u);
  EXPECT_FALSE(game.find<DrinkAnimation>());
  EXPECT_EQ(held(PDT_GOLD), 1200);
}

TEST(Tavern, ADrawIsSeenBeforeWhatTheGuideHeldBack) {
  CityGame game({"flag FirstWine 0", "delay CityWine 1"});
  game.at(kTavern)->openBuildNodeUI();
  game.choose("招募一次");
  // Queued while the draw's answer is still delayed. It has to wait until the animation has been
  // shown and tapped away.
  global().queuePopUp(PopUpKind::MissionComplete, 1);
  EXPECT_FALSE(game.find<MissionCompleteLayer>());
  game.advance(6);
  ASSERT_TRUE(game.find<DrinkAnimation>());
  EXPECT_FALSE(game.find<MissionCompleteLayer>());
  game.tap({594, 122});
  game.advance(0.2);
  EXPECT_TRUE(game.find<MissionCompleteLayer>());
}

TEST(Tavern, DealsItsCardsAndClosesOnlyAfterwards) {
  // Up to four cards lie 300 apart and centred on 500, so two begin at 350. From five on a row
  // holds five cards and begins at -200, which puts its last at 1000. Ten cards make two rows, at
  // heights 500 and 100.
  for (const auto& [index, count, x, y] : {std::array{0, 2, 350, 300},
                                           {2, 3, 800, 300},
                                           {3, 4, 950, 300},
                                           {0, 5, -200, 300},
                                           {4, 10, 1000, 500},
                                           {5, 10, -200, 100}})
    EXPECT_EQ(DrinkAnimation::placeOfCard(index, count), Point(x, y)) << index << " of " << count;

  CityGame game({"flag FirstWine 0"});
  game.at(kTavern)->openBuildNodeUI();
  press(game, "招募一次");
  // Comes while the cards are still being dealt and must not close the show. The same tap later
  // does close it, and the unchanged gold shows that it did not reach the button beneath.
  game.tap({594, 122});
  game.advance(4.5);
  ASSERT_TRUE(game.find<DrinkAnimation>());
  // The tenfold draw's button lies beneath.
  game.tap({594, 122});
  game.settle();
  EXPECT_FALSE(game.find<DrinkAnimation>());
  EXPECT_EQ(held(PDT_GOLD), 1200);
}

TEST(Tower, ReachAmmunitionAndAGuardWithALongId) {
  EXPECT_EQ(TowerBuilding::GetValibleArea(2, std::array{10001}).size(), 16u);
  const auto straight = TowerBuilding::GetValibleArea(2, std::array{20000});
  // The reach is counted from the edges of the tower: -2 lies two cells before cell 0, and 3 two
  // cells after cell 1.
  EXPECT_TRUE(straight.size() == 8 && straight.contains({-2, 0}) && straight.contains({3, 1}));

  // Four pieces are loaded and 9 wood is left, so the first refill takes it all and reaches 13 of
  // 20. The second has nothing to load and must change nothing.
  CityGame game({"slot 6 21 1 4", "attribute PDT_WOOD 9"});
  game.at(kTower)->openBuildNodeUI();
  press(game, "补充木材");
  EXPECT_TRUE(game.withText("13/20"));
  press(game, "补充木材");
  EXPECT_EQ(game.differences(), "");

  // Does not fit into 32 bits, and its lower half has the top bit set. An id cut to an int on the
  // way would lose the 7 and turn negative.
  constexpr int64_t kLongId = (int64_t{7} << 32) + 0x80000001;
  GetPlayer()->GetBagItem(HEROUSED, 0)->set_id(kLongId);
  game.choose("派将驻守");
  game.tapText("刘备");
  press(game, "确定");
  EXPECT_EQ(TowerHelper::getNowHero(building(BT_TOWER)), kLongId);
  EXPECT_GT(TowerHelper::getUp(building(BT_TOWER), HP, kLongId), 0);
}

TEST(Tent, PricesAndRefusals) {
  CityGame game({"timer 6 23 61"});
  // Started minutes count in full: 60 seconds cost 1 and 61 cost 2.
  for (const auto& [seconds, gold] : {std::pair{0, 0}, {60, 1}, {61, 2}})
    EXPECT_EQ(InvaderPlungerBuilding::_getBuyCDTimeGold(seconds), gold);
  // Each purchase fewer left adds 10: 5 left cost 20, 3 left cost 40, and 0 would cost 70. A
  // negative number is priced like 0.
  for (const auto& [left, gold] : {std::pair{5, 20}, {3, 40}, {-1, 70}}) {
    GetPlayer()->SetExData(BuyHomeFightTimes, left);
    EXPECT_EQ(InvaderPlungerBuilding::_getBuyCountGold(), gold);
  }
  InvaderPlungerBuilding::ControlButtonCallBackInvadePlunder();
  EXPECT_EQ(game.toast(), "将士还在休整，请稍后出兵");
}

TEST(Research, EndsByTheClockAndThenRefundsNothing) {
  CityGame game;
  game.at<InvaderPlungerBuilding>(kTent)->ControlButtonCallBackInvadeTec();
  game.tapWidget("Button_Up");
  press(game, "开始研究");
  // The wood is read after the research has been paid for, so an unchanged amount later means that
  // nothing was refunded.
  const int wood = held(PDT_WOOD), running = slotOf(building(BT_TENT), BDPT_ATTACK_UPGRADING_KEY);
  game.tapWidget("Button_Up");
  game.choose("开始研究");
  EXPECT_EQ(game.toast(), "已有一项进攻之术正在研究");
  game.choose("取消");

  game.choose("放弃");
  // The hour passes while the question about giving up is open. The research is finished by then,
  // and agreeing must not cancel it.
  letPass(game, 3600);
  press(game, "确定");
  EXPECT_EQ(held(PDT_WOOD), wood);
  EXPECT_TRUE(game.withText("等级 1"));
  game.fetch();
  // A finished research moves its slot on to the next id and clears the slot of the running one.
  EXPECT_EQ(slotOf(building(BT_TENT), BDPT_ATTACK_UPGRADING_START + 3), running + 1);
  EXPECT_EQ(slotOf(building(BT_TENT), BDPT_ATTACK_UPGRADING_KEY), 0);
}

TEST(BlackMarket, SellsOnceChargesOnlyWhenAgreedAndRestocksInTime) {
  CityGame game({"refuse CityMarketBuy ERR_UNKNOWN"});
  game.at(kMarket)->openBuildNodeUI();
  press(game, "查看货物");
  press(game, "购买");
  EXPECT_EQ(held(PDT_GOLD), 1200);
  EXPECT_FALSE(game.withText("已售出"));
  // The one refusal is spent, so the same goods can be bought now.
  press(game, "购买");
  EXPECT_TRUE(game.withText("已售出"));
  int again = ERR_OK;
  // Asks the server directly, because the screen no longer offers goods that are sold.
  server().CityMarketBuy(buildingKeyOf(building(BT_BLACKMARKET)), 7,
                         [&again](const BuildingOperateResult& reply) { again = reply.error(); });
  game.settle();
  EXPECT_EQ(again, ERR_BUILDING_MARKET_BUY);
  EXPECT_EQ(game.differences(), "");

  // Its first answer is lost on the way, and the next one comes by itself.
  game.peer().command("refuse GetBuildingInfo ERR_UNKNOWN 2");
  // One second beyond the twelve hours after which the goods change.
  letPass(game, 12 * 3600 + 1);
  game.advance(3);
  game.settle();
  EXPECT_FALSE(game.withText("已售出"));
}

TEST(BlackMarket, AClockThatIsAheadIsSetRightRatherThanAskingForGoods) {
  CityGame game;
  game.at(kMarket)->openBuildNodeUI();
  press(game, "查看货物");
  // Unlike letPass this moves the client's clock alone, so the server has no new goods to give.
  // The list of requests is then cleared, so that the limit covers this minute only.
  global().setServerTime(global().now() + 13 * 3600);
  global().setSubTimeServerAndClient();
  game.peer().clearRequests();
  game.advance(60);
  EXPECT_LE(game.peer().requests("GetBuildingInfo").size(), 4u);
}

TEST(BlackMarket, NothingIsBoughtThroughAQuestionOrTheDetails) {
  CityGame game;
  game.at(kMarket)->openBuildNodeUI();
  press(game, "查看货物");
  // Taken while the page lies open, because the taps below go by position and land on whatever is
  // on top there.
  const Point buyButton = game.withText("购买")->worldBox().center();
  game.tapRow(BlackMarketLayer::kRefresh);
  game.advance(0.5);
  game.tap(buyButton);
  press(game, "取消");
  EXPECT_TRUE(game.peer().requests("CityMarketBuy").empty());
  game.advance(0.5);
  // The picture above it.
  game.tap(buyButton + Point(0, 100));
  game.advance(0.5);
  // Stops here if the details are not open, since the next tap would then test nothing.
  ASSERT_TRUE(game.find<PropDetailsLayer>());
  game.tap(buyButton + Point(40, 0));
  game.settle();
  EXPECT_TRUE(game.peer().requests("CityMarketBuy").empty());
}

TEST(BlackMarket, AFreeRefreshAsksNothingAndCostsNothing) {
  CityGame game({"attribute PDT_VIPLEVEL 10"});
  game.at(kMarket)->openBuildNodeUI();
  press(game, "查看货物");
  // Nothing is confirmed after this tap, yet the refresh must go through. It counts as the first
  // of the day and leaves the gold alone.
  game.tapRowBeside("免费次数", BlackMarketLayer::kRefresh);
  game.settle();
  EXPECT_EQ(GetPlayer()->GetExData(DayRefreshBlackMarketCount), 1);
  EXPECT_EQ(held(PDT_GOLD), 1200);
  EXPECT_EQ(game.differences(), "");
}

}  // namespace
}  // namespace game
