/*
 * Builds the friends' tab: a frame with three switches, a friend count and a button that receives
 * everything at once, around a single page. switchToLayer swaps that page, and shownPage_
 * remembers which one is there. Notices about friends and requests bring the count, the button and
 * the badge up to date, while the pages look after their own lists.
 */
#include "Classes/Layers/Social/SNFriendLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Social/SNFriendsList.h"
#include "Classes/Layers/Social/SNInviteLayer.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/SocialDeeds.h"
#include "Classes/Util/Format.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Tag { kFirstPageTag = 100, kRequestBadgeTag = 502 };

}  // namespace

bool SNFriendLayer::init(int priority) {
  Layer::init();
  setTouchPriority(priority);
  rows_.addAll({kGround, kRule}, this);
  const auto menu = addMenu(this);
  // The friends themselves have no switch, so a second tap on the switch of the open page leads
  // back to them: with kFind (2) shown, tapping it again asks for page 0.
  const auto onSwitch = [this](int page) { switchToLayer(page == shownPage_ ? kGifts : page); };
  switches_.addTab(kInvitationsSwitch, kInvitations, *menu, onSwitch);
  switches_.addTab(kFindSwitch, kFind, *menu, onSwitch);
  switches_.addTab(kRequestsSwitch, kRequests, *menu, onSwitch);
  receiveAll_ = rows_.add<Button>(kReceiveAll, {.onTap = [] { HandleAllFriendPhysical(); }});
  countCaption_ = rows_.add(kCountCaption);
  count_ = rows_.add<Label>(kCount);
  initFriendsNum();

  notices().observe(this, notice::kFriends, [this] {
    initFriendsNum();
    refreshReceiveAll();
  });
  notices().observe(this, notice::kFriendRequest, [this] { refreshRequestBadge(); });
  refreshRequestBadge();
  // A stale list may be empty although he has just been given his first friend.
  const bool isAlone = GetPlayer()->GetFriendsCount() < 1 && !GetPlayer()->NeedUpdate(kUpdateFriends);
  // Comes after the widgets are made, because switchToLayer shows, hides and enables them.
  switchToLayer(isAlone ? kInvitations : kGifts);
  return true;
}

void SNFriendLayer::refreshRequestBadge() {
  // A stale request list shows the badge too, even while the known count is 0.
  showBadge(*this, kRequestBadge, kRequestBadgeTag,
            GetPlayer()->NeedUpdate(kUpdateFriendRequests) || GetPlayer()->GetFriendRequestCount() >= 1);
}

void SNFriendLayer::switchToLayer(int page) {
  switches_.choose(page, false);
  if (page == shownPage_) return;
  // The exchange stores the new page and yields the old: going from kGifts to kFind removes tag
  // 100 and later adds tag 102. On the first call the old page is -1, and no page has tag 99.
  removeChild(kFirstPageTag + std::exchange(shownPage_, page));
  countCaption_->setVisible(page != kInvitations);
  count_->setVisible(page != kInvitations);
  receiveAll_->setVisible(page == kGifts);
  refreshReceiveAll();

  const int priority = touchPriority(), tag = kFirstPageTag + page;
  if (page == kGifts) addAtRow(kGiftsPlace, this, SNFriendsListGift::create(priority), 0, tag);
  if (page == kInvitations) add(SNInviteLayer::create(priority), 0, tag);
  if (page == kFind) addAtRow(kFindPlace, this, SNFriendsListAdd::create(priority), 0, tag);
  if (page == kRequests) addAtRow(kRequestsPlace, this, SNFriendsListPass::create(priority), 0, tag);
}

void SNFriendLayer::initFriendsNum() {
  const int limit = GetTable().level.row(GetPlayer()->level()).friendCap;
  count_->setText(formatText("%d/%d", GetPlayer()->GetFriendsCount(), limit));
}

void SNFriendLayer::refreshReceiveAll() {
  // Reads shownPage_, so switchToLayer must have set it before calling this.
  receiveAll_->setEnabled(shownPage_ == kGifts && GetPlayer()->GetFriendReceivePhysicalCount() > 0);
}

}  // namespace game
