// What each tap on the tour costs.   ./bench taps [RUNS [LEG...]]
//
// A step is timed as a window would take it, with the drawing of its frame and its sound effects, in
// processor time of the game's thread. Pictures are read, decoded and made ready for the driver. Left out are
// the driver, the loopback server's turn, and what the worker decodes meanwhile on its own thread.
//
// A tap costs as much as the slowest step from its press until the player's next move, so the reply that
// builds a page counts, and so does a whole fight. Drags and keys are judged as taps. A step is a scene
// change when it brings another scene on stage, shows a loading screen, or belongs to the launch, before any
// move.
//
// Each leg is walked twice in a new process. The first time, every cache starts empty. The second time, game
// and server are new, but the engine's caches are as the first walk left them; where the game empties them on
// its way, as around a fight, it does so again.
//
// Other processes can only add time, so of several runs each tap's least time counts.
#include <sys/resource.h>

#include <fstream>
#include <iomanip>
#include <map>

#include "benchmarks/Measure.h"
#include "benchmarks/NoDriver.h"
#include "benchmarks/taps/Stopwatch.h"
#include "engine/base/Files.h"
#include "engine/draw/Picture.h"
#include "host/desktop/tour/Tour.h"

namespace bench {
namespace {

using namespace desktop;

constexpr int kUsualRuns = 3;
constexpr double kMemoryGoal = 300, kKilobyte = 1024;

struct Time {
  const char* name;
  double goal;
};
constexpr std::array<Time, 2> kTimes{{{"first", 50}, {"second", 16}}};

struct Figures {
  std::array<std::vector<Cost>, kTimes.size()> walks;
  // The process with its server, what starting the software driver took besides, and the textures that a
  // driver would hold.
  double processMegabytes = 0, driverMegabytes = 0, textureMegabytes = 0;
};

void write(const Figures& figures, const std::string& path) {
  std::ofstream file(path);
  file << figures.processMegabytes << ' ' << figures.driverMegabytes << ' ' << figures.textureMegabytes
       << '\n';
  for (size_t walk = 0; walk < kTimes.size(); ++walk) {
    for (const Cost& cost : figures.walks[walk])
      file << walk << ' ' << cost.kind << ' ' << cost.milliseconds << std::quoted(cost.cause) << cost.nextStop
           << '\n';
  }
}

std::optional<Figures> read(const std::string& path) {
  std::ifstream file(path);
  Figures figures;
  if (!(file >> figures.processMegabytes >> figures.driverMegabytes >> figures.textureMegabytes))
    return std::nullopt;
  Cost cost;
  for (int walk, kind;
       file >> walk >> kind >> cost.milliseconds >> std::quoted(cost.cause) >> cost.nextStop;) {
    cost.kind = static_cast<Cost::Kind>(kind);
    figures.walks.at(walk).push_back(cost);
  }
  return figures;
}

double peakMegabytes() {
  rusage usage{};
  getrusage(RUSAGE_SELF, &usage);
  return usage.ru_maxrss / kKilobyte;
}

// What the leg prints goes to a log, which is shown if it fails.
Outcome walkTwice(const Leg& leg, const std::string& path) {
  if (!std::freopen((path + ".log").c_str(), "w", stdout)) return Failed;
  Figures figures;
  const double withoutDriver = peakMegabytes();
  Tour tour("", {});
  figures.driverMegabytes = peakMegabytes() - withoutDriver;
  engine::sound().openDevice();
  for (std::vector<Cost>& costs : figures.walks) {
    Stopwatch stopwatch;
    tour.setWatcher(&stopwatch);
    tour.onStop = std::bind_front(&Stopwatch::reachStop, &stopwatch);
    if (tour.walk(leg) == Failed) return Failed;
    costs = stopwatch.costs();
    figures.textureMegabytes =
        std::max(figures.textureMegabytes, stopwatch.peakTextureBytes() / kKilobyte / kKilobyte);
    // The city drops unused pictures when it goes, but this end is none that a player would have caused.
    const engine::PictureCache held = engine::pictures();
    tour.startOver();
  }
  figures.processMegabytes = peakMegabytes() - figures.driverMegabytes;
  write(figures, path);
  return Passed;
}

// A tap is known in another run by its name, and by how often that name has come before.
void keepLeast(std::vector<Cost>& costs, const std::vector<Cost>& others) {
  std::map<std::pair<Cost::Kind, std::string>, std::deque<double>> times;
  for (const Cost& other : others) times[{other.kind, other.cause}].push_back(other.milliseconds);
  for (Cost& cost : costs) {
    std::deque<double>& same = times[{cost.kind, cost.cause}];
    if (same.empty()) continue;
    cost.milliseconds = std::min(cost.milliseconds, same.front());
    same.pop_front();
  }
}

void printCost(const std::string& what, const Cost& cost) {
  std::printf("  %-34s %6.1f ms  %s, on the way to %s\n", what.c_str(), cost.milliseconds, cost.cause.c_str(),
              cost.nextStop.c_str());
}

void printSlowest(const std::string& what, const std::vector<Cost>& costs, Cost::Kind kind) {
  const auto slowest = std::ranges::max_element(
      costs, {}, [kind](const Cost& cost) { return cost.kind == kind ? cost.milliseconds : 0; });
  if (slowest != costs.end() && slowest->kind == kind) printCost(what, *slowest);
}

void printLeg(const std::string& name, const Figures& figures) {
  std::printf("%s: at most %.0f MB, and %.0f MB of textures; the software driver takes %.0f MB more\n",
              name.c_str(), figures.processMegabytes, figures.textureMegabytes, figures.driverMegabytes);
  for (size_t walk = 0; walk < kTimes.size(); ++walk)
    printSlowest("slowest tap, " + std::string(kTimes[walk].name) + " time", figures.walks[walk], Cost::Tap);
  printSlowest("slowest scene change", figures.walks[0], Cost::SceneChange);
}

void printVerdict(const std::map<std::string, Figures>& legs) {
  for (size_t walk = 0; walk < kTimes.size(); ++walk) {
    std::printf("All taps, the %s time\n", kTimes[walk].name);
    double slowest = 0;
    int taps = 0, over = 0;
    for (const auto& [name, figures] : legs) {
      for (const Cost& cost : figures.walks[walk]) {
        if (cost.kind != Cost::Tap) continue;
        ++taps;
        slowest = std::max(slowest, cost.milliseconds);
        if (cost.milliseconds <= kTimes[walk].goal) continue;
        ++over;
        printCost("over in " + name, cost);
      }
    }
    print(("over the goal, of " + std::to_string(taps)).c_str(), over, "", 0);
    print("the slowest", slowest, "ms", kTimes[walk].goal);
  }
  double memory = 0;
  for (const auto& [name, figures] : legs)
    memory = std::max(memory, figures.processMegabytes + figures.textureMegabytes);
  std::printf("Memory\n");
  print("the largest leg, with its textures", memory, "MB", kMemoryGoal);
}

bool measure(const std::vector<Leg>& legs, int runs) {
  const engine::TemporaryFolder folder;
  std::map<std::string, Figures> least;
  std::vector<Job> jobs;
  const auto pathOf = [&](const Leg& leg, int run) {
    return folder.path() + leg.name + "." + std::to_string(run);
  };
  for (int run = 0; run < runs; ++run) {
    for (const Leg& leg : legs)
      jobs.push_back({leg.name, [&, run] { return walkTwice(leg, pathOf(leg, run)); }});
  }
  const bool passed = runApart(jobs);

  for (const Leg& leg : legs) {
    for (int run = 0; run < runs; ++run) {
      const std::optional<Figures> figures = read(pathOf(leg, run));
      if (!figures) {
        std::puts(engine::files().read(pathOf(leg, run) + ".log").value_or("").c_str());
        break;
      }
      Figures& kept = least.try_emplace(leg.name, *figures).first->second;
      for (size_t walk = 0; walk < kTimes.size(); ++walk) keepLeast(kept.walks[walk], figures->walks[walk]);
    }
  }
  for (const auto& [name, figures] : least) printLeg(name, figures);
  printVerdict(least);
  return passed;
}

}  // namespace
}  // namespace bench

int main(int argc, char** argv) {
  // Sounds are decoded and mixed, but nobody has to hear them.
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  engine::setLogLevel(engine::LogLevel::Error);
  const int runs = argc > 1 ? std::atoi(argv[1]) : bench::kUsualRuns;
  const std::set<std::string> names(argv + std::min(argc, 2), argv + argc);
  std::vector<desktop::Leg> legs = desktop::enlistedLegs();
  if (!names.empty()) std::erase_if(legs, [&](const desktop::Leg& leg) { return !names.contains(leg.name); });
  if (runs >= 1 && legs.size() >= names.size())
    return bench::measure(legs, runs) ? EXIT_SUCCESS : EXIT_FAILURE;
  std::fputs("./bench taps [RUNS [LEG...]]; ./play --legs lists the legs\n", stderr);
  return EXIT_FAILURE;
}
