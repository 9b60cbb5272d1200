#include "tests/support/PlayerGame.h"

#include "Classes/Object/Player/LoginFetch.h"
#include "tests/support/ModelDifferences.h"

namespace game {

PlayerGame::PlayerGame(std::initializer_list<std::string_view> commands, engine::Drawing drawing)
    : TestGame(drawing) {
  screens().showToast = [this, show = screens().showToast](std::string_view text) {
    toasts_.emplace_back(text);
    show(text);
  };
  screens().showError = [this, show = screens().showError](int error) {
    errors_.push_back(error);
    show(error);
  };
  for (std::string_view command : commands) peer().command(command);
  signIn();
  fetch();
  peer().clearRequests();
}

void PlayerGame::fetch() {
  // Pushes that are under way would land on top of the fresh copies.
  settle();
  GetPlayer()->updateMask = PlayerCore::kFirstUpdateMask;
  server().GetUserInfo(0, [](const UserInfoMsg& reply) { GetPlayer()->InitUserInfo(reply); });
  int usableGroups = 0;
  for (int group = 0; group < kFetchGroupCount; ++group) {
    fetchGroup(static_cast<NETWORKMESSAGEBAGTYPE>(group), GetPlayer(),
               [&](bool usable) { usableGroups += usable; });
  }
  settle();
  if (usableGroups != kAwaitedFetchGroups) fail("the server did not send all of the player's state");
}

std::string PlayerGame::differences() { return modelDifferences(peer()); }

}  // namespace game
