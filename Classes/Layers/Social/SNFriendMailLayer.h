#pragma once

#include <cstdint>

#include "Classes/Layers/Common/Toolkit/TextFieldCtrl.h"
#include "engine/ui/Button.h"

class FriendInfo;

namespace game {

// The pop-up in which the player writes a letter to a friend.
class SNFriendMailLayer : public engine::Layer {
 public:
  static engine::Ref<SNFriendMailLayer> create(const FriendInfo& addressee) {
    return engine::make<SNFriendMailLayer>(addressee);
  }
  static void openIn(engine::Node& page, const FriendInfo& addressee);
  bool init(const FriendInfo& addressee);

 private:
  void send();

  uint64_t addressee_ = 0;
  engine::Ref<TextFieldCtrl> text_;
  engine::Ref<engine::Button> sendButton_;
};

}  // namespace game
