/*
 * Fills the three lists of players: friends, strangers to invite, and those who ask for
 * friendship. The base class draws cards from whatever getFrendList returns, and each list
 * supplies its data and its kind of card. Friends and requests come from the player object and are
 * redrawn on notices, while strangers come from server replies kept in found_. A tap on a card
 * leads to a request to the server, a detail card or another screen.
 */
#include "Classes/Layers/Social/SNFriendsList.h"

#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Social/SNFriendLayer.h"
#include "Classes/Layers/Social/SNFriendMailLayer.h"
#include "Classes/Layers/Social/SNFriendShot.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Object/Player/SocialDeeds.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;
using analytics::AnalyticsSdk;

enum Row {
  kNameBox = 1039,
  kFind = 1040,
  kList = 1281,
  kPair = 1285,
  kDetailPlace = 1290,
  kEmptyHint = 10117
};
constexpr int kTextRequestSent = 1537;
constexpr int kCardsAcross = 2;
constexpr float kCardGap = 2;
constexpr int kDetailPriority = -1000, kDetailZ = 7;

}  // namespace

bool SNFriendsList::init(int priority) {
  Layer::init();
  setTouchPriority(priority);
  setAnchor({});
  // The kPair box holds two cards side by side. If it were 300 wide, each entry would be 150 and
  // each card 148, which leaves the gap of 2.
  const Size pair = UIComponent::GetUISize(kPair), half{pair.width / kCardsAcross, pair.height};
  list_ = ListView::create(
      {.size = UIComponent::GetUISize(kList),
       .entrySize = half,
       .priority = priority,
       .across = kCardsAcross},
      [this] { return getFrendList().info_size(); },
      [=, this](Node& entry, int index) {
        // The index is looked up in the current list when the entry is built, so the list view has
        // to be refreshed whenever the data behind it changes.
        entry.add(createShot(getFrendList().info(index), {half.width - kCardGap, half.height}, priority));
      });
  list_->setEmptyHint(rows_.add(kEmptyHint));
  add(list_);
  return true;
}

bool SNFriendsListGift::init(int priority) {
  SNFriendsList::init(priority);
  notices().observe(this, notice::kFriends, [this] { initFriendData(); });
  initFriendData();
  return true;
}

void SNFriendsListGift::initFriendData() {
  SNFriendsList::initFriendData();
  // The known friends are drawn first, so the list need not wait. If they are marked as stale, a
  // fetch is asked for as well, and a later kFriends notice runs this method again.
  if (GetPlayer()->NeedUpdate(kUpdateFriends)) GetPlayer()->stateReader.doubt(kFetchFriends);
}

const FriendListMsg& SNFriendsListGift::getFrendList() const { return GetPlayer()->getFriends(); }

Ref<Node> SNFriendsListGift::createShot(const FriendInfo& entry, Size size, int priority) {
  const uint64_t id = entry.info().id();
  return make<SNFriendShotGift>(entry, size, priority,
                                SNFriendShotGift::Actions{.head = [this, id] { onHead(id); },
                                                          .send = [id] { SendFriendPhysical(id); },
                                                          .receive = [id] { ReceiveFriendPhysical(id); }});
}

void SNFriendsListGift::onHead(uint64_t id) {
  const FriendInfo* chosen = GetPlayer()->GetFriend(id);
  SocialNetworkLayer* screen = SocialNetworkLayer::sharedMediator();
  // Nothing opens if the friend has gone since the card was drawn or the social screen is not
  // there.
  if (!chosen || !screen) return;
  const auto detail = SNFriendDetailLayer::create(*chosen, kDetailPriority);
  // The callback is stored in the card itself, so it holds the card as a plain pointer; a counted
  // reference would make the card keep itself alive.
  detail->setCloseCallback(
      guard(this, [this, id, card = detail.get()](SNFriendDetailLayer::CloseState choice) {
        card->remove();
        onDetailLayerClose(id, choice);
      }));
  UIComponent::SetNodePostion(kDetailPlace, this, detail);
  // The detail card is a child of the whole screen, not of this list, which is why the callback
  // has to remove it explicitly.
  screen->add(detail, kDetailZ);
}

