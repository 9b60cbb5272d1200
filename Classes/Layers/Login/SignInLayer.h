#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/scene/Layer.h"

class UserInfoMsg;

namespace game {

// What the start screen and the account screen have in common: the button that names the chosen server, and
// the way from an accepted sign-in into the game. Buttons and replies set the scene state; a screen's
// `update` takes the step that it asks for.
class SignInLayer : public engine::Layer {
 public:
  void onEnter() override;

 protected:
  // What GetUserInfo is told of the sign-in.
  enum Platform { kChannelPlatform = 0, kOwnPlatform = 2 };

  bool init(int priority);
  // Takes the item, placed from the screen's centre, and writes the server's name on it.
  void createMenuSelectServer(engine::MenuItem* item, float nameRise);

  // For a press on the sign-in button. False, and the player is told, without a server that takes players.
  bool requireOpenServer();
  void requestUserInfo(Platform platform);
  // The steps that follow the answer to that request; nothing in any other state.
  void updateAfterUserInfo();

  virtual void onClickDownServerList() = 0;
  virtual void showFailure(std::string_view text) = 0;

  const Rows rows_{this};

 private:
  void askForServer();
  void onGetUserInfoResult(const UserInfoMsg& reply);
  // A new player's way leads through one more state, to `enterIntroduction`.
  void enterGame();
  void enterIntroduction();
};

}  // namespace game
