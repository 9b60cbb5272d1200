/*
 * Runs the start screen and two ways to sign in, with the device's own account or through the
 * channel platform. The mode_ field picks which of two state machines each update steps, and both
 * work on the global scene state. The login button starts the platform way: it connects, opens the
 * channel's window, signs in with the accepted account and asks for the user info. Requests set a
 * waiting state first, and their outcome comes back as another state.
 */
#include "Classes/Layers/Login/LogonLayer.h"

#include "Classes/Bridge/AndroidInterface.h"
#include "Classes/Core/Account.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Share.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Dialogs/MessageBoxLayer.h"
#include "Classes/Layers/Common/Maps/HomeGlobal.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Login/AccountForm.h"
#include "Classes/Layers/Login/LogonBaseLayer.h"
#include "DataContract.pb.h"

namespace game {
namespace {

using namespace engine;
using enum SceneState::EnumSceneState;

constexpr char kServerPicture[] = "ui/layers/LoginByAccountLayer/showSelectServer.png";
constexpr Point kServerPlace{240, -90};

const Handlers<LogonLayer> handlers{
    {"LogonLayer::ControlButtonCallBackLoginByLocal", &LogonLayer::ControlButtonCallBackLoginByLocal},
    {"LogonLayer::ControlButtonCallBackLoginByAccount", [](LogonLayer&) {}},
    {"LogonLayer::ControlButtonCallBackLoginOut", &LogonLayer::ControlButtonCallBackLoginOut}};

}  // namespace

bool LogonLayer::init(int priority) {
  SignInLayer::init(priority);
  rows_.add(kTitle);
  rows_.add(kLoginButton, {.priority = LogonBaseLayer::kControlPriority});
  const auto serverItem = PictureItem::create(kServerPicture, kServerPicture);
  serverItem->setPosition(kServerPlace);
  createMenuSelectServer(serverItem, 0);
  HomeGlobal::getInstance()->loadAhead();
  return true;
}

void LogonLayer::onClickDownServerList() { LogonBaseLayer::showServerListLayer(false); }

void LogonLayer::showFailure(std::string_view text) { ShowMsgBox(text, LogonBaseLayer::kBoxPriority); }

// A press during a channel sign-in is ignored. The style is set to kLoginByAccount so that
// saveLastLoginStyle, called with kLoginByDevice after a good login, finds a change to store. The
// mode and the pending flag come before reachGameServer, which may set the connected state at
// once.
void LogonLayer::ControlButtonCallBackLoginByLocal() {
  if (global().sceneState().isSigningInByChannel()) return;
  // Without a channel platform its window would be asked for for ever, and no button leads back.
  if (global().startsWithAccountLogin) return LogonBaseLayer::showAccountLayer();
  if (!requireOpenServer()) return;
  // Only a changed style is stored.
  global().loginStyle = kLoginByAccount;
  mode_ = Mode::Platform;
  channelWindowPending_ = true;
  reachGameServer();
}

// The account is emptied before the save, so that the emptied one is what gets saved.
void LogonLayer::ControlButtonCallBackLoginOut() {
  useAccount({});
  global().saveLastLoginAccountAndpwd();
  hook::cancelShareAuthorization();
}

// In Mode::Stopped neither branch runs, and the scene state is left alone until a press sets the
// mode to Platform again.
void LogonLayer::update(float) {
  if (mode_ == Mode::Device) updateLoginByDevice();
  if (mode_ == Mode::Platform) updateLoginUCByAccount();
}

// Goes from connected through creating the account and logging in to the user info. States without
// a case here go to the shared updateAfterUserInfo.
void LogonLayer::updateLoginByDevice() {
  switch (global().state()) {
    case ESS_GAME_CONNECTED:
      return global().setState(ESS_CREATE_ACCOUNT);
    case ESS_CREATE_ACCOUNT:
      // Set before the request, so that the next update does not send it again.
      global().setState(ESS_WAIT_DEVICE_ACCOUNT);
      return server().NewUserByMac(global().uniqueNumber, onReply(this, &LogonLayer::onNewUserByMacResult));
    case ESS_DEVICE_ACCOUNT_READY:
      return loginDevice();
    case ESS_DEVICE_LOGGED_IN:
      global().saveLastLoginStyle(kLoginByDevice);
      return requestUserInfo(kOwnPlatform);
    default:
      return updateAfterUserInfo();
  }
}

void LogonLayer::loginDevice() {
  global().setState(ESS_WAIT_DEVICE_LOGIN);
  const auto onResult = onReply(this, &LogonLayer::onLoginResult);
  // Without a user name the device's unique number is enough to log in. With one, such as after
  // binding an account, the name and password are used.
  if (global().userName.empty()) return server().LoginByMac(global().uniqueNumber, onResult);
  global().LoginByUserNamePwd(onResult);
}

void LogonLayer::onNewUserByMacResult(ErrorCodes error) {
  // An account that already exists is as good as a new one here, since creation is requested on
  // each pass through this way.
  if (error == ERR_OK || error == ERR_USR_EXIST) return global().setState(ESS_DEVICE_ACCOUNT_READY);
  toastError(error);
  global().setState(ESS_DEVICE_ACCOUNT_FAILED);
}

void LogonLayer::onLoginResult(ErrorCodes error) {
  if (error == ERR_OK) return global().setState(ESS_DEVICE_LOGGED_IN);
  if (const std::string text = signInErrorText(error); !text.empty())
    add(ConfirmDialog::create(text, LogonBaseLayer::kBoxPriority));
}

// Differs from the device way in its default: an unlisted state is left as it is, and only the two
// user info and introduction states reach updateAfterUserInfo.
void LogonLayer::updateLoginUCByAccount() {
  switch (global().state()) {
    case ESS_GAME_CONNECTED:
      // Reads and clears the flag in one step, so one press opens one window. If the connected
      // state comes again without a press, no window opens.
      if (std::exchange(channelWindowPending_, false)) openChannelWindow();
      return;
    case ESS_CHANNEL_REFUSED:
      // The old answer is cleared before the window opens again, so that it cannot pass for the
      // answer to the new one.
      global().platformLoginState = PlatformLoginState::None;
      return openChannelWindow();
    case ESS_CHANNEL_ACCEPTED:
      global().platformLoginState = PlatformLoginState::None;
      return global().setState(ESS_ACCOUNT_LOGIN);
    case ESS_ACCOUNT_LOGIN:
      global().setState(ESS_WAIT_ACCOUNT_LOGIN);
      return global().LoginUCByUserNamePwd();
    case ESS_ACCOUNT_LOGIN_FAILED:
      // Stops this state machine, so the stopped state set next is not acted on here.
      mode_ = Mode::Stopped;
      return global().setState(ESS_STOPPED);
    case ESS_ACCOUNT_LOGGED_IN:
      // The channel login is stored under the device style; only the platform passed to
      // requestUserInfo tells the two ways apart.
      global().saveLastLoginStyle(kLoginByDevice);
      return requestUserInfo(kChannelPlatform);
    case ESS_USER_INFO_RECEIVED:
      // The shared step runs first, and the platform's floating button is shown once the user info
      // is there.
      updateAfterUserInfo();
      return AndroidInterface::getInstane()->showFloatButton();
    case ESS_INTRODUCTION:
      return updateAfterUserInfo();
    default:
      return;
  }
}

// The state is set before the platform call, so that it cannot overwrite an answer that arrives
// during the call.
void LogonLayer::openChannelWindow() {
  global().setState(ESS_CHANNEL_WINDOW_OPEN);
  AndroidInterface::getInstane()->loginUC();
}

}  // namespace game
