#pragma once

#include "Classes/Layers/League/ArrowPages.h"
#include "Classes/Layers/League/BeaconContainLayer.h"
#include "Classes/Layers/Social/SNFriendShot.h"
#include "Classes/Layers/Social/UserDetailLayer.h"

namespace game {

// An applicant's card as a pop-up, from which he can be spoken to or befriended.
class AllianceCheckDetailLayer : public UserDetailLayer {
 public:
  bool init(const FriendInfo& applicant, int priority);
};

// An applicant in the list, whom those who may do so accept or turn down.
class AllianceCheckItemLayer : public SNFriendShot {
 public:
  bool init(BeaconContainLayer& container, const FriendInfo& applicant);

 private:
  void touchAccept();
  void touchIgnore();
  void onTouchHead() override;

  BeaconContainLayer* container_ = nullptr;
  FriendInfo applicant_;
};

// Those who have applied to the player's league, four to a page.
class AllianceCheckLayer : public BeaconChildLayer {
 public:
  bool init(BeaconContainLayer& container) override;
  void update() override;

 private:
  void touchIgnoreAll();

  ArrowPages* pages_ = nullptr;
  engine::Ref<engine::Button> ignoreAll_;
  engine::Ref<engine::Node> emptyHint_;
};

}  // namespace game
