/*
 * Lists the offers that are paid for in pieces and carries out an exchange. initData picks the
 * offers out of the store table once, and the list makes its cells from those records. Counts and
 * cells are brought up to date together by updatePieceNum, which runs in init, on every kStateRead
 * notice and after each purchase is sent. The page is shown inside the activity centre, which also
 * removes it.
 */
#include "Classes/Layers/Activity/ExchangePieceLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Activity/ActivityLayer.h"
#include "Classes/Layers/Activity/ActivityParts.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Rules/Kinds.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Text { kTextExchanged = 1724, kTextTooFewPieces = 1773 };
constexpr int kFirstKey = 500, kLastKey = 999;
constexpr int kLayoutTag = 0;
constexpr int kIconPriority = -128;
constexpr float kPieceScale = 0.5f;
constexpr Color kLackingColor{255, 0, 0};

constexpr struct Piece {
  int itemId;
  const char *place, *count;
} kPieces[] = {{405, "suipianbk", "count1"}, {406, "suipianbk_0", "count2"}, {407, "suipianbk_1", "count3"}};

int held(int piece) { return GetPlayer()->GetBagItemCount(CARRY, piece); }

Ref<Node> addIcon(LayoutLayer& layout, std::string_view place, int itemId, float scale) {
  const auto icon = ItemNodeWithTouch::create(itemId, kIconPriority);
  icon->setScale(scale);
  replaceWidget(layout, place, icon);
  return icon;
}

}  // namespace

bool ExchangePieceCell::init(const storeRecord& offer, ExchangePieceLayer* page) {
  offer_ = &offer;
  page_ = page;
  const auto layout = LayoutLayer::create("ui/Activity_ExchangePieceCell.json");
  add(layout);
  readyToFly(offer.itemId, addIcon(*layout, "itembk", offer.itemId, 1), offer.id);
  layout->setText("itemname", GetTable().item.row(offer.itemId).name.utf8());
  addIcon(*layout, "needitembk", offer.currency, kPieceScale);
  layout->setText("num", std::to_string(offer.price));
  layout->onClick("duihuan", [this] { Exchange(); });
  // A price of 30 is met by exactly 30 pieces; with 29 the number turns red and the button is
  // switched off.
  if (isAffordable()) return true;
  layout->widget("num").setColor(kLackingColor);
  switchWidget(layout->widget("duihuan"), false);
  return true;
}

bool ExchangePieceCell::isAffordable() const { return held(offer_->currency) >= offer_->price; }

void ExchangePieceCell::Exchange() {
  if (!mayPay(offer_->currency)) return;
  if (!isAffordable()) return toast(kTextTooFewPieces);
  const int bag = GetTable().item.row(offer_->itemId).bag;
  // A negative bag number skips the test for room.
  if (bag >= 0 && GetPlayer()->IsBagFull(bag)) return toast(localText("bag_full"));
  // The callback captures nothing, so it still works when the cell is gone by the time of the
  // answer.
  GetPlayer()->buyOffer(*offer_, [] { toastSuccess(kTextExchanged); });
  flyGroup(offer_->id);
  // This comes last, since it refreshes the list in which this cell lives.
  page_->updatePieceNum();
}

bool ExchangePieceLayer::init() {
  Layer::init();
  initData();
  layout_ = LayoutLayer::create("ui/Activity_ExchangePiece.json", touchPriority() - 1);
  add(layout_, 0, kLayoutTag);
  layout_->onClick("back", [this] { onBackClick(); });
  for (const Piece& piece : kPieces) addIcon(*layout_, piece.place, piece.itemId, kPieceScale);
  updatePieceNum();

  const Widget& place = layout_->widget("tableview");
  list_ = ListView::create(
      {.size = place.size(), .entrySize = layout_->widget("cell").size(), .priority = touchPriority() - 1},
      [this] { return std::ssize(offers_); },
      [this](Node& entry, int index) { entry.add(ExchangePieceCell::create(*offers_[index], this)); });
  addAt(*layout_, list_, place.position(), place.anchor());
  notices().observe(this, notice::kStateRead, [this] { updatePieceNum(); });
  return true;
}

void ExchangePieceLayer::initData() {
  for (const storeRecord& offer : GetTable().store) {
    // Both ends count, so ids 500 and 999 are in. An offer whose item isn't in the item table is
    // dropped here, as the cell reads that item's row.
    if (offer.id >= kFirstKey && offer.id <= kLastKey && offer.shop == kPieceExchange &&
        GetTable().item[offer.itemId])
      offers_.push_back(&offer);
  }
}

void ExchangePieceLayer::updatePieceNum() {
  for (const Piece& piece : kPieces) layout_->setText(piece.count, std::to_string(held(piece.itemId)));
  // In init the counts are set before the list exists, so list_ is still null on that first call.
  if (list_) list_->refresh();
}

void ExchangePieceLayer::onBackClick() {
  ActivityLayer* centre = ActivityLayer::GetMySelf();
  if (!centre) return;
  // The centre is held in a local, because this call takes the page away and none of its members
  // may be used afterwards.
  centre->RemoveSecondLayer();
  centre->ShowChildBK(false);
}

}  // namespace game
