#pragma once

#include <memory>

#include "Classes/Core/Global.h"
#include "Classes/Core/ServerLink.h"
#include "host/desktop/platform/DesktopPlatform.h"
#include "host/driver/GameDriver.h"
#include "peer/Server.h"

namespace game {

// The game as the boot leaves it, on an empty scene: the sample pack's texts and tables, a fresh global state
// and the loopback server on the test's clock. Hooks that a test fills are put back at its
// end.
//
//   TestGame game;
//   game.signIn();
//   game.peer().command("refuse CityCollect ERR_COLLECT_MAX");
//   game.show(SomeLayer::create());
//   game.tapNode(game.withText("..."));
//   game.settle();
class TestGame : public GameDriver {
 public:
  enum SignInWay { ByDevice, ByAccount, ByChannel };

  explicit TestGame(engine::Drawing drawing = engine::NoDraw);
  ~TestGame();

  peer::Server& peer() { return *peer_; }
  // Answers what the game asks of its host.
  desktop::DesktopPlatform& platform() { return platform_; }

  // Connects "Login&Game", without signing in.
  void connect();
  // Connects, signs in as the scenario's player through the requesters and gives the user information. The
  // player model is not filled.
  UserInfoMsg signIn(SignInWay way = ByDevice);

  // How often the game has gone back to the boot screen, for which an empty scene stands here.
  int relogins() const { return relogins_; }

 protected:
  // For a driver that sets the game up itself.
  struct NotStarted {};
  TestGame(engine::Drawing drawing, NotStarted);

 private:
  std::function<void()> restoreHooks_;
  std::unique_ptr<peer::Server> peer_;
  desktop::DesktopPlatform platform_;
  int relogins_ = 0;
};

}  // namespace game
