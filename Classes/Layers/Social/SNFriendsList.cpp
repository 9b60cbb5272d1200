#include "Classes/Layers/Social/SNFriendsList.h"

#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Layers/Common/LogLayer.h"
#include "Classes/Layers/Common/Reply.h"
#include "Classes/Layers/Social/SNFriendLayer.h"
#include "Classes/Layers/Social/SNFriendMailLayer.h"
#include "Classes/Layers/Social/SNFriendShot.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/RecordLists.h"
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
enum TextId { kTextGiftTaken = 1534, kTextBefriended = 1536, kTextRequestSent = 1537 };
constexpr int kCardsAcross = 2;
constexpr float kCardGap = 2;
constexpr int kDetailPriority = -1000, kDetailZ = 7;

}  // namespace

bool SNFriendsList::init(int priority) {
  Layer::init();
  setTouchPriority(priority);
  setAnchor({});
  const Size pair = UIComponent::GetUISize(kPair), half{pair.width / kCardsAcross, pair.height};
  list_ = ListView::create(
      {.size = UIComponent::GetUISize(kList),
       .entrySize = half,
       .priority = priority,
       .across = kCardsAcross},
      [this] { return getFrendList().info_size(); },
      [=, this](Node& entry, int index) {
        entry.add(createShot(getFrendList().info(index), {half.width - kCardGap, half.height}, priority));
      });
  list_->setEmptyHint(rows_.add(kEmptyHint));
  add(list_);
  return true;
}

bool SNFriendsListGift::init(int priority) {
  SNFriendsList::init(priority);
  if (GetPlayer()->NeedUpdate(kUpdateFriends)) requestFriends();
  return true;
}

void SNFriendsListGift::requestFriends() {
  const auto book = [](const FriendListMsg& list) {
    if (acceptedOrToast(list.error())) GetPlayer()->InitFriends(list);
  };
  server().GetFriendList(0, onReply(this, book, [this](const FriendListMsg&) { initFriendData(); }));
}

void SNFriendsListGift::initFriendData() {
  SNFriendsList::initFriendData();
  SNFriendLayer::initFriendsNum();
}

const FriendListMsg& SNFriendsListGift::getFrendList() const { return GetPlayer()->getFriends(); }

Ref<Node> SNFriendsListGift::createShot(const FriendInfo& entry, Size size, int priority) {
  const uint64_t id = entry.info().id();
  return make<SNFriendShotGift>(entry, size, priority,
                                SNFriendShotGift::Actions{.head = [this, id] { onHead(id); },
                                                          .send = [this, id] { onSend(id); },
                                                          .receive = [this, id] { onReceive(id); }});
}

void SNFriendsListGift::takeBack() {
  if (GetPlayer()->NeedUpdate(kUpdateFriends)) requestFriends();
}

void SNFriendsListGift::onSend(uint64_t id) {
  if (!GetPlayer()->GetFriend(id)) return;
  const auto book = [](const ErrorCodes& error) {
    if (acceptedOrToast(error)) return AnalyticsSdk::onEvent("friend-physical-send");
    GetPlayer()->RequestExData();
    GetPlayer()->SetUpdate(kUpdateFriends, true);
  };
  server().SendFriendPhysical(id, onReply(this, book, [this](const ErrorCodes&) { takeBack(); }));
  SNFriendLayer::addSendCount(id);
  list_->refresh();
}

void SNFriendsListGift::onReceive(uint64_t id) {
  if (!GetPlayer()->GetFriend(id)) return;
  if (!SNFriendLayer::checkReceiveCount()) return LogLayer::ShowMessage(ERR_FRIEND_RECEIVEPHYSICAL_FULL);
  const auto book = [](const ErrorCodes& error) {
    if (acceptedOrToast(error)) return AnalyticsSdk::onEvent("friend-physical-receive");
    GetPlayer()->RequestAttribute();
    GetPlayer()->RequestExData();
    GetPlayer()->SetUpdate(kUpdateFriends, true);
    hook::refreshStrength();
  };
  server().ReceiveFriendPhysical(id, onReply(this, book, [this](const ErrorCodes&) { takeBack(); }));
  GetPlayer()->addAttribute(PDT_PHYSICAL, 1);
  hook::refreshStrength();
  SNFriendLayer::addReceiveCount(id);
  toastText(kTextGiftTaken);
  list_->refresh();
}

void SNFriendsListGift::onHead(uint64_t id) {
  const FriendInfo* chosen = GetPlayer()->GetFriend(id);
  SocialNetworkLayer* screen = SocialNetworkLayer::sharedMediator();
  if (!chosen || !screen) return;
  const auto detail = SNFriendDetailLayer::create(*chosen, kDetailPriority);
  detail->setCloseCallback(
      guard(this, [this, id, card = detail.get()](SNFriendDetailLayer::CloseState choice) {
        card->remove();
        onDetailLayerClose(id, choice);
      }));
  UIComponent::SetNodePostion(kDetailPlace, this, detail);
  screen->add(detail, kDetailZ);
}

