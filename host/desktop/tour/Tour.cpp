/*
 * Drives the game through scripted legs and gathers what goes wrong on the way. Legs enlist
 * themselves in a sorted list, and `walkTour` turns those it is given into jobs, each with a fresh
 * `Tour`. Within a leg, the script boots the game, signs in and makes stops. Faults at stops,
 * unexpected warnings and differences from the server collect in `faults_` without ending the leg,
 * while an exception ends it at once. `walk` weighs both into one outcome. The game itself starts
 * only when something first needs it, so options and hooks must be set before that.
 */
#include "host/desktop/tour/Tour.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <sstream>

#include "Classes/Core/Global.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Dialogs/LogLayer.h"
#include "Classes/Rules/FixedIds.h"
#include "engine/draw/Renderer.h"
#include "engine/test/TextCheck.h"
#include "engine/ui/Button.h"
#include "host/desktop/DesktopGame.h"
#include "host/desktop/Folders.h"
#include "host/desktop/tour/FingerCheck.h"
#include "host/driver/ModelDifferences.h"
#include "peer/PlayerLink.h"
#include "peer/Server.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

constexpr const char* kFailurePicture = "failed";
// Lets a pressed button come to rest and a pop-up finish opening.
constexpr double kSettleSeconds = 0.5;
// Must stay above the lag of up to a second that `differencesFromServer` allows for.
constexpr double kClocksApartSeconds = 1.5;
// A server elsewhere may offer a large update, or fall silent in the middle of it.
constexpr double kBootSeconds = 600;

constexpr LeaveOut kNeedsLoopbackServer{"it needs the loopback server"};

// As a window draws it: only what differs from the frame before.
Image updatedFrame() {
  Renderer::current()->updateFrame(director().running(), kDesignSize, 1);
  return Renderer::current()->readFrame();
}

// The list is built at first use, because the `EnlistLeg` constants of other files may be
// constructed before this file's own globals.
std::vector<Leg>& enlisted() {
  static std::vector<Leg> legs;
  return legs;
}

// Drivers round colours differently when they draw only a part.
bool lookAlike(const Image& one, const Image& other) {
  // Applies to each of red, green and blue alone: 100 against 108 still passes, 100 against 109
  // does not.
  constexpr int kRounding = 8;
  const auto isNear = [](Pixel a, Pixel b) {
    return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}) <= kRounding;
  };
  return std::ranges::equal(one.pixels, other.pixels, isNear);
}

// An empty list matches no line, but an empty string in the list matches each line, since it is
// found at position 0.
bool holdsAny(const std::string& line, const std::vector<std::string>& words) {
  return std::ranges::any_of(words, [&](const std::string& some) { return line.find(some) != line.npos; });
}

}  // namespace

EnlistLeg::EnlistLeg(Leg leg) {
  // The upper bound keeps the list sorted at each insertion and puts a leg after those of the same
  // name.
  const auto place = std::ranges::upper_bound(enlisted(), leg.name, {}, &Leg::name);
  enlisted().insert(place, std::move(leg));
}

const std::vector<Leg>& enlistedLegs() { return enlisted(); }

bool walkTour(const std::vector<Leg>& legs, const std::string& pictureFolder, const Options& options) {
  std::vector<Job> jobs;
  // The jobs refer to the caller's legs, folder and options instead of copying them, so these must
  // outlive `runApart`.
  for (const Leg& leg : legs)
    jobs.push_back({leg.name, [&] { return Tour(pictureFolder, options).walk(leg); }});
  // Legs that share a server or a home would get in each other's way.
  return runApart(jobs, !options.server && !options.home);
}

// The base class is built first and reads `options.pictures` before `options` is moved from. In
// the body only `options_` may be used.
Tour::Tour(std::string pictureFolder, Options options)
    : GameDriver(options.pictures ? Draw : NoDraw, findPack()),
      folder_(std::move(pictureFolder)),
      options_(std::move(options)) {
  if (options_.home) moveHome(prepareHome(options_.home));
  if (!folder_.empty()) std::filesystem::create_directories(folder_);
}

