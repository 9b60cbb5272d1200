// Two games, each a process of its own, meet on the server program. They keep in step only by what they see.
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Layers/Chat/ChatLayer.h"
#include "Classes/Layers/City/BuildCommonFrameLayer.h"
#include "Classes/Layers/Common/Toolkit/TextFieldCtrl.h"
#include "Classes/Layers/League/AllianceCheckLayer.h"
#include "Classes/Layers/League/AllianceListLayer.h"
#include "Classes/Layers/Social/SNFriendShot.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Layers/Social/UserShotLayer.h"
#include "Classes/Object/Building/BeaconBuilding.h"
#include "Classes/Object/Building/BuildingPanel.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Util/MD5.h"
#include "net/NetworkManager.h"
#include "tests/support/BootedGame.h"

namespace game {
namespace {

using namespace engine;
namespace fs = std::filesystem;

// Typed at the sign-in and hashed into the scenario's accounts, so both uses must share this one
// value.
constexpr char kPassword[] = "for-this-test";
// The one limit on waiting for the other game or the server, however busy the machine is.
constexpr unsigned kLongestSeconds = 540;

// A booted game worked through its own screens. The constructor returns once the player is signed
// in and the city can be tapped, and the methods that open a screen from the city expect to start
// there.
class Player : public BootedGame {
 public:
  Player(const std::string& address, const std::string& account)
      : BootedGame({.launch = {.directoryAddress = address, .accountLogin = true}}) {
    // The server does not run on this game's clock, which must not hurry past the deadline of a reply.
    // The boot sets its own request timeouts, so this one is set anew at every step.
    afterStep = [] {
      net::NetworkManager::Instance().SetServiceUnreacherableDuration(kLongestSeconds * 1000);
      // The hook already runs during the boot, when there may be no globals or link yet.
      ServerLink* link = Global::exists() ? global().serverProxy() : nullptr;
      // While a reply is outstanding each step costs a tenth of a second of real time, which gives
      // the server a chance to answer. Otherwise the game runs at full speed.
      if (link && link->GetWaitingCallbackCount() > 0) usleep(100'000);
    };
    boot();
    write("请输入账号", account);
    write("请输入密码", kPassword);
    tapText("登录");
    awaitRow(MainLayer::kChatButton);
    settle();
  }

  void openSocial() {
    tapRow(MainLayer::kSocialButton);
    settle();
  }
  // Closes the chat again, so the next action starts from the city.
  void say(std::string_view tab, std::string_view text) {
    tapRow(MainLayer::kChatButton);
    choose(tab);
    write(ChatLayer::kBox, text);
    tapRow(ChatLayer::kSend);
    tapRow(ChatLayer::kClose);
  }
  // Compares the whole line as displayed, with channel and speaker, so the same words in another
  // channel do not count.
  bool hasHeard(std::string_view line) const {
    return std::ranges::count(GetPlayer()->commonChatData, line, &ChatLine::text) > 0;
  }
  // Searches everything heard so far, so a line that came before the wait began is found as well.
  // A line used as a signal must therefore not have occurred earlier in the play.
  void hear(std::string_view line) {
    runUntil([&] { return hasHeard(line); }, line, kLongestSeconds);
  }
  // Opens the league screens through the beacon, runs the visit there and closes them. Waiting for
  // the chat button makes sure the city is back before the caller goes on.
  template <class Visit>
  void inLeagueScreens(Visit visit) {
    // After a visit the beacon is still chosen, and the first tap lets go of it.
    for (int taps = 0; taps < 2 && !withRow(BuildingPanel::kOpen); ++taps) {
      tapNode(&await<BeaconBuilding>());
      advance(0.5);
    }
    tapRow(BuildingPanel::kOpen);
    tapRow(BeaconBuilding::kLeagueButton);
    settle();
    visit();
    settle();
    tapRow(FrameSpec::kStandardClose);
    awaitRow(MainLayer::kChatButton);
  }
};

// The guest's half of the play, which takes its cues from chat lines. The greeting is repeated
// until the host answers, because the guest cannot tell when the host has signed in and would hear
// it.
void playGuest(Player& guest) {
  while (!guest.hasHeard("[世界]东道: 请进")) {
    guest.say("世界", "有人吗");
    guest.advance(1);
    // advance() moves just the game's own clock. The pause gives the other process real time.
    usleep(100'000);
  }
  guest.openSocial();
  guest.choose("添加好友");
  guest.settle();
  // Part of the name is enough for the search.
  guest.write("输入主公名号", "东");
  guest.choose("搜索");
  guest.settle();
  guest.tapRowBeside("东道", SNFriendShot::kAdd);
  guest.settle();
  guest.tapRow(SocialNetworkLayer::kClose);
  guest.inLeagueScreens([&] { guest.tapRowBeside("双雄会", AllianceListLayer::kApply); });
  // Said after both the friend request and the application, so the host finds both waiting.
  guest.say("世界", "已申请");

  // The host's last act before waiting. By now the friendship, the letter and the whisper are
  // done, and the checks below can rely on them.
  guest.hear("[联盟]东道: 欢迎");
  guest.openSocial();
  guest.awaitText("东道");
  guest.settle();
  guest.tapRow(SocialNetworkLayer::kMailTab);
  guest.settle();
  guest.choose("来自东道的信");
  guest.awaitText("见字如面");
  guest.settle();
  guest.tapRow(SocialNetworkLayer::kClose);
  guest.inLeagueScreens([&] { guest.awaitText("2/20"); });
  guest.hear("[私聊]东道对您说: 悄悄话");
  guest.say("私聊", "收到");
  guest.hear("[私聊]您对东道说: 收到");
}

// The host's half, in step with the guest. The league welcome comes last of the gifts because the
// guest reads it as the sign that everything else is in place.
void playHost(Player& host) {
  host.hear("[世界]远客: 有人吗");
  host.say("世界", "请进");
  host.hear("[世界]远客: 已申请");
  host.inLeagueScreens([&] {
    host.choose("入盟申请");
    host.settle();
    host.tapRowBeside("远客", AllianceCheckLayer::kAccept);
  });
  host.openSocial();
  host.choose("好友申请");
  host.settle();
  host.tapRowBeside("远客", SNFriendShot::kAccept);
  host.settle();
  host.choose("好友申请");
  host.settle();
  host.tapRowBeside("远客", UserShotLayer::kHeroLevel);
  host.choose("写信");
  host.tapNode(host.find<TextFieldCtrl>());
  host.type("见字如面");
  host.choose("寄出");
  host.settle();
  host.tapRowBeside("远客", UserShotLayer::kHeroLevel);
  host.choose("私聊");
  host.write(ChatLayer::kBox, "悄悄话");
  host.tapRow(ChatLayer::kSend);
  host.tapRow(ChatLayer::kClose);
  host.say("联盟", "欢迎");
  // Staying until the reply arrives proves the whisper worked in both directions.
  host.hear("[私聊]远客对您说: 收到");
}

// Gives the parent the child's process id. The child never returns from here: it plays and reports
// by exit status.
pid_t startGame(const std::string& address, const std::string& account, void (*play)(Player&)) {
  if (const pid_t child = fork()) return child;
  // An unhandled alarm ends the process with a status other than 0, so even a game that hangs is
  // counted as failed.
  alarm(kLongestSeconds);
  try {
    Player player(address, account);
    play(player);
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "%s: %s\n", account.c_str(), failure.what());
    _exit(1);
  }
  // Leaves without the exit handlers and stream buffers copied from the parent, which belong to
  // the test program.
  _exit(0);
}

// The server reads the tables that lie beside its scenario.
std::string writeScenario(const std::string& folder) {
  // The paths are made absolute because a relative link would be resolved from the temporary
  // folder.
  for (const fs::directory_entry& entry : fs::directory_iterator(fs::absolute("build/pack")))
    fs::create_symlink(entry.path(), folder / entry.path().filename());
  // The name is appended directly, so the folder must end with a separator.
  const std::string path = folder + "two.txt";
  std::ofstream file(path);
  file << std::ifstream("build/pack/scenario.txt").rdbuf();
  // The host is written last, so that the league lines after the loop follow his entry.
  for (const auto& [player, account] : {std::pair("5000009001 远客", "guest"), {"5000009002 东道", "host"}}) {
    file << "player " << player
         << "\nattribute PDT_LEVEL 12\nhero 10001 1 1 2\nbuilding 3 8 14\nbuilding 134 9 11\nflag "
            "FirstAddHero\n"
         << "flag 9\nflag 309\naccount " << account << ' ' << md5Pwd(kPassword) << '\n';
  }
  file << "league 双雄会 虚位以待\nstanding 0 9000 1\n";
  return path;
}

TEST(TwoGames, BefriendEachOtherChatMailAndShareALeague) {
  const TemporaryFolder folder;
  // The shell prints its own process id and exec then keeps that id for the server, so the later
  // signal reaches the server itself. Port 0 lets the system pick a free port, which the server
  // reports in the line read below.
  const std::string command =
      "echo $$; exec build/test/bin/peer --port 0 --scenario " + writeScenario(folder.path());
  FILE* server = popen(command.c_str(), "r");
  pid_t serverId = 0;
  char address[100] = {};
  ASSERT_EQ(std::fscanf(server, "%d directory %99s", &serverId, address), 2);

  // Both games are started while the list is built, before the first wait. If the host fails, the
  // guest is stopped rather than left waiting for cues that will not come.
  for (const pid_t game : {startGame(address, "host", playHost), startGame(address, "guest", playGuest)}) {
    if (HasFailure()) kill(game, SIGTERM);
    int status = -1;
    waitpid(game, &status, 0);
    EXPECT_EQ(status, 0);
  }
  // The output is read to its end before the pipe is closed, so the server can finish writing. It
  // must take the signal as a request to end with status 0.
  kill(serverId, SIGTERM);
  while (std::fgetc(server) != EOF) continue;
  EXPECT_EQ(pclose(server), 0);
}

}  // namespace
}  // namespace game