void SNFriendsListGift::onDetailLayerClose(uint64_t id, SNFriendDetailLayer::CloseState choice) {
  const FriendInfo* chosen = GetPlayer()->GetFriend(id);
  if (!chosen) return;
  switch (choice) {
    case SNFriendDetailLayer::kChat:
      return SocialNetworkLayer::sharedMediator()->chatFriend(std::string(chosen->info().name()));
    case SNFriendDetailLayer::kDelete:
      return delFriend(id);
    case SNFriendDetailLayer::kMail:
      return SNFriendMailLayer::openIn(*this, *chosen);
    case SNFriendDetailLayer::kVisit:
      return homeFriend(id);
  }
}

void SNFriendsListGift::delFriend(uint64_t id) {
  const auto book = [](const ErrorCodes& error) {
    if (acceptedOrToast(error)) return AnalyticsSdk::onEvent("friend-delete");
    GetPlayer()->SetUpdate(kUpdateFriends, true);
  };
  server().DeleteFriend(id, onReply(this, book, [this](const ErrorCodes&) { takeBack(); }));
  GetPlayer()->DeleteFriend(id);
  initFriendData();
}

void SNFriendsListGift::homeFriend(uint64_t id) {
  server().GetCityInfo(0, id, onReply(this, [id](const CityInfoResult& city) {
                         const FriendInfo* host = GetPlayer()->GetFriend(id);
                         if (!host || city.error() != ERR_OK) return;
                         hook::visitFriendCity(*host, city);
                       }));
}

bool SNFriendsListAdd::init(int priority) {
  SNFriendsList::init(priority);
  nameBox_ = rows_.add<EditBox>(kNameBox);
  rows_.add(kFind, {.onTap = [this] { touchFind(); }});
  return true;
}

void SNFriendsListAdd::onEnter() {
  SNFriendsList::onEnter();
  server().GetRandomFriendList(0, onReply(this, &SNFriendsListAdd::showFound));
}

void SNFriendsListAdd::touchFind() {
  if (nameBox_->text().empty()) return;
  found_.Clear();
  list_->reload();
  server().FindFriendInfo(nameBox_->text(), onReply(this, &SNFriendsListAdd::showFound));
}

void SNFriendsListAdd::showFound(const FriendListMsg& reply) {
  if (!acceptedOrToast(reply.error())) return;
  found_ = reply;
  list_->reload();
}

Ref<Node> SNFriendsListAdd::createShot(const FriendInfo& entry, Size size, int priority) {
  return make<SNFriendShotAdd>(entry, size, priority, [this, id = entry.info().id()] { onAdd(id); });
}

void SNFriendsListAdd::onAdd(uint64_t id) {
  if (static_cast<int64_t>(id) == GetPlayer()->GetUUID())
    return LogLayer::ShowMessage(ERR_FRIEND_CAN_NOT_ADD_SELF);
  if (!eraseFirst(*found_.mutable_info(), [id](const FriendInfo& entry) { return entry.info().id() == id; }))
    return;
  server().SendFriendRequestByUUID(id, [](const ErrorCodes& error) {
    if (!acceptedOrToast(error)) return;
    toastText(kTextRequestSent);
    AnalyticsSdk::onEvent("friend-invite", {{"from", "1"}});
  });
  initFriendData();
}

bool SNFriendsListPass::init(int priority) {
  SNFriendsList::init(priority);
  if (!GetPlayer()->NeedUpdate(kUpdateFriendRequests)) return true;
  const auto book = [](const FriendListMsg& list) {
    if (!acceptedOrToast(list.error())) return;
    GetPlayer()->InitFriendRequest(list);
    notices().post(notice::kFriendRequest);
  };
  server().GetFriendRequestList(0, onReply(this, book, [this](const FriendListMsg&) { initFriendData(); }));
  return true;
}

const FriendListMsg& SNFriendsListPass::getFrendList() const { return GetPlayer()->getFriendRequest(); }

Ref<Node> SNFriendsListPass::createShot(const FriendInfo& entry, Size size, int priority) {
  return make<SNFriendShotPass>(entry, size, priority,
                                [this, id = entry.info().id()](bool accept) { onPass(id, accept); });
}

void SNFriendsListPass::onPass(uint64_t id, bool accept) {
  if (!GetPlayer()->GetRequestFriend(id)) return;
  const auto book = [id, accept](const ErrorCodes& error) {
    if (error != ERR_FRIEND_EXIST && !acceptedOrToast(error)) return;
    if (accept) {
      GetPlayer()->AddFriend(GetPlayer()->GetRequestFriend(id));
      SNFriendLayer::initFriendsNum();
      toastText(kTextBefriended);
    }
    GetPlayer()->DeleteRequestFriend(id);
    notices().post(notice::kFriendRequest);
    AnalyticsSdk::onEvent("friend-accept", {{"result", "1"}});
  };
  server().AcceptFriendRequest(id, accept,
                               onReply(this, book, [this](const ErrorCodes&) { initFriendData(); }));
}

}  // namespace game
