/*
 * Books the reward for a share. The hook puts a node on the scene and hands it the result, and
 * onAward() then decides what to do, at once and again on each kStateRead notice until the node
 * closes. While the day's count allows, it claims from the server, and an accepted reply books
 * money and gold. ShareState is common to the nodes, while claim_ and countBefore_ tell one node
 * whether its own claim is under way or was counted without an answer.
 */
#include "Classes/Layers/Share/ShareOKNode.h"

#include "Classes/Bridge/ShareToFriend.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Share.h"
#include "Classes/Core/InfoLog.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Limits.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

enum TextId { kTextNoAwardLeft = 1708, kFirstTextAward = 1716, kTextFailed = 1722 };

const FillHooks fill([] {
  hook::claimShareAward = [](int result) {
    const auto node = ShareOKNode::create();
    showOnScene(node);
    node->delayAward(result);
  };
});

int claimedToday() { return GetPlayer()->GetExData(::ShareToFriend); }

}  // namespace

bool ShareOKNode::ShareState = false;

void ShareOKNode::delayAward(int result) {
  result_ = result;
  ShareState = true;
  // Observing comes before the first try, because onAward() may close the node at once and
  // closeNode() must then find the observer to take it off.
  engine::notices().observe(this, notice::kStateRead, [this] { onAward(); });
  onAward();
}

void ShareOKNode::onAward() {
  logInfo(formatText("~~onAward res:%d", result_));
  if (!ShareState) return logInfo("ShareOKNode::ShareState ==0");
  if (!global().serverProxy()) return;
  if (result_ == ShareToFriend::kFailed) toast(kTextFailed);
  if (result_ != ShareToFriend::kShared) return closeNode();
  if (global().isInBackground()) return logInfo("~~~~ is background");
  // The reply callback holds the token behind claim_, so a notice that arrives before the answer
  // sends no second claim.
  if (!claim_.expired()) return;
  // The server has counted a claim whose answer was lost.
  if (claimedToday() > countBefore_) {
    ShareState = false;
    return closeNode();
  }

  logInfo(formatText("~~~~ share count:%d", claimedToday()));
  if (claimedToday() < kShareAwardsPerDay) return claim();
  toast(kTextNoAwardLeft);
  ShareState = false;
  closeNode();
}

void ShareOKNode::claim() {
  const auto book = [](const ErrorCodes& error) {
    if (error == ERR_NOT_LOGIN) return logInfo("~~~~ ERR_NOT_LOGIN");
    if (!acceptedOrToast(error)) return logInfo("~~~~ err");
    logInfo("~~~~ share ok");
    doAward();
    ShareState = false;
  };
  const auto claim = std::make_shared<bool>();
  claim_ = claim;
  // If the count is 1 here and reads 2 at a later notice, the server has booked the claim and
  // onAward() closes without sending another.
  countBefore_ = claimedToday();
  server().ReceiveShareToFriendAward(0, onReply(this, book, [this, claim](const ErrorCodes& error) {
                                       // It is claimed again once the sign-in has been renewed.
                                       if (error != ERR_NOT_LOGIN) closeNode();
                                     }));
}

void ShareOKNode::doAward() {
  const int claimed = claimedToday();
  if (claimed > kShareAwardsPerDay) return toast(kTextNoAwardLeft);
  // The count picks both row and text: at 2, row kFirstShareAward + 2 and text 1716 + 2 = 1718.
  const awardRecord& award = GetTable().award.row(kFirstShareAward + claimed);
  for (size_t slot = 0; slot < std::size(award.awardItem); ++slot) {
    const itemRecord* item = GetTable().item[award.awardItem[slot]];
    if (!item || !isAttributeItem(*item) || (item->bagMask != PDT_MONEY && item->bagMask != PDT_GOLD))
      continue;
    GetPlayer()->AddAttributeItem(item->bagMask, award.awardCount[slot], false);
    toastSuccess(kFirstTextAward + claimed, award.awardCount[slot]);
  }
  ValueLayer::refresh();
}

void ShareOKNode::closeNode() {
  engine::notices().removeAll(this);
  // No member is used after this, since remove() may drop the last reference to the node.
  remove();
  logInfo("~~~~ closeNode ok");
}

}  // namespace game
