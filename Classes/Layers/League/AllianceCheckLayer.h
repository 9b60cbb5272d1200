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
  enum Row {
    kAccept = 1140,
    kIgnore = 1141,
    kLeft = 1143,
    kRight = 1144,
    kIgnoreAll = 1145,
    kPageLabel = 1146,
    kChat = 1149,
    kBefriend = 1150,
    kDetailPlace = 1305,
    kUpperCard = 10105,
    kLowerCard = 10106,
    kRightCard = 10107,
    kPageSize = 10108,
    kEmptyHint = 62302,
  };

  bool init(BeaconContainLayer& container) override;
  void update() override;

 private:
  void touchIgnoreAll();

  ArrowPages* pages_ = nullptr;
  engine::Ref<engine::Button> ignoreAll_;
  engine::Ref<engine::Node> emptyHint_;
};

}  // namespace game
