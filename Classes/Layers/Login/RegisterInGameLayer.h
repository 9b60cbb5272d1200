#pragma once

#include "Classes/Layers/Login/AccountForm.h"
#include "engine/scene/Layer.h"

enum ErrorCodes : int;

namespace game {

// The page over the binding page on which a player registers the account that he wants to bind.
class RegisterInGameLayer : public engine::Layer {
 public:
  static engine::Ref<RegisterInGameLayer> create(int priority) {
    return engine::make<RegisterInGameLayer>(priority);
  }
  virtual bool init(int priority);

  void onRegister();
  void onClose() { remove(); }

 protected:
  // Gives the panel.
  engine::Ref<engine::Node> addForm(int controlPriority);
  // Tells the player when there is none.
  static bool requireServer();
  // Sends `account_`.
  void enterRegister();
  virtual void onRegisterResult(ErrorCodes error);

  const Rows rows_{this};
  AccountForm form_;
  // What the form held when the button was pressed.
  Credentials account_;

 private:
  void handToBindingPage(bool bindAtOnce);
};

}  // namespace game
