// What the city's buildings charge and give, and how they refuse.
#include <gtest/gtest.h>

#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/City/HouseRelationDialog.h"
#include "Classes/Layers/Common/Dialogs/MessageBoxLayer.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Object/Building/BaseCommandBuilding.h"
#include "Classes/Object/Building/BuildingPanel.h"
#include "Classes/Object/Building/HouseBuilding.h"
#include "Classes/Object/Building/ProductionBuilding.h"
#include "Classes/Object/Building/WarehouseBuilding.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/GuideSteps.h"
#include "Classes/Scene/City/BuildListLayer.h"
#include "Classes/Scene/City/FriendHomeLayer.h"
#include "engine/draw/Gauge.h"
#include "engine/scene/Director.h"
#include "tests/support/CityGame.h"

namespace game {
namespace {

using namespace engine;

constexpr int kWoodStoreId = 61, kQuarryId = 41, kSmithyId = 21, kHouseId = 112;

int held(PlayerDataType attribute) { return GetPlayer()->GetAttribute(attribute); }

// Of 107 points the first hundred cost 100 and the other seven 2 each, 114 in all. For 250 it is
// 100 + 200 + 150 = 450.
TEST(CityHelpers, DurationsAndTheRisingPriceOfStrength) {
  CityGame game;
  // A text has two units at most and leaves out a zero: 3661 seconds lose their last second, and
  // 3600 show hours alone.
  for (const auto& [seconds, text] : {std::pair{0, "0秒"},
                                      {59, "59秒"},
                                      {60, "1分钟"},
                                      {61, "1分1秒"},
                                      {3600, "1小时"},
                                      {3661, "1小时1分"},
                                      {86400, "1天"},
                                      {90000, "1天1小时"}})
    EXPECT_EQ(HomeLayerHelper::getTimeString(seconds), text);
  // One gold a point, and one more after each hundred.
  for (const auto& [count, gold] : {std::pair{0, 0}, {100, 100}, {107, 114}, {250, 450}})
    EXPECT_EQ(HomeLayerHelper::GetBuyTiliNeedGold(BuyBuilderPhysical, count), gold);
  HomeLayerHelper::notifyBuyNeedResource(PDT_WOOD, 51);
  EXPECT_TRUE(game.withText("补充木材：\n是否花费2元宝购买51木材？"));
}

TEST(CityFrames, TheyStackAndFollowThePlayer) {
  CityGame game({"attribute PDT_LEVEL 20"});
  game.tapCell(game.kHall);
  game.tapText("进入");
  game.tapText("升级");
  // The level-up frame now lies over the hall's own, both on the stack of this one building.
  const BuildCommonFrameLayerManager& frames = game.at(game.kHall)->frameStack();
  EXPECT_EQ(frames.topFrame()->touchPriority(), 4999);
  EXPECT_TRUE(game.withText("需要主公达到26级"));
  // The open frame must notice the new level by itself, as nothing reopens it.
  GetPlayer()->SetAttribute(PDT_LEVEL, 26, false);
  EXPECT_FALSE(game.withText("需要主公达到26级"));
  // Back uncovers the frame below and keeps the panel hidden. Close, further down, ends the whole
  // stack and brings the panel back.
  game.tapRow(FrameSpec::kStandardBack);
  EXPECT_TRUE(game.withText("征收"));
  EXPECT_FALSE(game.find<BuildingPanel>());
  game.tapRow(FrameSpec::kStandardClose);
  EXPECT_TRUE(game.find<BuildingPanel>());

  game.at(game.kWoodStore)->openBuildNodeUI();
  // The gauge is in a frame that is already open, so it has to follow the stock.
  GetPlayer()->SetAttribute(PDT_WOOD, GetPlayer()->GetMaxWoodCount(), false);
  const auto& panel = game.at(game.kWoodStore)->frameStack().topFrame()->content();
  EXPECT_FLOAT_EQ(panel.child<Gauge>(WarehouseBuilding::kGaugeTag)->percent(), 100);
  // This destroys the buildings while the store's frame is still open.
  game.grid().resetContainer();
  EXPECT_FALSE(game.find<BuildCommonFrameLayer>()) << "no frame outlives its building";
}

TEST(CityFrames, TheCityIsAsBeforeAfterBackAndTheTopLevelOffersNoOther) {
  // The city is cleared first, so just these two buildings stand. The second is at its top level,
  // where the button is shown but disabled.
  CityGame game({"raze", "building 63 6 5", "building 70 6 9"});
  const auto isNamed = [&] { return game.at(game.kWoodStore)->child(BuildingEntity::kNameTag)->isVisible(); };
  game.tapCell(game.kWoodStore);
  game.tapRow(BuildingPanel::kLevelUp);
  EXPECT_FALSE(isNamed());
  game.tapRow(FrameSpec::kStandardBack);
  EXPECT_TRUE(isNamed());
  EXPECT_TRUE(as<Button>(game.withRow(BuildingPanel::kLevelUp))->isEnabled());
  game.tapCell(game.kLumberYard);
  EXPECT_FALSE(as<Button>(game.withRow(BuildingPanel::kLevelUp))->isEnabled());
}

TEST(CityHall, LeviesRunOutAndARefusedOneIsGivenBack) {
  // Four levies are used up, so the one below is the last ordinary one and its button goes dead.
  CityGame game({"exdata DayCityImpose 4"});
  game.at(game.kHall)->openBuildNodeUI();
  game.tapText("征收");
  EXPECT_FALSE(as<Button>(game.withRow(BaseCommandBuilding::kLevy))->isEnabled());
  // Each forced levy costs 3 gold more than the one before: 3, 6, then 9.
  for (const int price : {3, 6}) {
    const int gold = held(PDT_GOLD);
    game.at<BaseCommandBuilding>(game.kHall)->forceLevy();
    EXPECT_EQ(gold - held(PDT_GOLD), price);
  }
  EXPECT_EQ(game.textOfRow(BaseCommandBuilding::kPrice), "9");
  game.settle();
  game.peer().command("refuse CityImpose ERR_UNKNOWN");
  game.at<BaseCommandBuilding>(game.kHall)->forceLevy();
  game.settle();
  // The refused third levy was counted when it was made. Undoing it brings the count back to 2,
  // and with it the price of 9.
  EXPECT_EQ(GetPlayer()->GetExData(DayCityImposeForce), 2);
  EXPECT_EQ(game.textOfRow(BaseCommandBuilding::kPrice), "9") << "the open frame follows";
  EXPECT_EQ(game.differences(), "");
}

TEST(CityProduction, WhatDoesNotFitStaysAndALevelUpKeepsTheOldRate) {
  // There is room for 50 wood, less than the yard has ready. It must hand over 50, keep the rest
  // and show that the store is full.
  CityGame game({"attribute PDT_WOOD 9350"});
  ASSERT_EQ(GetPlayer()->GetMaxWoodCount(), 9400);
  auto* yard = game.at<ProductionBuilding>(game.kLumberYard);
  const int ready = GetPlayer()->getCurrentCanCollectCount(yard->createId());
  game.tapCell(game.kLumberYard);
  EXPECT_EQ(game.toast(), "木材增加50");
  // The tap was spent on collecting, so it must not select the yard too.
  EXPECT_FALSE(yard->isSelected());
  EXPECT_EQ(GetPlayer()->getCurrentCanCollectCount(yard->createId()), ready - 50);
  EXPECT_TRUE(game.withRow(ProductionBuilding::kStorageFullBubble, yard));
  yard->_collect();
  EXPECT_EQ(game.toast(), "木材已达储量上限");

  BuildingEntity* quarry = game.at({13, 9});
  const int stone = GetPlayer()->getCurrentCanCollectCount(quarry->createId());
  // The level rises at once, before the server answers. What is ready must not change with it, or
  // the time already passed would be paid at the new rate.
  quarry->buildLevelUp();
  EXPECT_EQ(quarry->record().level, 4);
  EXPECT_EQ(GetPlayer()->getCurrentCanCollectCount(quarry->createId()), stone);
  game.settle();
  EXPECT_EQ(game.differences(), "");
}

TEST(CityTree, ItNeedsItsPriceAndStaysWhenRefused) {
  // One silver short of the price, so the panel marks the price and a toast refuses.
  CityGame game({"attribute PDT_MONEY 199"});
  game.tapCell(game.kTree);
  game.tapRow(BuildingPanel::kFell);
  EXPECT_EQ(game.toast(), "银两不足，砍伐需要200银两");
  EXPECT_EQ(game.withRow(BuildingPanel::kPrice)->color(), kLackingColor);
  // Just the client is told of 200. It lets the felling through, the server refuses, and both tree
  // and silver must end as the server has them.
  GetPlayer()->SetAttribute(PDT_MONEY, 200, false);
  game.tapRow(BuildingPanel::kFell);
  game.tapText("确定");
  game.settle();
  game.step();
  EXPECT_TRUE(game.at(game.kTree)) << "the server knows of 199";
  EXPECT_EQ(game.differences(), "");
}

TEST(CityTree, ItKeepsItsButtonWhileTheServerDoesNotKnowThePlayer) {
  CityGame game({"attribute PDT_MONEY 200"});
  game.tapCell(game.kTree);
  game.tapRow(BuildingPanel::kFell);
  EXPECT_FALSE(game.find<BuildingPanel>());
  game.peer().command("refuse GetRankingList ERR_NOT_LOGIN");
  // The ranking request merely carries the refusal. Its callback fells the tree at a moment when
  // the server does not know the player, so nothing may be paid and the panel has to return.
  server().GetRankingList(0, [tree = game.at(game.kTree)](const RankListMsg&) { tree->removeBuild(); });
  game.settle();
  EXPECT_EQ(game.toast(), localText("payment_needs_the_server"));
  EXPECT_TRUE(game.find<BuildingPanel>());
}

TEST(CityBuilders, NobodyPaysForARestThatHasEnded) {
  // Two rests are running. The shorter one ends within the five seconds for which the question
  // below stays open.
  CityGame game({"slot 9 5 0 24", "timer 9 5 3", "slot 9 21 0 24", "timer 9 21 4000"});
  const int gold = held(PDT_GOLD);
  game.at<HouseBuilding>(game.kHouse)->ControlButtonCallBackResetRetTime();
  EXPECT_FALSE(game.withRow(HouseRelationDialog::kFavours)) << "two gold are worth no favour";
  game.tapText("取消");
  game.at(game.kWoodStore)->buildLevelUp();
  game.advance(5);
  // The offer was made while a rest was still running. By the time it is accepted a builder is
  // free, so the level rises and no gold is taken.
  game.tapText("确定");
  EXPECT_EQ(game.at(game.kWoodStore)->record().level, 4);
  EXPECT_EQ(held(PDT_GOLD), gold);
  game.settle();
  EXPECT_EQ(game.differences(), "");
}

TEST(CityBuilders, WithoutAHouseNothingIsSent) {
  // Hall and store stand, but no house. Both the level-up and the new building must be refused in
  // the client, leaving two buildings.
  CityGame game({"raze", "building 5 9 14", "building 61 6 5"});
  game.at(game.kWoodStore)->buildLevelUp();
  EXPECT_EQ(game.toast(), "找不到所需的建筑");
  game.grid().createNewWaitForBuild(kQuarryId);
  game.grid().menuCallBackNewBuildConfirm();
  EXPECT_EQ(game.toast(), "找不到所需的建筑");
  EXPECT_EQ(GetPlayer()->GetBuildingCount(), 2);
}

TEST(CityBuilding, TheListAndThePlaceAreChecked) {
  CityGame game;
  const std::vector<int> listed = BuildListLayer::create(-1)->tableIds();
  const auto place = [&](int tableId) { return std::ranges::find(listed, tableId) - listed.begin(); };
  EXPECT_EQ(listed.size(), 17u);
  // What can be built comes first, then what is still locked, then what has reached its number.
  // The refusals below show which of these the quarry and the smithy are.
  EXPECT_LT(place(kWoodStoreId), place(kQuarryId));
  EXPECT_LT(place(kQuarryId), place(kSmithyId));

  // Each case fails for a reason of its own: the kind of building, the place, the number allowed,
  // or the level of the hall.
  const struct {
    int tableId;
    GridCell cell;
    const char* refusal;
  } cases[] = {{1, {9, 10}, "这种建筑不能建造"},
               {kWoodStoreId, {9, 13}, "这里放不下，请换个位置"},
               {kSmithyId, {9, 10}, "数量已达上限"},
               {kQuarryId, {9, 10}, "解锁需要帅府6级"}};
  for (const auto& [tableId, cell, refusal] : cases) {
    EXPECT_FALSE(game.grid().canBuildCheck(tableId, cell, -1));
    EXPECT_EQ(game.toast(), refusal);
  }
}

TEST(CityBuilding, AHouseCostsItsGoldAndSurvivesARebuildOfTheGrid) {
  CityGame game;
  const int gold = held(PDT_GOLD);
  game.grid().createNewWaitForBuild(kHouseId);
  // While a new building waits to be placed, a tap on another one must not take over the
  // selection.
  game.tapCell(game.kWoodStore);
  EXPECT_FALSE(game.grid().getActivatedNode()->isBuilt()) << "the ghost keeps the selection";
  game.grid().menuCallBackNewBuildConfirm();
  // The second confirmation finds nothing left to place. Were it booked as well, 600 gold would be
  // gone instead of 300.
  game.grid().menuCallBackNewBuildConfirm();
  EXPECT_EQ(gold - held(PDT_GOLD), 300);
  EXPECT_FALSE(game.at({10, 10})->isVisible());
  // The house is still being built and therefore hidden. The rebuilt grid must pick up the
  // construction where it was, or the house would never show.
  game.grid().resetContainer();
  game.advance(5);
  EXPECT_TRUE(game.at({10, 10})->isVisible());
  game.settle();
  EXPECT_EQ(game.differences(), "");
}

TEST(CityBuilding, ARefusedOneGoesAndEverythingElseStays) {
  // The refusal arrives late, when the building has been placed and another frame is open. It
  // should remove what was added and nothing more.
  CityGame game({"refuse BuildingCreate ERR_BUILDING_CREATE_FAILED"});
  // Held weakly, so the test itself does not keep the scene alive.
  const Weak<Scene> scene = director().running();
  HomeBuildingContainer& grid = game.grid();
  const size_t standing = grid.children().size();
  grid.createNewWaitForBuild(kWoodStoreId);
  grid.menuCallBackNewBuildConfirm();
  // The two additions are the building and its scaffolding, and both must be gone after the
  // refusal.
  ASSERT_EQ(grid.children().size(), standing + 2) << "it rises behind its scaffolding";
  const BuildingEntity& hall = *grid.buildings().front();
  // A frame of another building is open when the refusal comes, and it has to stay open.
  grid.buildings().front()->openBuildNodeUI();
  game.settle();
  game.advance(1);
  game.settle();
  EXPECT_EQ(game.takeErrors(), std::vector<int>{ERR_BUILDING_CREATE_FAILED});
  EXPECT_EQ(grid.children().size(), standing);
  EXPECT_TRUE(scene == director().running());
  EXPECT_TRUE(hall.frameStack().topFrame());
  EXPECT_EQ(game.differences(), "");
}

TEST(CityBuilding, TheGuideExplainsANewSmithy) {
  // There is a house for the builders but no smithy yet, so the one built here is the first. Its
  // frame opens unasked and the guide starts in it.
  CityGame game({"raze", "building 5 9 14", "building 112 3 11"});
  game.grid().createNewWaitForBuild(kSmithyId);
  game.grid().menuCallBackNewBuildConfirm();
  EXPECT_TRUE(game.at({10, 10})->frameStack().topFrame());
  EXPECT_EQ(game.await<YindaoLayer>().step(), kSmithyTip);
  game.settle();
  EXPECT_EQ(game.differences(), "");
}

TEST(CityPanels, TheTentOffersItsFirstLevelUpAfterFivePracticeRaids) {
  CityGame game({"raze", "building 124 9 10"});
  game.tapCell({9, 10});
  EXPECT_TRUE(game.withRow(BuildingPanel::kOpen));
  // The button is looked for before each win is entered, so it is shown to be missing with none to
  // four wins. The step lets the open panel take in the change.
  for (int slot = HFPVE_BE_WIN_1; slot <= HFPVE_BE_WIN_5; ++slot) {
    EXPECT_FALSE(game.withRow(BuildingPanel::kTentLevelUp)) << slot;
    setSlot(*GetPlayer()->getBuildByType(BT_TENT), slot, 1);
    game.step();
  }
  EXPECT_TRUE(game.withRow(BuildingPanel::kTentLevelUp));
}

TEST(CityHelpers, OffersRoundUpAndStopAtTheDaysLimit) {
  // Both stocks start at zero, so what is held after a purchase is the amount bought.
  CityGame game({"attribute PDT_WOOD 0", "attribute PDT_BUILDERPHYSICAL 0"});
  const auto buy = [&](PlayerDataType attribute, int missing) {
    HomeLayerHelper::notifyBuyNeedResource(attribute, missing);
    game.choose("确定");
    game.settle();
    EXPECT_EQ(game.differences(), "");
  };
  const int gold = held(PDT_GOLD);
  buy(PDT_WOOD, 51);
  // The player receives exactly the 51 that were missing, while the price is rounded up to whole
  // gold.
  EXPECT_EQ(held(PDT_WOOD), 51);
  EXPECT_EQ(gold - held(PDT_GOLD), 2);

  // Leaves room for two more points today. Of the four asked for, the offer is cut to two, and
  // that is what arrives.
  game.peer().command("exdata DayBuyBuilderPhysicalValue " +
                      std::to_string(GetPlayer()->getCanBuyPhysicalCount() - 2));
  // The peer changed the count on its own side. The client has to fetch it before the limit can
  // apply.
  game.fetch();
  buy(PDT_BUILDERPHYSICAL, 4);
  EXPECT_EQ(held(PDT_BUILDERPHYSICAL), 2);
  // Nothing more may be bought today, so a message box takes the place of an offer.
  HomeLayerHelper::notifyBuyNeedResource(PDT_BUILDERPHYSICAL, 2);
  EXPECT_TRUE(game.find<MessageBoxLayer>());
}

TEST(CityHelpers, AFullBagLeadsToTheBag) {
  CityGame game;
  const int room = GetPlayer()->GetBagSpaceCount(HERO);
  // Exactly as many as there is room for still pass. One more fails, and the toast names the
  // number needed.
  EXPECT_TRUE(HomeLayerHelper::checkBagSpace(HERO, room));
  EXPECT_FALSE(HomeLayerHelper::checkBagSpace(HERO, room + 1));
  EXPECT_TRUE(game.toast().find(std::to_string(room + 1)) != std::string::npos);
  game.choose("确定");
  EXPECT_EQ(MainLayer::get_now_tag(), scene_tag::kBag);
}

TEST(FriendCity, CollectingHasItsLimitsAndARefusalIsUndone) {
  CityGame game;
  // Copied, so the checks further down do not depend on the friend list staying as it is.
  const FriendInfo host = *GetPlayer()->GetFriend(0);
  server().GetCityInfo(0, host.info().id(),
                       [&](const CityInfoResult& city) { hook::visitFriendCity(host, city); });
  game.settle();
  FriendHomeLayer& visit = game.await<FriendHomeLayer>();
  // Worked out anew at each call, because the drag below moves the city under the finger.
  const auto middleOf = [&](int createId) {
    return visit.getHomeContainer()->child(createId)->worldBox().center();
  };
  // These are the createIds of the friend's buildings, not table ids like those at the top.
  constexpr int kHall = 1, kLumberYard = 2, kQuarry = 3;
  const int wood = held(PDT_WOOD), stone = held(PDT_STONE);

  // The drag begins on the yard itself, so a press alone must not collect.
  game.drag(middleOf(kLumberYard), middleOf(kLumberYard) + Point(60, 0));
  EXPECT_EQ(held(PDT_WOOD), wood) << "a pan collects nothing";
  game.tap(middleOf(kLumberYard));
  game.settle();
  EXPECT_EQ(game.toast(), "获得132木材");
  game.advance(2);
  // The first collection has marked this building for the day, and the mark is checked before
  // anything is given.
  game.tap(middleOf(kLumberYard));
  EXPECT_EQ(game.toast(), "每座建筑每天只能收取一次");
  game.tap(middleOf(kHall));
  EXPECT_EQ(game.toast(), "只有伐木场和采石场可以收取");
  game.settle();
  EXPECT_EQ(game.differences(), "");

  game.peer().command("refuse FriendCollect ERR_COLLECT_MAX");
  visit.clientFriendCollect(kQuarry);
  game.settle();
  EXPECT_EQ(held(PDT_STONE), stone);
  // The mark must go along with the stone. If it stayed, the quarry would be closed to the player
  // for the day with nothing received.
  EXPECT_FALSE(GetPlayer()->CheckBuildingHasCollected(host.info().id(), kQuarry));
  EXPECT_EQ(game.differences(), "");

  // When the next city cannot be loaded, the player remains in the present one, in the same layer
  // and not a new one.
  game.peer().command("refuse GetCityInfo ERR_UNKNOWN");
  const Weak<FriendHomeLayer> before = &visit;
  game.tapText("下一位");
  game.settle();
  game.step();
  EXPECT_TRUE(before == game.find<FriendHomeLayer>());
}

}  // namespace
}  // namespace game
