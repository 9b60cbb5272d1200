// What the game does about the network's events: proxies, the waiting overlay and failures.
#include <algorithm>

#include "Classes/Core/Account.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/InfoLog.h"
#include "Classes/Core/MyDirectoryProxy.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/PopUpHold.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "DataContract.pb.h"
#include "Protocol/Method.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Notices.h"
#include "net/NetworkManager.h"
#include "net/SimpleEncrypter.h"

namespace game {
namespace {

using engine::director;

constexpr int kTextNetworkError = 2168;
constexpr double kFarewellSeconds = 2;

// A service other than these three never raises the overlay. A Game method that is missing from
// the method table counts as not silent, so it does raise it.
bool raisesOverlay(const std::string& service, const std::string& method) {
  if (service != "Game") return service == "Directory" || service == "Login";
  const net::Method* called = net::findMethod(service, method);
  return !called || !called->silent;
}

// ESS_STOPPED belongs here because onServiceUnavailable puts a halted boot there, and the next
// directory connection has to set that boot going again.
bool waitsForDirectory(SceneState::EnumSceneState state) {
  return state == SceneState::ESS_CONNECTING_DIRECTORY || state == SceneState::ESS_WAIT_VERSION ||
         state == SceneState::ESS_WAIT_UNIQUE_NUMBER || state == SceneState::ESS_WAIT_SERVER_LIST ||
         state == SceneState::ESS_STOPPED;
}

bool isShown(const engine::Weak<engine::Node>& node) { return node && node->isOnStage(); }

engine::Ref<engine::Node> createFarewellBox(std::string_view text, const std::function<void()>& onClose) {
  if (GetTable().isLoaded()) return hook::createMessageBox(text, touch_priority::kFarewell, onClose);
  // A message box is built from table rows, which the first boot does not have yet.
  const auto dialog = hook::createConfirmDialog(text, touch_priority::kFarewell, onClose);
  // This runs onClose after two seconds, so the session ends even when the player leaves the
  // dialog alone.
  if (dialog) dialog->once("close", kFarewellSeconds, onClose);
  return dialog;
}

net::NetworkManager& network() { return net::NetworkManager::Instance(); }

// By then the answer has been dealt with, and the show that it brings holds the queue itself.
void resumePopUpsNextFrame() { const PopUpHold untilThen; }

}  // namespace

// The network outlives this object, so every callback is tied to something that dies with it.
void Global::registerNetworkCallbacks() {
  // This object holds sceneState_, so a callback guarded by it falls silent once the state is
  // gone. The clock and the fault logger capture nothing and need no guard.
  const auto whileAlive = [this](auto callback) { return engine::guard(sceneState_, callback); };
  network().SetClock([] { return net::TimePoint(engine::clock().steady()); });
  network().OnPeerConnected(whileAlive(
      [this](const std::string& name, net::Connection* connection) { onPeerConnected(name, connection); }));
  network().RegisterNetworkErrorCallback(whileAlive([this](uint32_t) { onNetworkError(); }));
  network().OnServiceUnavailable(whileAlive([this](const std::string&) { onServiceUnavailable(); }));
  network().RegisterSilenceCallback(whileAlive([this](const std::string& service) {
    if (service != kDirectoryConnection) questionLink();
  }));
  network().RegisterRecievedCallback(whileAlive([this](bool, const std::string& service, const std::string&) {
    if (service != kDirectoryConnection) heardServer();
  }));
  network().RegisterLinkRenewedCallback(whileAlive([this](const std::string& name) { onLinkRenewed(name); }));
  network().RegisterResumeCallback(whileAlive([this](const std::string& name) { onSessionResume(name); }));
  network().RegisterFaultLogger(
      [](const std::string& text) { engine::log(engine::LogLevel::Warning, "network", "%s", text.c_str()); });
  // Only the debt is noted here. The frame pump pays it later through renewSignInIfOwed, outside
  // this callback.
  network().RegisterSignedOutCallback(whileAlive([this](const std::string& service) {
    if (service == "Game" || service == "Chat") signInOwed_ = true;
  }));
  network().RegisterEmptyReplyCallback(whileAlive([](const std::string& service) {
    if (service == "Game") hook::doubtSignIn();
  }));
  network().RegisterDeedCallback(whileAlive([](net::Deed deed) { hook::noteDeed(deed); }));
  network().RegisterWaitCallback(whileAlive(
      [this](bool waiting, uint32_t packetId, const std::string& service, const std::string& method) {
        waiting ? onRequestSent(packetId, service, method) : onRequestEnded(packetId);
      }));
  director().setSceneChangedHook(whileAlive([this](engine::Scene& scene) { onSceneChanged(scene); }));
}

void Global::connectGameServer() {
  network().Connect(kGameConnection, getServerAddr(), net::kDealerSocket, false, net::SimpleEncrypter::kName);
}

// The proxy was built on the connection, so it gives up its replies and goes before the connection
// is closed.
void Global::disconnectGameServer() {
  if (serverProxy_) serverProxy_->Clear();
  serverProxy_.reset();
  network().Disconnect(kGameConnection);
}

// Callers get a link even without a connection. The dead end lasts only until the end of the tick,
// so the reference must not be kept beyond it.
ServerLink& Global::linkForRequests() {
  if (serverProxy_) return *serverProxy_;
  if (!deadEnd_) {
    deadEnd_ = std::make_unique<ServerLink>(nullptr);
    network().RegisterEndTickCallback(engine::guard(sceneState_, [this] { deadEnd_.reset(); }));
  }
  return *deadEnd_;
}

// The proxies stay, but the requests they forget will not lower the waiting count any more, so it
// is set back to zero here.
void Global::dropPendingReplies() {
  if (serverProxy_) serverProxy_->Clear();
  if (directoryProxy_) directoryProxy_->Clear();
  resetWaiting();
}

void Global::forgetOutage() {
  signInOwed_ = false;
  outageIsTold_ = false;
  isTryQueued_ = false;
  link_ = Link::Sound;
}

void Global::dropConnections() {
  forgetOutage();
  dropPendingReplies();
  disconnectGameServer();
  directoryProxy_.reset();
  network().Disconnect(kDirectoryConnection);
}

// The proxies outlive this call until enterForeground replaces them. Meanwhile isSignedIn is false
// because of inBackground_.
void Global::enterBackground() {
  dropPendingReplies();
  forgetOutage();
  inBackground_ = true;
  network().Pause();
}

// The old proxies must go before Resume, which may connect at once and have onGameConnected store
// a new one. A reset after it would throw that away.
void Global::enterForeground() {
  dropPendingReplies();
  serverProxy_.reset();
  directoryProxy_.reset();
  network().Resume();
  // With a game proxy the flag stays up until the sign-in is renewed. Without one there is nothing
  // to renew, so it would never fall.
  if (!serverProxy_) inBackground_ = false;
}

void Global::onPeerConnected(const std::string& name, net::Connection* connection) {
  name == kDirectoryConnection ? onDirectoryConnected(connection) : onGameConnected(connection);
}

void Global::onDirectoryConnected(net::Connection* connection) {
  if (directoryProxy_) directoryProxy_->Clear();
  directoryProxy_ = std::make_unique<MyDirectoryProxy>(connection);
  // A boot that has its answers already goes on where it is.
  if (booting && waitsForDirectory(state())) {
    if (networkDialog_) networkDialog_->remove();
    setState(SceneState::ESS_DIRECTORY_CONNECTED);
  }
  // This needs the proxy stored above. A reconnection reports nothing new, since statBehavior
  // skips steps that are not beyond the stored one.
  statBehavior(kStepDirectoryConnected);
}

void Global::onGameConnected(net::Connection* connection) {
  if (serverProxy_) serverProxy_->Clear();
  serverProxy_ = hook::createServerProxy(connection);
  // The hook may supply no proxy of its own, and then a plain ServerLink serves. Either is in
  // place before the state changes, so whatever the new state sends has a link.
  if (!serverProxy_) serverProxy_ = std::make_unique<ServerLink>(connection);
  switch (platformLoginState) {
    case PlatformLoginState::None:
      return setState(SceneState::ESS_GAME_CONNECTED);
    case PlatformLoginState::SignedIn:
      return setState(SceneState::ESS_CHANNEL_ACCEPTED);
    case PlatformLoginState::Failed:
      return setState(SceneState::ESS_CHANNEL_REFUSED);
  }
}

void Global::onSessionResume(const std::string& name) {
  logInfo("~~~ RegisterResumeCallback name:" + name);
  if (name != kGameConnection) return;
  resetWaiting();
  // The debt is set before the attempt, so if this try fails the frame pump still finds a sign-in
  // to renew.
  signInOwed_ = true;
  renewSignIn();
}

bool Global::isNetworkDialogShown() const { return isShown(networkDialog_); }

bool Global::isFarewellShown() const { return isShown(farewell_); }

void Global::onServiceUnavailable() {
  engine::Scene* scene = director().running();
  // Requests that fail together tell the player once.
  if (scene && !isNetworkDialogShown()) {
    const auto onClose = [this] {
      networkDialog_ = {};
      // He asks for the next try.
      renewalPause_ = {};
      // Requests made while the dialog was up were counted, but placeWaitingLayer kept the overlay
      // away. It comes back now, and only because networkDialog_ was emptied first.
      if (waitingCount_ > 0) placeWaitingLayer(director().running());
    };
    const auto dialog = hook::createConfirmDialog(localText("your_network_is_unavailable"),
                                                  touch_priority::kNetworkDialog, onClose);
    scene->add(dialog, scene_z::kTop);
    networkDialog_ = dialog;
    outageIsTold_ = true;
  }
  // A boot that already has its directory answers keeps its state. In all other cases the state
  // becomes ESS_STOPPED.
  if (!booting || waitsForDirectory(state())) setState(SceneState::ESS_STOPPED);
  resetWaiting();
  hook::dropAssistingFriend();
}

// Unlike an unavailable service, which leaves the player where he is, this ends the session and
// boots again.
void Global::onNetworkError() { showFarewell(localText(kTextNetworkError)); }

// The first farewell wins: while one is on stage, later texts are dropped. Without a running scene
// nothing is shown.
void Global::showFarewell(std::string_view text) {
  engine::Scene* scene = director().running();
  if (!scene || isShown(farewell_)) return;
  const auto box = createFarewellBox(text, [this] { reloginAtEndOfTick(); });
  if (!box) return;
  box->setPosition({scene->size().width / 2, scene->size().height / 2});
  scene->add(box, scene_z::kFarewell);
  farewell_ = box;
}

void Global::onRequestSent(uint32_t packetId, const std::string& service, const std::string& method) {
  // Without a game proxy such a request went to the dead end. It must neither raise the overlay
  // nor be remembered as the way the player signed in.
  const bool isDropped = !serverProxy_ && service != kDirectoryConnection;
  if (isDropped) return;
  noteSignInWay(method);
  // Quiet requests are left out of countedRequests_, so their end lowers nothing. The sign-in way
  // is noted before this test, so it is kept for them too.
  if (asksQuietly_ || !raisesOverlay(service, method)) return;
  countedRequests_.insert(packetId);
  showLoadingLayer();
}

// Quietness is inherited: askQuietly(false) inside askQuietly(true) stays quiet, and the old value
// returns afterwards. It covers only requests sent while `ask` runs, not those sent later from
// their replies.
void Global::askQuietly(bool quietly, const std::function<void()>& ask) {
  const bool before = std::exchange(asksQuietly_, quietly || asksQuietly_);
  ask();
  asksQuietly_ = before;
}

void Global::onRequestEnded(uint32_t packetId) {
  if (countedRequests_.erase(packetId) > 0) hideLoadingLayer();
}

void Global::onSceneChanged(engine::Scene& scene) {
  if (waitingCount_ > 0) placeWaitingLayer(&scene);
  // The box has left with its scene and will never close, but the session is over all the same.
  if (farewell_ && farewell_->parent() && !farewell_->isOnStage()) reloginAtEndOfTick();
}

// Null only takes the layer down. The count is left alone, so a layer held back by a dialog can be
// placed later.
void Global::placeWaitingLayer(engine::Scene* scene) {
  if (!waitingLayer_) return;
  waitingLayer_->remove();
  // Once the session is over or the network gone, the player must be able to confirm that.
  if (scene && !isShown(farewell_) && !isNetworkDialogShown()) scene->add(waitingLayer_, scene_z::kTop);
}

void Global::showLoadingLayer() {
  if (waitingCount_++ == 0) placeWaitingLayer(director().running());
}

// With two requests out, the first end brings the count from 2 to 1 and the layer stays; the
// second brings it to 0 and removes it. A call at 0 changes nothing, so the count never turns
// negative.
void Global::hideLoadingLayer() {
  if (waitingCount_ == 0 || --waitingCount_ > 0) return;
  placeWaitingLayer(nullptr);
  resumePopUpsNextFrame();
}

// Requests that are still out no longer count, so their replies take nothing off later ones.
void Global::resetWaiting() {
  countedRequests_.clear();
  waitingCount_ = 0;
  placeWaitingLayer(nullptr);
  resumePopUpsNextFrame();
}

void Global::setLoadingLayerVisible(bool visible) {
  if (waitingLayer_) waitingLayer_->setVisible(visible);
}

void Global::addTempBlockingLayer() {
  engine::Scene* scene = director().running();
  // The tag allows one blocker per scene, so repeated calls do not stack and a single removal is
  // enough.
  if (!scene || scene->child(scene_tag::kTemporaryBlocker)) return;
  scene->add(hook::createBlockLayer(touch_priority::kTemporaryBlocker), 0, scene_tag::kTemporaryBlocker);
}

void Global::removeTempBlockingLayer() {
  if (engine::Node* blocker = sceneChild(scene_tag::kTemporaryBlocker)) blocker->remove();
}

}  // namespace game
