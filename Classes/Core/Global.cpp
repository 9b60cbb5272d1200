// The global state's own life, and the account that it keeps.
#include "Classes/Core/Global.h"

#include "Classes/Core/Account.h"
#include "Classes/Core/GlobalSchedule.h"
#include "Classes/Core/Hooks/App.h"
#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Fight.h"
#include "Classes/Core/Hooks/Hero.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/MyDirectoryProxy.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Texts.h"
#include "Classes/Update/CVersion.h"
#include "Classes/Util/MD5.h"
#include "DataContract.pb.h"
#include "engine/base/Settings.h"
#include "engine/draw/Font.h"
#include "engine/scene/Director.h"
#include "engine/ui/ClickSound.h"
#include "net/NetworkManager.h"

namespace game {
namespace {

using engine::director;
using engine::settings;

constexpr int kNoLoginStyle = -1;
constexpr char kChannelSuffix[] = "@uc";

// Not destroyed at exit, when the engine and the network may be gone already: the host calls `shutDown`.
Global* instance = nullptr;

}  // namespace

Global* Global::sharedGlobal() {
  if (!instance) instance = new Global;
  return instance;
}

bool Global::exists() { return instance != nullptr; }

void Global::shutDown() {
  if (!instance) return;
  // A pop-up that goes would open the next one.
  instance->popUpQueue.clear();
  director().reset();
  instance->dropConnections();
  hook::forgetFight();
  hook::disposeSkeletons();
  hook::releasePlayer();
  hook::releaseCityMap();
  delete std::exchange(instance, nullptr);
}

Global::Global() : sceneState_(SceneState::create()), sound_(std::make_unique<SoundSystem>()) {
  loginStyle = static_cast<LastLoginStyle>(settings().integer(setting::kLastLoginStyle, kNoLoginStyle));
  if (loginStyle == kNoLoginStyle) saveLastLoginStyle(kLoginByDevice);
  uniqueNumber = settings().text(setting::kUniqueNumber);
  if (uniqueNumber == "0") uniqueNumber.clear();
  serverName = settings().text(setting::kLastLoginServerName);
  useStoredAccount(*this);

  GetTexts().loadStringTable();
  GetTexts().loadGameConfig();
  engine::setClickSoundHook(&playClickSound);
  engine::setDefaultFont(getDefaultFont());
}

Global::~Global() { engine::setClickSoundHook({}); }

void Global::Init() {
  GetTexts().loadDictionary();
  CVersion::GetSingletonPtr()->initVer();
  waitingLayer_ = hook::createWaitingLayer();
  popUpShowing = false;
  popUpQueue.clear();
  PrepareRunScene();
}

void Global::PrepareRunScene() {
  director().run(hook::createBootScene());
  GlobalSchedule::getGlobalScheldule()->start(0, 0);
  registerNetworkCallbacks();
}

void Global::clearForRelogin() {
  dropConnections();
  serverList.Clear();
  useStoredAccount(*this);
  dataGroupsReceived = 0;
  signInWay_ = SignInWay::None;
  inBackground_ = false;
  farewell_.reset();
  hook::clearHeroScreensForRelogin();
  hook::clearBooksForRelogin();
  loginStyle = kLoginByDevice;
  settings().setInteger(setting::kLastLoginStyle, loginStyle);
  hook::clearPlayerForRelogin();
  hook::forgetFight();
  hook::releaseCityMap();
  // The running scene may have one more frame, in which the old state must not make it open another screen.
  setState(SceneState::ESS_START);
  // A fight may lie over the city, which must not stay behind; a pop-up goes with its scene.
  director().popToRoot();
  popUpShowing = false;
  // They told of this player.
  popUpQueue.clear();
  director().replace(hook::createBootScene());
  canTakeLadderAward = false;
  ladderAwardTime = kNoLadderAwardTime;
}

void Global::reloginAtEndOfTick() {
  net::NetworkManager::Instance().RegisterEndTickCallback(
      engine::guard(sceneState_, [this] { clearForRelogin(); }));
}

void Global::setState(SceneState::EnumSceneState state) {
  sceneState_->setSceneState(director().running(), state);
}

std::string Global::getServerAddr() const {
  for (const auto& entry : serverList.servers()) {
    if (entry.name() == serverName) return entry.address();
  }
  return {};
}

void Global::LoginByUserNamePwd(const std::function<void(const ErrorCodes&)>& onResult,
                                const std::function<bool()>& onTimeout) {
  if (serverProxy_)
    serverProxy_->LoginByUserNamePwd(userName, md5Pwd(password), uniqueNumber, onResult, onTimeout);
}

void Global::LoginUCByUserNamePwd() {
  if (!serverProxy_) return;
  setState(SceneState::ESS_WAIT_CHANNEL_LOGIN);
  serverProxy_->LoginUCBySid(hook::channelGameId(), userName, [this](const ErrorCodes& error) {
    if (error != ERR_OK) {
      const std::string text = signInErrorText(error);
      text.empty() ? toastError(error) : toast(text);
    }
    setState(error == ERR_OK ? SceneState::ESS_ACCOUNT_LOGGED_IN : SceneState::ESS_ACCOUNT_LOGIN_FAILED);
  });
}

void Global::LoginUCSNSLoginResult(bool ok, std::string_view session) {
  // A second press may have opened the window twice.
  if (ok && sceneState_->isSigningInByChannel()) return;
  if (ok) userName = std::string(session) + kChannelSuffix;
  platformLoginState = ok ? PlatformLoginState::SignedIn : PlatformLoginState::Failed;
  // The boot would lose its place; the answer is acted on when the game server is connected.
  if (!booting) setState(ok ? SceneState::ESS_CHANNEL_ACCEPTED : SceneState::ESS_CHANNEL_REFUSED);
}

void Global::saveLastLoginStyle(LastLoginStyle style) {
  if (style == loginStyle) return;
  loginStyle = style;
  settings().setInteger(setting::kLastLoginStyle, style);
}

void Global::saveLastLoginServer() { settings().setText(setting::kLastLoginServerName, serverName); }

void Global::saveLastLoginAccountAndpwd() {
  settings().setText(setting::kUserName, userName);
  settings().setSecret(setting::kPassword, password);
  // A device account that has been bound is reached by its name from now on.
  if (signInWay_ == SignInWay::Device && !userName.empty()) signInWay_ = SignInWay::Account;
}

void Global::saveUniqueNumber(uint64_t number) {
  uniqueNumber = std::to_string(number);
  settings().setText(setting::kUniqueNumber, uniqueNumber);
}

}  // namespace game
