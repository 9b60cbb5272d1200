// From the login screen into the game as a new player; the system menu; and binding and using an account.
#include "Classes/App/InitValue.h"
#include "Classes/Core/Global.h"
#include "Classes/Layers/Common/Dialogs/LogLayer.h"
#include "Classes/Layers/Common/Dialogs/MessageBoxLayer.h"
#include "Classes/Layers/Login/AgreementLayer.h"
#include "Classes/Layers/Login/LogonAccountLayer.h"
#include "Classes/Layers/Login/LogonBaseLayer.h"
#include "Classes/Layers/Login/LogonLayer.h"
#include "Classes/Layers/Login/MenuLayer.h"
#include "Classes/Layers/Login/NameLayer.h"
#include "Classes/Layers/Login/RegisterLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Scene/Fight/FightResourceLoadingLayer.h"
#include "engine/ui/Button.h"
#include "host/desktop/tour/Tour.h"
#include "host/driver/Opening.h"
#include "peer/Server.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

const Credentials kLongestAccount{"zhuge_kongming_of_longzhong@example.com",
                                  "three-visits-to-the-thatched-hut"};
const Credentials kShortestAccount{"a", "1"};
// Six characters, the longest name that is accepted. nameCharacter adds a seventh to see it turned
// down.
constexpr char kLongestName[] = "常山赵子龙也";
constexpr char kShortestName[] = "云";
constexpr uint64_t kScenarioLord = 5000000001;
constexpr double kBannerSeconds = 1.5;

// The input boxes are found by their hints, which are put together from the verb: 设置 gives 请设置账号
// and 请设置密码 on the registration form, while 输入 gives those of the sign-in and binding forms.
void writeAccount(Tour& tour, const std::string& verb, const Credentials& account) {
  tour.write("请" + verb + "账号", account.userName);
  tour.write("请" + verb + "密码", account.password);
}

// Goes to the last server and back to the first, which is the one the rest of the leg signs in to.
// The button carries the name of the current server, so serverName is read anew after each choice.
// The list must not be empty.
void chooseServer(Tour& tour) {
  const auto& servers = global().serverList.servers();
  tour.choose(global().serverName);
  tour.stop("servers", "选择服务器");
  const auto* view = tour.find<TableView>();
  tour.drag(view->worldBox().center(), view->worldBox().center() + Point(0, 100));
  tour.advance(1);
  tour.stop("servers-end", "选择服务器");
  tour.choose(servers[servers.size() - 1].name());
  tour.stop("longest-server", global().serverName);
  tour.choose(global().serverName);
  tour.choose(servers[0].name());
}

void registerAccount(Tour& tour) {
  tour.choose("注册");
  tour.stop("register", "注册账号");
  writeAccount(tour, "设置", kShortestAccount);
  tour.stop("register-shortest", "注册账号");
  writeAccount(tour, "设置", kLongestAccount);
  tour.tapNode(tour.find<ToggleItem>());
  tour.stop("register-longest", "注册账号");
  // This tap brings up the agreement instead of registering. After 同意 the button has to be tapped
  // once more.
  tour.choose("注册");
  tour.stop("register-agreement", "用户协议");
  tour.choose("同意");
  tour.tapText("注册");
  // A server elsewhere knows the account from the tour before.
  const auto isKnown = [&] { return !tour.loopbackServer() && tour.withText("账号已被注册"); };
  // Waits for whichever comes first, the account layer or the message that the name is taken. In
  // the second case the leg goes back and fills in the sign-in form itself, so both ways end at
  // 账号登录 with the longest account entered.
  tour.runUntil([&] { return isKnown() || tour.find<LogonAccountLayer>(); }, "the registration");
  if (isKnown()) {
    tour.awaitToastsGone();
    tour.choose("返回");
    writeAccount(tour, "输入", kLongestAccount);
  }
  tour.stop("account-longest", "账号登录");
}

