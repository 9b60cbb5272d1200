// From the login screen into the main scene, as a new player; then through the system menu and out again, and
// back in as the scenario's lord, whom the later legs play.
#include "Classes/App/InitValue.h"
#include "Classes/Core/Global.h"
#include "Classes/Layers/Common/LogLayer.h"
#include "Classes/Layers/Common/MessageBoxLayer.h"
#include "Classes/Layers/Login/AgreementLayer.h"
#include "Classes/Layers/Login/LogonAccountLayer.h"
#include "Classes/Layers/Login/LogonBaseLayer.h"
#include "Classes/Layers/Login/LogonLayer.h"
#include "Classes/Layers/Login/MenuLayer.h"
#include "Classes/Layers/Login/NameLayer.h"
#include "Classes/Layers/Login/RegisterLayer.h"
#include "Classes/Scene/MainLayer.h"
#include "engine/ui/Button.h"
#include "host/desktop/tour/Tour.h"
#include "peer/Server.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

const Credentials kLongestAccount{"zhuge_kongming_of_longzhong@example.com",
                                  "three-visits-to-the-thatched-hut"};
const Credentials kShortestAccount{"a", "1"};
constexpr char kLongestName[] = "常山赵子龙也";
constexpr char kShortestName[] = "云";
constexpr uint64_t kScenarioLord = 5000000001;
constexpr double kBannerSeconds = 1.5;
// Controls without a text.
constexpr Point kMaleCard{370, 380}, kMenuClose{814, 528};

template <class Screen>
Screen& await(Tour& tour) {
  tour.runUntil([&] { return tour.find<Screen>() != nullptr; }, typeid(Screen).name());
  tour.advance(0.2);
  return *tour.find<Screen>();
}

template <class Screen>
void awaitGone(Tour& tour) {
  tour.runUntil([&] { return !tour.find<Screen>(); }, "a box or toast to go");
}

// The frontmost box with this placeholder gets the text instead of what it holds.
void write(Tour& tour, std::string_view placeholder, std::string_view text) {
  const auto* box = as<EditBox>(findShown(director().running(), [&](Node& node) {
    return as<EditBox>(&node) && as<EditBox>(&node)->placeholder() == placeholder;
  }));
  tour.tapNode(box);
  for (int left = box->length(); left > 0; --left) tour.backspace();
  tour.type(text);
  tour.pressReturn();
}

void writeAccount(Tour& tour, const std::string& verb, const Credentials& account) {
  write(tour, "请" + verb + "账号", account.userName);
  write(tour, "请" + verb + "密码", account.password);
}

// Taps, and lets what opens come to rest.
void open(Tour& tour, std::string_view button) {
  tour.tapText(button);
  tour.advance(0.3);
}

void chooseServer(Tour& tour) {
  const auto& servers = global().serverList.servers();
  open(tour, global().serverName);
  tour.stop("login-servers", "选择服务器");
  const auto* view = tour.find<TableView>();
  tour.drag(view->worldBox().center(), view->worldBox().center() + Point(0, 100));
  tour.advance(1);
  tour.stop("login-servers-end", "选择服务器");
  open(tour, servers[servers.size() - 1].name());
  tour.stop("login-longest-server", global().serverName);
  open(tour, global().serverName);
  open(tour, servers[0].name());
}

void registerAccount(Tour& tour) {
  open(tour, "注册");
  tour.stop("register", "注册账号");
  writeAccount(tour, "设置", kShortestAccount);
  tour.stop("register-shortest", "注册账号");
  writeAccount(tour, "设置", kLongestAccount);
  tour.tapNode(tour.find<ToggleItem>());
  tour.stop("register-longest", "注册账号");
  open(tour, "注册");
  tour.stop("register-agreement", "用户协议");
  open(tour, "同意");
  tour.tapText("注册");
  // A server elsewhere knows the account from the tour before.
  const auto isKnown = [&] { return !tour.loopbackServer() && tour.withText("账号已被注册"); };
  tour.runUntil([&] { return isKnown() || tour.find<LogonAccountLayer>(); }, "the registration");
  if (isKnown()) {
    awaitGone<LogLayer>(tour);
    open(tour, "返回");
    writeAccount(tour, "输入", kLongestAccount);
  }
  tour.stop("account-longest", "账号登录");
}

void nameCharacter(Tour& tour) {
  tour.stop("name", "创建主公");
  tour.tapText("随机");
  tour.stop("name-random", "创建主公");
  write(tour, "请输入名字", kShortestName);
  tour.stop("name-shortest", "创建主公");
  write(tour, "请输入名字", std::string(kLongestName) + "哉");
  open(tour, "踏入乱世");
  tour.stop("name-too-long", [&] { return tour.find<LogLayer>() != nullptr; });
  awaitGone<LogLayer>(tour);
  write(tour, "请输入名字", kLongestName);
  tour.tap(kMaleCard);
  tour.stop("name-longest", "创建主公");
  tour.tapText("踏入乱世");
}

