#pragma once

#include "Classes/Layers/Common/Toolkit/TabRow.h"

namespace game {

// The friends' tab of the social screen. It shows the friends, unless one of its three switches is on.
class SNFriendLayer : public engine::Layer {
 public:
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
