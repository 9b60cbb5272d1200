/*
 * Drives the engine step by step as a player would, with a clock, random numbers and a folder of
 * its own. Fingers and keys become events that are posted to the host, each followed by one step.
 * Calls that wait repeat such steps until a condition holds, and look-ups search the running scene
 * afresh, as a step may change it. A failure is thrown with a dump of that scene, but the check
 * for leftover objects ends the process instead.
 */
#include "engine/test/TestApp.h"

#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/draw/Decoder.h"
#include "engine/draw/Font.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Widget.h"

namespace engine {
namespace {

using Seconds = std::chrono::duration<double>;

constexpr long kRandomSeed = 1;
// What is left of a time after whole steps counts only when it is more than rounding.
constexpr double kNoTime = 1e-7;
// A wait begins with steps in quick succession: most of what is waited for is a short animation.
constexpr int kHastySteps = 120;
constexpr Seconds kHastyPause{0.0002};
constexpr double kHastyPatience = 5;

}  // namespace

// The census is the first member, so it is taken before the host and the loop are made.
TestApp::TestApp(Drawing drawing, std::string packageRoot) : censusAtStart_(Object::census()) {
  if (drawing == Draw && !host_.startDrawing()) fail("there is no driver to draw with");
  loop_.emplace(host_);
  files().setPackageRoot(std::filesystem::absolute(packageRoot));
  begin();
}

void TestApp::begin() {
  moveHome(folder_.emplace().path());
  files().setSearchPaths({});
  forgetBadFiles();
  setDefaultFont(kFont);
  clock().set(std::chrono::seconds(kStartTime));
  srand48(kRandomSeed);
}

void TestApp::startOver() {
  loop_->startOver();
  // The flush comes while the old folder is still home; begin then deletes that folder and reloads
  // the settings from a new, empty one.
  settings().flush();
  pace_ = Patient;
  fingers_.clear();
  host_.openedAddresses().clear();
  begin();
}

TestApp::~TestApp() {
  // The loop goes first and the count comes last, so that what is let go of in between is not
  // counted.
  loop_.reset();
  host_.stopDrawing();
  settings().reload();
  clock().release();
  // While an exception unwinds the stack the count is skipped, or ending the process here would
  // hide the failure on its way.
  if (std::uncaught_exceptions() == 0) failOnLeftovers();
}

// A destructor cannot throw, and every test is a process of its own.
void TestApp::failOnLeftovers() const {
  std::string leftovers;
  for (const auto& [name, count] : Object::census()) {
    const auto before = censusAtStart_.find(name);
    // Five now against three at the start gives 2. A class unknown at the start counts from zero,
    // and one with fewer objects than before is passed over.
    const int more = count - (before == censusAtStart_.end() ? 0 : before->second);
    if (more > 0) leftovers += " " + std::to_string(more) + " " + name;
  }
  if (leftovers.empty()) return;
  engine::log(LogLevel::Error, "test", "still alive at the end:%s", leftovers.c_str());
  // _Exit runs no destructors, so the folder has to be removed and the output flushed by hand.
  std::filesystem::remove_all(folder_->path());
  std::fflush(nullptr);
  std::_Exit(EXIT_FAILURE);
}

std::string TestApp::writableFolder() const { return files().writableFolder(); }

void TestApp::moveHome(std::string folder) {
  files().setWritableFolder(std::move(folder));
  settings().reload();
}

void TestApp::fail(const std::string& reason) const {
  throw TestFailure(reason + "\nThe screen:\n" + dump());
}

void TestApp::launch(Application& application) {
  if (!loop_->launch(application)) fail("the application refused to launch");
  step();
}

void TestApp::run(Scene* scene) {
  if (!scene) fail("the scene to run is null");
  director().run(scene);
  step(0);
}

void TestApp::show(Node* node) {
  if (!node) fail("the node to show is null");
  const Ref<Scene> scene = Scene::create();
  scene->add(node);
  run(scene);
}

void TestApp::step(double seconds) {
  // What is loaded ahead arrives in the same step however busy the machine is.
  decoder().waitUntilIdle();
  // The clock moves first, so whatever the director runs in this step already reads the time at
  // its end.
  clock().advance(seconds);
  if (watcher_) watcher_->stepBegins();
  director().step(seconds);
  if (watcher_) watcher_->stepEnds();
  if (afterStep) afterStep();
}

void TestApp::advance(double seconds) {
  // Rounding may leave the last whole step a hair short, and kNoTime lets it still count as whole:
  // 0.3 s is 18 steps, while 0.04 s is two and a rest of about 0.0067 s.
  for (; seconds > RunLoop::kStepSeconds - kNoTime; seconds -= RunLoop::kStepSeconds) step();
  if (seconds > kNoTime) step(seconds);
}

// The condition is asked before the first step, so one that already holds costs no time. With 60
// seconds, a patient driver gives up by the real clock after 60, a hasty one once its steps add up
// to more than 300 s of game time, which is 18000 steps.
void TestApp::runUntil(const std::function<bool()>& condition, std::string_view what, double realSeconds) {
  const auto deadline = std::chrono::steady_clock::now() + Seconds(realSeconds);
  for (int steps = 0; !condition(); ++steps) {
    const bool late = pace_ == Hasty ? steps * RunLoop::kStepSeconds > realSeconds * kHastyPatience
                                     : std::chrono::steady_clock::now() > deadline;
    if (late) fail("waited in vain for " + std::string(what));
    if (pace_ == Patient)
      std::this_thread::sleep_for(steps < kHastySteps ? kHastyPause : Seconds(RunLoop::kStepSeconds));
    step();
  }
}

Node& TestApp::awaitText(std::string_view text) {
  runUntil([&] { return withText(text) != nullptr; }, "the text \"" + std::string(text) + '"');
  return *withText(text);
}

void TestApp::tapWidget(std::string_view name) {
  runUntil([&] { return named(name) != nullptr; }, "the widget " + std::string(name));
  tapNode(named(name));
}

void TestApp::choose(std::string_view text) {
  tapText(text);
  advance(kOpeningSeconds);
}

void TestApp::write(const Node& box, std::string_view text) {
  const auto* input = as<EditBox>(&box);
  if (!input) fail("cannot write into " + describe(box));
  tapNode(input);
  // The length is read after the tap, and each backspace is a step of its own: replacing five
  // characters takes at least nine steps with the tap, the typing and the return.
  for (int left = input->length(); left > 0; --left) backspace();
  type(text);
  pressReturn();
}

void TestApp::write(std::string_view placeholder, std::string_view text) {
  const Node* box = findShown(director().running(), [&](Node& node) {
    return as<EditBox>(&node) && as<EditBox>(&node)->placeholder() == placeholder;
  });
  if (!box) fail("there is no box for \"" + std::string(placeholder) + '"');
  write(*box, text);
}

void TestApp::send(OffscreenHost::Event event) {
  host_.post(std::move(event));
  step();
}

void TestApp::sendKey(std::string_view name, OffscreenHost::Event event) {
  if (watcher_) watcher_->keyIsPressed(name);
  send(std::move(event));
}

void TestApp::sendFingers(TouchPhase phase, std::vector<Finger> fingers) {
  // Only the first finger is told to the watcher, so a landing must name at least one.
  if (watcher_ && phase == TouchPhase::Began) watcher_->fingerComesDown(fingers.front().location);
  // fingers_ holds where each finger that is down was last sent, which is where lift and cancel
  // end it.
  for (const Finger& finger : fingers) {
    if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled)
      fingers_.erase(finger.id);
    else
      fingers_[finger.id] = finger.location;
  }
  send([phase, fingers = std::move(fingers)](EventSink& sink) { sink.touch(phase, fingers); });
}

