// The shared widgets, with the signed-in player's figures and items.
#include <limits>

#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Layers/Common/Dialogs/AwardLayer.h"
#include "Classes/Layers/Common/Dialogs/BuyLayer.h"
#include "Classes/Layers/Common/Dialogs/NoticeLayer.h"
#include "Classes/Layers/Common/Help/UpdateContentLayer.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Items/HeroItemNode.h"
#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/Texts/ShowText.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Layers/Common/Toolkit/NumInCircleNode.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/Fight/Barrage.h"
#include "engine/scene/Director.h"
#include "engine/ui/EditBox.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// The ids are rows of the layout data: the first two are whole panels, the other two the buttons
// that carry the number badges.
enum Row { kBackdrop = 800101, kStoreroom = 800102, kTaskButton = 800111, kGiftButton = 800112 };

constexpr char kSystemMenuButton[] = "3/25";
constexpr int kPagePriority = -2;
constexpr double kOpeningSeconds = 0.2;
constexpr Point kOnTheBar{500, 610};
constexpr int kFirstGift = 43;
constexpr int kLargest = std::numeric_limits<int>::max();
constexpr char kTyped[] = "长坂桥头杀气生，横枪立马眼圆睁。一声好似轰雷震，独退曹家百万兵。";

// The main layer is entered anew so that its bar is built from the figures as they are now.
// Changes to the player must therefore be made before this call, and a step is run before anything
// is looked for.
void showMainScene(Tour& tour) {
  LayerManager::EnterMainLayer();
  tour.step();
}

