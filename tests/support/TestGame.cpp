/*
 * Sets up the tables, the global state and the loopback server without the boot, and signs in
 * through the game's own requesters. The constructor remembers the hooks before it changes one;
 * the destructor takes the global state and tables down first and puts the hooks back last.
 */
#include "tests/support/TestGame.h"

#include "Classes/Core/Hooks/App.h"
#include "Classes/Core/SearchPaths.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/Texts.h"
#include "Classes/Util/MD5.h"
#include "engine/base/Files.h"

namespace game {
namespace {

constexpr char kDeviceNumber[] = "1000001";
constexpr char kUserName[] = "tester01";
constexpr char kPassword[] = "secret01";
constexpr char kChannelSession[] = "session01";

}  // namespace

TestGame::TestGame(engine::Drawing drawing, NotStarted)
    : GameDriver(drawing),
      restoreHooks_(AnyHook::rememberAll()),
      peer_(std::make_unique<peer::Server>(peer::Options{.scenario = engine::files().find("scenario.txt")})) {
}

TestGame::TestGame(engine::Drawing drawing) : TestGame(drawing, NotStarted{}) {
  useGameSearchPaths();
  GetTable().loadTables();
  hook::createBootScene = [this] {
    ++relogins_;
    return engine::Scene::create();
  };
  global().Init();
  // Counting starts here, so a boot scene made during `Init()` is not taken for a return to it.
  relogins_ = 0;
  global().floatButtonHidden = true;
  global().uniqueNumber = kDeviceNumber;
  global().groupStagesByChapter();
  global().serverList = peer_->world().servers;
  // Every server in the list leads to the loopback server, whichever one is chosen.
  for (auto& entry : *global().serverList.mutable_servers()) entry.set_address(peer_->gameAddress());
  global().setServerNameAddr(global().serverList.servers(0).name());
  step(0);
}

TestGame::~TestGame() {
  Global::shutDown();
  GetTable().clear();
  GetTexts() = {};
  restoreHooks_();
}

void TestGame::connect() {
  if (!global().serverProxy()) global().connectGameServer();
}

UserInfoMsg TestGame::signIn(SignInWay way) {
  connect();
  const auto ignore = [](const ErrorCodes&) {};
  // The replies to these requests are ignored. Whether the sign-in worked shows in the user
  // information, which is requested after them and carries an error if it failed.
  switch (way) {
    case ByDevice:
      server().NewUserByMac(global().uniqueNumber, ignore);
      server().LoginByMac(global().uniqueNumber, ignore);
      break;
    case ByAccount:
      global().userName = kUserName;
      global().password = kPassword;
      // The account is created with the digest of the same password that the login takes from the
      // global state.
      server().NewUserByUserNamePwd(kUserName, md5Pwd(kPassword), ignore);
      global().LoginByUserNamePwd(ignore);
      break;
    case ByChannel:
      global().LoginUCSNSLoginResult(true, kChannelSession);
      global().platformLoginState = PlatformLoginState::None;
      global().LoginUCByUserNamePwd();
      break;
  }
  std::optional<UserInfoMsg> info;
  server().GetUserInfo(0, [&](const UserInfoMsg& reply) { info = reply; });
  runUntil([&] { return info.has_value(); }, "the user information");
  if (info->error() != ERR_OK) fail("signing in failed: " + ErrorCodes_Name(info->error()));
  global().floatButtonHidden = false;
  return *info;
}

}  // namespace game
