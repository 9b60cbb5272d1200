#pragma once

#include <string>

namespace game {

// The game's door to its host, in both directions. Engine thread only. Without a host every call does nothing
// and queries give 0 or the empty text.
class AndroidInterface {
 public:
  static AndroidInterface* getInstane();

  // What the game asks of the device.
  void playVideo(const std::string& path, bool flag);
  void showEditText(const std::string& text, int first, int second);
  void exitGame();
  // For messages that only developers would want to see; players see none.
  void showMsgBox(const std::string& text) {}
  // Both locate by the network.
  void startLocation() { startGetLocation(); }
  void startGetLocation();
  std::string getMainExpansionFile();

  // What the game asks of the distribution channel's platform.
  void initSDK();
  void loginUC();
  void logoutUC();
  // The platform's exit dialog.
  void exitUC();
  void showFloatButton();
  void hideFloatButton();
  int getCpId();
  int getGameId();
  int getServerId();
  void ucExtendData(const char* playerId, const char* name, const char* level, const char* serverName,
                    int serverId);

  // What the host tells the game. The platform is ready, so the game sets itself up:
  void InitGame();
  void loginResult(bool ok, const std::string& sid);
  // The player has signed out in the platform.
  void loginExit();
  void playVideoFinish(bool);
  void showEditTextFinish(const std::string& text, int code);
  void setLocation(float latitude, float longitude);
  void onGetLocation(float latitude, float longitude) { setLocation(latitude, longitude); }
  std::string getConfigStr();
};

}  // namespace game
