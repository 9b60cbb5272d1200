/*
 * Keeps the account handling that several screens call: two edit boxes for typing it, and free
 * functions that work on the global state. Credentials go from the boxes through useAccount into
 * the globals, and rememberAccount saves from there, so useAccount has to run first. The server
 * functions take no form; they read the chosen server's name, address and connection from the
 * globals.
 */
#include "Classes/Layers/Login/AccountForm.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/MyDirectoryProxy.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Update/CVersion.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

constexpr char kRememberAccountSetting[] = "bAutoRegister";

// Updates the known servers in place, matched by name. With A and B known and a reply of B and C,
// A keeps its old entry, B is replaced and C is ignored.
void readServersAgain() {
  if (!global().directoryProxy()) return;
  const auto store = [](const ServerList& list) {
    for (auto& known : *global().serverList.mutable_servers()) {
      const auto* fresh =
          firstWhere(list.servers(), [&](const auto& each) { return each.name() == known.name(); });
      if (fresh) known = *fresh;
    }
  };
  global().directoryProxy()->GetServerList(CVersion::GetSingletonPtr()->GetGameVer(), store,
                                           [] { return true; });
}

}  // namespace

AccountForm::AccountForm(const Rows& rows, int userNameRow, int passwordRow, engine::Node* parent,
                         int priority)
    : userName(rows.add<engine::EditBox>(userNameRow, parent, {.priority = priority})),
      password(rows.add<engine::EditBox>(passwordRow, parent, {.priority = priority})) {
  password->setPassword(true);
}

void AccountForm::fill(const Credentials& credentials) const {
  userName->setText(credentials.userName);
  password->setText(credentials.password);
}

std::string incompleteFormText() { return localText("usename_usepassword_cannot_empty"); }

void useAccount(const Credentials& credentials) {
  global().userName = credentials.userName;
  global().password = credentials.password;
}

// The flag is written when it is off too, so a player's refusal is stored as well.
void rememberAccount() {
  engine::settings().setFlag(kRememberAccountSetting, global().rememberAccount);
  if (global().rememberAccount) global().saveLastLoginAccountAndpwd();
}

bool hasChosenServer() { return !global().serverName.empty() && !global().getServerAddr().empty(); }

// A name that is not in the list counts as not in maintenance. The answer comes from the entry
// read before the refresh.
bool isServerInMaintenance() {
  const auto* chosen = firstWhere(global().serverList.servers(),
                                  [](const auto& each) { return each.name() == global().serverName; });
  if (!chosen || chosen->state() != SS_MAINTAIN) return false;
  readServersAgain();
  return true;
}

// An existing connection is reused by setting the connected state directly. Otherwise the
// connecting state is set before the call, so that it cannot overwrite a state that the call sets.
void reachGameServer() {
  if (global().serverProxy()) return global().setState(SceneState::ESS_GAME_CONNECTED);
  global().setState(SceneState::ESS_CONNECTING_GAME);
  global().connectGameServer();
}

}  // namespace game
