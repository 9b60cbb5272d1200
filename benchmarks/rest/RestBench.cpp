// What a screen costs while the player only looks at it: a game at 60 steps a second, drawn in software into
// a frame that keeps its pixels, as a window's does. In processor time of all threads, the loopback server's
// among them, as parts of one core.
#include "benchmarks/Measure.h"
#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "host/desktop/tour/Tour.h"

namespace bench {
namespace {

using namespace desktop;
using engine::director;
using engine::Renderer;

constexpr int kSteps = 300, kStepsPerSecond = 60;
constexpr double kStillGoal = 5;

struct RestingScreen {
  const char* leg;
  const char* stop;
  const char* what;
  bool isStill;
};
constexpr RestingScreen kScreens[] = {{"boot", "announcement", "the announcement, where nothing moves", true},
                                      {"main-screen", "buttons", "the city, where a little does", false}};

double percentOfCore(double milliseconds) { return milliseconds / kSteps * kStepsPerSecond / 10; }

// Gives the cost of steps and drawing together. The first frame is no part of it.
template <class Draw>
double printCost(Tour& tour, const char* what, std::optional<double> goal, Draw draw) {
  double steps = 0, drawing = 0;
  int shown = 0;
  draw();
  Renderer::current()->finish();
  for (int i = 0; i < kSteps; ++i) {
    const double start = cpuMilliseconds();
    tour.step();
    const double stepped = cpuMilliseconds();
    shown += draw();
    Renderer::current()->finish();
    steps += stepped - start;
    drawing += cpuMilliseconds() - stepped;
  }
  std::printf("  %s: %d frames a second\n", what, shown * kStepsPerSecond / kSteps);
  print("  steps", percentOfCore(steps), "%");
  print("  drawing", percentOfCore(drawing), "%");
  print("  both", percentOfCore(steps + drawing), "%", goal);
  return percentOfCore(steps + drawing);
}

Outcome measure(const RestingScreen& screen) {
  Tour tour("", {});
  tour.onStop = [&](const std::string& name) {
    if (name != screen.stop) return;
    std::printf("%s\n", screen.what);
    Renderer& renderer = *Renderer::current();
    const double whole = printCost(tour, "each frame drawn whole", {}, [&] {
      renderer.drawFrame(director().running(), engine::kDesignSize);
      return true;
    });
    printCost(tour, "only what has changed", screen.isStill ? kStillGoal : whole / 2,
              [&] { return renderer.updateFrame(director().running(), engine::kDesignSize, 1); });
  };
  for (const Leg& leg : enlistedLegs())
    if (leg.name == screen.leg) return tour.walk(leg);
  return Failed;
}

}  // namespace
}  // namespace bench

int main() {
  engine::setLogLevel(engine::LogLevel::Error);
  std::vector<desktop::Job> jobs;
  for (const bench::RestingScreen& screen : bench::kScreens)
    jobs.push_back({screen.leg, [&] { return bench::measure(screen); }});
  return desktop::runApart(jobs, false) ? EXIT_SUCCESS : EXIT_FAILURE;
}
