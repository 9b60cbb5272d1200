/*
 * Shows the player's invitation code with buttons to share it, a box for the code of whoever
 * invited him, and the awards not yet received. awardRows_ holds the table rows of those awards,
 * and initScrollView rebuilds it before each redraw of the list. Taking an award, a notice that
 * the state was read and an accepted code all lead back to that rebuild.
 */
#include "Classes/Layers/Social/SNInviteLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/SocialDeeds.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Util/InviteCode.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

using enum SNInviteLayer::Row;
constexpr int kTextOwnCode = 1748;
constexpr float kItemStep = 95;

}  // namespace

void SNInviteAwardLayer::initActive(int rowId, int priority) {
  rowId_ = rowId;
  const Rows rows(this);
  rows.add(kAwardGround);
  const signactiveRecord* terms = GetTable().signAward[rowId];
  // A row missing from the table leaves an entry with nothing but its ground.
  if (!terms) return;
  rows.add<Button>(kReceive, {.priority = priority, .onTap = [this] { touchReceive(); }})
      ->setEnabled(GetPlayer()->meetsCondition(terms->condition));
  addWithinBox(kAwardText, this, terms->name.utf8());
  const awardRecord& award = GetTable().award.row(terms->award);
  for (int slot = 0; slot < std::ssize(award.awardItem); ++slot) {
    // A negative item id marks an unused slot. The slot still takes up its width: items in slots 0
    // and 2 stand 190 apart, with a gap between them.
    if (award.awardItem[slot] >= 0) initItem(slot, award.awardItem[slot], award.awardCount[slot], priority);
  }
}

void SNInviteAwardLayer::initItem(int slot, int itemId, int count, int priority) {
  const auto place = Node::create();
  const auto icon = ItemNodeWithTouch::create(itemId, priority, count);
  addAtRow(kIconPlace, place, icon);
  icons_.pushItem(itemId, icon);
  addAtRow(kFirstItemPlace, this, place);
  // Shifts the place from where addAtRow has just put it, so the two lines cannot change places.
  place->setX(place->position().x + kItemStep * static_cast<float>(slot));
}

// The callback runs last because it redraws the list, and with it this entry. The icons must have
// their locations worked out and be on their way before that.
void SNInviteAwardLayer::touchReceive() {
  ReceiveActiveAward(rowId_);
  icons_.calLocation(true);
  icons_.flyAllItem();
  if (onReceived_) onReceived_();
}

bool SNInviteLayer::init(int priority) {
  Layer::init();
  setTouchPriority(priority);
  rows_.addAll({kGround, kListGround}, this);
  rows_.add(kCode, {.text = localText("invite_code_label_text") + GetPlayer()->GetInviteCode()});
  for (const auto& [row, platform] : {std::pair(kSina, ShareToFriend::kSina),
                                      {kTencent, ShareToFriend::kTencent},
                                      {kWeChat, ShareToFriend::kWeChat}}) {
    rows_.add(row, {.priority = priority - 1,
                    .onTap = [platform = platform] { ShareToFriendLayer::shareInviteCode(platform); }});
  }
  // The box and the button are made only while no inviter is known; otherwise both references stay
  // null.
  if (GetPlayer()->GetWhoInviteMe().empty()) {
    inviterBox_ = rows_.add<EditBox>(kInviterBox);
    confirm_ = rows_.add<Button>(kConfirm, {.onTap = [this] { touchConfirm(); }});
  }

  list_ = ListView::create(
      {.size = UIComponent::GetUISize(kList),
       .entrySize = UIComponent::GetUISize(kEntry),
       .priority = priority},
      [this] { return std::ssize(awardRows_); },
      [this, priority](Node& entry, int index) {
        const auto award = SNInviteAwardLayer::create();
        award->initActive(awardRows_[index], priority);
        award->setReceiveAwardCallBack(guard(this, [this] { initScrollView(); }));
        entry.add(award);
      });
  addAtRow(kList, this, list_);
  // Needs list_, which it refreshes after collecting the rows.
  initScrollView();
  notices().observe(this, notice::kStateRead, [this] { refresh(); });
  return true;
}

void SNInviteLayer::refresh() {
  // The box and the button are made together, so testing one is enough. Once the inviter is known
  // they are disabled but stay in place.
  if (confirm_ && !GetPlayer()->GetWhoInviteMe().empty()) {
    confirm_->setEnabled(false);
    inviterBox_->setEnabled(false);
  }
  initScrollView();
}

void SNInviteLayer::initScrollView() {
  awardRows_.clear();
  for (const signactiveRecord& row : GetTable().signAward) {
    // Keeps the invitation awards whose flag is not yet set. A list index is a position in
    // awardRows_, so the list must be refreshed straight after this loop.
    if (row.kind == kInvitation && !GetPlayer()->hasExFlag(row.receivedFlag)) awardRows_.push_back(row.id);
  }
  list_->refresh();
}

void SNInviteLayer::touchConfirm() {
  if (inviterBox_->text().empty()) return;
  const int64_t inviter = b24toi(inviterBox_->text().c_str());
  // The player's own code is turned down here, before any request is sent.
  if (inviter == GetPlayer()->GetUUID()) return toast(kTextOwnCode);
  // Writes the accepted inviter to the player object without using the layer. This has to precede
  // refresh, which reads the inviter to disable the box and the button.
  const auto book = [inviter](const ErrorCodes& error) {
    if (!acceptedOrToast(error)) return;
    GetPlayer()->SetWhoInviteMe(inviter);
    GetPlayer()->SetExFlag(SetFriendInviteCode, true);
    analytics::AnalyticsSdk::onEvent("set-invitecode");
  };
  server().SetInviteCode(inviter, onReply(this, book, [this](const ErrorCodes& error) {
                           if (error == ERR_OK) refresh();
                         }));
}

}  // namespace game
