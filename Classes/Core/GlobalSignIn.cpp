// Keeps the player signed in. A phone's link stalls, breaks, or dies without a word, and the server takes
// whoever speaks on a new one for a stranger.
#include "Classes/Core/Account.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/InfoLog.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/LocalText.h"
#include "DataContract.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Notices.h"
#include "engine/scene/Touch.h"
#include "net/NetworkManager.h"

namespace game {
namespace {

using namespace std::chrono_literals;

constexpr int kTextNetworkError = 2168;
constexpr int kOwnUserInfo = 0;
// A sound link answers a short question well within this.
constexpr engine::Clock::Duration kPatience = 3s;
// A server that forgets the player again and again is asked to remember him this often.
constexpr engine::Clock::Duration kBetweenReminders = 1min;
constexpr engine::Clock::Duration kIdleTime = 30s;
// The reply may still come, when the link moves again.
constexpr bool kKeepPending = false;

// Then the player may be playing on another device, which a sign-in would throw out.
bool isPlayerAway() {
  const auto lastTouch = engine::touches().lastLanding();
  return lastTouch && engine::clock().steady() - *lastTouch > kIdleTime;
}

}  // namespace

// The last sign-in that was tried is the one that let the player in.
void Global::noteSignInWay(const std::string& method) {
  constexpr std::pair<const char*, SignInWay> kWays[] = {{"LoginByMac", SignInWay::Device},
                                                         {"LoginByUserNamePwd", SignInWay::Account},
                                                         {"LoginUCBySid", SignInWay::Channel}};
  for (const auto& [name, way] : kWays) {
    if (method != name) continue;
    signInWay_ = way;
    nextReminder_ = {};
  }
}

void Global::heardServer() {
  lastHeard_ = engine::clock().steady();
  outageIsTold_ = false;
  if (link_ == Link::Questioned) link_ = Link::Sound;
}

// A request has got no answer. One slow reply says little about the link, so the next question decides.
void Global::questionLink() {
  const engine::Clock::Duration now = engine::clock().steady();
  const std::chrono::milliseconds waited(net::NetworkManager::Instance().GetServiceUnreacherableDuration());
  if (!isInGame() || !isSignedIn() || now - lastHeard_ < waited) return;
  link_ = Link::Questioned;
  answerDue_ = now + kPatience;
  server().GetPlayerExFlag(
      0, [](const Int32ArrayResult&) {}, [] { return kKeepPending; });
}

void Global::onLinkRenewed(const std::string& name) {
  if (name == kGameConnection && isInGame()) giveUpLink();
}

void Global::giveUpLink() {
  link_ = Link::Dead;
  signInOwed_ = true;
  if (serverProxy_) serverProxy_->giveUpRequests();
}

void Global::renewSignInIfOwed() {
  const engine::Clock::Duration now = engine::clock().steady();
  if (link_ == Link::Questioned && now >= answerDue_) giveUpLink();
  // Without a network, the last try lies in the transport's queue and would go out by itself one day.
  if (isPlayerAway() && std::exchange(isTryQueued_, false)) connectGameServer();
  if (!signInOwed_ || isNetworkDialogShown() || !renewalPause_.isOver() || isPlayerAway()) return;
  if (link_ == Link::Dead || now >= nextReminder_) renewSignIn();
}

void Global::endRenewal(int error) {
  signInOwed_ = false;
  link_ = Link::Sound;
  // A player who has yet to name his character gets the second code.
  if (error != ERR_OK && error != ERR_NAME_IN_USE) {
    const std::string text = signInErrorText(error);
    return showFarewell(text.empty() ? localText(kTextNetworkError) : text);
  }
  inBackground_ = false;
  nextReminder_ = engine::clock().steady() + kBetweenReminders;
  // Requests were refused while the sign-in was lost, and replies and pushes have gone with the old
  // connection.
  hook::doubtState();
  engine::notices().post(notice::kSignedInAgain);
}

// The player is told of an outage once; then he goes on with what needs no server, and the next tries disturb
// nobody.
bool Global::giveUpRenewal() {
  renewal_.reset();
  link_ = Link::Dead;
  isTryQueued_ = true;
  renewalPause_.begin();
  if (!outageIsTold_) onServiceUnavailable();
  return kKeepPending;
}

void Global::renewSignIn() {
  // Signing in again after a kick-off would throw the other device out.
  if (!serverProxy_ || !renewal_.expired() || isFarewellShown()) return;
  if (!isInGame()) {
    signInOwed_ = false;
    inBackground_ = false;
    return;
  }
  // That also ends the old session: nothing that is still on its way there takes effect any more.
  if (std::exchange(link_, Link::Sound) == Link::Dead) connectGameServer();
  const auto running = std::make_shared<bool>();
  renewal_ = running;
  isTryQueued_ = false;
  const auto onSilence = [this] { return giveUpRenewal(); };
  const auto readUserInfo = [this, running, onSilence](const ErrorCodes& error) {
    logInfo("~~~~ LoginUCOnPause");
    isTryQueued_ = false;
    if (error != ERR_OK) return endRenewal(error);
    const auto onUserInfo = [this, running](const UserInfoMsg& reply) {
      logInfo("~~~~ GetUserInfo");
      // Forgotten again at once.
      if (reply.error() == ERR_NOT_LOGIN) return renewalPause_.begin();
      endRenewal(reply.error());
    };
    server().GetUserInfo(kOwnUserInfo, onUserInfo, onSilence);
  };
  askQuietly(outageIsTold_, [&] {
    switch (signInWay_) {
      case SignInWay::None:
        return;
      case SignInWay::Device:
        return server().LoginByMac(uniqueNumber, readUserInfo, onSilence);
      case SignInWay::Account:
        return LoginByUserNamePwd(readUserInfo, onSilence);
      case SignInWay::Channel:
        return server().LoginUCOnPause(userName, readUserInfo, onSilence);
    }
  });
}

}  // namespace game
