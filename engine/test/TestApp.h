#pragma once

#include <functional>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Log.h"
#include "engine/host/OffscreenHost.h"
#include "engine/host/RunLoop.h"
#include "engine/test/NodeSearch.h"
#include "engine/test/TemporaryFolder.h"

namespace engine {

class Widget;

// What the driver throws when the player it plays cannot go on. The text says why and what the screen shows.
struct TestFailure : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Whether pictures get their pixels. Without, only their sizes are known, and no graphics driver is loaded.
enum Drawing { NoDraw, Draw };

// Follows what a driver does, in order to time it.
class Watcher {
 public:
  // These two come before the step that takes the event.
  virtual void fingerComesDown(Point at) = 0;
  virtual void keyIsPressed(std::string_view name) = 0;
  virtual void stepBegins() = 0;
  virtual void stepEnds() = 0;

 protected:
  ~Watcher() = default;
};

// Runs the engine without a display and acts like a player, for tests and the tour. It starts with an empty
// writable folder, the default font, the same random numbers and a clock that only its steps move. At its end
// it empties the engine, and fails the process if objects made since its start are still alive: declare it
// before them.
class TestApp {
 public:
  // 2024-05-15, a Wednesday, 04:00 UTC.
  static constexpr int64_t kStartTime = 1'715'745'600;
  static constexpr const char* kFont = "fonts/gbk.ttf";

  explicit TestApp(Drawing drawing = NoDraw, std::string packageRoot = "build/pack");
  ~TestApp();

  // Launches the application, which must outlive the driver's last step, and takes one step.
  void launch(Application& application);
  // Makes the scene the running one, in a step that takes no time.
  void run(Scene* scene);
  // Runs a new scene that holds just this node.
  void show(Node* node);

  // Begins anew with an empty stage, a new home and the first clock and random numbers. The caches stay.
  void startOver();
  // Null for none. It must outlive the driver's last step.
  void setWatcher(Watcher* watcher) { watcher_ = watcher; }

  // Time. The clock moves along with the steps.
  void step(double seconds = RunLoop::kStepSeconds);
  // Runs after every step. It may throw, to give up whatever the driver is doing.
  std::function<void()> afterStep;
  // In steps of 1/60 s, and a shorter one for the rest.
  void advance(double seconds);
  // Steps until the condition holds, and leaves workers and sockets time to do their part: after the first
  // two seconds the clock runs no faster than the real one. Fails when it has waited too long for `what`.
  void runUntil(const std::function<bool()>& condition, std::string_view what = "the condition",
                double realSeconds = 60);

  // A hasty driver waits for no worker or socket: it steps as fast as it can, and runs out of patience by the
  // game's clock, after five times the seconds.
  enum Pace { Patient, Hasty };
  void setPace(Pace pace) { pace_ = pace; }

  // These wait until a node of that class, a label or control with that text, or that widget is shown.
  template <class T>
  T& await() {
    runUntil([this] { return find<T>() != nullptr; }, typeid(T).name());
    advance(kOpeningSeconds);
    if (!find<T>()) fail(typeid(T).name() + std::string(" has gone at once"));
    return *find<T>();
  }
  template <class T>
  void awaitGone() {
    runUntil([this] { return !find<T>(); }, typeid(T).name() + std::string(" to go"));
  }
  Node& awaitText(std::string_view text);
  void tapText(std::string_view text) { tapNode(&awaitText(text)); }
  void tapWidget(std::string_view name);
  // Taps, and lets what opens come to rest.
  void choose(std::string_view text);
  // Replaces the text of an edit box: this one, or the frontmost with this placeholder.
  void write(const Node& box, std::string_view text);
  void write(std::string_view placeholder, std::string_view text);

  // Fingers. Each of the first four is one event and one step.
  void press(Point at, int finger = 0);
  void move(Point to, int finger = 0);
  void lift(int finger = 0);
  void cancel(int finger = 0);
  void tap(Point at);
  // Taps the centre of the node's box. Fails when it is null, hidden, clipped or off the screen.
  void tapNode(const Node* node);
  // Lifts while still moving, so that a view glides on.
  void drag(Point from, Point to, double seconds = 0.3);
  // Two fingers at once: one from `firstFrom` to `firstTo`, the other from `secondFrom` to `secondTo`.
  void pinch(Point firstFrom, Point firstTo, Point secondFrom, Point secondTo, double seconds = 0.3);

  // Keys and the system; one step each.
  void type(std::string_view text);
  void backspace();
  void pressReturn();
  void back();
  void menu();
  void toBackground();
  void toForeground();

  // Look-ups in the running scene give null for what is not there. A path is tags, as in "10/11/250".
  Node* node(std::string_view path) const;
  template <class T>
  T* node(std::string_view path) const {
    return as<T>(node(path));
  }
  // The frontmost shown node of a class.
  template <class T>
  T* find() const {
    return as<T>(findShown(director().running(), [](Node& node) { return as<T>(&node) != nullptr; }));
  }
  // The frontmost shown label, or control, whose whole text this is.
  Node* withText(std::string_view text) const;
  // The frontmost shown widget of that name.
  Widget* named(std::string_view name) const;
  // One line for each shown node.
  std::string dump() const { return describeTree(director().running()); }

  // What the screen shows now. Both fail without `Draw`. A relative path starts at the working folder.
  Image picture();
  void savePicture(const std::string& path);

  // What was asked to be heard, in order. A test may empty it.
  std::vector<SoundRequest>& sounds() { return host_.sounds(); }
  // All that was logged since the driver's start.
  LogRecorder& log() { return log_; }
  OffscreenHost& host() { return host_; }
  std::string writableFolder() const;

  // Lets the engine write in a folder that outlives the driver, as a device's does. Call it first of all.
  void moveHome(std::string folder);

  [[noreturn]] void fail(const std::string& reason) const;

 private:
  static constexpr double kOpeningSeconds = 0.3;

  struct Stroke {
    Point from, to;
  };

  void begin();
  void send(OffscreenHost::Event event);
  void sendKey(std::string_view name, OffscreenHost::Event event);
  void sendFingers(TouchPhase phase, std::vector<Finger> fingers);
  void finishFinger(TouchPhase phase, int finger);
  void sweep(const std::vector<Stroke>& strokes, double seconds);
  void failOnLeftovers() const;

  std::map<std::string, int> censusAtStart_;
  LogRecorder log_;
  std::optional<TemporaryFolder> folder_;
  OffscreenHost host_;
  std::optional<RunLoop> loop_;
  Pace pace_ = Patient;
  Watcher* watcher_ = nullptr;
  std::map<int, Point> fingers_;
};

}  // namespace engine
