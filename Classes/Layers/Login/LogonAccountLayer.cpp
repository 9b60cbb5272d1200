/*
 * Signs in with a typed account by stepping the global scene state. A press of the login button
 * checks the form, puts the account into the globals and calls reachGameServer; from then on each
 * update looks at the state and takes the next step. Replies do not go on by themselves but set a
 * state that a later update picks up. The isTrying_ flag tells a connection the player asked for
 * from one that came up alone.
 */
#include "Classes/Layers/Login/LogonAccountLayer.h"

#include "Classes/Core/Account.h"
#include "Classes/Core/Global.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Dialogs/MessageBoxLayer.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Login/LogonBaseLayer.h"
#include "DataContract.pb.h"

namespace game {
namespace {

using namespace engine;
using enum SceneState::EnumSceneState;

enum Row {
  kPanel = 381,
  kUserNameBox = 383,
  kPasswordBox = 384,
  kLoginButton = 385,
  kRegisterButton = 386,
  kBackButton = 387,
  kServerItem = 5501,
  kUserNameCaption = 10412,
  kPasswordCaption = 10413,
};
constexpr int kPanelTag = 0;
constexpr float kServerNameRise = 3;

const Handlers<LogonAccountLayer> handlers{
    {"LogonAccountLayer::ControlButtonCallBackLogin", &LogonAccountLayer::ControlButtonCallBackLogin},
    {"LogonAccountLayer::ControlButtonCallBackRegister", &LogonAccountLayer::ControlButtonCallBackRegister},
    {"LogonAccountLayer::ControlButtonCallBackGoBack", &LogonAccountLayer::ControlButtonCallBackGoBack}};

}  // namespace

bool LogonAccountLayer::init(int priority) {
  SignInLayer::init(priority);
  const auto panel = rows_.add(kPanel, {.tag = kPanelTag});
  form_ = AccountForm(rows_, kUserNameBox, kPasswordBox, panel, LogonBaseLayer::kControlPriority);
  rows_.addAll({kUserNameCaption, kPasswordCaption}, panel);
  // The boxes are filled only if both name and password are known; half an account leaves them as
  // they are.
  if (const Credentials known{global().userName, global().password}; known.isComplete()) form_.fill(known);
  rows_.addAll({kLoginButton, kRegisterButton, kBackButton}, panel,
               {.priority = LogonBaseLayer::kControlPriority});
  createMenuSelectServer(rows_.make<MenuItem>(kServerItem), kServerNameRise);
  return true;
}

void LogonAccountLayer::onClickDownServerList() { LogonBaseLayer::showServerListLayer(true); }

void LogonAccountLayer::ControlButtonCallBackRegister() { LogonBaseLayer::showRegisterLayer(); }

void LogonAccountLayer::ControlButtonCallBackGoBack() { LogonBaseLayer::showLogonLayer(); }

void LogonAccountLayer::showFailure(std::string_view text) {
  ShowErrMsgBox(text, this, LogonBaseLayer::kBoxPriority);
}

// The typed account is in the globals before the server check, so it stays there when that check
// stops the attempt. The flag is set before reachGameServer because an open connection gives the
// connected state at once, and the next update then reads the flag.
void LogonAccountLayer::ControlButtonCallBackLogin() {
  const Credentials typed = form_.typed();
  if (!typed.isComplete()) return showFailure(incompleteFormText());
  useAccount(typed);
  if (!requireOpenServer()) return;
  isTrying_ = true;
  reachGameServer();
}

void LogonAccountLayer::update(float) {
  switch (global().state()) {
    case ESS_GAME_CONNECTED:
      // Without a try under way, a new connection leads back to the start state and sends no
      // login.
      return global().setState(isTrying_ ? ESS_CREATE_ACCOUNT : ESS_START);
    // No request is made in this state; it only leads on to the login.
    case ESS_CREATE_ACCOUNT:
      return global().setState(ESS_ACCOUNT_LOGIN);
    case ESS_ACCOUNT_LOGIN:
      // The waiting state has no case here that sends a login, so later updates do not repeat the
      // request. It is set before the call so that it cannot overwrite the state set by the reply.
      global().setState(ESS_WAIT_ACCOUNT_LOGIN);
      return global().LoginByUserNamePwd(onReply(this, &LogonAccountLayer::onLoginResult));
    // The login style and the account are saved only here, once the server has accepted them.
    case ESS_ACCOUNT_LOGGED_IN:
      global().saveLastLoginStyle(kLoginByAccount);
      global().saveLastLoginAccountAndpwd();
      return requestUserInfo(kOwnPlatform);
    // A stop ends the try but leaves the state alone, while the failures below also return to the
    // start state, ready for another press.
    case ESS_STOPPED:
      isTrying_ = false;
      return;
    case ESS_ACCOUNT_LOGIN_FAILED:
    case ESS_USER_INFO_FAILED:
      isTrying_ = false;
      return global().setState(ESS_START);
    default:
      return updateAfterUserInfo();
  }
}

// An error without a text opens no box but still ends the try: the failed state makes the next
// update clear isTrying_ and return to the start state.
void LogonAccountLayer::onLoginResult(ErrorCodes error) {
  if (error == ERR_OK) return global().setState(ESS_ACCOUNT_LOGGED_IN);
  if (const std::string text = signInErrorText(error); !text.empty()) showFailure(text);
  useStoredAccount(global());
  global().setState(ESS_ACCOUNT_LOGIN_FAILED);
}

}  // namespace game
