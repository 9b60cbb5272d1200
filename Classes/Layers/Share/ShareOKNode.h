#pragma once

#include <memory>

#include "Classes/Rules/Limits.h"
#include "engine/scene/Node.h"

namespace game {

// Claims the award for a share that the host has reported. The player usually comes back from another app
// then, so it waits on the running scene until he is signed in again and the day's count is known.
class ShareOKNode : public engine::Node {
 public:
  static engine::Ref<ShareOKNode> create() { return engine::make<ShareOKNode>(); }

  // `result` is a ShareToFriend::Result.
  void delayAward(int result);

 private:
  void onAward();
  void claim();
  static void doAward();
  void closeNode();

  // Whether the last share is still to be claimed: of several nodes that wait, only one claims.
  static bool ShareState;

  int result_ = 0;
  // Lives as long as a claim may still be answered.
  std::weak_ptr<void> claim_;
  // The day's count when it was sent.
  int countBefore_ = kShareAwardsPerDay;
};

}  // namespace game