void walkLogin(Tour& tour) {
  const bool byAccount = tour.options().accounts;
  tour.advance(kBannerSeconds);
  tour.stop("login-start", byAccount ? "账号登录" : "进入游戏");
  chooseServer(tour);
  if (byAccount) registerAccount(tour);
  if (peer::Server* server = tour.loopbackServer()) server->command("delay GetCityInfo 2");
  tour.tapText(byAccount ? "登录" : "进入游戏");

  const auto isFetching = [&] { return tour.find<InitValue>() != nullptr; };
  tour.runUntil([&] { return tour.find<NameLayer>() || isFetching(); }, "the sign-in");
  if (!isFetching()) nameCharacter(tour);
  if (tour.loopbackServer()) tour.stop("login-fetch", isFetching);
  await<MainLayer>(tour);
  tour.stop("main-newcomer", [&] { return tour.find<MainLayer>() != nullptr; });
}

void openSystemMenu(Tour& tour) {
  tour.tapNode(tour.node("3/10017"));
  await<MenuLayer>(tour);
}

void closeSystemMenu(Tour& tour) {
  tour.tap(kMenuClose);
  awaitGone<MenuLayer>(tour);
}

void confirmExit(Tour& tour) {
  tour.tapText("确定");
  tour.runUntil([] { return global().state() == SceneState::ESS_ANNOUNCEMENT_SHOWN; }, "the new boot");
  tour.tapNode(tour.find<Button>());
  await<LogonBaseLayer>(tour);
}

void walkSystemMenu(Tour& tour) {
  openSystemMenu(tour);
  tour.stop("menu", "系统设置");
  tour.tapNode(tour.find<ToggleItem>());

  open(tour, "改名");
  tour.stop("menu-rename", "修改名号");
  write(tour, "请输入新名字", kLongestName);
  tour.stop("menu-rename-longest", "修改名号");
  open(tour, "确定");
  tour.stop("menu-rename-same", [&] { return tour.find<LogLayer>() != nullptr; });
  awaitGone<LogLayer>(tour);
  write(tour, "请输入新名字", "刘玄德");
  open(tour, "确定");
  tour.stop("menu-rename-refused", "这个名字已有人使用，请换一个");
  write(tour, "请输入新名字", kShortestName);
  tour.stop("menu-rename-shortest", "修改名号");
  open(tour, "确定");
  tour.stop("menu-shortest-name", kShortestName);

  open(tour, "账号绑定");
  tour.stop("menu-bound-before", "关闭");
  open(tour, "关闭");
  open(tour, "退出登录");
  tour.stop("menu-exit", "确定要退出登录吗？");
  confirmExit(tour);
}

// No button takes this road: the start screen does, when a connection comes up by itself.
void signInByDevice(Tour& tour, peer::World& world) {
  world.offerPlayer(*world.findPlayer(kScenarioLord));
  LogonBaseLayer::showLogonLayer();
  tour.find<LogonLayer>()->ControlButtonCallBackLoginOut();
  global().connectGameServer();
  await<MainLayer>(tour);
}

void bindAccount(Tour& tour) {
  open(tour, "账号绑定");
  tour.stop("bind", "尚未绑定账号，换设备后进度会丢失");
  open(tour, "绑定");
  tour.stop("bind-empty", "账号和密码都不能为空");
  writeAccount(tour, "输入", kLongestAccount);
  tour.stop("bind-longest", "绑定");
  open(tour, "注册");
  writeAccount(tour, "设置", kLongestAccount);
  tour.stop("bind-register-longest", "注册账号");
  writeAccount(tour, "设置", kShortestAccount);
  tour.stop("bind-register-shortest", "注册账号");
  tour.tapText("确定");
  tour.stop("bind-question", "注册成功！是否立即绑定这个账号？");
  tour.tapText("确定");
  tour.stop("bind-done", "绑定成功，今后可用此账号登录");
  open(tour, "关闭");
}

void signInByAccount(Tour& tour) {
  LogonBaseLayer::showAccountLayer();
  tour.advance(kBannerSeconds);
  tour.stop("account-shortest", "账号登录");
  if (!tour.options().accounts) registerAccount(tour);
  writeAccount(tour, "输入", {kShortestAccount.userName, "wrong"});
  tour.tapText("登录");
  tour.stop("account-refused", "密码错误");
  awaitGone<MessageBoxLayer>(tour);
  writeAccount(tour, "输入", kShortestAccount);
  tour.tapText("登录");
  await<MainLayer>(tour);
}

void walkAccounts(Tour& tour) {
  peer::Server* server = tour.loopbackServer();
  if (!server || tour.options().veteran) return;
  walkSystemMenu(tour);
  signInByDevice(tour, server->world());
  openSystemMenu(tour);
  bindAccount(tour);
  open(tour, "退出登录");
  confirmExit(tour);
  signInByAccount(tour);
  openSystemMenu(tour);
  closeSystemMenu(tour);
  tour.stop("main", "刘玄德");
}

const EnlistLeg login{{"login", 200, walkLogin}};
const EnlistLeg accounts{{"accounts", 210, walkAccounts}};

}  // namespace
}  // namespace desktop
