#pragma once

#include "Classes/Layers/Common/Dialogs/LogLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "engine/scene/Director.h"
#include "tests/support/PlayerGame.h"

namespace game {

// The scenario's lord before one of the screens on which he meets other players.
class SocialGame : public PlayerGame {
 public:
  static constexpr int kFramePriority = 4999;

  explicit SocialGame(std::initializer_list<std::string_view> commands = {}) : PlayerGame(commands) {
    setPace(Hasty);
  }

  void openSocial() { open(SocialNetworkLayer::create()); }
  // In the place of a building's frame.
  template <class Screen>
  Screen& openInFrame() {
    const auto frame = engine::Node::create();
    frame->setSize({850, 460});
    frame->setPosition({55, 40});
    frame->add(Screen::create(kFramePriority));
    open(frame);
    return *find<Screen>();
  }

  // The texts of the toasts that are up, which go.
  std::vector<std::string> toasts() {
    settle();
    std::vector<std::string> texts;
    while (LogLayer* toast = find<LogLayer>()) {
      texts.insert(texts.begin(), toast->getStr());
      toast->remove();
    }
    // So that the next tap is no double tap.
    advance(0.4);
    return texts;
  }
  size_t sent(std::string_view method) {
    settle();
    return peer().requests(method).size();
  }

 private:
  void open(engine::Node* screen) {
    show(screen);
    settle();
  }
};

}  // namespace game
