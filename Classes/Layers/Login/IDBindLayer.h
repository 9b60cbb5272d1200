#pragma once

#include "Classes/Layers/Common/Dialogs/MenuBaseLayer.h"
#include "Classes/Layers/Login/AccountForm.h"

enum ErrorCodes : int;

namespace game {

// The page that ties the device's account to a user name and a password, so that the player can sign in on
// another device. Once bound, it only shows the account.
class IDBindLayer : public MenuBaseLayer {
 public:
  static engine::Ref<IDBindLayer> create(int priority) { return engine::make<IDBindLayer>(priority); }
  bool init(int priority) override;

  void fill(const Credentials& credentials) { form_.fill(credentials); }
  void onRegister();
  void onBind();
  void onCancel() { remove(); }

 private:
  engine::Ref<engine::Node> initBK() override;
  void addButtons();
  void onBindResult(const Credentials& account, ErrorCodes error);
  void showMessage(const char* text);
  void RefreshButtonStateForBindSuccess();

  AccountForm form_;
  engine::Ref<engine::Label> message_;
  engine::Ref<engine::Node> notBoundNotice_;
  engine::Ref<engine::Node> bindButton_, registerButton_, cancelButton_, closeButton_;
};

}  // namespace game
