/*
 * Builds the application without launching it, then steps the game until the global state is the
 * one asked for. `boot` picks the login state that suits the launch options, and `bootTo` launches
 * first when there is no global state yet.
 */
#include "tests/support/BootedGame.h"

#include "Classes/Data/Table.h"
#include "engine/ui/Button.h"

namespace game {

BootedGame::BootedGame(Setup setup)
    : TestGame(setup.drawing, NotStarted{}), accountLogin_(setup.launch.accountLogin) {
  if (!setup.home.empty()) moveHome(setup.home);
  if (setup.launch.directoryAddress.empty()) setup.launch.directoryAddress = peer().directoryAddress();
  application_.emplace(setup.launch);
}

void BootedGame::start() {
  // The server has loaded them, which would hide a row that is read before the boot has.
  GetTable().clear();
  launch(*application_);
  runUntil([] { return engine::director().running() != nullptr; }, "the boot screen");
}

void BootedGame::bootTo(SceneState::EnumSceneState state) {
  if (!Global::exists()) start();
  const std::string what = "the boot state " + std::to_string(state);
  const auto arrived = [state] { return global().state() == state; };
  // Either state ends this wait, since the boot goes no further until the announcement is closed.
  // If the announcement itself was asked for, it stays open.
  runUntil([&] { return arrived() || global().state() == SceneState::ESS_ANNOUNCEMENT_SHOWN; }, what);
  if (arrived()) return;
  closeAnnouncement();
  runUntil(arrived, what);
}

void BootedGame::boot() {
  bootTo(accountLogin_ ? SceneState::ESS_LOGON_BY_ACCOUNT : SceneState::ESS_LOGON);
  step();
}

void BootedGame::closeAnnouncement() { tapNode(find<engine::Button>()); }

}  // namespace game
