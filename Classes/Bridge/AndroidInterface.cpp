/*
 * Joins the game to its Android host in both directions. Calls to the host go out through
 * HostCalls::current() or directly through the JNI functions. Reports from the host are passed to
 * the global state if it exists and are otherwise dropped; InitGame() is the exception, as it
 * starts the set-up that creates that state.
 */
#include "Classes/Bridge/AndroidInterface.h"

#include "Classes/Bridge/AndroidInterfaceJni.h"
#include "Classes/Bridge/HostCalls.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/App.h"
#include "engine/base/Log.h"

namespace game {
namespace {

const FillHooks fill([] {
  // Lets code that knows only the hook ask for the game id without including this class.
  hook::channelGameId = [] { return AndroidInterface::getInstane()->getGameId(); };
});

void logCall(const char* operation) {
  engine::log(engine::LogLevel::Debug, "AndroidInterface", "AndroidInterface::%s()", operation);
}

}  // namespace

AndroidInterface* AndroidInterface::getInstane() {
  // Made on the first call and kept until the program ends, so callers may hold the pointer but
  // must not delete it.
  static AndroidInterface instance;
  return &instance;
}

void AndroidInterface::playVideo(const std::string& path, bool flag) {
  HostCalls::current().playVideo(path, flag);
}

void AndroidInterface::showEditText(const std::string& text, int first, int second) {
  logCall("showEditText");
  showEditText_jni(text, first, second);
}

void AndroidInterface::exitGame() { HostCalls::current().exitGame(); }
void AndroidInterface::startGetLocation() { HostCalls::current().startGetLocation(); }

std::string AndroidInterface::getMainExpansionFile() {
  std::string path;
  // The path comes back through the reference, and stays empty if nothing is written to it.
  getMainExpansionFile_jni(path);
  return path;
}

void AndroidInterface::initSDK() { HostCalls::current().initSDK(); }
void AndroidInterface::loginUC() { HostCalls::current().loginUC(); }
void AndroidInterface::logoutUC() { HostCalls::current().logoutUC(); }
void AndroidInterface::exitUC() { HostCalls::current().exitUC(); }
void AndroidInterface::showFloatButton() { showFloatButton_jni(); }
void AndroidInterface::hideFloatButton() { hideFloatButton_jni(); }
int AndroidInterface::getCpId() { return getCpId_jni(); }
int AndroidInterface::getGameId() { return HostCalls::current().getGameId(); }
int AndroidInterface::getServerId() { return getServerId_jni(); }

void AndroidInterface::ucExtendData(const char* playerId, const char* name, const char* level,
                                    const char* serverName, int serverId) {
  // Replaces a null with an empty text, so a caller may leave out any of the four strings.
  const auto text = [](const char* given) { return given ? given : ""; };
  ucExtendData_jni(text(playerId), text(name), text(level), text(serverName), serverId);
}

// The hook is filled by the constructor of GameApplication and emptied by its destructor, so this
// call needs a living application. Repeated calls do no harm, since initGameData() acts on the
// first one only.
void AndroidInterface::InitGame() { hook::initGame(); }

// The host may speak before the game is set up. The global state must not be made then: it would read its
// configuration without the search paths.
void AndroidInterface::loginResult(bool ok, const std::string& sid) {
  if (Global::exists()) global().LoginUCSNSLoginResult(ok, sid);
}

void AndroidInterface::loginExit() {
  if (Global::exists()) global().LoginUCSNSLoginExit();
}

void AndroidInterface::playVideoFinish(bool) {
  logCall("playVideoFinish");
  if (Global::exists()) global().HandleVideoPlayFinished();
}

void AndroidInterface::showEditTextFinish(const std::string& text, int code) {
  logCall("showEditTextFinish");
}

void AndroidInterface::setLocation(float latitude, float longitude) {
  // A place reported before the set-up is not kept for later.
  if (Global::exists()) global().setLocation(latitude, longitude);
}

// Before the set-up the host gets an empty text, and asking doesn't create the global state.
std::string AndroidInterface::getConfigStr() { return Global::exists() ? global().getConfigStr() : ""; }

}  // namespace game
