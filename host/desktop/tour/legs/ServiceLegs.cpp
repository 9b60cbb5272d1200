// The city's service buildings and the purchase panels.
#include <ctime>

#include "Classes/Layers/Bag/PropDetailsLayer.h"
#include "Classes/Layers/City/BlackMarketLayer.h"
#include "Classes/Layers/City/BuildCommonFrameLayer.h"
#include "Classes/Layers/City/BuyDefenceShiledLayer.h"
#include "Classes/Layers/City/DrinkAnimation.h"
#include "Classes/Layers/City/EnhanceGoodsLayer.h"
#include "Classes/Layers/City/ResourcesBuyLayer.h"
#include "Classes/Layers/City/TowerLayers.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Dialogs/LogLayer.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Items/HeroItemNode.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Layers/Hero/SkillListLayer.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Building/BuildingPanel.h"
#include "Classes/Object/Building/CampBuilding.h"
#include "Classes/Object/Building/FishBuilding.h"
#include "Classes/Object/Building/InvaderPlungerBuilding.h"
#include "Classes/Object/Building/SmithyBuilding.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Scene/City/HomeLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Scene/Plunder/PlunderLayer.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

constexpr Rect kClearOfButtons{200, 230, 560, 260};

int held(PlayerDataType type) { return GetPlayer()->GetAttribute(type); }
int slot(BuildType type, int index) { return slotOf(*GetPlayer()->getBuildByType(type), index); }
// The command that sets the server's clock to the next time that it is this hour here.
std::string clockAt(int hour) {
  const std::time_t start = Tour::kStartTime;
  return "clock " + std::to_string((hour + 24 - std::localtime(&start)->tm_hour) % 24 * 3600);
}

void press(Tour& tour, std::string_view text) {
  tour.choose(text);
  tour.settle();
}

void press(Tour& tour, int row) {
  tour.tapRow(row);
  tour.advance(0.3);
  tour.settle();
}

// Drags the city until the building is in view, and taps it.
void select(Tour& tour, BuildType type) {
  const Node& building =
      *tour.await<HomeLayer>().getHomeContainer()->child(GetPlayer()->getFirstBuildCreateIdByType(type));
  for (int drags = 0; drags < 4 && !kClearOfButtons.contains(building.worldBox().center()); ++drags) {
    const Point from = kClearOfButtons.center();
    tour.drag(from, from + (from - building.worldBox().center()) * 0.4f, 1);
    tour.advance(1);
  }
  tour.tapNode(&building);
  tour.advance(0.3);
}

void visit(Tour& tour, BuildType type) {
  select(tour, type);
  press(tour, BuildingPanel::kOpen);
}

void showLevelUp(Tour& tour) {
  tour.choose("升级");
  tour.stop("level-up", "所需");
}

void purchases(Tour& tour) {
  tour.enterGame({"attribute PDT_WOOD 1000", "attribute PDT_BUILDERPHYSICAL 100"});
  press(tour, ValueLayer::kWoodBuy);
  tour.stop("wood", "购买木材");
  tour.choose("填满木仓");
  tour.stop("question", "确定");
  press(tour, "确定");
  tour.require(held(PDT_WOOD) == GetPlayer()->GetMaxWoodCount(), "the stores are full");
  tour.choose("补充一半");
  tour.awaitText("仓库已满，不必购买");
  tour.awaitToastsGone();
  press(tour, ResourcesBuyLayer::kClose);
  press(tour, ValueLayer::kStoneBuy);
  tour.stop("stone", "购买石料");
  press(tour, ResourcesBuyLayer::kClose);
  // No button leads here.
  MainLayer::openBuyWorkerStrengthLayer();
  tour.stop("strength", "今日还可购买500点精力");
}

void pavilion(Tour& tour) {
  tour.enterGame({clockAt(13)});
  tour.command("attribute PDT_PHYSICAL 30");
  tour.settle();
  visit(tour, BT_PAVILION);
  tour.stop("open", "品茶");
  press(tour, "品茶");
  tour.require(held(PDT_PHYSICAL) == 50, "tea restores stamina");
  tour.awaitText("今日还可品茶0次");
}

