// The bag, what is done with the things in it, and the collection books.
#include "Classes/Layers/Bag/BagLayer.h"
#include "Classes/Layers/Bag/BookLayer.h"
#include "Classes/Layers/Bag/PropDetailMainLayer.h"
#include "Classes/Layers/Bag/PropDetailsLayer.h"
#include "Classes/Layers/Common/Dialogs/AwardLayer.h"
#include "Classes/Layers/Common/Dialogs/MenuBaseLayer.h"
#include "Classes/Layers/Hero/HeroDropLayer.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// Item kinds that are counted after forging and composing, to show that the thing has really
// reached the player.
constexpr int kSerpentSpear = 513, kMaChao = 10010;

// Starts the game, so a leg calls it once and first. The reference stays good only as long as the
// bag is open.
BagLayer& openBag(Tour& tour, BagLayer::Row tab, Tour::Commands commands = {}) {
  tour.enterGame(commands);
  tour.tapRow(MainLayer::kBagButton);
  BagLayer& bag = tour.await<BagLayer>();
  tour.tapRow(tab);
  tour.settle();
  return bag;
}

const EnlistLeg items{{"bag-items", [](Tour& tour) {
                         // With 9100 wood the store is nearly full, so the cart of wood further
                         // down brings up the warning about the part that will be lost, and the
                         // award then shows +300.
                         BagLayer& bag = openBag(tour, BagLayer::kRowItemTab, {"attribute PDT_WOOD 9100"});
                         tour.stop("page", "精铁");
                         tour.choose("钱袋");
                         tour.stop("gift", "装着10000银两。");
                         tour.tapRow(PropDetailsLayer::kRowUse);
                         // The same 10000 that the description has just promised.
                         tour.stop("gift-opened", "+10000");
                         tour.tapNode(tour.await<AwardLayer>().okButton());
                         tour.advance(2.5);
                         tour.choose("一车木材");
                         tour.tapRow(PropDetailsLayer::kRowUse);
                         tour.stop("store-nearly-full", "木材将超出上限，超出的部分会丢失。\n仍要使用吗？");
                         tour.tapText("确定");
                         tour.awaitText("+300");
                         tour.tapNode(tour.await<AwardLayer>().okButton());
                         tour.advance(2.5);
                         tour.choose("丈八蛇矛图");
                         tour.stop("formula", "所需材料");
                         tour.tapRow(PropDetailsLayer::kRowUse);
                         tour.awaitText("锻造成功");
                         // Exactly one is asked for, which also means that the player had no such
                         // spear before.
                         tour.require(GetPlayer()->GetItemCount(kSerpentSpear) == 1, "the spear is forged");
                         tour.awaitToastsGone();
                         tour.tapRow(BagLayer::kRowSort);
                         tour.settle();
                         // Cell 31 lies far down the grid and must be scrolled into reach before
                         // it can be tapped.
                         bag.grid().scrollTo(24);
                         // The cell lies beyond the 30 that are open. Unlocking the two on offer
                         // raises the room to 32, which the count 13/32 below confirms.
                         tour.tapNode(bag.cellAt(31));
                         tour.stop("more-room", "是否花费19元宝，开启2格背包？");
                         tour.tapText("开启");
                         tour.awaitText("13/32");
                         tour.tapRow(BagLayer::kRowClose);
                         tour.awaitRow(MainLayer::kBagButton);
                       }}};

// Goes through both ways of parting with things: selling an item for silver, and taking a hero
// apart into souls.
const EnlistLeg selling{{"bag-selling", [](Tour& tour) {
                           openBag(tour, BagLayer::kRowItemTab);
                           tour.tapRow(BagLayer::kRowSell);
                           tour.stop("prices", "2400");
                           tour.choose("玉璧");
                           // Sells one piece fewer than the dialog proposes at first, which tries
                           // the counter before the sale is confirmed.
                           tour.tapWidget("reduce_button");
                           tour.stop("dialog", "此物颇为珍贵，请主公三思");
                           tour.tapWidget("ok_button");
                           tour.tapRow(BagLayer::kRowHeroTab);
                           tour.tapRow(BagLayer::kRowDecompose);
                           tour.stop("heroes", "孙尚香");
                           tour.choose("孙尚香");
                           tour.tapText("确定");
                           tour.stop("decomposed", "孙尚香之魂");
                           tour.tapWidget("Button");
                           // Decomposing is started a second time, after the result of the first
                           // has been closed. Guan Yu leads on to the hero selection, where the
                           // leg ends.
                           tour.tapRow(BagLayer::kRowDecompose);
                           tour.choose("关羽");
                           tour.await<HeroSelectLayer>();
                         }}};