void nameCharacter(Tour& tour) {
  passOpening(tour);
  tour.stop("name", "创建主公");
  tour.tapText("随机");
  tour.stop("name-random", "创建主公");
  tour.write("请输入名字", kShortestName);
  tour.stop("name-shortest", "创建主公");
  // One character over the limit. The game answers with a LogLayer, whose toast must be gone
  // before the name is written again.
  tour.write("请输入名字", std::string(kLongestName).append("哉"));
  tour.choose("踏入乱世");
  tour.stop("name-too-long", [&] { return tour.find<LogLayer>() != nullptr; });
  tour.awaitToastsGone();
  tour.write("请输入名字", kLongestName);
  tour.tapRow(NameLayer::kMaleButton);
  tour.stop("name-longest", "创建主公");
  tour.tapText("踏入乱世");
}

void walkLogin(Tour& tour) {
  // Set before the boot, so that the tour comes in as a new player.
  tour.options().veteran = false;
  tour.bootToLogin();
  const bool byAccount = tour.options().accounts;
  tour.advance(kBannerSeconds);
  tour.stop("start", byAccount ? "账号登录" : "进入游戏");
  chooseServer(tour);
  if (byAccount) registerAccount(tour);
  // Holds back the city's data for the stop at "fetch" below, which would otherwise pass too
  // quickly to be caught. It has to be sent before the tap that signs in, and the stop is made
  // only where this server runs.
  if (peer::Server* server = tour.loopbackServer()) server->command("delay GetCityInfo 2");
  tour.tapText(byAccount ? "登录" : "进入游戏");

  const auto isFetching = [&] { return tour.find<InitValue>() != nullptr; };
  // The sign-in can lead two ways: to the opening fight, after which the character is named, or
  // straight to fetching the city, for a player who already has a name. In the second case
  // nameCharacter is left out.
  tour.runUntil([&] { return tour.find<FightResourceLoadingLayer>() || isFetching(); }, "the sign-in");
  if (!isFetching()) nameCharacter(tour);
  if (tour.loopbackServer()) tour.stop("fetch", isFetching);
  tour.await<MainLayer>();
  tour.stop("main-newcomer", [&] { return tour.find<MainLayer>() != nullptr; });
}

void openSystemMenu(Tour& tour) {
  tour.tapRow(MainLayer::kMenuButton);
  tour.await<MenuLayer>();
}

void closeSystemMenu(Tour& tour) {
  tour.tapRow(MenuLayer::kClose);
  tour.awaitGone<MenuLayer>();
}

void confirmExit(Tour& tour) {
  tour.tapText("确定");
  tour.setPace(Tour::Patient);
  // Leaving starts the game anew. The leg waits until that boot has begun, because bootToLogin
  // would otherwise meet the old scene.
  tour.runUntil([] { return global().booting; }, "the new boot");
  tour.bootToLogin();
  tour.await<LogonBaseLayer>();
}

void walkSystemMenu(Tour& tour) {
  tour.enterGame();
  openSystemMenu(tour);
  tour.stop("settings", "系统设置");
  tour.tapNode(tour.find<ToggleItem>());

  tour.choose("改名");
  tour.stop("rename", "修改名号");
  tour.write("请输入新名字", kLongestName);
  tour.stop("rename-longest", "修改名号");
  // This is the name the player already bears, so the game answers with a LogLayer.
  tour.write("请输入新名字", "刘玄德");
  tour.choose("确定");
  tour.stop("rename-same", [&] { return tour.find<LogLayer>() != nullptr; });
  tour.awaitToastsGone();
  // The refusal serves one request. The next name, sent without any further command, is accepted.
  tour.command("refuse SetCharacterName ERR_NAME_IN_USE");
  tour.write("请输入新名字", "曹孟德");
  tour.choose("确定");
  tour.stop("rename-refused", "这个名字已有人使用，请换一个");
  tour.write("请输入新名字", kShortestName);
  tour.stop("rename-shortest", "修改名号");
  tour.choose("确定");
  tour.stop("shortest-name", kShortestName);

  tour.choose("账号绑定");
  tour.stop("bound-before", "关闭");
  tour.choose("关闭");
  tour.choose("退出登录");
  tour.stop("exit", "确定要退出登录吗？");
  confirmExit(tour);
}

