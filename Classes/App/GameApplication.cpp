/*
 * Ties the game's life to its host. The constructor puts initGameData() into a hook, and the first
 * call through that hook does the whole set-up: advertising, search paths, launch options, then
 * the global state. Until then isSetUp_ is false, and moves to the background or foreground go no
 * further than the base class.
 */
#include "Classes/App/GameApplication.h"

#include "Classes/Bridge/AdPlatformManager.h"
#include "Classes/Bridge/AndroidInterface.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/App.h"
#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/InfoLog.h"
#include "Classes/Core/SearchPaths.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/Texts.h"
#include "Classes/Rules/FixedIds.h"
#include "engine/base/Log.h"
#include "engine/media/Sound.h"

namespace game {

GameApplication::GameApplication(LaunchOptions options) : options_(std::move(options)) {
  hook::initGame = [this] { initGameData(); };
}

GameApplication::~GameApplication() {
  // The hook's lambda holds `this`, so it must not outlive the object.
  hook::initGame = nullptr;
  Global::shutDown();
}

bool GameApplication::launched() {
  AndroidInterface::getInstane()->initSDK();
  return true;
}

void GameApplication::initGameData() {
  // The flag is raised before the set-up runs, so even a call made from within _initialGame()
  // returns at once.
  if (!std::exchange(isSetUp_, true)) _initialGame();
}

void GameApplication::_initialGame() {
  engine::log(engine::LogLevel::Info, "game", "enter applicationDidFinishLaunching...");
  AdPlatformManager::AdInit();
  AdPlatformManager::ActivatedApp();
  useGameSearchPaths();
  // This is the set-up's first use of global(), so it has to stay below useGameSearchPaths().
  global().startsWithAccountLogin = options_.accountLogin;
  if (!options_.directoryAddress.empty()) {
    auto& config = GetTexts().gameConfig;
    // The configuration may not have been loaded yet; an empty one is made to hold the address.
    if (!config) config.emplace();
    (*config)[Texts::kDirectoryAddressKey] = options_.directoryAddress;
  }
  global().Init();
}

// Before the set-up there is no music and no connection, and the global state must not be made yet: it reads
// its configuration through the search paths.
void GameApplication::toBackground() {
  logInfo("~~~ applicationDidEnterBackground");
  Application::toBackground();
  if (!isSetUp_) return;
  if (global().sound().getMusicOn()) engine::sound().pauseMusic();
  global().enterBackground();
}

void GameApplication::toForeground() {
  logInfo("~~~ applicationWillEnterForeground");
  Application::toForeground();
  if (!isSetUp_) return;
  if (global().sound().getMusicOn()) engine::sound().resumeMusic();
  if (hook::playerHasExFlag(ex_flag::kCityUnlocked)) hook::forgetCityMapTouches();
  global().enterForeground();
}

}  // namespace game
