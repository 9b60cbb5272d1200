#include "tests/support/PlayerGame.h"

#include "Classes/Object/Player/LoginFetch.h"

namespace game {
namespace {

// A bag's list may be in any order.
std::set<std::string> linesOf(const DBBag& bag) {
  std::set<std::string> lines{std::to_string(bag.items_size()) + " items in " + std::to_string(bag.count()) +
                              " slots"};
  for (const DBItem& item : bag.items()) lines.insert(item.ShortDebugString());
  return lines;
}

void compareBags(std::string& report, const DBBag& client, const DBBag& server) {
  const auto listSurplus = [&](const char* side, const std::set<std::string>& own,
                               const std::set<std::string>& other) {
    for (const std::string& line : own) {
      if (!other.contains(line))
        report += PlayerBagType_Name(server.type()) + ", only the " + side + ": " + line + '\n';
    }
  };
  listSurplus("client", linesOf(client), linesOf(server));
  listSurplus("server", linesOf(server), linesOf(client));
}

void compare(std::string& report, const char* what, int index, int client, int server) {
  if (client == server) return;
  report += what + (' ' + std::to_string(index)) + ": client " + std::to_string(client) + ", server " +
            std::to_string(server) + '\n';
}

}  // namespace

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

std::string PlayerGame::differences() {
  const GamePlayer& client = *GetPlayer();
  peer::PlayerState& server = peer().player();
  std::string report;
  for (int type = 0; type < PDT_COUNT; ++type) {
    compare(report, "attribute", type, client.GetAttribute(type),
            server.attribute(static_cast<PlayerDataType>(type)));
  }
  for (int slot = 0; slot < MaxExDataCount; ++slot)
    compare(report, "counter", slot, client.GetExData(slot), server.exData(slot));
  for (int flag = 0; flag < MaxExFlagCount; ++flag)
    compare(report, "flag", flag, client.GetExFlag(flag), server.flag(flag));
  for (int bag = 0; bag < BAGTYPECOUNT; ++bag) {
    if (!client.NeedUpdateBag(bag))
      compareBags(report, *client.getBag(bag), server.bag(static_cast<PlayerBagType>(bag)));
  }
  return report;
}

}  // namespace game
