#pragma once

#include <atomic>
#include <cstdint>
#include <deque>
#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "Classes/Core/GrowingPause.h"
#include "Classes/Core/SceneState.h"
#include "Common.pb.h"

enum ErrorCodes : int;

namespace analytics {
class AnalyticsAccount;
}
namespace engine {
class Animation;
class Sprite;
}  // namespace engine
namespace net {
class Connection;
}

namespace game {

class MyDirectoryProxy;
class ServerLink;
class SoundSystem;
class VideoPlayerLayerDelegate;

inline constexpr char kDirectoryConnection[] = "Directory";
inline constexpr char kGameConnection[] = "Login&Game";

// How the account last signed in, as it is stored. The channel counts as the device.
enum LastLoginStyle : int { kLoginByDevice = 0, kLoginByAccount = 1 };

// What the channel's sign-in window answered, until the login screen has acted on it.
enum class PlatformLoginState { None, SignedIn, Failed };

// Pop-ups that must not overlap. The argument is the id of the mission, story or guide.
enum class PopUpKind { MissionComplete = 1, Story = 2, Guide = 3, Share = 4 };
struct PopUp {
  PopUpKind kind;
  int argument = 0;
};

// How far a new installation has come; the directory hears of each step once.
enum StartUpStep : int {
  kStepDirectoryConnected = 10,
  kStepVersionReceived = 20,
  kStepDeviceNumberReceived = 30,
  kStepServerListReceived = 40,
  kStepCharacterCreated = 100,
  kStepFirstHeroChosen = 200,
};

// What the whole client shares and the player model does not hold: the connections, the account, the server's
// clock, the waiting overlay and the queue of pop-ups. Engine thread only.
class Global {
 public:
  static constexpr int kNoLadderAwardTime = std::numeric_limits<int>::max();

  // Made on first use.
  static Global* sharedGlobal();
  static bool exists();
  // Ends the game: drops all scenes, the connections, the player and this object.
  static void shutDown();

  // Loads the dictionary and the versions, then starts the boot scene, the network pump and its callbacks.
  void Init();
  void PrepareRunScene();
  // Drops both connections and the player, and boots again. Not from inside a reply or push: use
  // `reloginAtEndOfTick` or `showFarewell` there.
  void clearForRelogin();
  void reloginAtEndOfTick();
  // Shows why the session is over, above everything; when the box closes, the game boots again.
  void showFarewell(std::string_view text);

  // The boot and login state.
  SceneState::EnumSceneState state() const { return sceneState_->getCurSceneState(); }
  void setState(SceneState::EnumSceneState state);
  SceneState& sceneState() const { return *sceneState_; }

  // Connections. Both proxies are null while not connected; requests go through `server()` of ServerLink.h.
  ServerLink* serverProxy() const { return serverProxy_.get(); }
  MyDirectoryProxy* directoryProxy() const { return directoryProxy_.get(); }
  // Connects "Login&Game" to the chosen server. The proxy exists when this returns, unless the address is
  // bad.
  void connectGameServer();
  // Forgets that connection and the replies that it still owes. Not from inside one of them.
  void disconnectGameServer();
  void setServerNameAddr(std::string name) { serverName = std::move(name); }
  // Empty when the chosen server is not in the list.
  std::string getServerAddr() const;
  bool isNetworkDialogShown() const;

  // Leaving closes every socket; returning reconnects and signs in again the way the player did.
  void enterBackground();
  void enterForeground();
  // Once a frame: a sign-in that was lost is renewed, one try at a time, while no network dialog is up and
  // the player is there.
  void renewSignInIfOwed();
  // False while the server may know nobody on this connection.
  bool isSignedIn() const { return serverProxy_ && !signInOwed_ && !inBackground_ && link_ == Link::Sound; }
  // From leaving until the sign-in is renewed. Any thread.
  bool isInBackground() const { return inBackground_; }

  // The waiting overlay is up while the count is above 0. Requests count themselves, unless they are silent.
  void showLoadingLayer();
  void hideLoadingLayer();
  int waitingCount() const { return waitingCount_; }
  void setLoadingLayerVisible(bool visible);
  // What `ask` requests does not raise it, when `quietly` is true: the player need not wait for it.
  void askQuietly(bool quietly, const std::function<void()>& ask);
  // An invisible layer that takes every touch until it is removed.
  void addTempBlockingLayer();
  void removeTempBlockingLayer();

  // Signing in. Without a connection nothing happens.
  void LoginByUserNamePwd(const std::function<void(const ErrorCodes&)>& onResult,
                          const std::function<bool()>& onTimeout = {});
  void LoginUCByUserNamePwd();
  void LoginUCSNSLoginResult(bool ok, std::string_view session);
  // Then `userName` is the channel's session, which is as good as a password.
  bool isSignedInByChannel() const { return signInWay_ == SignInWay::Channel; }
  void LoginUCSNSLoginExit() { reloginAtEndOfTick(); }
  // Stores the style only when it differs from `loginStyle`.
  void saveLastLoginStyle(LastLoginStyle style);
  void saveLastLoginServer();
  void saveLastLoginAccountAndpwd();
  void saveUniqueNumber(uint64_t number);

  // The server's clock, in whole seconds.
  void setServerTime(int time) { serverTime_ = time; }
  // The time last received.
  int getServerTime() const { return serverTime_; }
  void setSubTimeServerAndClient();
  int getSubTimeServerAndClient() const { return serverOffset_; }
  // The server's time at this moment.
  int now() const;
  // Seconds until `time`; negative when it is past.
  int getDiffSecond(int64_t time) const;
  // "01:02:03" or "02:03" until `time`.
  std::string getDiffTime(int64_t time) const;
  // How long ago `time` was, in its largest unit.
  std::string getTimeText(int64_t time) const;