void SNFriendsListGift::onDetailLayerClose(uint64_t id, SNFriendDetailLayer::CloseState choice) {
  const FriendInfo* chosen = GetPlayer()->GetFriend(id);
  // If the friend left the list while the card was open, the choice is dropped, whatever it was. A
  // choice without a case below has no effect beyond closing the card.
  if (!chosen) return;
  switch (choice) {
    case SNFriendDetailLayer::kChat:
      // The name is copied into a string of its own, so it does not hang on the friends' list
      // while the chat opens.
      return SocialNetworkLayer::sharedMediator()->chatFriend(std::string(chosen->info().name()));
    case SNFriendDetailLayer::kDelete:
      return DeleteFriend(id);
    case SNFriendDetailLayer::kMail:
      return SNFriendMailLayer::openIn(*this, *chosen);
    case SNFriendDetailLayer::kVisit:
      return homeFriend(id);
  }
}

void SNFriendsListGift::homeFriend(uint64_t id) {
  server().GetCityInfo(0, id, onReply(this, [id](const CityInfoResult& city) {
                         // The friend is looked up once more, as he may be gone by the time the
                         // city arrives. In that case, or on an error, the visit is dropped
                         // without a message.
                         const FriendInfo* host = GetPlayer()->GetFriend(id);
                         if (!host || city.error() != ERR_OK) return;
                         hook::visitFriendCity(*host, city);
                       }));
}

bool SNFriendsListAdd::init(int priority) {
  SNFriendsList::init(priority);
  nameBox_ = rows_.add<EditBox>(kNameBox);
  rows_.add(kFind, {.onTap = [this] { touchFind(); }});
  // A search on its way may have been lost with the old sign-in.
  notices().observe(this, notice::kSignedInAgain, [this] { search(); });
  return true;
}

// Each entry into the scene searches again: for suggestions as long as name_ is empty, otherwise
// for the last name.
void SNFriendsListAdd::onEnter() {
  SNFriendsList::onEnter();
  search();
}

void SNFriendsListAdd::touchFind() {
  // An empty box is ignored, so name_ never becomes empty again once a name was searched for, and
  // this list makes no further suggestions.
  if (nameBox_->text().empty()) return;
  name_ = nameBox_->text();
  // Clears the old result at once, so that its cards cannot be tapped while the new search is on
  // its way.
  found_.Clear();
  list_->reload();
  search();
}

void SNFriendsListAdd::search() {
  const auto show = onReply(this, &SNFriendsListAdd::showFound);
  name_.empty() ? server().GetRandomFriendList(0, show) : server().FindFriendInfo(name_, show);
}

void SNFriendsListAdd::showFound(const FriendListMsg& reply) {
  // A refused reply leaves found_ alone: empty after touchFind, the former result after a repeated
  // search.
  if (!acceptedOrToast(reply.error())) return;
  found_ = reply;
  list_->reload();
}

Ref<Node> SNFriendsListAdd::createShot(const FriendInfo& entry, Size size, int priority) {
  return make<SNFriendShotAdd>(entry, size, priority, [this, id = entry.info().id()] { onAdd(id); });
}

void SNFriendsListAdd::onAdd(uint64_t id) {
  // The id is unsigned and is cast to compare it with the player's own as a signed number.
  if (static_cast<int64_t>(id) == GetPlayer()->GetUUID()) return toastError(ERR_FRIEND_CAN_NOT_ADD_SELF);
  // The stranger leaves found_ before the request goes out. If he is no longer in it, nothing is
  // sent, so a second tap cannot repeat the request. A refusal shows a toast but does not put him
  // back.
  if (!eraseFirst(*found_.mutable_info(), [id](const FriendInfo& entry) { return entry.info().id() == id; }))
    return;
  server().SendFriendRequestByUUID(id, [](const ErrorCodes& error) {
    if (!acceptedOrToast(error)) return;
    toastSuccess(kTextRequestSent);
    AnalyticsSdk::onEvent("friend-invite", {{"from", "1"}});
  });
  initFriendData();
}

bool SNFriendsListPass::init(int priority) {
  SNFriendsList::init(priority);
  notices().observe(this, notice::kFriendRequest, [this] { initFriendData(); });
  initFriendData();
  return true;
}

void SNFriendsListPass::initFriendData() {
  SNFriendsList::initFriendData();
  if (GetPlayer()->NeedUpdate(kUpdateFriendRequests)) GetPlayer()->stateReader.doubt(kFetchFriendRequests);
}

const FriendListMsg& SNFriendsListPass::getFrendList() const { return GetPlayer()->getFriendRequest(); }

Ref<Node> SNFriendsListPass::createShot(const FriendInfo& entry, Size size, int priority) {
  // The answer needs only the id and does not touch this list, which is redrawn by the
  // kFriendRequest notice.
  return make<SNFriendShotPass>(entry, size, priority,
                                [id = entry.info().id()](bool accept) { AcceptFriendRequest(id, accept); });
}

}  // namespace game
