/*
 * Drives the client's per-frame work from one timer on the director's timeline. Each update lets
 * the network deliver its events first, then renews a lost sign-in, reads doubtful state and
 * finally opens a waiting pop-up, so the later steps see what the replies have changed.
 */
#include "Classes/Core/GlobalSchedule.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/PopUpHold.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "net/NetworkManager.h"

namespace game {
namespace {
constexpr char kPump[] = "pump";
}

GlobalSchedule::GlobalSchedule() : Object(Static) {
  engine::log(engine::LogLevel::Debug, "game", "GlobalSchedule()");
}

GlobalSchedule* GlobalSchedule::getGlobalScheldule() {
  static GlobalSchedule instance;
  return &instance;
}

// Last in the frame: a kick-off deletes the proxies, and no timer of the old scene may run after that.
void GlobalSchedule::start(float interval, float delay) {
  engine::director().timeline().schedule(this, kPump, interval, [this](float seconds) { update(seconds); },
                                         {.delay = delay, .order = engine::Order::last});
}

void GlobalSchedule::update(float) {
  net::NetworkManager::Instance().Run();
  // A callback run by the network may have ended the game. Without this test, global() would make
  // a fresh object.
  if (!Global::exists()) return;
  global().renewSignInIfOwed();
  hook::readDoubtfulState();
  if (PopUpHold::takeRelease()) global().showQueueUi();
}

void GlobalSchedule::stop() { engine::director().timeline().unschedule(this, kPump); }

void GlobalSchedule::pause() { engine::director().timeline().pause(this); }

void GlobalSchedule::resume() { engine::director().timeline().resume(this); }

}  // namespace game
