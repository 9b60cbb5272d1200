// The city: looking around, moving, building and levelling up, its own five kinds of building, and a visit.
#include <algorithm>

#include "Classes/Layers/City/BuildCommonFrameLayer.h"
#include "Classes/Layers/City/HouseRelationDialog.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Layers/Social/UserDetailLayer.h"
#include "Classes/Object/Building/BuildingPanel.h"
#include "Classes/Object/Building/BuildingWorker.h"
#include "Classes/Object/Building/ProductionBuilding.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Scene/City/BuildListLayer.h"
#include "Classes/Scene/City/FriendHomeLayer.h"
#include "Classes/Scene/City/HomeLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "host/desktop/tour/Places.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// Waits for HomeLayer on each call, so it also serves right after a return to the city. It cannot
// be used during a visit, where FriendHomeLayer holds the grid.
HomeBuildingContainer& grid(Tour& tour) { return *tour.await<HomeLayer>().getHomeContainer(); }

// Worked out at each call from the grid as it lies, so take it anew after the map is moved or
// zoomed.
Point centreOf(Tour& tour, int row, int col) { return centreInCity(grid(tour), {row, col}); }

// Asks the player's data and not the picture, so a building still being dragged counts at its old
// place.
bool standsAt(int row, int col) { return GetPlayer()->GetBuildingByKey(buildingKeyAt(row, col)) != nullptr; }

// The pause lets the building's buttons come out before one of them is tapped.
void select(Tour& tour, int row, int col) {
  tour.tap(centreOf(tour, row, col));
  tour.advance(0.3);
}

// For taps that must have taken full effect before the next step; where only a page opens, the
// legs use tapText.
void press(Tour& tour, std::string_view text) {
  tour.tapText(text);
  tour.settle();
}

void lookAndMove(Tour& tour) {
  tour.enterGame();
  tour.stop<HomeLayer>("first-view");
  select(tour, 6, 5);
  tour.stop("selected", "进入");
  // The store is first dropped where it may not stand and stays in hand, so the next drag starts
  // from that cell. The tap on open ground then puts it down, and only after that does the
  // player's data name the new cell.
  tour.drag(centreOf(tour, 6, 5), centreOf(tour, 8, 8));
  tour.stop("blocked", "进入");
  tour.drag(centreOf(tour, 8, 8), centreOf(tour, 3, 9));
  tour.tap(centreOf(tour, 8, 12));
  tour.settle();
  tour.require(standsAt(3, 9) && !standsAt(6, 5), "the store has moved");

  // Each finger is given as start and end. Here they close from 400 apart to 80, which shows the
  // whole land; the second pinch opens them from 80 to 384 and comes close again.
  tour.pinch({280, 240}, {440, 240}, {680, 240}, {520, 240});
  tour.stop<HomeLayer>("whole-land");
  tour.pinch({440, 340}, {288, 340}, {520, 340}, {672, 340});
  tour.drag({500, 250}, {290, 330});
  tour.advance(0.4);
  // The workers are put straight into the grid, so the picture needs no building under way. This
  // one sits hidden until setVisible.
  const auto worker = grid(tour).addBuildingWorker({10, 11});
  tour.require(worker->creatAnimates("building/worker.png"), "the worker has his animations");
  worker->setVisible(true);
  worker->runAllAction();
  addAt(grid(tour), BuildingWorkerAvart::create(),
        grid(tour).getPositionByPointRowAndColInContainer({10, 18}));
  tour.advance(0.5);
  tour.snapshot("close-with-workers");
}

