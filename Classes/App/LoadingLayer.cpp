/*
 * Runs the boot as a state machine: update() looks at the scene state in global() each frame and
 * takes the step that belongs to it. States in which the boot waits have no case; the answer to a
 * request, a closed dialog or a finished worker moves them on. Downloads and table loading run on
 * workers, which report progress straight to the bar and leave other changes to the engine thread.
 * An optional full download leads back to the announcement, while the differential update leads on
 * to the tables.
 */
#include "Classes/App/LoadingLayer.h"

#include "Classes/Bridge/AndroidInterface.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/App.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Login.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/MyDirectoryProxy.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Data/Texts.h"
#include "Classes/Layers/Common/Toolkit/LoadingProgerssBarThreadSafe.h"
#include "Classes/Update/CVersion.h"
#include "engine/base/EngineThread.h"
#include "engine/base/Files.h"
#include "engine/scene/Director.h"
#include "net/NetworkManager.h"

namespace game {
namespace {

using engine::guard;
using engine::Point;
using engine::Ref;
using enum SceneState::EnumSceneState;

// Dictionary texts.
constexpr int kTextUpdating = 1729;
constexpr int kTextVersionClosed = 1731;
constexpr int kTextUpdated = 1736;
constexpr int kTextLoadingTables = 1737;
constexpr int kTextDownloading = 1739;

constexpr char kBackground[] = "background/mainBK.jpg";
constexpr char kMusic[] = "sound_android/login.mp3";
constexpr Point kStatusPlace{480, 120};
constexpr float kStatusFontSize = 40;
constexpr engine::Outline kStatusOutline{{46, 17, 0}, 2};
constexpr float kReasonFontSize = 22;
constexpr float kBarBottom = 50;
constexpr size_t kLongestReason = 255;
// For the player to read why an update is left out.
constexpr double kReasonSeconds = 3;

// Entries of the server list that are no game servers.
constexpr char kAnnouncementEntry[] = "Announcement";
constexpr char kResourceEntry[] = "Resource";
// The resource version by which the directory turns this client away.
constexpr char kClosedVersion[] = "0";

CVersion& versions() { return *CVersion::GetSingletonPtr(); }

ResourceManager& resources() { return *ResourceManager::instance(); }

// The heading is 15 characters long and counts towards the limit, so 240 are left for the message.
std::string updateFailure(const std::string& message) {
  return ("update failed:\n" + message).substr(0, kLongestReason);
}

// Null when a reconnection has failed; the boot then starts over.
MyDirectoryProxy* directoryOrReconnect() {
  // A caller must check the result before it sets its own waiting state, or it would overwrite
  // ESS_START and the boot would wait for an answer to a request never sent.
  if (!global().directoryProxy()) global().setState(ESS_START);
  return global().directoryProxy();
}

const FillHooks fill([] { hook::createBootScene = &LoadingLayer::scene; });

}  // namespace

LoadingLayer::LoadingLayer() : self_(this) {}

// Defined here because the header only declares LoadingProgerssBarThreadSafe, and releasing bar_
// needs the whole type.
LoadingLayer::~LoadingLayer() = default;

Ref<engine::Scene> LoadingLayer::scene() {
  const auto scene = engine::Scene::create();
  scene->add(create());
  return scene;
}

bool LoadingLayer::init() {
  Layer::init();
  // A missing picture is no reason to stop; the boot then runs without a background.
  if (const auto background = engine::Sprite::create(kBackground)) {
    background->setAnchor({});
    add(background);
  }
  engine::files().makeFolder(engine::files().writableFolder());
  global().sound().playMusic(kMusic, true);
  everyFrame();
  AndroidInterface::getInstane()->hideFloatButton();
  global().floatButtonHidden = true;
  // Already now, for what the scene before this one does as it leaves.
  global().booting = true;
  return true;
}

void LoadingLayer::onEnter() {
  Layer::onEnter();
  global().booting = true;
  // The state is global and may still hold the last step of an earlier boot.
  global().setState(ESS_START);
}

// No worker of this boot may run beside one of the next.
void LoadingLayer::onExit() {
  resources().Stop();
  // Assigning an empty thread joins the old one. The loader looks at no stop token, so leaving the
  // scene during ESS_LOADING_TABLES waits until the tables are read.
  tableLoader_ = {};
  global().booting = false;
  Layer::onExit();
}

void LoadingLayer::update(float) {
  switch (global().state()) {
    case ESS_START:
      return connectDirectory();
    case ESS_DIRECTORY_CONNECTED:
      return askVersion();
    case ESS_VERSION_RECEIVED:
      return askUniqueNumber();
    case ESS_ASK_SERVER_LIST:
      return askServerList();
    case ESS_DOWNLOAD_ALL:
      return startFullDownload();
    case ESS_DOWNLOAD_ALL_DONE:
      return finishFullDownload();
    case ESS_SHOW_ANNOUNCEMENT:
      return showAnnouncement();
    case ESS_CHECK_UPDATE:
      return startUpdate();
    case ESS_UPDATE_DONE:
      return global().setState(ESS_LOAD_TABLES);
    case ESS_LOAD_TABLES:
      return CreateLoadTableThread();
    case ESS_LOADING_TABLES:
      // The worker doesn't set the scene state itself; it raises this flag, and the state changes
      // here on the engine thread.
      if (tablesLoaded_) global().setState(ESS_TABLES_LOADED);
      return;
    case ESS_TABLES_LOADED:
      return finishTables();
    case ESS_LOGON:
      return hook::openLogin(false);
    case ESS_LOGON_BY_ACCOUNT:
      return hook::openLogin(true);
    case ESS_STOPPED:
      // There is nothing to do here but try again, whichever button the player chose.
      if (!global().isNetworkDialogShown()) global().setState(ESS_START);
      return;
    default:
      return;
  }
}

void LoadingLayer::connectDirectory() {
  global().setState(ESS_CONNECTING_DIRECTORY);
  // The configuration may have no address, and the lookup then gives null.
  const char* address = TableHelper::GetGameConfig(Texts::kDirectoryAddressKey);
  net::NetworkManager::Instance().Connect(kDirectoryConnection, address ? address : "", net::kDealerSocket,
                                          false, "");
}

void LoadingLayer::askVersion() {
  MyDirectoryProxy* directory = directoryOrReconnect();
  if (!directory) return;
  // Set before the request goes out, as onVersion() sets the next state and must not be
  // overwritten by this one.
  global().setState(ESS_WAIT_VERSION);
  directory->GetVersion(versions().GetGameVer(),
                        guard(this, std::bind_front(&LoadingLayer::onVersion, this)));
}

void LoadingLayer::onVersion(const std::string& serverVersion) {
  global().setState(ESS_VERSION_RECEIVED);
  versions().GetServerFullVersion() = serverVersion;
  global().statBehavior(kStepVersionReceived);
  // stopWith() turns the frame updates off, so the ESS_VERSION_RECEIVED set above is not acted on
  // for a closed client.
  if (versions().GetServerResourceVer() == kClosedVersion) stopWith(localText(kTextVersionClosed));
}

void LoadingLayer::askUniqueNumber() {
  // A device asks for its number once; when one is known already the boot goes straight on to the
  // server list.
  if (!global().uniqueNumber.empty()) return global().setState(ESS_ASK_SERVER_LIST);
  MyDirectoryProxy* directory = directoryOrReconnect();
  if (!directory) return;
  global().setState(ESS_WAIT_UNIQUE_NUMBER);
  directory->GetUniqueNumber(0, guard(this, std::bind_front(&LoadingLayer::onUniqueNumber, this)));
}

void LoadingLayer::onUniqueNumber(unsigned long long number) {
  // An empty reply reads as 0, which would make this device one with all others that got it.
  if (number == 0) return net::NetworkManager::Instance().NotifyServiceUnavaliable(kDirectoryConnection);
  // Saved before the state moves on, so that a later boot finds it and skips the request.
  global().saveUniqueNumber(number);
  global().setState(ESS_ASK_SERVER_LIST);
  global().statBehavior(kStepDeviceNumberReceived);
}

void LoadingLayer::askServerList() {
  MyDirectoryProxy* directory = directoryOrReconnect();
  if (!directory) return;
  global().setState(ESS_WAIT_SERVER_LIST);
  directory->GetServerList(versions().GetGameVer(),
                           guard(this, std::bind_front(&LoadingLayer::onServerList, this)));
}

void LoadingLayer::onServerList(const ServerList& list) {
  // A directory that has answered names the resource server at least.
  if (list.servers().empty())
    return net::NetworkManager::Instance().NotifyServiceUnavaliable(kDirectoryConnection);
  Global& shared = global();
  // The list may arrive more than once, since a reconnection starts the boot over. Both are
  // emptied so that old entries don't mix with new ones.
  shared.announcementAddress.clear();
  shared.serverList.Clear();
  for (const auto& entry : list.servers()) {
    if (entry.name() == kAnnouncementEntry) {
      // The first announcement entry counts and later ones are ignored, whereas a later resource
      // entry replaces the one before it.
      if (shared.announcementAddress.empty()) shared.announcementAddress = entry.address();
    } else if (entry.name() == kResourceEntry) {
      resources().SetResourceURL(entry.address());
    } else {
      *shared.serverList.add_servers() = entry;
    }
  }
  shared.setState(ESS_SHOW_ANNOUNCEMENT);
  shared.statBehavior(kStepServerListReceived);
  // A server chosen earlier is kept. Otherwise the first game server becomes the default, if the
  // list holds one besides the special entries.
  if (shared.serverName.empty() && shared.serverList.servers_size() > 0) {
    shared.setServerNameAddr(shared.serverList.servers(0).name());
  }
}

void LoadingLayer::showAnnouncement() {
  // Made once and kept, because the boot can pass here again after a full download or a
  // reconnection.
  if (!announcement_) {
    announcement_ = hook::createAnnouncement();
    add(announcement_);
  }
  // One that has been closed already would never move the boot on again.
  global().setState(announcement_->parent() ? ESS_ANNOUNCEMENT_SHOWN : ESS_CHECK_UPDATE);
}

void LoadingLayer::startUpdate() {
  // With nothing to update, neither the bar nor a worker is started, and the next frame goes on to
  // the tables.
  if (!resources().CheckUpdate()) return global().setState(ESS_UPDATE_DONE);
  global().setState(ESS_UPDATING);
  resources().UpdatePrepare();
  createDownloadProgressBar(kTextUpdating);
  fetchList(ResourceManager::kDifferential);
}

void LoadingLayer::startFullDownload() {
  global().setState(ESS_DOWNLOADING_ALL);
  createDownloadProgressBar(kTextDownloading);
  fetchList(ResourceManager::kFull);
}

void LoadingLayer::fetchList(ResourceManager::Mode mode) {
  // The callback carries the weak self_ instead of `this`, as the layer may be gone by the time
  // the list arrives. It is tested inside the inner lambda, on the engine thread, where the layer
  // is then used.
  resources().fetchListOnWorker(mode, [self = self_, mode](bool arrived) {
    engine::runOnEngineThread([self, mode, arrived] {
      if (self) arrived ? self->downloadFiles(mode) : self->skipDownload(mode);
    });
  });
}

void LoadingLayer::downloadFiles(ResourceManager::Mode mode) {
  // The delegate has to be in place before the download starts, or its first reports would have
  // nobody to go to.
  resources().setDelegate(this);
  mode == ResourceManager::kFull ? resources().StartDownloadAllFiles() : resources().StartUpdateAll();
}

// The game goes on with the resources that it has, and the next start tries again.
void LoadingLayer::skipDownload(ResourceManager::Mode mode) {
  const std::string list = mode == ResourceManager::kFull ? versions().GenAllFileMd5ListName()
                                                          : versions().GenMd5DiffListFileName();
  showStatus(updateFailure("download " + list + " failed!"), kReasonFontSize);
  once("skip", kReasonSeconds, [this] { endDownload(); });
}

void LoadingLayer::endDownload() {
  // Both kinds of download end here, successful or skipped, and the current state tells them
  // apart. ESS_DOWNLOADING_ALL leads to finishFullDownload(); anything else counts as the end of
  // the differential update. The state must therefore not change while a download runs.
  global().setState(global().state() == ESS_DOWNLOADING_ALL ? ESS_DOWNLOAD_ALL_DONE : ESS_UPDATE_DONE);
}

void LoadingLayer::finishFullDownload() {
  // The members are emptied as well as the nodes removed. Otherwise createDownloadProgressBar()
  // would take the old bar for a present one and return, and showStatus() would write to a label
  // that is no longer on the screen.
  if (status_) std::exchange(status_, nullptr)->remove();
  if (bar_) std::exchange(bar_, nullptr)->remove();
  global().setState(ESS_SHOW_ANNOUNCEMENT);
}

void LoadingLayer::onProgress(int percent) {
  // Runs on the worker's own thread, which is why the bar is of the thread-safe kind. It takes a
  // fraction: 45 percent becomes 0.45.
  if (bar_) bar_->updatePercent(percent / 100.f);
}

void LoadingLayer::onSuccess() {
  onProgress(100);
  // The label and the scene state are not left to the worker, so this part moves to the engine
  // thread. The layer may have gone in the meantime.
  engine::runOnEngineThread([self = self_] {
    if (!self) return;
    self->showStatus(kTextUpdated);
    self->endDownload();
  });
}

void LoadingLayer::onError(const char* message) {
  // The text is built into a string here, before the hop, because the caller's pointer need not be
  // valid when the lambda runs.
  engine::runOnEngineThread([self = self_, reason = updateFailure(message)] {
    if (self) self->stopWith(reason);
  });
}

void LoadingLayer::CreateLoadTableThread() {
  global().setState(ESS_LOADING_TABLES);
  createDownloadProgressBar(kTextLoadingTables);
  // Needed besides the call above, which returns early when the bar of an update is still there
  // and would leave that update's text standing.
  showStatus(kTextLoadingTables);
  // A plain `this` is enough here, since onExit() and the destructor both join the thread before
  // the layer goes. The bar must exist by now, because the worker reads bar_ without a lock.
  tableLoader_ = std::jthread([this] {
    onProgress(0);
    GetTable().loadTables([this](int percent) { onProgress(percent); });
    onProgress(100);
    // Must stay the last statement: once update() sees the flag, the engine thread goes on to use
    // the tables.
    tablesLoaded_ = true;
  });
}

void LoadingLayer::finishTables() {
  global().groupStagesByChapter();
  hook::initWinHouseActivityLottory();
  global().setState(global().startsWithAccountLogin ? ESS_LOGON_BY_ACCOUNT : ESS_LOGON);
}

void LoadingLayer::createDownloadProgressBar(int textId) {
  // One bar serves the update and the table loading after it. When it exists already, the text is
  // not changed either.
  if (bar_) return;
  showStatus(textId);
  bar_ = LoadingProgerssBarThreadSafe::create();
  bar_->setAnchor({0.5f, 0});
  bar_->setPosition({size().width / 2, kBarBottom});
  add(bar_, 0, kBarTag);
}

void LoadingLayer::showStatus(int textId) { showStatus(localText(textId), kStatusFontSize); }

void LoadingLayer::showStatus(std::string_view text, float fontSize) {
  if (!status_) {
    status_ = engine::Label::create(
        {}, {.font = getDefaultFont(), .outline = kStatusOutline, .hAlign = engine::HAlign::Center});
    status_->setPosition(kStatusPlace);
    // Above the figures that run along the bar.
    add(status_, 1);
  }
  // Set every time, because the same label shows ordinary messages at size 40 and reasons at 22.
  status_->setFontSize(fontSize);
  status_->setText(text);
}

// The reason stays in the status line, so that the screen still says why after the dialog is closed.
void LoadingLayer::stopWith(std::string_view reason) {
  // No state is acted on from here on, so closing the dialog doesn't resume the boot.
  everyFrame(false);
  showStatus(reason, kReasonFontSize);
  add(hook::createConfirmDialog(reason, touchPriority() - 1, {}));
}

}  // namespace game
