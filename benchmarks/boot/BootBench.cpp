// From launch to the login screen with nothing to download: drawn, at 60 frames a second, with the
// announcement closed in the frame in which it appears.
#include <cstdio>
#include <thread>

#include "engine/host/RunLoop.h"
#include "tests/support/BootedGame.h"

namespace {

using game::SceneState;
using Clock = std::chrono::steady_clock;
using Milliseconds = std::chrono::duration<double, std::milli>;

constexpr Milliseconds kGoal{1000};
constexpr Milliseconds kPatience{30000};
constexpr Milliseconds kFrame{engine::RunLoop::kStepSeconds * 1000};

// Looked up with at(), which throws for a state without an entry, so a new state needs a line
// here.
const std::map<int, const char*> kStateNames{
    {SceneState::ESS_START, "connect the directory"},
    {SceneState::ESS_DIRECTORY_CONNECTED, "ask for the version"},
    {SceneState::ESS_WAIT_VERSION, "wait for the version"},
    {SceneState::ESS_VERSION_RECEIVED, "ask for a device number"},
    {SceneState::ESS_WAIT_UNIQUE_NUMBER, "wait for the device number"},
    {SceneState::ESS_ASK_SERVER_LIST, "ask for the servers"},
    {SceneState::ESS_WAIT_SERVER_LIST, "wait for the servers"},
    {SceneState::ESS_SHOW_ANNOUNCEMENT, "open the announcement"},
    {SceneState::ESS_ANNOUNCEMENT_SHOWN, "close it, check for an update"},
    {SceneState::ESS_CHECK_UPDATE, "check for an update"},
    {SceneState::ESS_UPDATE_DONE, "resources are current"},
    {SceneState::ESS_LOAD_TABLES, "start the table loader"},
    {SceneState::ESS_LOADING_TABLES, "load the tables"},
    {SceneState::ESS_TABLES_LOADED, "group the stages"},
    {SceneState::ESS_LOGON, "open the login screen"}};

void printLine(const std::string& what, Milliseconds time, Milliseconds work) {
  std::printf("%-34s %8.1f %8.1f\n", what.c_str(), time.count(), work.count());
}

// Runs frames for as long as the state lasts and gives the time that was not spent waiting for the next one.
Milliseconds runState(game::BootedGame& game, int state, Clock::time_point deadline) {
  Milliseconds work{};
  // The condition comes last, so a state gets at least one frame. ESS_LOGON gets exactly one,
  // which brings the first frame of the login screen into the total.
  do {
    const auto frameStart = Clock::now();
    // There is one deadline for the whole boot, not one for each state. It is looked at between
    // frames, so it can't interrupt a frame that hangs.
    if (frameStart > deadline) game.fail("the boot is stuck in state " + std::to_string(state));
    state == SceneState::ESS_ANNOUNCEMENT_SHOWN ? game.closeAnnouncement() : game.step();
    work += Clock::now() - frameStart;
    // Counted from the start of the frame: at 60 frames a second, one that worked for 5 ms sleeps
    // for about 11.7 ms, and one that overran doesn't sleep at all.
    std::this_thread::sleep_until(frameStart + kFrame);
  } while (game::global().state() == state && state != SceneState::ESS_LOGON);
  return work;
}

}  // namespace

int main() {
  engine::setLogLevel(engine::LogLevel::Warning);
  const auto processStart = Clock::now();
  game::BootedGame game({.drawing = engine::Draw});
  // The game is made before this moment, so that time stays out of the total and is printed apart
  // in the last line.
  const auto launch = Clock::now();
  std::printf("%-34s %8s %8s\n", "state", "ms", "working");
  game.start();
  Milliseconds work = Clock::now() - launch;
  printLine("   launch and set-up", work, work);

  const auto deadline = launch + std::chrono::duration_cast<Clock::duration>(kPatience);
  // The condition tests the state that has just been run, so the loop ends only after ESS_LOGON
  // has had its frame and its line. A state that is entered and left within one frame is not seen
  // here and gets no line.
  for (int state = SceneState::ESS_START; state != SceneState::ESS_LOGON;) {
    state = game::global().state();
    const auto start = Clock::now();
    const Milliseconds stateWork = runState(game, state, deadline);
    work += stateWork;
    printLine((state < 10 ? " " : "") + std::to_string(state) + " " + kStateNames.at(state),
              Clock::now() - start, stateWork);
  }
  // The first figure is elapsed time, with the waits between frames; the second adds up the work
  // alone.
  printLine("launch to login screen", Clock::now() - launch, work);
  std::printf("goal: under %.0f ms. Before the launch, graphics driver and server took %.1f ms.\n",
              kGoal.count(), Milliseconds(launch - processStart).count());
}
