/*
 * Offers goods for league score, shelf by shelf. AllianceShopLayer asks the server for the
 * player's league; loadData turns the reply into a membership and a number of open shelves, and
 * has showShop rebuild the contents when either has changed. switchToLayer then builds one
 * AllianceShopLvlLayer for the chosen tab, which picks its offers from the store table and lays
 * them out as cards on ArrowPages. A tap on a card's button goes back through the callbacks to
 * LeagueShopBuy.
 */
#include "Classes/Layers/League/AllianceShopLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/League/ArrowPages.h"
#include "Classes/Layers/League/BeaconContainLayer.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/SocialDeeds.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Privileges.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

using enum AllianceShopLayer::Row;
constexpr Size kShelfSize{810, 350}, kWindow{830, 330};
constexpr int kOffersAcross = 3, kOffersPerPage = 6;
constexpr Point kUpperRow{50, 200}, kLowerRow{50, 70};
constexpr float kOfferStep = 265;

}  // namespace

bool AllianceShopItemLayer::init(const storeRecord& offer, int priority, bool buyEnabled,
                                 std::function<void()> touchBuy) {
  const Rows rows(this);
  setSize(rows.add(kCard)->size());
  addAtRow(kIconPlace, this, ItemNodeWithTouch::create(offer.itemId, priority));
  // An offer without a name of its own goes by the name of its item.
  addWithinBox(kName, this,
               (offer.name.empty() ? GetTable().item.row(offer.itemId).name : offer.name).utf8());
  addAfterCaption(kCount, this, std::to_string(offer.count));
  const auto price = rows.add<Label>(kPrice);
  // The row's own text stays behind the number, so it has to be read before setText replaces it.
  price->setText(TableHelper::getBigNumString(offer.price) + price->text());
  rows.add<Button>(kBuy, {.onTap = std::move(touchBuy)})->setEnabled(buyEnabled);
  return true;
}

bool AllianceShopLvlLayer::init(int priority, int shelf, bool buyEnabled, const Buy& buy) {
  setTouchPriority(priority);
  setSize(kShelfSize);
  std::vector<const storeRecord*> offers;
  for (const storeRecord& offer : GetTable().store) {
    if (offer.shop == shelf) offers.push_back(&offer);
  }
  ArrowPages* pages = ArrowPages::addTo(*this, kWindow, {kLeft, kRight, kPageLabel});
  pages->reset(static_cast<int>(offers.size()), kOffersPerPage);
  for (int index = 0; index < std::ssize(offers); ++index) {
    // Offer 7 is the second on page 1: 7 % 6 = 1 puts it in the upper row, and 7 % 3 = 1 moves it
    // one step right, to x = 50 + 265 = 315.
    Point place = index % kOffersPerPage < kOffersAcross ? kUpperRow : kLowerRow;
    place.x += kOfferStep * static_cast<float>(index % kOffersAcross);
    const storeRecord& offer = *offers[index];
    // `offer` refers to the table's record, not to the local vector, so the callback can still use
    // it after init has returned.
    pages->put(make<AllianceShopItemLayer>(offer, priority, buyEnabled, [buy, &offer] { buy(offer); }),
               index / kOffersPerPage, place);
  }
  return true;
}

bool AllianceShopLayer::init(int priority) {
  Layer::init();
  setTouchPriority(priority);
  const auto menu = addMenu(this);
  for (int shelf = 0; shelf < kLeagueShelves; ++shelf)
    tabs_.addTab(kFirstTab + shelf, shelf, *menu, [this](int tapped) { switchToLayer(tapped); });
  notices().observe(this, notice::kLeagueMembers, [this] { requestLeagueMsg(); });
  notices().observe(this, notice::kStateRead, [this] {
    if (!GetPlayer()->stateReader.isInDoubt()) requestLeagueMsg();
  });
  requestLeagueMsg();
  return true;
}

void AllianceShopLayer::requestLeagueMsg() {
  server().GetLeagueDetailMsg(0, onReply(this, bookMembership, &AllianceShopLayer::loadData));
}

void AllianceShopLayer::loadData(const LeagueDetailMsg& reply) {
  // Having no league is a valid answer here and leads to the notice for outsiders. Other errors
  // leave the shown contents as they are.
  if (reply.error() != ERR_LEAGUE_NOT_EXIST && !acceptedOrToast(reply.error())) return;
  const bool isMember = reply.league().id() > 0;
  const int level = isMember ? openShelves(reply.league().sciences()) : kNone;
  // score_ exists just for members, so comparing it with isMember tells whether the contents are
  // of the wrong kind. An unchanged shop is kept, and with it the page that the player has turned
  // to.
  if (!contents_ || isMember != (score_ != nullptr) || level != shopLevel_) showShop(isMember, level);
  setNowScore();
}

void AllianceShopLayer::showShop(bool isMember, int level) {
  if (contents_) contents_->remove();
  contents_ = Node::create();
  contents_->setSize(size());
  add(contents_);
  score_ = nullptr;
  shelf_ = nullptr;
  shopLevel_ = level;
  // The shelf shown before is chosen again after the rebuild, or shelf 0 if there was none.
  // shownShelf_ has to be cleared, or switchToLayer would take the shelf for shown and leave the
  // new contents without one.
  const int shelf = std::max(std::exchange(shownShelf_, kNone), 0);
  if (!isMember) {
    rows_.add(kNoLeague, contents_);
    return tabs_.choose(kNone, false);
  }
  rows_.addAll({kScoreGround, kLevelCaption}, contents_);
  score_ = rows_.add<Label>(kScore, contents_);
  rows_.add<Label>(kLevel, contents_,
                   {.text = formatText("%s%s%d%s", localText("leftparenthesis"), localText("level"), level,
                                       localText("rightparenthesis"))});
  switchToLayer(shelf);
}

void AllianceShopLayer::setNowScore() {
  if (score_) showWithinBox(*score_, std::to_string(GetPlayer()->GetAttribute(PDT_LEAGUESCORE)));
}

void AllianceShopLayer::switchToLayer(int shelf) {
  // Without a league a tapped tab is not left chosen, and no shelf is built.
  tabs_.choose(score_ ? shelf : kNone, false);
  if (!score_ || shelf == shownShelf_) return;
  shownShelf_ = shelf;
  if (shelf_) shelf_->remove();
  const auto buy = [this](const storeRecord& offer) {
    LeagueShopBuy(offer.id, guard(this, [this] { setNowScore(); }));
  };
  // Level 2 enables buying on shelves 0 and 1; the others can be looked at, but their buttons are
  // disabled.
  shelf_ = make<AllianceShopLvlLayer>(touchPriority(), shelf, shopLevel_ > shelf, buy);
  contents_->add(shelf_);
}

}  // namespace game
