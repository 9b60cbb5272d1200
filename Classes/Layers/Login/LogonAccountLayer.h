#pragma once

#include "Classes/Layers/Login/AccountForm.h"
#include "Classes/Layers/Login/SignInLayer.h"

enum ErrorCodes : int;

namespace game {

// The screen on which a player signs in with a user name and a password.
class LogonAccountLayer : public SignInLayer {
 public:
  static engine::Ref<LogonAccountLayer> create(int priority) {
    return engine::make<LogonAccountLayer>(priority);
  }
  bool init(int priority);

  void update(float seconds) override;

  void ControlButtonCallBackLogin();
  void ControlButtonCallBackRegister();
  void ControlButtonCallBackGoBack();

 private:
  void onLoginResult(ErrorCodes error);

  void onClickDownServerList() override;
  void showFailure(std::string_view text) override;

  AccountForm form_;
  // From the press until the try has failed. A connection that comes up by itself goes on with that try, and
  // begins none.
  bool isTrying_ = false;
};

}  // namespace game