void levyAndLevelUp(Tour& tour) {
  // The wood falls short of what the hall's next level costs, so that the offer to buy it comes
  // up; the stone is enough.
  tour.enterGame({"attribute PDT_LEVEL 26", "attribute PDT_WOOD 5200", "attribute PDT_STONE 6000"});
  select(tour, 10, 15);
  tour.tapRow(BuildingPanel::kOpen);
  tour.stop("frame", "今日还可征收5次");
  press(tour, "征收");
  tour.tapText("强征");
  tour.awaitToastsGone();
  tour.stop("forced-levy", "是否花费3元宝强征一次？");
  press(tour, "确定");
  tour.awaitToastsGone();
  // From 5 to 4: of the ordinary and the forced levy, just one counts against the day.
  tour.stop("levied", "今日还可征收4次");
  // The first tap opens the level-up page, the second asks for the level and meets the lack of
  // wood. Buying wood does not raise the hall, so the button is pressed once more afterwards.
  tour.tapText("升级");
  tour.stop("level-up", "帅府6级");
  tour.tapText("升级");
  tour.advance(0.4);
  tour.stop("buy-wood", "确定");
  press(tour, "确定");
  tour.awaitToastsGone();
  press(tour, "升级");
  tour.stop<ShareToFriendLayer>("share");
  tour.require(GetPlayer()->getBuildMaxLevelByType(BT_BASE) == 6, "the hall has risen");
}

void produceAndStore(Tour& tour) {
  tour.enterGame({"attribute PDT_STONE 7600"});
  // Read before the first tap, which collects the goods instead of selecting the yard. That is why
  // the same cell is selected a second time below.
  const int wood = GetPlayer()->GetAttribute(PDT_WOOD);
  select(tour, 7, 10);
  tour.snapshot("goods-flying");
  tour.require(GetPlayer()->GetAttribute(PDT_WOOD) > wood, "a tap has collected the wood");
  tour.awaitToastsGone();
  select(tour, 7, 10);
  tour.tapRow(BuildingPanel::kOpen);
  tour.stop("lumber-yard", "收取");
  tour.tapText("升级");
  tour.stop("lumber-yard-level-up", "升级之后");
  // Back leads from the level-up page to the yard's own page; close then leaves the frame.
  tour.tapRow(FrameSpec::kStandardBack);
  tour.tapRow(FrameSpec::kStandardClose);

  select(tour, 13, 6);
  tour.tapRow(BuildingPanel::kOpen);
  tour.stop("stone-store", "本仓存放的石料");
  tour.tapText("升级");
  tour.stop("stone-store-level-up", "升级之后");
  tour.tapRow(FrameSpec::kStandardClose);

  select(tour, 10, 3);
  tour.stop("tree", "砍伐");
  tour.tapRow(BuildingPanel::kFell);
  press(tour, "确定");
  // Trees are kept under building keys like houses, so a felled one leaves its cell empty in the
  // player's data.
  tour.require(!standsAt(10, 3), "the tree is felled");
}

void wakeBuilders(Tour& tour) {
  // Both houses get a timer, so no builder is free at the start. Waking the one in the first house
  // frees him for the work on the second.
  tour.enterGame({"slot 9 5 0 24", "timer 9 5 1500", "slot 9 21 0 24", "timer 9 21 4000"});
  tour.stop<HomeLayer>("resting");
  select(tour, 10, 6);
  tour.tapRow(BuildingPanel::kOpen);
  tour.stop("house", "立即唤醒");
  tour.tapText("立即唤醒");
  tour.stop<HouseRelationDialog>("question");
  press(tour, "确定");
  tour.awaitToastsGone();
  tour.stop("house-idle", "工匠正闲着，随时可以开工");
  tour.tapRow(FrameSpec::kStandardClose);

  // A house covers several cells: the tap goes to (10, 22), while the key checked below belongs to
  // (9, 21).
  select(tour, 10, 22);
  tour.tapRow(BuildingPanel::kLevelUp);
  tour.stop("house-level-up", "升级之后");
  press(tour, "升级");
  tour.require(GetPlayer()->getBuildIndexByKey(buildingKeyAt(9, 21)) == 113, "the house has risen");
}