  // Pictures that hold a grid of frames. Null, and a toast, for a missing picture or an empty grid.
  engine::Ref<engine::Animation> createAnimateByImage(std::string_view path, int frameCount, int columns,
                                                      float delay, bool cache);
  engine::Ref<engine::Sprite> getFirstLittleImage(std::string_view path, int frameCount, int columns,
                                                  float scale);

  // Shows or hides the function buttons of the main screen or the campaign; null is the running scene.
  void SetFunBtnVisible(bool visible, engine::Scene* scene = nullptr);
  // Each is a ConfirmDialog for the caller to add.
  engine::Ref<engine::Node> createFullBagDlg(int bagType, int touchPriority);
  engine::Ref<engine::Node> createFullResDlg(int resourceType, int touchPriority);

  // Shows the next of `popUpQueue`, unless one is showing.
  void showQueueUi();
  void queuePopUp(PopUpKind kind, int argument = 0);
  // A queued pop-up calls this when it goes.
  void popUpClosed();

  // Fills `chapterStages` from the stage table.
  void groupStagesByChapter();
  void statBehavior(int step);
  void setLocation(float latitude, float longitude);
  void HandleVideoPlayFinished();
  std::string getConfigStr() const;

  SoundSystem& sound() const { return *sound_; }

  // What the directory has told.
  ServerList serverList;
  std::string announcementAddress;
  // The device number, which stands for the device at sign-in.
  std::string uniqueNumber;
  std::string serverName;
  std::string reportTag;

  // The account. After a channel sign-in the name is the channel's session.
  LastLoginStyle loginStyle = kLoginByDevice;
  bool rememberAccount = true;
  std::string userName;
  std::string password;
  PlatformLoginState platformLoginState = PlatformLoginState::None;
  // Set by the boot and cleared when the player enters the game, however he signed in. While it is set, a
  // return from the background renews no sign-in.
  bool floatButtonHidden = false;
  // While the boot screen runs, the scene state is its own.
  bool booting = false;
  // The host has no channel platform, so the boot ends in the account screen.
  bool startsWithAccountLogin = false;
  analytics::AnalyticsAccount* analyticsAccount = nullptr;
  int dataGroupsReceived = 0;

  // Where the city's builder last stopped; -1 when unknown.
  int builderColumn = -1;
  int builderRow = -1;
  bool canTakeLadderAward = false;
  int ladderAwardTime = kNoLadderAwardTime;
  // Stage ids by chapter, ascending.
  std::map<int, std::vector<int>> chapterStages;
  // Entry ids by category.
  std::map<int, std::vector<int>> helpCatalogue;

  bool popUpShowing = false;
  std::deque<PopUp> popUpQueue;
  engine::Weak<VideoPlayerLayerDelegate> playingVideo;

  ~Global();

 private:
  friend ServerLink& server();
  enum class SignInWay { None, Device, Account, Channel };
  // A silent link is questioned, and one that gives no answer is dead.
  enum class Link { Sound, Questioned, Dead };

  Global();

  ServerLink& linkForRequests();
  void registerNetworkCallbacks();
  void dropPendingReplies();
  void dropConnections();
  void resetWaiting();
  void placeWaitingLayer(engine::Scene* scene);
  void noteSignInWay(const std::string& method);
  // Before, there is no sign-in to renew.
  bool isInGame() const { return signInWay_ != SignInWay::None && !floatButtonHidden; }
  void heardServer();
  void questionLink();
  void giveUpLink();
  void renewSignIn();
  void endRenewal(int error);
  bool giveUpRenewal();
  void forgetOutage();
  bool isFarewellShown() const;

  void onPeerConnected(const std::string& name, net::Connection* connection);
  void onDirectoryConnected(net::Connection* connection);
  void onGameConnected(net::Connection* connection);
  void onSessionResume(const std::string& name);
  void onLinkRenewed(const std::string& name);
  void onServiceUnavailable();
  void onNetworkError();
  void onRequestSent(uint32_t packetId, const std::string& service, const std::string& method);
  void onRequestEnded(uint32_t packetId);
  void onSceneChanged(engine::Scene& scene);

  std::unique_ptr<ServerLink> serverProxy_;
  std::unique_ptr<MyDirectoryProxy> directoryProxy_;
  // Takes the requests that are made without a connection, and goes at the end of the frame.
  std::unique_ptr<ServerLink> deadEnd_;
  engine::Ref<SceneState> sceneState_;
  std::unique_ptr<SoundSystem> sound_;

  engine::Ref<engine::Node> waitingLayer_;
  int waitingCount_ = 0;
  std::set<uint32_t> countedRequests_;
  bool asksQuietly_ = false;
  engine::Weak<engine::Node> networkDialog_;
  engine::Weak<engine::Node> farewell_;

  SignInWay signInWay_ = SignInWay::None;
  bool signInOwed_ = false;
  Link link_ = Link::Sound;
  engine::Clock::Duration lastHeard_{}, answerDue_{}, nextReminder_{};
  bool isTryQueued_ = false;
  // The player knows that there is no network.
  bool outageIsTold_ = false;
  GrowingPause renewalPause_;
  // Lives as long as a request of the renewal is pending.
  std::weak_ptr<void> renewal_;
  int serverTime_ = 0;
  int serverOffset_ = 0;
  std::atomic<bool> inBackground_ = false;
};

inline Global& global() { return *Global::sharedGlobal(); }

}  // namespace game
