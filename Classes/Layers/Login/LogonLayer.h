#pragma once

#include "Classes/Layers/Login/SignInLayer.h"

enum ErrorCodes : int;

namespace game {

// The start screen. Its button signs in through the channel's platform. A connection that comes up before the
// button was pressed signs in by the device's number, or by the stored account.
class LogonLayer : public SignInLayer {
 public:
  enum Row { kTitle = 368, kLoginButton = 371 };

  static engine::Ref<LogonLayer> create(int priority) { return engine::make<LogonLayer>(priority); }
  bool init(int priority);

  void update(float seconds) override;

  void ControlButtonCallBackLoginByLocal();
  // Forgets the stored account.
  void ControlButtonCallBackLoginOut();

 private:
  enum class Mode { Device, Platform, Stopped };

  void updateLoginByDevice();
  void updateLoginUCByAccount();
  void loginDevice();
  void openChannelWindow();
  void onNewUserByMacResult(ErrorCodes error);
  void onLoginResult(ErrorCodes error);

  void onClickDownServerList() override;
  void showFailure(std::string_view text) override;

  Mode mode_ = Mode::Device;
  // A press opens the platform's window once, however often the connection comes up again meanwhile.
  bool channelWindowPending_ = true;
};

}  // namespace game
