#include "host/desktop/DesktopGame.h"

#include "engine/base/Files.h"
#include "peer/Server.h"

namespace desktop {
namespace {

std::unique_ptr<peer::Server> startLoopbackServer() {
  return std::make_unique<peer::Server>(
      peer::Options{.scenario = engine::files().packageRoot() + "scenario.txt", .saveFile = engine::files().writableFolder() + "server.world"});
}

}  // namespace

DesktopGame::DesktopGame(const Options& options)
    : server_(options.server ? nullptr : startLoopbackServer()),
      platform_(!options.accounts),
      application_({.directoryAddress = server_ ? server_->directoryAddress() : *options.server,
                    .accountLogin = options.accounts}) {}

DesktopGame::~DesktopGame() = default;

}  // namespace desktop
