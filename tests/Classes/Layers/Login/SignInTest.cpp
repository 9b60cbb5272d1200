/*
 * Signs in by channel, by account and by device, and checks which calls reach the peer, what is
 * stored, and how the game recovers from refusals, lost answers, a stay in the background and a
 * kick-off. A fault is set at the peer before the press that should meet it. Two parameterised
 * suites run one body over a table of refusals and over the three roads. The tests also reach into
 * global(), whose chosen server, server list and connection decide what a press on the login
 * screen does.
 */
#include "Classes/Core/Hooks/Login.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Layers/Login/LogonAccountLayer.h"
#include "Classes/Layers/Login/LogonLayer.h"
#include "Classes/Layers/Login/NameLayer.h"
#include "Classes/Layers/Login/ServerListLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Util/MD5.h"
#include "engine/base/Settings.h"
#include "host/driver/Opening.h"
#include "tests/Classes/Layers/Login/LoginGame.h"

namespace game {
namespace {

using namespace testing;
using engine::settings;
using enum SceneState::EnumSceneState;
using enum TestGame::SignInWay;

// Where a tap leaves the account screen for the start screen.
constexpr engine::Point kAccountScreenBack{56, 494};
constexpr char kFrozen[] = "您的账号已被冻结，请联系客服";

TEST(SignIn, ByChannelSendsThePlatformsSession) {
  LoginGame game(ByChannel);
  // Stands for a value left from earlier play. Signing in has to reset it, which the zoom of 0.8
  // shows.
  GetPlayer()->cityZoom = 2;
  game.enterMainScene();
  EXPECT_FLOAT_EQ(GetPlayer()->cityZoom, 0.8f);
  EXPECT_THAT(game.signInCalls(),
              ElementsAre(AllOf(StartsWith("LoginUCBySid"), HasSubstr("desktop-player@uc")),
                          "GetUserInfo platForm: 0"));
  EXPECT_EQ(GetPlayer()->GetName(), "刘玄德");
  // The channel's road stores the device style and no user name, so the next start has no account
  // to fill in.
  EXPECT_EQ(settings().integer(setting::kLastLoginStyle, -1), kLoginByDevice);
  EXPECT_EQ(settings().text(setting::kUserName), "");
  EXPECT_THAT(game.warnings(), IsEmpty());
}

// Tries pauses of 0 to 7 steps between the two taps, so the second one meets the sign-in at
// different stages. One sign-in makes two calls, the login and GetUserInfo, and a repeated one
// would add to them.
TEST(SignIn, HappensOnceHoweverSoonASecondTapFollows) {
  for (int pause = 0; pause < 8; ++pause) {
    LoginGame game(ByChannel);
    // The place is taken before the first tap, because the button may be gone by the second.
    const engine::Point button = game.withText("进入游戏")->worldBox().center();
    game.tap(button);
    for (int i = 0; i < pause; ++i) game.step();
    game.tap(button);
    game.await<MainLayer>();
    EXPECT_THAT(game.signInCalls(), SizeIs(2)) << pause;
  }
}

TEST(SignIn, AServerInMaintenanceTakesNobodyUntilItIsBack) {
  LoginGame game;
  auto& listed = *game.peer().world().servers.mutable_servers(0);
  ASSERT_EQ(listed.name(), global().serverName);
  // The state is changed at the peer and in the list that the game already holds, so the first
  // press meets a closed server without waiting for a new list.
  for (auto* entry : {&listed, global().serverList.mutable_servers(0)}) entry->set_state(SS_MAINTAIN);
  // A refusal counts only if the player is told and no sign-in call went out. The message is
  // dismissed before returning, so that it cannot be taken for the answer to the next press.
  const auto isRefused = [&] {
    game.choose("进入游戏");
    const bool isTold = game.shows("服务器正在维护，请稍后再来，或另选一个");
    game.dismissMessages();
    return isTold && game.signInCalls().empty();
  };
  EXPECT_TRUE(isRefused());
  // Only the peer's list changes here. The game still goes by its own copy and refuses once more,
  // but it asks for the list again, and the press after that gets in.
  listed.set_state(SS_FINE);
  EXPECT_TRUE(isRefused()) << "the list is asked for again meanwhile";
  game.enterMainScene();
}

TEST(SignIn, ARefusedPasswordIsNotRepeatedAfterTheBackground) {
  LoginGame game(ByAccount);
  game.writeAccount({LoginGame::kAccount.userName, "wrong"});
  game.choose("登录");
  game.leaveAndReturn();
  // The one call is the refused login. GetUserInfo never followed, and the return from the
  // background added nothing.
  EXPECT_THAT(game.signInCalls(), SizeIs(1));

  // Nor when the screen was left and opened anew.
  game.dismissMessages();
  game.tap(kAccountScreenBack);
  game.choose("进入游戏");
  game.leaveAndReturn();
  EXPECT_THAT(game.signInCalls(), SizeIs(1));
}

TEST(SignIn, NothingIsLeftOfWhoeverPlayedBefore) {
  LoginGame game(ByAccount);
  game.enterMainScene();
  // With a notice marked as showing, the queued one stays in the queue, so the next sign-in finds
  // something to clear.
  global().popUpShowing = true;
  global().queuePopUp(PopUpKind::MissionComplete, 1);
  // Without any mail here, the empty mailbox at the end would prove nothing.
  ASSERT_GT(GetPlayer()->GetMailSize(), 0);

  game.bootAgainAfterKickOff();
  peer::World& world = game.peer().world();
  const Credentials other{"zhongmou", "south-of-the-river"};
  world.accounts.addUser(other.userName, md5Pwd(other.password)).account->player = world.findPlayer("孙仲谋");
  // The second player's mail is never delivered, so a count of 0 can only mean that the first
  // player's mail was cleared, not that it was replaced.
  game.peer().command("refuse RecieveMail ERR_UNKNOWN always");
  game.writeAccount(other);
  game.choose("登录");
  game.await<MainLayer>();
  EXPECT_EQ(GetPlayer()->GetMailSize(), 0);
  EXPECT_THAT(global().popUpQueue, IsEmpty());
}

TEST(SignIn, AnAccountThatWasFrozenMeanwhileHearsItOnItsReturn) {
  LoginGame game(ByAccount);
  game.enterMainScene();
  game.peer().command("refuse LoginByUserNamePwd ERR_ACCOUNT_FREEZED");
  // The game signs in again on its return, and that second login is the one that meets the
  // refusal.
  game.leaveAndReturn();
  EXPECT_TRUE(game.shows(kFrozen)) << game.dump();
}

TEST(SignIn, TheFetchScreenLetsItsNetworkDialogBeAnswered) {
  LoginGame game(ByChannel);
  game.peer().command("drop GetCityInfo always");
  game.startSignIn();
  // Outlasts the wait for the dropped answer, after which the network dialog is up.
  game.advance(12);
  game.choose("确定");
  EXPECT_FALSE(global().isNetworkDialogShown());
}

TEST(SignIn, ByDeviceGoesOnWhenItsAccountExists) {
  LoginGame game(ByDevice);
  // The peer knows the device beforehand. The game still tries NewUserByMac first and goes on to
  // LoginByMac with the account that exists.
  game.peer().world().accounts.addDevice(global().uniqueNumber);
  game.enterMainScene();
  EXPECT_THAT(game.signInCalls(),
              ElementsAre(StartsWith("NewUserByMac"), StartsWith("LoginByMac"), "GetUserInfo platForm: 2"));
}

TEST(SignIn, ByDeviceUsesTheStoredAccountUntilItIsForgotten) {
  LoginGame game(ByDevice);
  useAccount(LoginGame::kAccount);
  rememberAccount();
  // Refusing GetUserInfo once lets the login itself succeed but keeps the game on the login
  // screen, where the account can then be forgotten.
  game.peer().command("refuse GetUserInfo ERR_NOT_LOGIN");
  game.startSignIn();
  game.dismissMessages();
  EXPECT_THAT(game.peer().requests("LoginByUserNamePwd"), SizeIs(1));

  // Signing out here drops the stored account and its password, so the next start goes by the
  // device.
  game.find<LogonLayer>()->ControlButtonCallBackLoginOut();
  game.startSignIn();
  passOpening(game);
  EXPECT_THAT(game.peer().requests("LoginByMac"), SizeIs(1));
  EXPECT_EQ(settings().secret(setting::kPassword), "");
}

TEST(SignIn, ByAccountIsRememberedForTheNextStartButNeverInTheClear) {
  const engine::TemporaryFolder home;
  const Credentials& account = LoginGame::kAccount;
  {
    // The inner scope ends the first game before the second one opens the same folder, as a real
    // restart would.
    LoginGame game(ByAccount, home.path());
    game.choose(global().serverName);
    // A server other than the one first shown is picked, so finding it after the restart proves
    // that the choice was stored.
    game.choose("5服 赤壁");
    game.enterMainScene();
    EXPECT_THAT(game.signInCalls(),
                ElementsAre(HasSubstr(md5Pwd(account.password)), "GetUserInfo platForm: 2"));
    EXPECT_EQ(settings().integer(setting::kLastLoginStyle), kLoginByAccount);
    EXPECT_THAT(game.everythingWritten(), Not(HasSubstr(account.password)));
  }
  LoginGame game(ByAccount, home.path());
  EXPECT_TRUE(game.shows("5服 赤壁"));
  EXPECT_THAT(game.everythingWritten(), AllOf(HasSubstr(account.userName), Not(HasSubstr(account.password))));
  // Nothing is typed this time: the form is filled from what the first game stored.
  game.choose("登录");
  game.await<MainLayer>();
}

TEST(SignIn, SendsNothingWithoutAServerOrWithAnEmptyBox) {
  LoginGame game(ByAccount);
  game.writeAccount({"xuande", ""});
  game.choose("登录");
  EXPECT_TRUE(game.shows("账号和密码都不能为空"));
  game.dismissMessages();

  // A name that no entry in the list bears counts as no choice at all.
  global().serverName = "closed long ago";
  game.startSignIn();
  EXPECT_TRUE(game.shows("请先选择服务器"));
  game.dismissMessages();

  // Without this flag the start screen's button no longer leads to the account screen and runs
  // into the missing server itself.
  global().startsWithAccountLogin = false;
  game.tap(kAccountScreenBack);
  game.choose("进入游戏");
  EXPECT_TRUE(game.shows("请先选择服务器"));
  EXPECT_EQ(global().serverProxy(), nullptr);
}

TEST(SignIn, WithoutAChannelTheStartScreenLeadsBackToTheAccountScreen) {
  LoginGame game(ByAccount);
  game.tap(kAccountScreenBack);
  game.choose("进入游戏");
  EXPECT_TRUE(game.find<LogonAccountLayer>());
}

TEST(SignIn, AChannelWindowThatFailsOpensAgain) {
  LoginGame game(ByChannel);
  game.peer().command("drop LoginUCBySid");
  game.choose("进入游戏");
  // Reports a failed channel window while the login before it got no answer. The main scene still
  // has to come without another press in this test.
  global().LoginUCSNSLoginResult(false, "");
  game.await<MainLayer>();
}

TEST(SignIn, ANameInUseCountsAsSignedIn) {
  LoginGame game(ByChannel);
  game.peer().command("refuse GetUserInfo ERR_NAME_IN_USE");
  game.startSignIn();
  // A name in use does not end the sign-in: the game goes on to the opening.
  passOpening(game);
}

// One row of the table: the road to take, the peer command that spoils it, and the text that the
// player must then see.
struct Refusal {
  TestGame::SignInWay way;
  std::string fault;
  std::string text;
};
// GoogleTest finds this function by its name and uses it to describe the parameter when a case
// fails.
void PrintTo(const Refusal& refusal, std::ostream* out) { *out << refusal.way << ": " << refusal.fault; }

class Refused : public TestWithParam<Refusal> {};

TEST_P(Refused, ShowsWhyAndLetsThePlayerTryAgain) {
  LoginGame game(GetParam().way);
  game.peer().command(GetParam().fault);
  game.startSignIn();
  // Up to 120 steps of 0.1, 12 in all, which outlasts the wait for a dropped answer. The loop
  // stops at the first sight of the text, since a toast would be gone later on.
  for (int step = 0; step < 120 && !game.shows(GetParam().text); ++step) game.step(0.1);
  EXPECT_TRUE(game.shows(GetParam().text)) << game.dump();
  game.dismissMessages();
  // The faults are given without "always", so the second try meets none and has to reach the main
  // scene.
  game.enterMainScene();
}

constexpr char kNoUserInfo[] = "读取角色信息失败，请重试";
// The last two rows wait for the button of a dialog instead of a message, because a lost or
// damaged answer brings up the network dialog.
INSTANTIATE_TEST_SUITE_P(SignIn, Refused,
                         Values(Refusal{ByChannel, "refuse LoginUCBySid ERR_USR_NOT_EXIST", "账号不存在"},
                                Refusal{ByChannel, "refuse GetUserInfo ERR_NOT_LOGIN", kNoUserInfo},
                                Refusal{ByAccount, "refuse LoginByUserNamePwd ERR_WRONG_PWD", "密码错误"},
                                Refusal{ByAccount, "refuse GetUserInfo ERR_NOT_LOGIN", kNoUserInfo},
                                Refusal{ByAccount, "refuse LoginByUserNamePwd ERR_ACCOUNT_FREEZED", kFrozen},
                                Refusal{ByChannel, "refuse LoginUCBySid ERR_ACCOUNT_FREEZED", kFrozen},
                                Refusal{ByDevice, "refuse LoginByMac ERR_ACCOUNT_FREEZED", kFrozen},
                                Refusal{ByDevice, "refuse NewUserByMac ERR_NOT_LOGIN",
                                        "登录已过期，请再试一次"},
                                Refusal{ByDevice, "refuse LoginByMac ERR_USR_NOT_EXIST", "账号不存在"},
                                Refusal{ByDevice, "refuse GetUserInfo ERR_NOT_LOGIN", kNoUserInfo},
                                Refusal{ByChannel, "drop LoginUCBySid", "确定"},
                                Refusal{ByAccount, "damage GetUserInfo", "确定"}));

class EveryRoad : public TestWithParam<TestGame::SignInWay> {};

// The channel's road waits for another press; the others go on by themselves.
TEST_P(EveryRoad, SurvivesTheBackgroundAfterEachOfItsSteps) {
  LoginGame game(GetParam());
  // Round 0 leaves right after the start, round 1 one step later, and so on. The loop has no bound
  // of its own: it ends once the main scene is reached within the steps, when no stage is left to
  // interrupt.
  for (int steps = 0;; ++steps) {
    SCOPED_TRACE(steps);
    game.startSignIn();
    for (int i = 0; i < steps; ++i) game.step();
    if (game.find<MainLayer>()) break;
    game.leaveAndReturn();
    if (GetParam() == ByChannel && game.find<LogonLayer>()) game.startSignIn();
    // Where the sign-in was cut off, 12 leaves time for a lost answer to time out and be asked for
    // again.
    game.advance(game.find<MainLayer>() ? 0 : 12);
    ASSERT_TRUE(game.find<MainLayer>()) << game.dump();
    EXPECT_FALSE(global().isInBackground());
    EXPECT_EQ(global().waitingCount(), 0);
    // Each round needs a fresh login screen.
    game.bootAgainAfterKickOff();
  }
}

TEST_P(EveryRoad, IsSignedInAgainAfterTheBackgroundAndAfterAKickOff) {
  LoginGame game(GetParam());
  game.enterMainScene();
  game.leaveAndReturn();
  // For the first sign-in and the second, and as the player's state is read again.
  EXPECT_THAT(game.peer().requests("GetUserInfo"), SizeIs(3));

  game.bootAgainAfterKickOff();
  game.enterMainScene();
  EXPECT_TRUE(game.shows("刘玄德"));
}

INSTANTIATE_TEST_SUITE_P(SignIn, EveryRoad, Values(ByDevice, ByAccount, ByChannel));

TEST(ServerList, OnlyAnotherServerEndsTheConnection) {
  LoginGame game(ByChannel);
  // The refusal leaves the game on the login screen with its connection still open, which is the
  // state that the list is tested in.
  game.peer().command("refuse GetUserInfo ERR_NOT_LOGIN");
  game.startSignIn();
  game.dismissMessages();
  // The first press opens the list from the chosen server's name and the second picks the same
  // server in it, so the connection stays.
  game.choose("1服 桃园结义");
  game.choose("1服 桃园结义");
  EXPECT_NE(global().serverProxy(), nullptr);

  game.choose("1服 桃园结义");
  game.choose("2服 虎牢关");
  EXPECT_EQ(global().serverProxy(), nullptr);
  game.peer().command("kick");
  game.dismissMessages();
  game.enterMainScene();
  EXPECT_EQ(settings().text(setting::kLastLoginServerName), "2服 虎牢关");
}

TEST(ServerList, ThatCameEmptyIsAskedForAgainAfterATryToEnter) {
  LoginGame game(ByChannel);
  global().serverList.Clear();
  // The press cannot enter without a list, but it makes the game ask for a new one.
  game.tapText("进入游戏");
  game.runUntil([] { return global().serverList.servers_size() > 0; }, "a new list", 10);
}

TEST(ServerList, ShowsEachServersState) {
  LoginGame game(ByChannel);
  game.choose(global().serverName);
  const std::pair<const char*, const char*> signs[] = {{"1服 桃园结义", "recommended"},
                                                       {"2服 虎牢关", "open"},
                                                       {"4服 长坂坡", "closed"},
                                                       {"5服 赤壁", "open"},
                                                       {"7服 定军山", "open"}};
  // The label's parent is the server's row, and the sign is looked up inside it. Comparing
  // pictures shows which file the sprite was given.
  for (const auto& [server, sign] : signs) {
    EXPECT_EQ(
        engine::as<engine::Sprite>(game.withRow(ServerListNode::kStateRow, game.withText(server)->parent()))
            ->picture(),
        engine::pictures().get(std::string("ui/layers/ServerListLayer/") + sign + ".png"))
        << server;
  }
}

TEST(ServerList, ADragOrATapOutsideTheWindowChoosesNothing) {
  LoginGame game(ByChannel);
  game.choose(global().serverName);
  const engine::Rect view = game.find<engine::TableView>()->worldBox();
  const engine::Point server = game.withText("5服 赤壁")->worldBox().center();
  // The finger drags the list up by 30 and rests before lifting, so that the list stays where it
  // was put.
  game.press(server);
  game.move(server + engine::Point(0, 30));
  game.advance(0.5);
  game.lift();
  game.advance(1);
  // Half of the first row is now above the window.
  game.tap({server.x, view.y + view.height + 8});
  // The tap was 8 above the window's edge, on the hidden half of the row. The list is still open,
  // so nothing was chosen.
  ASSERT_TRUE(game.find<ServerListLayer>());

  // This drag begins and ends with the finger on the list and must scroll it without choosing the
  // row where it began.
  game.drag(server, server + engine::Point(0, 100));
  game.advance(1);
  game.choose("9服 六出祁山北伐中原");
  EXPECT_EQ(global().serverName, "9服 六出祁山北伐中原");
}

TEST(Announcement, PutsThePageInsideItsFrameOnAWideScreen) {
  struct WebView : HostCalls {
    void showWebView(const std::string&, float x, float y, float width, float height) override {
      shown = {x, y, width, height};
    }
    void removeWebView() override { ++removals; }
    engine::Rect shown;
    int removals = 0;
  };
  TestGame game;
  WebView host;
  engine::director().setFrameSize({2400, 1280});
  game.show(hook::createAnnouncement());
  // The page is centred on the wide frame: 780 + 840 / 2 = 1200, half of 2400.
  EXPECT_EQ(host.shown, engine::Rect(780, 300, 840, 730));

  // Releasing the button has to take the page away exactly once and move the game on to the update
  // check.
  game.find<engine::Button>()->send(engine::Button::Release);
  EXPECT_EQ(global().state(), ESS_CHECK_UPDATE);
  EXPECT_EQ(host.removals, 1);
}

}  // namespace
}  // namespace game