void pond(Tour& tour) {
  tour.enterGame({"seed 3"});
  visit(tour, BT_FISHPONDS);
  tour.stop("open", "本次免费");
  const int silver = held(PDT_MONEY), gold = held(PDT_GOLD);
  press(tour, FishBuilding::kCastSilver);
  tour.advance(0.1);
  tour.snapshot("bite");
  tour.advance(4);
  tour.require(held(PDT_MONEY) >= silver && GetPlayer()->isFishFree(FishSilver) > 0, "the free cast is used");
  press(tour, FishBuilding::kCastNet);
  tour.advance(2.2);
  tour.snapshot("catch");
  tour.advance(7);
  tour.require(held(PDT_GOLD) == gold - 270, "the net is paid for");
}

void barracks(Tour& tour) {
  tour.enterGame();
  visit(tour, BT_CAMP);
  tour.stop("open", "统御上限 +6");
  showLevelUp(tour);
  const int before = GetPlayer()->getBuildByType(BT_CAMP)->id();
  press(tour, CampBuilding::kConfirm);
  tour.advance(5);
  tour.require(GetPlayer()->getBuildByType(BT_CAMP)->id() == before + 1, "the barracks have risen");
}

void drillGround(Tour& tour) {
  tour.enterGame();
  visit(tour, BT_SCHOOL);
  tour.stop("open", "研习技能");
  showLevelUp(tour);
  press(tour, FrameSpec::kStandardBack);
  tour.choose("研习技能");
  tour.stop<SkillListLayer>("skills");
}

void smithy(Tour& tour) {
  tour.enterGame({"seed 1"});
  visit(tour, BT_SMITHY);
  tour.stop("open", "强化装备");
  showLevelUp(tour);
  press(tour, FrameSpec::kStandardBack);
  tour.choose("强化装备");
  tour.stop("forge", "点击此处\n选择装备");
  press(tour, SmithyBuilding::kSlot);
  tour.stop("picker", "选择装备");
  press(tour, EnhanceGoodsLayer::kPick);
  tour.tapRow(SmithyBuilding::kEnhance);
  tour.settle();
  tour.advance(0.6);
  tour.snapshot("blow");
  tour.advance(1);
  tour.stop("result", "强化之后");
}

int enhanceLevels() {
  int sum = 0;
  for (const DBItem& piece : GetPlayer()->getBag(EQUIP)->items()) sum += enhanceLevelOf(piece);
  return sum;
}

void lockedSmithy(Tour& tour) {
  // At the best smithy every other blow is critical.
  tour.enterGame({"raze", "building 10 9 14", "building 30 6 17", "attribute PDT_LEVEL 60",
                  "attribute PDT_MONEY 900000"});
  visit(tour, BT_SMITHY);
  tour.choose("强化装备");
  press(tour, SmithyBuilding::kSlot);
  tour.tapRow(EnhanceGoodsLayer::kArmourTab);
  press(tour, EnhanceGoodsLayer::kPick);
  for (int blows = 0, shown = 0; slot(BT_SMITHY, 0) != 1; ++blows) {
    tour.require(blows < 30, "the forge locks");
    const int before = enhanceLevels();
    tour.tapRow(SmithyBuilding::kEnhance);
    tour.settle();
    tour.advance(0.6);
    if (enhanceLevels() > before + 1 && !shown++) tour.snapshot("critical");
    tour.advance(0.5);
  }
  press(tour, SmithyBuilding::kEnhance);
  tour.stop<ConfirmDialog>("question");
  press(tour, "确定");
  tour.require(slot(BT_SMITHY, 0) == 0, "gold quenches the forge");
}

void watchDraw(Tour& tour, const std::string& name) {
  tour.runUntil([&] { return tour.find<DrinkAnimation>()->isOver(); }, "the last card");
  tour.snapshot(name);
  tour.tapText("点击任意处继续");
  tour.awaitGone<DrinkAnimation>();
  tour.settle();
  while (tour.find<ShareToFriendLayer>()) press(tour, ShareToFriendLayer::kClose);
}