// No button takes this road: the start screen does, when a connection comes up by itself.
void signInByDevice(Tour& tour, peer::World& world) {
  world.offerPlayer(*world.findPlayer(kScenarioLord));
  // The layer has to be shown first, since the next line calls into the LogonLayer it brings up.
  LogonBaseLayer::showLogonLayer();
  tour.find<LogonLayer>()->ControlButtonCallBackLoginOut();
  global().connectGameServer();
  tour.await<MainLayer>();
}

void bindAccount(Tour& tour) {
  tour.choose("账号绑定");
  tour.stop("bind", "尚未绑定账号，换设备后进度会丢失");
  tour.choose("绑定");
  // The boxes are still empty at the first tap on 绑定, which must bring this message and bind
  // nothing.
  tour.stop("bind-empty", "账号和密码都不能为空");
  writeAccount(tour, "输入", kLongestAccount);
  tour.stop("bind-longest", "绑定");
  tour.choose("注册");
  writeAccount(tour, "设置", kLongestAccount);
  tour.stop("bind-register-longest", "注册账号");
  // Overwrites the longest account, so the shortest is the one registered and bound.
  // signInByAccount later signs in with it.
  writeAccount(tour, "设置", kShortestAccount);
  tour.stop("bind-register-shortest", "注册账号");
  tour.tapText("确定");
  tour.stop("bind-question", "注册成功！是否立即绑定这个账号？");
  tour.tapText("确定");
  tour.stop("bind-done", "绑定成功，今后可用此账号登录");
  tour.choose("关闭");
}

void signInByAccount(Tour& tour) {
  LogonBaseLayer::showAccountLayer();
  tour.advance(kBannerSeconds);
  tour.stop("account-shortest", "账号登录");
  // With the accounts option on, walkLogin already walks the registration, so it is done here only
  // when the option is off.
  if (!tour.options().accounts) registerAccount(tour);
  writeAccount(tour, "输入", {kShortestAccount.userName, "wrong"});
  tour.tapText("登录");
  tour.stop("account-refused", "密码错误");
  // The message box lies over the form and must go before the boxes can be written again.
  tour.awaitGone<MessageBoxLayer>();
  writeAccount(tour, "输入", kShortestAccount);
  tour.tapText("登录");
  tour.await<MainLayer>();
}

void walkAccounts(Tour& tour) {
  // Called for its effect, ahead of the boot; the result is fetched again below.
  tour.peer();
  tour.bootToLogin();
  // The day's sign-in award would cover the menu.
  tour.command("flag 303 0");
  signInByDevice(tour, tour.peer().world());
  openSystemMenu(tour);
  bindAccount(tour);
  tour.choose("退出登录");
  confirmExit(tour);
  signInByAccount(tour);
  openSystemMenu(tour);
  closeSystemMenu(tour);
  tour.stop("main", "刘玄德");
}

// The road by which most legs begin. The sweep strikes its requests here, and not again in each of them.
void walkReturn(Tour& tour) {
  // Both options are set here whatever the tour was started with, and before the boot that depends
  // on them.
  tour.options().veteran = true;
  tour.options().accounts = false;
  tour.peer();
  tour.bootToLogin();
  tour.signIn();
}

const EnlistLeg returning{{"login-again", walkReturn}};
const EnlistLeg login{{"login", walkLogin}};
const EnlistLeg menu{{"menu", walkSystemMenu}};
const EnlistLeg accounts{{"accounts", walkAccounts}};

}  // namespace
}  // namespace desktop
