/*
 * Ties a host to the director, the keyboard and the touches, and steps the director in real time.
 * The director polls and draws through hooks set here; polling makes the host call the event
 * methods below, which pass input on. Between `background` and `foreground` input is dropped and
 * voices are paused.
 */
#include "engine/host/RunLoop.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/base/Notices.h"
#include "engine/base/Settings.h"
#include "engine/draw/Renderer.h"
#include "engine/host/EventTime.h"
#include "engine/media/Mixer.h"
#include "engine/media/SkeletonData.h"
#include "engine/media/Sound.h"
#include "engine/ui/ClickSound.h"
#include "engine/ui/Keyboard.h"

namespace engine {
namespace {

Host* currentHost = nullptr;
Clock::Duration eventsTaken{};

}  // namespace

Host* host() { return currentHost; }

Clock::Duration eventsTakenAt() { return eventsTaken; }

RunLoop::RunLoop(Host& host) {
  currentHost = &host;
  host.makeCurrent();
  joinHost();
}

void RunLoop::joinHost() {
  Host& host = *currentHost;
  director().setFrameSize(host.frameSize());
  const auto poll = [this, &host] {
    host.pollEvents(*this);
    // Set after the poll, so whoever handles an event during it still reads the time of the poll
    // before, the earliest moment the event can have happened.
    eventsTaken = clock().steady();
    // The events just taken may have resized the window.
    director().setFrameSize(host.frameSize());
  };
  director().setHostHooks({.pollEvents = poll, .draw = [&host](Scene* scene) { host.present(scene); }});
  keyboard().setHostHook([&host](bool open) { host.keyboard(open); });
}

RunLoop::~RunLoop() {
  armatures().cancelPending();
  director().reset();
  keyboard().setHostHook({});
  setClickSoundHook({});
  armatures().clear();
  clearDrawCaches();
  sound().reset();
  settings().flush();
  // Last, so that `host()` still answers during the steps above.
  currentHost = nullptr;
}

void RunLoop::startOver() {
  armatures().cancelPending();
  pictures().cancelPending();
  director().reset();
  application_ = nullptr;
  inBackground_ = false;
  // Clearing the flag makes a later `foreground` do nothing, so voices paused in the background
  // are resumed here.
  Mixer::setVoicesPaused(false);
  joinHost();
}

bool RunLoop::launch(Application& application) {
  application_ = &application;
  return application.launched();
}

void RunLoop::run() {
  using Steady = std::chrono::steady_clock;
  using Seconds = std::chrono::duration<double>;
  constexpr auto kStep = std::chrono::duration_cast<Steady::duration>(Seconds(kStepSeconds));

  auto last = Steady::now();
  auto due = last;
  while (!director().hasEnded()) {
    const auto now = Steady::now();
    // After a gap of 0.25 seconds the game moves on by 0.1.
    director().step(std::min(Seconds(now - last).count(), kLongestStepSeconds));
    last = now;
    // Steps that were missed are not made up for.
    due = std::max(due + kStep, now);
    // A step of 5 ms leaves about 11.7 ms to sleep. After one of 40 ms the time is already past,
    // and the next step begins at once.
    std::this_thread::sleep_until(due);
  }
}

void RunLoop::touch(TouchPhase phase, std::span<const Finger> fingers) {
  if (inBackground_) return;
  switch (phase) {
    case TouchPhase::Began:
      return touches().began(fingers);
    case TouchPhase::Moved:
      return touches().moved(fingers);
    case TouchPhase::Ended:
      return touches().ended(fingers);
    case TouchPhase::Cancelled:
      return touches().cancelled(fingers);
  }
}

void RunLoop::key(Key key) {
  if (inBackground_) return;
  // As on a phone, the first "back" only puts the keyboard away.
  if (key == Key::Back && keyboard().isOpen()) return keyboard().close();
  director().pressKey(key);
}

void RunLoop::text(std::string_view utf8) {
  if (!inBackground_) keyboard().insertText(utf8);
}

void RunLoop::editKey(EditKey key) {
  if (inBackground_) return;
  if (key == EditKey::Backspace)
    keyboard().deleteBackward();
  else
    keyboard().pressReturn();
}

void RunLoop::background() {
  // A repeated notice changes nothing. Fingers are cancelled now, because their ends would be
  // dropped while in the background.
  if (std::exchange(inBackground_, true)) return;
  touches().cancelAll();
  Mixer::setVoicesPaused(true);
  if (application_) application_->toBackground();
}

void RunLoop::foreground() {
  // A window also reports this when it was merely maximized; without a background before it,
  // nothing is to be undone.
  if (!std::exchange(inBackground_, false)) return;
  Mixer::setVoicesPaused(false);
  if (application_) application_->toForeground();
  notices().post(kForegroundNotice);
}

void RunLoop::quit() { director().end(); }

}  // namespace engine