void tavern(Tour& tour) {
  tour.enterGame({clockAt(13), "flag FirstWine 0", "attribute PDT_GOLD 1300"});
  visit(tour, BT_PUB);
  tour.stop("open", "免费(原价100)");
  press(tour, "招募一次");
  tour.advance(0.5);
  tour.snapshot("toast");
  watchDraw(tour, "one");
  tour.require(held(PDT_GOLD) == 1300, "the first draw is free");
  press(tour, "赴宴招募");
  watchDraw(tour, "feast");
  tour.require(held(PDT_GOLD) == 1150, "the feast is paid for");
}

void tenDraws(Tour& tour) {
  tour.enterGame();
  visit(tour, BT_PUB);
  const int heroes = GetPlayer()->GetBagItemsCount(HERO);
  press(tour, "招募十次");
  tour.advance(2.2);
  tour.snapshot("fan");
  tour.advance(7);
  tour.snapshot("dealt");
  watchDraw(tour, "over");
  tour.require(GetPlayer()->GetBagItemsCount(HERO) == heroes + 10, "ten heroes have come");
}

// The draws are made, but the player hears nothing of them before the game has read his purse.
void lostAnswer(Tour& tour) {
  tour.enterGame({"attribute PDT_GOLD 1234567"});
  visit(tour, BT_PUB);
  tour.command("drop CityWine");
  tour.choose("招募十次");
  tour.runUntil([&] { return tour.named("ok_button") != nullptr; }, "the network's dialog");
  tour.tapWidget("ok_button");
  tour.stop<LogLayer>("purse");
}

void tower(Tour& tour) {
  tour.enterGame({"slot 6 21 1 4"});
  select(tour, BT_TOWER);
  tour.stop("area", "进入");
  press(tour, BuildingPanel::kOpen);
  tour.stop("open", "补充木材");
  press(tour, "补充木材");
  tour.require(tour.textOfRow(TowerMainLayer::kStock) == "MAX", "the tower is full");
  showLevelUp(tour);
  press(tour, FrameSpec::kStandardBack);
  tour.choose("派将驻守");
  tour.tapRow(HeroItemNode::kInBattleMark);
  tour.stop("guard", "驻守加成");
  press(tour, "确定");
  tour.require(GetPlayer()->getBuildByType(BT_TOWER)->exdata(0) > 0, "the tower has a guard");
  press(tour, FrameSpec::kStandardClose);
  tour.awaitToastsGone();
  tour.stop("guarded", "进入");
}

void stoneTower(Tour& tour) {
  tour.enterGame({"slot 9 23 1 4"});
  visit(tour, BT_STONETOWER);
  tour.stop("open", "补充石料");
  const int stone = held(PDT_STONE);
  press(tour, "补充石料");
  tour.require(tour.textOfRow(TowerMainLayer::kStock) == "MAX" && held(PDT_STONE) < stone,
               "stone fills the tower");
  press(tour, "补充石料");
  tour.awaitText("弹药充足，不必补充");
  tour.awaitToastsGone();
  tour.choose("派将驻守");
  tour.tapRow(HeroItemNode::kInBattleMark);
  Node& page = tour.await<TowerHeroLayer>();
  tour.tapNode(
      findShown(&page, [&page](Node& node) { return as<BagItem>(&node) && node.parent() == &page; }));
  tour.stop<HeroSelectLayer>("guard-card");
}

void firstTent(Tour& tour) {
  tour.enterGame({"raze", "building 5 9 14", "building 124 9 19"});
  visit(tour, BT_TENT);
  tour.stop("open", "初试锋芒");
  tour.choose("升级");
  tour.awaitText("攻下全部五座山寨后，军帐才能升级");
  tour.choose("出兵掠夺");
  tour.await<PlunderLayer>();
  tour.settle();
}