// These figures are the client's alone, and are taken back.
void showLongestFigures(Tour& tour) {
  // A full copy is needed, because the reference below writes into the player's live data.
  const UserInfoMsg saved = GetPlayer()->getUserInfo();
  auto& attributes = *GetPlayer()->getUserInfo().mutable_info()->mutable_attributes();
  // Money and gold get the largest int, 2147483647, the longest number the bar can be asked to
  // show.
  for (const int type : {PDT_MONEY, PDT_GOLD}) attributes.set_values(type, kLargest);
  for (const int type : {PDT_WOOD, PDT_STONE}) attributes.set_values(type, 100'000);
  attributes.set_values(PDT_LEVEL, 79);
  attributes.set_values(PDT_EXPERIENCE, 26'999);
  attributes.set_values(PDT_PHYSICAL, 12);
  GetPlayer()->SetName("常山赵家子龙");
  showMainScene(tour);
  // The finger stays down while the picture is taken, because the stop waits for what the bar
  // shows under a press. It is lifted before the figures are put back.
  tour.press(kOnTheBar);
  tour.stop("bar-longest", "体力");
  tour.lift();
  GetPlayer()->getUserInfo() = saved;
}

// An empty experience bar, and the first gift with the arrow that points at it.
void showFirstGift(Tour& tour) {
  const UserInfoMsg saved = GetPlayer()->getUserInfo();
  // The bag is saved as well, since its first item is turned into the gift. The bag must hold at
  // least one item for that.
  const auto savedBag = *GetPlayer()->getBag(CARRY);
  auto& attributes = *GetPlayer()->getUserInfo().mutable_info()->mutable_attributes();
  attributes.set_values(PDT_LEVEL, 5);
  attributes.set_values(PDT_EXPERIENCE, 0);
  GetPlayer()->getBag(CARRY)->mutable_items(0)->set_tableid(kFirstGift);
  showMainScene(tour);
  tour.stop("bar-first-gift", GetPlayer()->GetName());
  *GetPlayer()->getBag(CARRY) = savedBag;
  GetPlayer()->getUserInfo() = saved;
}

void walkBar(Tour& tour) {
  showLongestFigures(tour);
  showFirstGift(tour);
  // The figures have been put back, but the bar on the screen still shows the altered ones, so the
  // scene is built once more.
  showMainScene(tour);
  tour.stop("bar", GetPlayer()->GetName());

  tour.tapRow(ValueLayer::kSilverBuy);
  tour.stop("buy-silver", "购 买");
  tour.tapText("取消");

  create_buy({BT_ATTRIBUTE, PDT_GOLD, 20, PDT_PHYSICAL, 20, 3}, "");
  tour.stop("buy-action-points", "购 买");
  tour.tapText("取消");

  const int actionPointsHeld = GetPlayer()->GetAttribute(PDT_PHYSICAL);
  // BuyPhysic is called with no action points left, and the number held is put back at once. The
  // dialog is already asked for by then, so the picture does not depend on it.
  GetPlayer()->SetAttribute(PDT_PHYSICAL, 0, false);
  GetPlayer()->BuyPhysic();
  GetPlayer()->SetAttribute(PDT_PHYSICAL, actionPointsHeld, false);
  tour.stop("buy-common", "购 买");
  tour.tapText("取消");
}

void walkAward(Tour& tour) {
  AwardList awards;
  for (const auto& [itemId, count] : {std::pair{0, 1'280'000}, {1, 120}, {9, 8600}, {212, 1}, {20005, 12}}) {
    ItemPair& award = *awards.add_itemlist();
    award.set_type(itemId);
    award.set_count(count);
  }
  // The pop-up is kept so that it can be asked for its parent after the tap: when it has none, it
  // has left the scene.
  const auto popUp = AwardLayer::show(awards);
  tour.stop("award", "+120");
  tour.tapNode(tour.find<PictureItem>());
  tour.stop("flying-items", [&] { return !popUp->parent(); });
}

// A place in the bag that holds nothing gives an empty cell, since only setItem is passed over.
// updateInfo comes last because it draws what the setters have left.
Ref<BagItem> cellOf(int bag, int position, bool chosen = false) {
  const auto cell = BagItem::create();
  cell->setBagId(bag);
  if (const DBItem* item = GetPlayer()->GetBagItem(bag, position)) cell->setItem(bag, *item);
  cell->setIsChosen(chosen);
  cell->updateInfo();
  return cell;
}

// As the bag screen draws it while it sells.
Ref<Node> onSale(Ref<BagItem> cell, int price) {
  // The hook is swapped for one that always says yes, just long enough for the cell to draw
  // itself. It must be put back before returning, or the cells made later would be drawn as on
  // sale too.
  const auto isSellingBag = hook::isSellingBag.function();
  hook::isSellingBag = [](const Object&) { return true; };
  cell->setTarget(cell, {});
  cell->setSellPrice(price);
  cell->updateInfo();
  hook::isSellingBag = isSellingBag;
  return cell;
}

// The mark is one of the hero's own setters, handed in as a member pointer, so one function serves
// all the tags. It is left out when no hero node was created.
Ref<Node> markedHero(int position, void (HeroItemNode::*mark)(bool)) {
  const auto hero = HeroItemNode::create(GetPlayer()->GetBagItem(HERO, position));
  if (hero) (*hero.*mark)(true);
  return hero;
}

void addLine(Node& panel, Point first, float step, std::initializer_list<Ref<Node>> nodes) {
  // The exchange hands over the current point and moves on by one step. From 90 with a step of 108
  // the nodes stand at 90, 198, 306 and so on, the eighth at 846.
  for (const Ref<Node>& node : nodes) addAt(panel, node, std::exchange(first, first + Point(step, 0)));
}

void walkCells(Tour& tour) {
  tour.show(Rows().make(kBackdrop));
  // The bag of pieces is fetched from the server and arrives later. Its cells would come out empty
  // if they were made before the callback has run, and the wait also keeps the captured flag alive
  // until then.
  bool fetched = false;
  GetPlayer()->getBagItems(PIECE, [&] { fetched = true; });
  tour.runUntil([&] { return fetched; }, "the bag of pieces");

  const auto panel = Rows().make(kStoreroom);
  addLine(*panel, {90, 408}, 108,
          {cellOf(CARRY, 0, true), cellOf(CARRY, 7), cellOf(CARRY, 10), cellOf(EQUIP, 0), cellOf(PIECE, 0),
           cellOf(PIECE, 1), BagItem::createWithHeroItem(nullptr), cellOf(CARRY, 99)});
  addLine(*panel, {90, 254}, 108,
          {cellOf(HEROUSED, 0), onSale(cellOf(HEROUSED, 1), -1), onSale(cellOf(HERO, 7), 12'800),
           markedHero(0, &HeroItemNode::setBattleTag), markedHero(1, &HeroItemNode::setDefTag),
           markedHero(2, &HeroItemNode::setStrongTag), markedHero(4, &HeroItemNode::setSelTag),
           markedHero(5, &HeroItemNode::setGuardTag)});
  addLine(*panel, {134, 92}, 104,
          {ItemNode::create(0, 99'999), ItemNode::create(9, kLargest), ItemNode::create(201, 5),
           ItemNode::create(213)});
  // This hero is made ahead of its line, because it has to be disabled before it is placed beside
  // the enabled ones.
  const auto dimmed = ItemNode::createWithHeroId(10001);
  dimmed->setEnabled(false);
  addLine(*panel, {660, 92}, 104,
          {ItemNode::createWithHeroId(10002), ItemNode::createWithHeroId(10026), dimmed});
  showOnScene(panel);
  tour.stop("cells", "库 房");
}

void walkSmallWidgets(Tour& tour) {
  tour.show(Rows().make(kBackdrop));
  Scene& scene = *director().running();
  // Each badge sits on its button at the same offset. The larger is given 250, while the stop
  // below waits for the text 99.
  for (const auto& [row, number] : {std::pair{kTaskButton, 5}, {kGiftButton, 250}})
    addAt(*Rows().add(row, &scene), NumInCircleNode::create(number), {60, 66});

  const auto verse = ShowText::create(kTyped, 0.08f, {400, 0});
  addAt(scene, verse, {280, 160}, {});
  verse->startShowByTime();
  const auto barrage = Barrage::create({80001, 80002, 80003});
  scene.add(barrage);
  barrage->startShow();
  // The notice is handed over first, and the layer that shows it is added to the scene afterwards.
  NoticeLayer::show("恭喜{#00ffb545刘玄德}在酒馆招得{#00d07bee诸葛亮}！", 3);
  NoticeLayer::AddTo(scene)->UpdatePosition({480, 400});

  // The picture is taken while the verse, the barrage and the notice are under way, and the
  // seconds after it let them run on.
  tour.advance(1.5);
  tour.stop("small", "99");
  tour.advance(3);
}

void walkHelp(Tour& tour) {
  showMainScene(tour);
  tour.tapNode(tour.node(kSystemMenuButton));
  tour.advance(kOpeningSeconds);
  tour.tapText("游戏帮助");
  tour.stop("help", "帮 助");
  tour.tapNode(tour.find<EditBox>());
  tour.type("武将");
  tour.tapText("搜索");
  tour.stop("help-search", "上阵武将");

  // Entering the main scene again clears away the help and its search, so that the update notes
  // open over a fresh screen.
  showMainScene(tour);
  showOnTop(UpdateContentLayer::create(kPagePriority));
  tour.stop("update-notes", "更新内容");
}

void walkWidgets(Tour& tour) {
  tour.enterGame();
  // These two carry moving texts, so they are excused for the whole walk before either of them
  // appears.
  tour.excuseTextsIn<Barrage>();
  tour.excuseTextsIn<NoticeLayer>();
  walkBar(tour);
  walkAward(tour);
  // From here the main scene is replaced by a plain backdrop for two parts. walkHelp needs the
  // main scene and therefore enters it again itself.
  walkCells(tour);
  walkSmallWidgets(tour);
  walkHelp(tour);
}

const EnlistLeg widgets{{"widgets", walkWidgets}};

}  // namespace
}  // namespace desktop
