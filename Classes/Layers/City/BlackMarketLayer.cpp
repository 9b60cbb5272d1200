/*
 * Shows the two shops of the black market and handles buying and restocking. Each shop keeps only
 * the building's createId and reads goods, sold marks and times from the player's model whenever
 * it draws. requestItemState brings that model up to date, and follow then redraws the time, the
 * goods and the refresh cost; it also runs when a state read is announced and after a paid or free
 * refresh. A purchase goes through the model as well, and its effects on screen wait for the
 * callback.
 */
#include "Classes/Layers/City/BlackMarketLayer.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/City/ServiceHelpers.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Items/FlyItemLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Rules/Services.h"
#include "engine/base/Notices.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

using enum BlackMarketLayer::Row;
enum Text { kTextBagFull = 1407, kTextRefreshQuestion = 1882 };
constexpr int kFirstFlyingGroup = 100, kDialogZ = 100;
constexpr char kCountdown[] = "countdown";

// The currency is the table's own code, which marketCurrency turns into the item whose icon is
// shown. If there is no picture, nothing is added.
void addCurrencyIcon(int row, Node* parent, int currency) {
  const auto icon = Sprite::create(itemIconPath(marketCurrency(currency)));
  if (!icon) return;
  addAtRow(row, parent, icon);
  shrinkToFit(*icon, UIComponent::GetUISize(row).width);
}

}  // namespace

bool BlackMarketLayer::init(const DBBuild& market, int priority) {
  Layer::init();
  setTouchPriority(priority);
  for (const int shop : {SilverMarket, GoldMarket})
    addAtRow(kFirstShopPlace + shop, this, BlackMarketShop::createWithItem(this, market.createid(), shop));
  // The test for room needs the bags as they are.
  for (const int bag : {EQUIP, HERO, HEROUSED, PIECE}) {
    if (GetPlayer()->NeedUpdateBag(bag)) GetPlayer()->RequestBagInfo(bag);
  }
  return true;
}

void BlackMarketLayer::touchItem(int itemId) {
  // Two ahead of the page, and so also ahead of the buy buttons, which are one ahead.
  const Ref<Node> details = hook::createItemDetails(itemId, touchPriority() - 2);
  if (!details) return;
  addShade(*details);
  addAt(*this, details, size().center(), {0.5, 0.5}, kDialogZ);
}

bool BlackMarketShop::init(BlackMarketLayer* page, int createId, int shop) {
  page_ = page;
  createId_ = createId;
  shop_ = shop;
  const auto refresh = rows_.add(kRefresh, {.onTap = [this] { touchRefresh(); }});
  rows_.add(kTimeCaption);
  time_ = rows_.add<Label>(kTime, {.text = " "});
  // The goods share the width to the left of the refresh button. With the button at x 850 and four
  // goods the pitch is 212, and the stalls stand at 0, 212, 424 and 636.
  const int pitch = static_cast<int>(refresh->position().x) / kGoodsPerShop;
  for (int x = 0; Ref<Node> & stall : stalls_) {
    stall = Node::create();
    stall->setX(static_cast<float>(std::exchange(x, x + pitch)));
    add(stall);
  }
  cost_ = Node::create();
  add(cost_);
  // The stalls stay empty until follow runs for the first time, after an accepted reply or a state
  // notice.
  requestItemState();
  schedule(kCountdown, 1, [this] { onTime(); });
  notices().observe(this, notice::kStateRead, [this] { follow(); });
  return true;
}

int BlackMarketShop::key() const { return GetPlayer()->getBuildKeyByCreateId(createId_); }

void BlackMarketShop::requestItemState() {
  // The callback below holds the only lasting reference to this token. asking_ therefore expires
  // when that callback is destroyed, whether or not an answer came, and onTime can ask again.
  const auto asking = std::make_shared<bool>();
  asking_ = asking;
  // A try that nobody answers has failed, too.
  pause_.begin();
  // Captures no `this`, as it changes only the model and needs nothing of the shop.
  const auto book = [asking](const BuildingInfo& reply) {
    if (acceptedOrToast(reply.error())) GetPlayer()->ResetBuilding(reply);
  };
  // follow has to run before the clock is tested, because updateTime renews endTime_. The exchange
  // lets a shop raise the doubt once at most, however many replies come.
  server().GetBuildingInfo(key(), onReply(this, book, [this](const BuildingInfo& reply) {
                             if (reply.error() == ERR_OK) follow();
                             // Goods that are still due say that the model's clock is ahead.
                             if (global().now() > endTime_ && !std::exchange(clockWasSet_, true))
                               GetPlayer()->stateReader.doubt(kFetchUserInfo);
                           }));
}

void BlackMarketShop::follow() {
  updateTime();
  updateItem();
  updateFreshCost();
}

void BlackMarketShop::updateTime() {
  const DBBuild* market = GetPlayer()->GetBuildingByCreateId(createId_);
  // Without the building or its times there is nothing to count down to, so the timer is stopped.
  if (!market || market->exdata_size() < MarketCount) return unschedule(kCountdown);
  endTime_ = nextRestocking(*market, shop_);
  time_->setText(clockText(secondsUntil(endTime_)));
}

void BlackMarketShop::onTime() {
  time_->setText(clockText(secondsUntil(endTime_)));
  // The server's clock may be behind, so the old goods may come once more.
  if (global().now() > endTime_ && asking_.expired() && pause_.isOver()) requestItemState();
}