void TestApp::finishFinger(TouchPhase phase, int finger) {
  if (!fingers_.contains(finger)) fail("finger " + std::to_string(finger) + " is not down");
  sendFingers(phase, {{finger, fingers_[finger]}});
}

void TestApp::press(Point at, int finger) { sendFingers(TouchPhase::Began, {{finger, at}}); }
void TestApp::move(Point to, int finger) { sendFingers(TouchPhase::Moved, {{finger, to}}); }
void TestApp::lift(int finger) { finishFinger(TouchPhase::Ended, finger); }
void TestApp::cancel(int finger) { finishFinger(TouchPhase::Cancelled, finger); }

void TestApp::tap(Point at) {
  press(at);
  lift();
}

void TestApp::tapNode(const Node* node) {
  if (!node) fail("the node to tap is not there");
  // Who taps what he names has seen it, so this is never the second of two quick taps.
  const Ref<const Node> kept(node);
  while (touches().isSecondOfTwo(node->worldBox().center())) step();
  // Read only now, as the node may have moved or left the stage during the steps above; kept has
  // stopped it from being freed meanwhile.
  const Point centre = node->worldBox().center();
  if (!node->isOnStage() || !node->isExposedAt(centre)) fail("cannot tap what is hidden: " + describe(*node));
  if (!Rect({}, kDesignSize).contains(centre)) fail("cannot tap what is off the screen: " + describe(*node));
  tap(centre);
}