void buildAnew(Tour& tour) {
  // Both builders rest here too, so that confirming the site raises the question about them.
  tour.enterGame({"slot 9 5 0 24", "timer 9 5 1500", "slot 9 21 0 24", "timer 9 21 4000"});
  tour.tapRow(MainLayer::kBuildButton);
  tour.stop<BuildListMainLayer>("list");
  // The mark beside the name turns the card over. It is still turned when the list has been
  // dragged to its far end and back, so the first tap on the name below turns it again and the
  // second picks the store.
  tour.tapRowBeside("木仓", BuildListLayer::kMark);
  tour.advance(0.5);
  tour.drag({800, 250}, {230, 250}, 1.5);
  tour.advance(1.5);
  tour.snapshot("locked");
  tour.drag({130, 250}, {900, 250});
  tour.advance(2);
  tour.stop<BuildListMainLayer>("card-back");
  tour.tapText("木仓");
  tour.advance(0.5);
  tour.tapText("木仓");
  tour.awaitGone<BuildListMainLayer>();
  tour.stop<HomeLayer>("ghost");
  tour.drag(centreOf(tour, 10, 10), centreOf(tour, 9, 11));
  const Node* ghost = grid(tour).getActivatedNode();
  // The confirm menu hangs on the ghost itself, and its first child is the button that agrees.
  tour.tapNode(ghost->child(BuildingEntity::kConfirmMenuTag)->children().front());
  tour.stop<HouseRelationDialog>("builders-rest");
  press(tour, "确定");
  // The picture is taken while the site is still at work; the store must stand 4.7 seconds after
  // the press.
  tour.advance(3.2);
  tour.snapshot("site");
  tour.advance(1.5);
  tour.require(standsAt(9, 11), "the store stands");
  tour.stop<HomeLayer>("built");
}

// Picks the building whose sign is highest and then fetches that sign again. At least one sign
// must be showing, which visitFriends has awaited beforehand.
const Node& uppermostSign(Tour& tour) {
  // Buildings without a sign count as height 0: among 0, 210 and 340 the last one wins.
  const auto heightOfSign = [&](const Ref<Node>& building) {
    const Node* sign = tour.withRow(ProductionBuilding::kCanCollectBubble, building);
    return sign ? sign->worldBox().center().y : 0;
  };
  const auto& buildings = tour.await<FriendHomeLayer>().getHomeContainer()->children();
  return *tour.withRow(ProductionBuilding::kCanCollectBubble,
                       *std::ranges::max_element(buildings, {}, heightOfSign));
}

void visitFriends(Tour& tour) {
  tour.enterGame();
  tour.tapRow(MainLayer::kSocialButton);
  tour.settle();
  // His head stands left of his name.
  tour.tap(tour.awaitText("孙仲谋").worldBox().origin() - Point(50, 10));
  tour.tapRow(UserDetailLayer::kVisitButton);
  tour.stop<FriendHomeLayer>("city");
  // The place is remembered before the drag, which starts on the sign itself. Afterwards nothing
  // may have been collected, and the sign must no longer be hit at the old point, which shows that
  // the map has moved.
  const Point sign = tour.awaitRow(ProductionBuilding::kCanCollectBubble).worldBox().center();
  tour.drag(sign, sign - Point(60, 0));
  tour.advance(0.4);
  tour.require(GetPlayer()->GetCollectFriendCount() == 0, "a finger that looks around collects nothing");
  tour.require(!tour.awaitRow(ProductionBuilding::kCanCollectBubble).isHitAt(sign), "the map follows it");
  // The uppermost hangs beside the resource bar, which takes the fingers on the ground there.
  tour.tapNode(&uppermostSign(tour));
  tour.settle();
  // One tap collects one share, so the count goes from 0 to 1.
  tour.require(GetPlayer()->GetCollectFriendCount() == 1, "a share is collected");
  tour.awaitToastsGone();
  press(tour, "下一位");
  tour.advance(0.1);
  tour.tapText("好友");
  tour.settle();
  tour.stop<FriendHomeLayer>("friend-list");
  tour.tapRow(SocialNetworkLayer::kClose);
  tour.advance(0.3);
  press(tour, "回城");
  tour.await<HomeLayer>();
}

// As static objects these enlist the legs when they are constructed; each name is tied to one walk
// that enters the game on its own.
const EnlistLeg map{{"city-map", lookAndMove}};
const EnlistLeg hall{{"city-hall", levyAndLevelUp}};
const EnlistLeg goods{{"city-goods", produceAndStore}};
const EnlistLeg builders{{"city-builders", wakeBuilders}};
const EnlistLeg building{{"city-build", buildAnew}};
const EnlistLeg visit{{"city-visit", visitFriends}};

}  // namespace
}  // namespace desktop
