/*
 * Boots the whole game against a scripted peer and gives the sign-in tests their shared moves. The
 * constructor makes the known account at the peer, boots to the login screen and then empties the
 * request record, so signInCalls() lists only what a test itself has caused. The helpers work
 * through the screen as a player would, or through the peer's commands. After a kick, the
 * constructor's boot() and step() have to run again before the login screen can be used.
 */
#include "tests/Classes/Layers/Login/LoginGame.h"

#include <filesystem>

#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Login/MenuLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Util/MD5.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"

namespace game {

using namespace engine;

LoginGame::LoginGame(SignInWay way, std::string home)
    : BootedGame({.home = std::move(home), .launch = {.accountLogin = way == ByAccount}}), way_(way) {
  // The peer gets the password's hash, while writeAccount() types it in plain, so a sign-in
  // matches only if the game hashes it.
  peer().command("account " + kAccount.userName + " " + md5Pwd(kAccount.password));
  // The day's sign-in award would cover the menu.
  peer().command("flag 303 0");
  boot();
  step();
  peer().clearRequests();
}

void LoginGame::startSignIn() {
  if (way_ == ByDevice) return reachGameServer();
  if (way_ == ByAccount) writeAccount(kAccount);
  tapNode(withText(way_ == ByAccount ? "登录" : "进入游戏"));
}

void LoginGame::enterMainScene() {
  startSignIn();
  await<MainLayer>();
}

void LoginGame::openSystemMenu() {
  tapRow(MainLayer::kMenuButton);
  await<MenuLayer>();
}

void LoginGame::writeAccount(const Credentials& account, const std::string& verb) {
  write("请" + verb + "账号", account.userName);
  write("请" + verb + "密码", account.password);
}

void LoginGame::dismissMessages() {
  advance(2.5);
  if (find<ConfirmDialog>()) choose("确定");
}

void LoginGame::leaveAndReturn() {
  toBackground();
  step(60);
  toForeground();
  advance(1);
}

void LoginGame::bootAgainAfterKickOff() {
  peer().command("kick");
  // The kick takes effect only as the game runs, so boot() has to wait until the game itself has
  // begun anew.
  runUntil([] { return global().booting; }, "the new boot");
  boot();
  step();
}

std::vector<std::string> LoginGame::signInCalls() {
  std::vector<std::string> calls;
  for (const peer::Request& request : peer().requests()) {
    const std::string name(request.method->name);
    if (name.starts_with("Login") || name.starts_with("NewUser") || name == "GetUserInfo")
      calls.push_back(name + " " + request.text());
  }
  return calls;
}

std::string LoginGame::everythingWritten() {
  // Flushing first brings settings still held in memory into the files that are read below.
  settings().flush();
  std::string all = dump();
  for (const LogLine& line : log().lines(LogLevel::Debug)) all += line.text;
  for (const peer::Request& request : peer().requests()) all += request.text();
  for (const auto& entry : std::filesystem::recursive_directory_iterator(files().writableFolder())) {
    if (entry.is_regular_file()) all += files().read(entry.path().string()).value();
  }
  return all;
}

}  // namespace game
