#pragma once

#include <atomic>

#include "engine/scene/Scene.h"

namespace game {

// How far the boot or the sign-in has come. The boot and login screens read the number every frame and take
// the step that it asks for; replies and buttons set it.
class SceneState : public engine::Object {
 public:
  enum EnumSceneState : int {
    // The boot. On the login screens the first one means "idle".
    ESS_START = 0,
    ESS_CONNECTING_DIRECTORY = 1,
    ESS_DIRECTORY_CONNECTED = 2,
    ESS_LOGON = 3,
    ESS_LOGON_BY_ACCOUNT = 4,
    ESS_WAIT_SERVER_LIST = 5,
    ESS_LOAD_TABLES = 6,
    ESS_LOADING_TABLES = 7,
    ESS_TABLES_LOADED = 8,
    ESS_WAIT_UNIQUE_NUMBER = 9,
    ESS_ASK_SERVER_LIST = 10,
    ESS_DOWNLOAD_ALL = 11,
    ESS_DOWNLOADING_ALL = 12,
    ESS_DOWNLOAD_ALL_DONE = 13,
    ESS_SHOW_ANNOUNCEMENT = 14,
    ESS_ANNOUNCEMENT_SHOWN = 15,
    ESS_CHECK_UPDATE = 16,
    ESS_WAIT_VERSION = 17,
    ESS_UPDATING = 18,
    ESS_VERSION_RECEIVED = 19,
    ESS_UPDATE_DONE = 20,

    // The login screens. 25 to 27 and 36 to 39 are not used.
    ESS_CONNECTING_GAME = 21,
    ESS_GAME_CONNECTED = 22,
    ESS_CREATE_ACCOUNT = 23,
    ESS_WAIT_DEVICE_ACCOUNT = 24,
    ESS_DEVICE_ACCOUNT_FAILED = 28,
    ESS_DEVICE_ACCOUNT_READY = 29,
    ESS_WAIT_DEVICE_LOGIN = 30,
    ESS_DEVICE_LOGGED_IN = 31,
    ESS_WAIT_USER_INFO = 32,
    ESS_USER_INFO_FAILED = 33,
    ESS_USER_INFO_RECEIVED = 34,
    ESS_INTRODUCTION = 35,
    // The player signs in by user name and password, or by the channel's session.
    ESS_ACCOUNT_LOGIN = 40,
    ESS_WAIT_ACCOUNT_LOGIN = 41,
    ESS_ACCOUNT_LOGGED_IN = 42,
    ESS_ACCOUNT_LOGIN_FAILED = 43,
    ESS_CHANNEL_WINDOW_OPEN = 44,
    ESS_WAIT_CHANNEL_LOGIN = 45,
    ESS_CHANNEL_ACCEPTED = 46,
    ESS_CHANNEL_REFUSED = 47,
    ESS_REGISTER = 48,
    ESS_REGISTER_SENT = 49,
    ESS_REGISTERED = 50,
    ESS_SHOW_REGISTER = 51,
    // The network is unavailable, or the channel's session was turned down.
    ESS_STOPPED = 52,
  };

  static engine::Ref<SceneState> create() { return engine::make<SceneState>(); }
  bool init();

  void setSceneState(engine::Scene* scene, EnumSceneState state);
  EnumSceneState getCurSceneState() const { return state_; }
  // From the moment that the channel has accepted the player until he leaves the start screen or is refused.
  bool isSigningInByChannel() const;
  // The scene that was running when the state was set; null once it is gone.
  engine::Scene* scene() const { return scene_.get(); }

 private:
  engine::Weak<engine::Scene> scene_;
  std::atomic<EnumSceneState> state_ = ESS_START;
};

}  // namespace game