void tent(Tour& tour) {
  tour.enterGame({"timer 6 23 200"});
  visit(tour, BT_TENT);
  tour.stop("open", "出兵掠夺");
  press(tour, InvaderPlungerBuilding::kBuyRaid);
  press(tour, "确定");
  tour.awaitText("今日还可掠夺6次");
  press(tour, InvaderPlungerBuilding::kClearCoolDown);
  press(tour, "确定");
  tour.awaitText("休整时间 00:00");
  tour.awaitToastsGone();
  showLevelUp(tour);
  press(tour, FrameSpec::kStandardBack);
  press(tour, InvaderPlungerBuilding::kBuyShield);
  for (const char* shield : {"免战1天", "免战2天"}) {
    tour.choose(shield);
    press(tour, "确定");
  }
  tour.awaitToastsGone();
  tour.stop("shields", "免战7天");
  const int gold = held(PDT_GOLD), shown = std::stoi(tour.textOfRow(BuyDefenceShiledLayer::kPrice));
  tour.choose("免战7天");
  press(tour, "确定");
  tour.require(held(PDT_GOLD) == gold - shown, "a shield costs what its card says");
  press(tour, FrameSpec::kStandardBack);
  tour.awaitText("9天23小时");
  tour.choose("出兵掠夺");
  tour.stop<ConfirmDialog>("shield-question");
  press(tour, "确定");
  tour.await<PlunderLayer>();
  tour.settle();
}

void research(Tour& tour) {
  tour.enterGame();
  visit(tour, BT_TENT);
  tour.choose("研究");
  const int wood = held(PDT_WOOD);
  tour.tapWidget("Button_Up");
  tour.stop("question", "开始研究");
  press(tour, "开始研究");
  tour.stop("running", "加速");
  tour.choose("放弃");
  press(tour, "确定");
  tour.require(held(PDT_WOOD) == wood - 250, "half the price comes back");

  tour.tapWidget("CheckBox_Defend");
  for (int level = 0; level < 2; ++level) {
    tour.tapWidget("Button_Up");
    press(tour, "开始研究");
    tour.choose("加速");
    press(tour, "确定");
  }
  tour.stop("tent-too-low", "所需军帐等级 3");
}

void blackMarket(Tour& tour) {
  tour.enterGame({"attribute PDT_MONEY 200000"});
  visit(tour, BT_BLACKMARKET);
  tour.stop("open", "查看货物");
  showLevelUp(tour);
  press(tour, FrameSpec::kStandardBack);
  press(tour, "查看货物");
  press(tour, BlackMarketLayer::kBuy);
  tour.awaitToastsGone();
  tour.stop("goods", "已售出");
  const int gold = held(PDT_GOLD);
  tour.choose("换一批");
  tour.stop<ConfirmDialog>("question");
  press(tour, "确定");
  tour.require(held(PDT_GOLD) == gold - 30 && !tour.withText("已售出"), "new goods are paid for");
  tour.awaitToastsGone();
  tour.tapNode(
      findShown(tour.find<BlackMarketLayer>(), [](Node& node) { return as<BagItem>(&node) != nullptr; }));
  tour.stop<PropDetailsLayer>("details");
}

const EnlistLeg legs[] = {EnlistLeg{{"services-purchases", purchases}},
                          EnlistLeg{{"services-pavilion", pavilion}},
                          EnlistLeg{{"services-pond", pond}},
                          EnlistLeg{{"services-barracks", barracks}},
                          EnlistLeg{{"services-drill-ground", drillGround}},
                          EnlistLeg{{"services-smithy", smithy}},
                          EnlistLeg{{"services-locked-smithy", lockedSmithy}},
                          EnlistLeg{{"services-tavern", tavern}},
                          EnlistLeg{{"services-ten-draws", tenDraws}},
                          EnlistLeg{{"services-lost-answer", lostAnswer}},
                          EnlistLeg{{"services-tower", tower}},
                          EnlistLeg{{"services-stone-tower", stoneTower}},
                          EnlistLeg{{"services-first-tent", firstTent}},
                          EnlistLeg{{"services-tent", tent}},
                          EnlistLeg{{"services-research", research}},
                          EnlistLeg{{"services-black-market", blackMarket}}};

}  // namespace
}  // namespace desktop
