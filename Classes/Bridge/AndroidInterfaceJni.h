// The calls into the Java host, made on the calling thread. A call that finds no VM, class or method is
// logged and skipped; a query then gives 0 or the empty text.
#pragma once

#include <string>
#include <string_view>

namespace game {

void playVideo_jni(std::string_view path, bool flag);
void showEditText_jni(std::string_view text, int first, int second);
void showWebView_jni(std::string_view url, float x, float y, float width, float height);
void removeWebView_jni();
void showMsgBox_jni(std::string_view text);
void exitGame_jni();
// The first locates the player by satellite, the second by the network.
void startLocation_jni();
void startGetLocation_jni();
void shareFB_jni(std::string_view first, std::string_view second);
void share_jni(int platform, std::string_view text, std::string_view picturePath);
void cancelAuth_jni();
void getMainExpansionFile_jni(std::string& out);

// The distribution channel's platform.
int getCpId_jni();
int getGameId_jni();
int getServerId_jni();
void initSDK_jni();
void loginUC_jni();
void logoutUC_jni();
void exitUC_jni();
void showFloatButton_jni();
void hideFloatButton_jni();
void ucExtendData_jni(std::string_view playerId, std::string_view name, std::string_view level,
                      std::string_view serverName, int serverId);

// This channel's host has no social sign-in.
inline void initFB_jni() {}
inline void activatedAppFB_jni() {}
inline void loginFB_jni() {}
inline void switchFB_jni() {}

}  // namespace game
