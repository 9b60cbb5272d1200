#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"

namespace game {

// The login scene: a moving backdrop, and on it one of the start screen, the account screen, the registration
// and the server list.
class LogonBaseLayer : public engine::Layer {
 public:
  // The priorities of the screens, of their controls, and of the boxes that open over them.
  static constexpr int kScreenPriority = 10000;
  static constexpr int kControlPriority = 9999;
  static constexpr int kBoxPriority = 9998;

  // Replace the running scene.
  static void Logon();
  static void LogonByAccount();
  static engine::Ref<engine::Scene> scene(bool account);

  static engine::Ref<LogonBaseLayer> create(bool account) { return engine::make<LogonBaseLayer>(account); }
  bool init(bool account);

  // Null, and nothing happens, unless the login scene runs.
  static LogonBaseLayer* getLogonBaseLayer();
  static void showLogonLayer();
  static void showAccountLayer();
  static void showRegisterLayer();
  // With `account` the list returns to the account screen, else to the start screen.
  static void showServerListLayer(bool account);

 private:
  void _showBackground();
  void _showLogonLayer();
  void _showAccountLayer();
  void _showRegisterLayer();
  void _showServerListLayer(bool account);
  void _removeAllOtherLayer();
  void showScreen(engine::Node* screen, int tag);
};

}  // namespace game
