#pragma once

#include "Classes/App/GameApplication.h"
#include "tests/support/TestGame.h"

namespace game {

// The whole game with all its screens, started as a host starts it, against the loopback server.
//
//   BootedGame game;
//   game.peer().command("version 17");
//   game.boot();
class BootedGame : public TestGame {
 public:
  struct Setup {
    engine::Drawing drawing = engine::NoDraw;
    // The writable folder of an earlier start; empty for a new installation.
    std::string home;
    // An empty directory address is the loopback server's.
    LaunchOptions launch;
  };

  BootedGame() : BootedGame(Setup{}) {}
  explicit BootedGame(Setup setup);

  // Launches, and steps until the host has reported ready and the boot screen runs.
  void start();
  // Steps until the boot is in that state, closing the announcement on the way. Starts the game if need be.
  void bootTo(SceneState::EnumSceneState state);
  // The same up to the login screen.
  void boot();
  void closeAnnouncement();

 private:
  bool accountLogin_;
  std::optional<GameApplication> application_;
};

}  // namespace game