Tour::~Tour() = default;

Outcome Tour::walk(const Leg& leg) {
  leg_ = leg.name;
  // A failure picture from an earlier run would otherwise outlive a leg that now passes.
  if (!folder_.empty()) std::filesystem::remove(pathOf(kFailurePicture));
  try {
    leg.walk(*this);
    compareWithServer();
  } catch (const LeaveOut& leave) {
    std::printf("%s: left out after %zu stops, as %s\n", leg_.c_str(), stops_.size(), leave.reason);
    // A leg left out after a fault was found still counts as failed, so it falls through to the
    // report below.
    if (faults_.empty()) return LeftOut;
  } catch (const std::runtime_error& failure) {
    faults_.push_back(std::string("stuck: ") + failure.what());
    if (savesPictures() && director().running()) savePicture(pathOf(kFailurePicture));
  }
  // Comes before the verdict, since an unexpected warning adds a fault of its own.
  emptyRecords();
  for (const std::string& fault : faults_) std::printf("%s: %s\n", leg_.c_str(), fault.c_str());
  std::printf("%s: %s, %zu stops\n", leg_.c_str(), faults_.empty() ? "passed" : "FAILED", stops_.size());
  return faults_.empty() ? Passed : Failed;
}

void Tour::emptyRecords() {
  for (const std::string& warning : warnings()) {
    if (!holdsAny(warning, expectedWarnings_)) faults_.push_back("logged on the way: " + warning);
  }
  log().clear();
  sounds().clear();
}

void Tour::hurry(double seconds) {
  // Rounding up keeps each step within the limit: if that were 0.25, 1.1 seconds would become 5
  // steps of 0.22. Zero seconds gives no steps, and so no division by zero.
  const int steps = static_cast<int>(std::ceil(seconds / RunLoop::kLongestStepSeconds));
  for (int i = 0; i < steps; ++i) step(seconds / steps);
}

void Tour::awaitToastsGone() {
  settle();
  awaitGone<LogLayer>();
}

void Tour::startOver() {
  // Some screens remember where the player was for as long as the process lives.
  if (Global::exists()) global().clearForRelogin();
  // With `game_` empty, the next `peer` or `bootToLogin` launches a new game. Faults and
  // expectations are kept, but stop names may be used again.
  game_.reset();
  GameDriver::startOver();
  stops_.clear();
}

void Tour::compareWithServer() {
  peer::Server* server = loopbackServer();
  // Without a server, a linked player or a finished boot there is nothing to compare.
  if (!server || server->links().empty() || global().booting) return;
  settle();
  advance(kSettleSeconds);
  std::ranges::copy(differencesFromServer(), std::back_inserter(faults_));
}

std::vector<std::string> Tour::differencesFromServer() {
  settle();
  // What time brings reaches one side up to a second before the other.
  if (!modelDifferences(peer()).empty()) {
    // Only a difference that outlasts this wait is reported. Expected differences cost the wait
    // too, as they are filtered out only afterwards.
    hurry(kClocksApartSeconds);
    settle();
  }
  std::vector<std::string> lines;
  std::istringstream differences(modelDifferences(peer()));
  for (std::string line; std::getline(differences, line);) {
    if (!holdsAny(line, expectedDifferences_)) lines.push_back("model and server differ: " + line);
  }
  return lines;
}

void Tour::launchGame() {
  game_ = std::make_unique<DesktopGame>(options_);
  // Runs once `game_` is set, so that the hook can call `peer` without launching again, and before
  // the application starts, so that it hears the first requests.
  if (onLaunched) onLaunched();
  launch(game_->application());
  runUntil(&Global::exists, "the game's set-up");
}

void Tour::bootToLogin() {
  if (!game_) launchGame();
  const auto last = options_.accounts ? SceneState::ESS_LOGON_BY_ACCOUNT : SceneState::ESS_LOGON;
  const auto isAnnounced = [] { return global().state() == SceneState::ESS_ANNOUNCEMENT_SHOWN; };
  // Each round ends at the login screen, at a dialog, which fails the leg, or at an announcement,
  // which is tapped away before waiting again.
  while (global().state() != last) {
    runUntil([&] { return global().state() == last || isAnnounced() || find<ConfirmDialog>(); },
             "the login screen", kBootSeconds);
    // A dialog in the boot says what went wrong and waits for the player.
    if (find<ConfirmDialog>()) fail("a dialog came in place of the login screen");
    if (isAnnounced()) tapNode(find<Button>());
  }
  step();
}

