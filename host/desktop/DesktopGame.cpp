#include "host/desktop/DesktopGame.h"

#include "Classes/Data/Table.h"
#include "engine/base/Files.h"
#include "peer/Server.h"

namespace desktop {
namespace {

std::unique_ptr<peer::Server> startLoopbackServer(const Options& options) {
  // A tour counts on the scenario's world, and must not spoil the one that the player has saved.
  const std::string saveFile = options.tour ? "" : engine::files().writableFolder() + "server.world";
  auto server = std::make_unique<peer::Server>(
      peer::Options{.scenario = engine::files().packageRoot() + "scenario.txt", .saveFile = saveFile});
  // The server shares the game's tables and needs none until somebody signs in. The boot finds them empty, as
  // it does with a server elsewhere.
  game::GetTable().clear();
  return server;
}

}  // namespace

DesktopGame::DesktopGame(const Options& options)
    : server_(options.server ? nullptr : startLoopbackServer(options)),
      platform_(!options.accounts),
      application_({.directoryAddress = server_ ? server_->directoryAddress() : *options.server,
                    .accountLogin = options.accounts}) {
  if (server_ && !options.veteran) server_->world().withholdScenarioPlayer();
}

DesktopGame::~DesktopGame() = default;

}  // namespace desktop
