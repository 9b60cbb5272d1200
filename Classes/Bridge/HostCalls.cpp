/*
 * Keeps the hosts as a stack and lets the newest one answer. The methods of the base class pass
 * each request on to the Java functions, and a derived host overrides those that it handles
 * itself.
 */
#include "Classes/Bridge/HostCalls.h"

#include <utility>

#include "Classes/Bridge/AndroidInterfaceJni.h"

namespace game {
namespace {

HostCalls* newest = nullptr;

}  // namespace

// The constructor sets newest, so the object is made only once.
HostCalls& HostCalls::current() {
  // Where there is no other, the Java host's own object enlists itself and stays for good.
  return newest ? *newest : *new HostCalls;
}

HostCalls::HostCalls() : replaced_(std::exchange(newest, this)) {}
// Hosts must go in the reverse order of their creation, or newest would point to one that is gone.
HostCalls::~HostCalls() { newest = replaced_; }

void HostCalls::initSDK() { initSDK_jni(); }
void HostCalls::loginUC() { loginUC_jni(); }
void HostCalls::logoutUC() { logoutUC_jni(); }
void HostCalls::exitUC() { exitUC_jni(); }
void HostCalls::exitGame() { exitGame_jni(); }
int HostCalls::getGameId() { return getGameId_jni(); }
void HostCalls::playVideo(const std::string& path, bool flag) { playVideo_jni(path, flag); }
void HostCalls::removeWebView() { removeWebView_jni(); }
void HostCalls::startGetLocation() { startGetLocation_jni(); }

void HostCalls::share(int platform, const std::string& text, const std::string& picturePath) {
  share_jni(platform, text, picturePath);
}

void HostCalls::showWebView(const std::string& url, float x, float y, float width, float height) {
  showWebView_jni(url, x, y, width, height);
}

}  // namespace game
