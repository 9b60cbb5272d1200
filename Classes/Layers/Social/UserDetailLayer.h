#pragma once

#include <functional>

#include "Classes/Layers/Common/Toolkit/Rows.h"

class FriendInfo;

namespace game {

// A player's card as a pop-up. Whoever opens it keeps fingers from what lies beneath.
class UserDetailLayer : public engine::Layer {
 public:
  enum Row {
    kPanel = 1046,
    kLeague = 1047,
    kLoginTime = 1048,
    kChatButton = 1049,
    kVisitButton = 1050,
    kDeleteButton = 1051,
    kMailButton = 1064,
    kClose = 1288,
    kCardPlace = 1294,
  };

  bool init(const FriendInfo& info, int priority);

 protected:
  void addLeague(const FriendInfo& info);
  void addLoginTime(const FriendInfo& info);

  const Rows rows_{this};
};

// A friend's card, with what can be done with him. It leaves acting, and its own removal, to its handler.
class SNFriendDetailLayer : public UserDetailLayer {
 public:
  enum CloseState { kChat = 1, kDelete = 2, kMail = 3, kVisit = 4 };

  static engine::Ref<SNFriendDetailLayer> create(const FriendInfo& info, int priority) {
    return engine::make<SNFriendDetailLayer>(info, priority);
  }
  bool init(const FriendInfo& info, int priority);

  // The close button does not run it.
  void setCloseCallback(std::function<void(CloseState)> handler) { onChoice_ = std::move(handler); }

 private:
  std::function<void(CloseState)> onChoice_;
};

// "2024/05/15", in local time.
std::string dateText(int64_t time);

}  // namespace game
