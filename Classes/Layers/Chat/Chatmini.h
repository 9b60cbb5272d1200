#pragma once

#include "engine/scene/Layer.h"

namespace game {

// The strip on the main screen and the campaign map that shows the newest line of the chat, or invites the
// player to speak first. A line that is too long for it scrolls through.
class Chatmini : public engine::Layer {
 public:
  static constexpr int kUsualPriority = -150;

  static engine::Ref<Chatmini> create(int priority = kUsualPriority) {
    return engine::make<Chatmini>(priority);
  }
  bool init(int priority);

  void showNewestLine();
  void onEnter() override;

 private:
  void reversePosition();

  engine::Ref<engine::Node> window_, text_, quietHint_;
  // What `text_` says, as rich text.
  std::string shown_;
};

}  // namespace game