void BlackMarketShop::updateItem() {
  const DBBuild* market = GetPlayer()->GetBuildingByCreateId(createId_);
  if (!market || market->exdata_size() < goodsSlot(MaxMarketItem)) return;
  // A stall's index counts within the shop, a place through both. With shop_ 1 and four goods,
  // index 2 is place 6.
  for (int index = 0; index < kGoodsPerShop; ++index)
    showItem(*stalls_[index], shop_ * kGoodsPerShop + index);
}

void BlackMarketShop::showItem(Node& stall, int place) {
  // Emptied first, as follow calls this again and again. An item id that the table does not know
  // leaves the stall bare.
  stall.removeAll();
  const int itemId = GetPlayer()->getBuildExdataByCreateIdAndIndex(createId_, goodsSlot(place));
  const itemRecord* item = GetTable().item.find(itemId);
  if (!item) return;
  const int priority = page_->touchPriority();
  const auto cell = BagItem::create({{}, director().visibleSize()}, priority);
  cell->setItemId(itemId);
  cell->setTarget(this, [this, itemId] { page_->touchItem(itemId); });
  cell->updateInfo();
  addAtRow(kCellPlace, &stall, cell);
  const Ref<FlyItemLayer> flights = FlyItemLayer::shareFly();
  // The group is cleared before the new cell goes in, so that a redraw does not leave the former
  // cell in it to fly as well.
  flights->getGroup(kFirstFlyingGroup + place).clearItem();
  flights->getGroup(kFirstFlyingGroup + place).pushItem(itemId, cell);

  addCurrencyIcon(kCurrencyPlace, &stall, item->marketCurrency);
  rows_.add(kPrice, &stall, {.text = TableHelper::getBigNumString(item->marketPrice)});
  const auto buy = rows_.add<Button>(
      kBuy, &stall, {.tag = kBuy, .priority = priority - 1, .onTap = [this, place] { buyItem(place); }});
  buy->setBackground(rows_.make<NineSlice>(kSoldGround), Button::Disabled);
  buy->setTitle(localText("market_sold"), Button::Disabled);
  // A 1 in the sold slot turns the button off, which brings up the sold ground and title set
  // above.
  buy->setEnabled(GetPlayer()->getBuildExdataByCreateIdAndIndex(createId_, soldSlot(place)) != 1);
}

void BlackMarketShop::updateFreshCost() {
  cost_->removeAll();
  // Free resets hide the price. Only when none is left does the shop's card give currency and
  // amount, and without a card the node stays empty.
  if (const int free = GetPlayer()->getFreeMarketResets(shop_); free > 0) {
    rows_.add(kFreeCaption, cost_);
    rows_.add(kFreeCount, cost_, {.text = std::to_string(free)});
  } else if (const maincardRecord* card = GetTable().card[cardOfShop(shop_)]) {
    addCurrencyIcon(kRefreshCurrencyPlace, cost_, card->costType);
    rows_.add(kRefreshPrice, cost_, {.text = std::to_string(card->costAmount)});
  }
}

void BlackMarketShop::touchRefresh() {
  if (GetPlayer()->getFreeMarketResets(shop_) > 0) return requestFreshItem();
  const maincardRecord* card = GetTable().card[cardOfShop(shop_)];
  if (!card || !affordsOrToast(marketCurrency(card->costType), card->costAmount)) return;
  // Only gold is asked about first; other currencies are spent without a question once the player
  // can afford them.
  if (card->costType != PDT_GOLD) return requestFreshItem();
  const auto question =
      ConfirmDialog::create(localText(kTextRefreshQuestion, card->costAmount), page_->touchPriority() - 1,
                            guard(this, [this] { requestFreshItem(); }));
  addAtRow(kQuestionPlace, page_, question, kDialogZ);
}

void BlackMarketShop::requestFreshItem() {
  GetPlayer()->CityMarketReset(key(), shop_, guard(this, [this] { follow(); }));
}

void BlackMarketShop::buyItem(int place) {
  // Read anew from the model, since the goods may have changed after the stall was drawn.
  const int itemId = GetPlayer()->getBuildExdataByCreateIdAndIndex(createId_, goodsSlot(place));
  const itemRecord* item = GetTable().item.find(itemId);
  if (!item || !affordsOrToast(marketCurrency(item->marketCurrency), item->marketPrice)) return;
  // Attribute items skip the test for room, so a full bag does not block them.
  if (!isAttributeItem(*item) && GetPlayer()->IsBagFull(item->bag)) return toast(kTextBagFull);
  GetPlayer()->CityMarketBuy(key(), place, guard(this, [this, itemId, place] {
                               // Turns the place back into a stall: place 6 is stall 2 when a shop
                               // has four. The button goes off here without waiting for a redraw.
                               if (auto* buy = stalls_[place % kGoods]->child<Button>(kBuy))
                                 buy->setEnabled(false);
                               ShareToFriendLayer::shareItem(itemId);
                               const Ref<FlyItemLayer> flights = FlyItemLayer::shareFly();
                               flights->getGroup(kFirstFlyingGroup + place).calLocation(true);
                               flights->getGroup(kFirstFlyingGroup + place).flyAllItem();
                             }));
}

}  // namespace game
