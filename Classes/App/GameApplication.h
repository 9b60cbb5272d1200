#pragma once

#include <string>

#include "engine/host/Application.h"

namespace game {

// What a host may decide for the game.
struct LaunchOptions {
  // Unless it is empty, it replaces the directory's address of the game's configuration.
  std::string directoryAddress;
  // The host has no channel platform, so the boot ends in the account screen.
  bool accountLogin = false;
};

// The game as its host sees it. Launching only wakes the channel platform; the game is set up when the host
// reports that ready.
class GameApplication : public engine::Application {
 public:
  explicit GameApplication(LaunchOptions options = {});
  ~GameApplication() override;

  bool launched() override;
  void toBackground() override;
  void toForeground() override;

  // A second report changes nothing.
  void initGameData();

 private:
  void _initialGame();

  LaunchOptions options_;
  bool isSetUp_ = false;
};

}  // namespace game
