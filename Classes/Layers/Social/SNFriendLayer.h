#pragma once

#include "Classes/Layers/Common/Toolkit/TabRow.h"

namespace game {

// The friends' tab of the social screen. It shows the friends, unless one of its three switches is on.
class SNFriendLayer : public engine::Layer {
 public:
  enum Row {
    kInvitationsSwitch = 1032,
    kFindSwitch = 1033,
    kRequestsSwitch = 1034,
    kReceiveAll = 1035,
    kCountCaption = 1045,
    kGround = 1272,
    kGiftsPlace = 1281,
    kFindPlace = 1282,
    kRequestsPlace = 1283,
    kCount = 1293,
    kRule = 1298,
    kRequestBadge = 1331,
  };
  enum Page { kGifts = 0, kInvitations = 1, kFind = 2, kRequests = 3 };

  static engine::Ref<SNFriendLayer> create(int priority) { return engine::make<SNFriendLayer>(priority); }
  bool init(int priority);

  void switchToLayer(int page);
  void showFind() { switchToLayer(kFind); }

 private:
  void initFriendsNum();
  void refreshRequestBadge();
  void refreshReceiveAll();

  const Rows rows_{this};
  TabRow switches_;
  int shownPage_ = -1;
  engine::Ref<engine::Button> receiveAll_;
  engine::Ref<engine::Node> countCaption_;
  engine::Ref<engine::Label> count_;
};

}  // namespace game
