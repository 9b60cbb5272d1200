#pragma once

#include "Classes/Layers/Login/RegisterInGameLayer.h"

namespace game {

// The login scene's screen for a new account. It registers only with the player's consent to the agreement,
// and then returns to the account screen.
class RegisterLayer : public RegisterInGameLayer {
 public:
  static engine::Ref<RegisterLayer> create(int priority) { return engine::make<RegisterLayer>(priority); }
  bool init(int priority) override;

  void update(float seconds) override;

  void ControlButtonCallBackRegister();
  void ControlButtonCallBackGoBack();
  void showAgreementLayer();

  bool isAgreed() const;
  void setAgreeItem(bool agreed);

 private:
  void addAgreeItem();
  void onConnected();
  void onRegisterResult(ErrorCodes error) override;
  void ControlButtonCallBackRegisterSuccess();

  engine::Ref<engine::ToggleItem> agreeItem_;
  enum class Registration { None, AskedFor, Sent };

  // A return from the background reports "connected" too, and must register nothing that the player has not
  // asked for, nor the same account twice.
  Registration registration_ = Registration::None;
};

}  // namespace game
