/*
 * Puts recorders before the toast and error hooks, runs the commands, signs in and fills the
 * player model from the server's replies. The request log is then cleared, so that a test finds
 * only its own requests.
 */
#include "tests/support/PlayerGame.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Object/Player/LoginFetch.h"
#include "host/driver/ModelDifferences.h"

namespace game {

PlayerGame::PlayerGame(std::initializer_list<std::string_view> commands, engine::Drawing drawing)
    : TestGame(drawing) {
  // Keeps the hook that was there and passes the text on, if there was one.
  hook::showToast = [this, show = hook::showToast.function()](std::string_view text) {
    toasts_.emplace_back(text);
    if (show) show(text);
  };
  hook::showError = [this, show = hook::showError.function()](int error) {
    errors_.push_back(error);
    if (show) show(error);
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
  // The callbacks count into this local by reference, so the replies must be in before the
  // function returns.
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