const EnlistLeg equipment{{"bag-equipment", [](Tour& tour) {
                             openBag(tour, BagLayer::kRowEquipmentTab);
                             tour.stop("page", "古锭刀");
                             tour.choose("古锭刀");
                             tour.stop<PropDetailMainLayer>("worn");
                             // The control has no name to look up, so it is reached by its place:
                             // the first child of the layer's last child. A change in the order of
                             // the children breaks this line.
                             tour.tapNode(
                                 &*tour.await<PropDetailMainLayer>().children().back()->children().front());
                             tour.choose("皮盔");
                             tour.stop<PropDetailMainLayer>("spare");
                             // Putting the spare helmet on must also close the details, which the
                             // next line waits for.
                             tour.tapText("点击装备");
                             tour.awaitGone<PropDetailMainLayer>();
                           }}};

const EnlistLeg souls{{"bag-souls", [](Tour& tour) {
                         // The pieces are handed out before the bag opens, so the soul tab is
                         // filled with them from the start.
                         openBag(tour, BagLayer::kRowSoulTab, {"item PIECE 20025 15"});
                         tour.choose("马超之魂");
                         tour.tapRow(PropDetailsLayer::kRowCompose);
                         tour.awaitText("合成成功");
                         // The soul has turned into a hero, so the count is made on the hero's
                         // kind and not on the pieces.
                         tour.require(GetPlayer()->GetItemCount(kMaChao) == 1, "the hero has come");
                         tour.awaitToastsGone();
                         tour.choose("孙尚香之魂");
                         tour.tapRow(PropDetailsLayer::kRowDropSources);
                         tour.advance(0.3);
                         tour.stop<HeroDropLayer>("drop-sources");
                         // The same row closes the list of sources again, and it has to be gone
                         // before the counter of universal souls is used.
                         tour.tapRow(PropDetailsLayer::kRowDropSources);
                         tour.awaitGone<HeroDropLayer>();
                         tour.tapRow(UniversalPieceCounter::kRowMinus);
                         tour.stop("universal-souls", "6/6");
                         // Composing with universal souls asks for confirmation, unlike the first
                         // composing above, so one more tap is needed here.
                         tour.tapRow(PropDetailsLayer::kRowCompose);
                         tour.tapText("确定");
                         tour.awaitText("合成成功");
                       }}};

// Follows a source from the list to its stage. This leads out of the bag, so it is a leg of its
// own beside the one that only opens and closes the list.
const EnlistLeg dropSource{{"bag-drop-source", [](Tour& tour) {
                              openBag(tour, BagLayer::kRowSoulTab, {"item PIECE 20025 15"});
                              tour.choose("孙尚香之魂");
                              tour.tapRow(PropDetailsLayer::kRowDropSources);
                              tour.advance(0.3);
                              tour.choose("濮阳");
                              tour.stop("stage", "星级挑战");
                            }}};

const EnlistLeg books{{"books", [](Tour& tour) {
                         tour.enterGame();
                         tour.tapRow(MainLayer::kMenuButton);
                         tour.advance(0.3);
                         tour.choose("武将图鉴");
                         tour.stop("heroes", "关羽");
                         tour.tapRow(BookLayer::kRowShuTab);
                         tour.stop("one-group", "张飞");
                         // Closing the page returns to the menu, which is still open, so the
                         // second book is chosen without tapping the menu button again.
                         tour.tapRow(MenuBaseLayer::kRowPageClose);
                         tour.choose("装备图鉴");
                         tour.settle();
                         tour.choose("古锭刀");
                         tour.stop<PropDetailsLayer>("equipment");
                       }}};

}  // namespace
}  // namespace desktop