void Tour::enterGame(Commands commands) {
  if (options_.server) throw kNeedsLoopbackServer;
  // Set before the boot, which launches the game with these options and picks the login state to
  // wait for by `accounts`.
  options_.veteran = true;
  options_.accounts = false;
  bootToLogin();
  // The same lots in every run, so that a leg that passes once passes always.
  command("seed 1");
  srand48(1);
  command("flag " + std::to_string(ex_flag::kSignInAwardDue) + " 0");
  for (const std::string_view line : commands) command(line);
  signIn();
  if (onEntered) onEntered();
}

void Tour::signInAgain() {
  bootAgain();
  signIn();
}

void Tour::bootAgain() {
  global().reloginAtEndOfTick();
  setPace(Patient);
  // The boot begins only at the end of a tick, so it must be seen to start before the login screen
  // is awaited.
  runUntil([] { return global().booting; }, "the new boot");
  bootToLogin();
}

void Tour::signIn() {
  setPace(Hasty);
  tapText("进入游戏");
  runUntil([] { return sceneChild(scene_tag::kMainLayer) != nullptr; }, "the main scene");
  settle();
  advance(kSettleSeconds);
}

peer::Server* Tour::loopbackServer() const { return game_ ? game_->loopbackServer() : nullptr; }

peer::Server& Tour::peer() {
  if (options_.server) throw kNeedsLoopbackServer;
  if (!game_) launchGame();
  return *loopbackServer();
}

void Tour::command(std::string_view line) { peer().command(line); }

void Tour::require(bool condition, std::string_view what) const {
  if (!condition) fail("it is not so that " + std::string(what));
}

std::string Tour::pathOf(std::string_view stop) const {
  return std::filesystem::path(folder_) / (leg_ + "-" + std::string(stop) + ".png");
}

void Tour::stop(const std::string& name, std::string_view text) {
  stop(name, [&] { return withText(text) != nullptr; });
}

void Tour::stop(const std::string& name, const std::function<bool()>& reached) {
  runUntil(reached, "the stop " + name);
  // One step is held back, so that a frame can be drawn before it and `snapshot` then redraws just
  // what that last step changed.
  advance(kSettleSeconds - RunLoop::kStepSeconds);
  if (savesPictures()) updatedFrame();
  step();
  // The condition may have held only briefly, and the picture would then show another screen.
  if (!reached()) fail("the stop " + name + " was gone before its picture");
  snapshot(name);
}

void Tour::snapshot(const std::string& name) {
  // A second stop of the same name would overwrite the first one's picture.
  if (!stops_.insert(name).second) fail("there are two stops named " + name);
  const auto isExcused = [this](const Node& node) {
    return std::ranges::any_of(excuses_, [&](const auto& excuses) { return excuses(node); });
  };
  for (const std::string& fault : textFaults(*director().running(), isExcused))
    faults_.push_back("at the stop " + name + ", " + fault);
  // Whoever listens takes the time, and a copied process is slow in its next steps.
  if (onStop) return onStop(name);
  for (const std::string& fault : linesFromCopy(fingerFaults))
    if (!holdsAny(fault, excusedControls_)) faults_.push_back("at the stop " + name + ", " + fault);
  if (!savesPictures()) return;
  // Read before `savePicture`, whose frame is the other half of the comparison below.
  const Image inWindow = updatedFrame();
  savePicture(pathOf(name));
  if (!lookAlike(inWindow, Renderer::current()->readFrame()))
    faults_.push_back("at the stop " + name + ", a window that draws only changes shows another picture");
  std::printf("%s\n", pathOf(name).c_str());
  std::fflush(stdout);
}

}  // namespace desktop