void TestApp::sweep(const std::vector<Stroke>& strokes, double seconds) {
  const auto fingersAt = [&](float progress) {
    std::vector<Finger> fingers;
    for (const Stroke& stroke : strokes)
      fingers.push_back(
          {static_cast<int>(fingers.size()), stroke.from * (1 - progress) + stroke.to * progress});
    return fingers;
  };
  // There is at least one move, even for no time. The default 0.3 s gives 18 moves, so a drag
  // takes 20 steps with landing and lifting, and each move covers an eighteenth of the way.
  const long moves = std::max(1L, std::lround(seconds / RunLoop::kStepSeconds));
  sendFingers(TouchPhase::Began, fingersAt(0));
  for (long i = 1; i <= moves; ++i) sendFingers(TouchPhase::Moved, fingersAt(static_cast<float>(i) / moves));
  sendFingers(TouchPhase::Ended, fingersAt(1));
}

void TestApp::drag(Point from, Point to, double seconds) { sweep({{from, to}}, seconds); }

void TestApp::pinch(Point firstFrom, Point firstTo, Point secondFrom, Point secondTo, double seconds) {
  sweep({{firstFrom, firstTo}, {secondFrom, secondTo}}, seconds);
}

void TestApp::type(std::string_view text) {
  sendKey("typing", [text](EventSink& sink) { sink.text(text); });
}

void TestApp::backspace() {
  sendKey("backspace", [](EventSink& sink) { sink.editKey(EditKey::Backspace); });
}

void TestApp::pressReturn() {
  sendKey("return", [](EventSink& sink) { sink.editKey(EditKey::Return); });
}

void TestApp::back() {
  sendKey("back", [](EventSink& sink) { sink.key(Key::Back); });
}

void TestApp::menu() {
  sendKey("menu", [](EventSink& sink) { sink.key(Key::Menu); });
}

void TestApp::toBackground() { sendKey("to the background", &EventSink::background); }
void TestApp::toForeground() { sendKey("to the foreground", &EventSink::foreground); }

// Each round takes one tag off the path, so an empty path gives the running scene itself. A child
// that is not there ends the walk with null, and the tags after it are not read.
Node* TestApp::node(std::string_view path) const {
  Node* found = director().running();
  for (std::string_view rest = path; found && !rest.empty();) {
    const std::string_view part = rest.substr(0, rest.find('/'));
    int tag = 0;
    const auto [end, error] = std::from_chars(part.begin(), part.end(), tag);
    if (error != std::errc() || end != part.end()) fail("not a path of tags: " + std::string(path));
    found = found->child(tag);
    rest.remove_prefix(std::min(rest.size(), part.size() + 1));
  }
  return found;
}

Node* TestApp::withText(std::string_view text) const {
  return findShown(director().running(), [text](Node& node) { return textOf(node) == text; });
}

Widget* TestApp::named(std::string_view name) const {
  return as<Widget>(findShown(director().running(), [name](Node& node) {
    const Widget* widget = as<Widget>(&node);
    return widget && widget->name() == name;
  }));
}

Image TestApp::picture() {
  Image image = host_.capture(director().running());
  if (image.pixels.empty()) fail("there is no picture without drawing");
  return image;
}

void TestApp::savePicture(const std::string& path) {
  if (!picture().savePng(std::filesystem::absolute(path))) throw std::runtime_error("cannot write " + path);
}

}  // namespace engine
