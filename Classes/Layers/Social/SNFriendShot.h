#pragma once

#include <functional>

#include "Classes/Layers/Common/Toolkit/Rows.h"

class FriendInfo;

namespace game {

// A player's card as an entry of a list. The kinds below put their buttons on it.
class SNFriendShot : public engine::Layer {
 public:
  enum Row { kSend = 1030, kReceive = 1031, kAdd = 1038, kAccept = 1041, kRefuse = 10101 };

  using Action = std::function<void()>;

  // It lacks the card's background.
  static engine::Ref<SNFriendShot> createEmbed(const FriendInfo& info, engine::Size size, int priority) {
    return engine::make<SNFriendShot>(info, size, priority, false);
  }
  bool init(const FriendInfo& info, engine::Size size, int priority, bool withBackground = true);

 protected:
  virtual void onTouchHead() {}

  const Rows rows_{this};
};

// A friend, with whom action points are exchanged.
class SNFriendShotGift : public SNFriendShot {
 public:
  struct Actions {
    Action head, send, receive;
  };
  bool init(const FriendInfo& info, engine::Size size, int priority, Actions actions);

 private:
  void addGiftButton(int row, int disabledIcon, bool enabled, Action action);
  void onTouchHead() override { onHead_(); }

  Action onHead_;
};

// A stranger who may be asked for friendship.
class SNFriendShotAdd : public SNFriendShot {
 public:
  bool init(const FriendInfo& info, engine::Size size, int priority, Action add);
};

// A stranger who asks for the player's friendship.
class SNFriendShotPass : public SNFriendShot {
 public:
  bool init(const FriendInfo& info, engine::Size size, int priority, std::function<void(bool accept)> pass);
};

}  // namespace game
