#pragma once

#include <functional>
#include <string>

#include "engine/scene/Layer.h"

class FriendInfo;

namespace game {

// After a fight in which a stranger's hero has helped: his card, and the offer to ask him for his friendship.
class AddFriendLayer : public engine::Layer {
 public:
  static engine::Ref<AddFriendLayer> create(const FriendInfo* friendInfo) {
    return engine::make<AddFriendLayer>(friendInfo);
  }
  bool init(const FriendInfo* friendInfo);

  // Runs once, whichever button is chosen.
  void setCallback(std::function<void()> run) { onClose_ = std::move(run); }

 private:
  void onAddFriendClick();
  void onCancelClick();
  void close();

  std::string name_;
  std::function<void()> onClose_;
};

}  // namespace game
