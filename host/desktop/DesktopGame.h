#pragma once

#include <memory>

#include "Classes/App/GameApplication.h"
#include "host/desktop/Options.h"
#include "host/desktop/platform/DesktopPlatform.h"

namespace peer {
class Server;
}

namespace desktop {

// The game with what a phone would give it: a platform to sign in on, and servers. Unless the command line
// names a directory elsewhere, the loopback server runs in this process.
class DesktopGame {
 public:
  explicit DesktopGame(const Options& options);
  ~DesktopGame();

  engine::Application& application() { return application_; }
  DesktopPlatform& platform() { return platform_; }
  // Null when the servers are elsewhere.
  peer::Server* loopbackServer() const { return server_.get(); }

 private:
  std::unique_ptr<peer::Server> server_;
  DesktopPlatform platform_;
  game::GameApplication application_;
};

}  // namespace desktop
