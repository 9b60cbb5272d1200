#pragma once

#include <gmock/gmock.h>

#include "Classes/Layers/Login/AccountForm.h"
#include "tests/support/BootedGame.h"

namespace game {

// The whole game on its login screen, with the moves that the scripts share. The server knows `kAccount`,
// which plays the scenario's lord, as does whoever signs in first.
class LoginGame : public BootedGame {
 public:
  static inline const Credentials kAccount{"xuande", "peach-garden-oath"};

  explicit LoginGame(SignInWay way = ByChannel, std::string home = {});

  // Starts the road that was chosen: a button, or for the device a connection.
  void startSignIn();
  void enterMainScene();
  void openSystemMenu();

  // `verb` is the word by which the form's placeholders differ.
  void writeAccount(const Credentials& account, const std::string& verb = "输入");
  // Waits until boxes and toasts have gone, and confirms a dialog.
  void dismissMessages();
  void leaveAndReturn();
  void bootAgainAfterKickOff();

  // A toast, a box or a label.
  bool shows(std::string_view text) const { return withText(text) != nullptr; }
  // Names and arguments of the sign-in's calls.
  std::vector<std::string> signInCalls();
  // The screen, the log, the server's record and every file that the game has written.
  std::string everythingWritten();

 private:
  SignInWay way_;
};

}  // namespace game
