// The game on a desktop: in a window, or touring its screens without one.
#include <cstdio>
#include <cstdlib>
#include <random>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/host/RunLoop.h"
#include "engine/host/WindowHost.h"
#include "host/desktop/DesktopGame.h"
#include "host/desktop/Folders.h"
#include "host/desktop/Options.h"
#include "host/desktop/gallery/Gallery.h"
#include "host/desktop/tour/Sweep.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

constexpr const char* kWindowTitle = "城与阵";
constexpr int kExitUsage = 2;

bool play(engine::RunLoop& loop, engine::Application& application) {
  if (!loop.launch(application)) return false;
  loop.run();
  return true;
}

bool playInWindow(const Options& options) {
  engine::files().setPackageRoot(findPack());
  const std::string home = prepareHome(options.home);
  claimHome(home);
  engine::files().setWritableFolder(home);
  srand48(std::random_device()());

  const auto window = engine::WindowHost::open(kWindowTitle);
  if (!window)
    throw std::runtime_error("no window; without a display, --tour DIR saves pictures of the screens");
  engine::RunLoop loop(*window);
  if (options.gallery) {
    GalleryApplication gallery;
    return play(loop, gallery);
  }
  DesktopGame game(options);
  return play(loop, game.application());
}

bool tour(const Options& options) {
  if (options.home) claimHome(prepareHome(options.home));
  engine::setLogLevel(engine::LogLevel::Warning);
  std::vector<Leg> legs = enlistedLegs();
  if (options.leg) std::erase_if(legs, [&](const Leg& leg) { return leg.name != *options.leg; });
  if (legs.empty()) throw std::invalid_argument("there is no leg " + options.leg.value_or(""));
  if (options.sweep) return sweep(legs, *options.tour);
  // A single leg stays in this process, where a debugger finds it.
  if (options.leg) return Tour(*options.tour, options).walk(legs[0]) != Failed;
  return walkTour(legs, *options.tour, options);
}

bool run(const Options& options) {
  if (options.help) return std::fputs(Options::usage(), stdout) != EOF;
  if (options.listLegs) {
    for (const Leg& leg : enlistedLegs()) std::puts(leg.name.c_str());
    return true;
  }
  if (options.tour) return tour(options);
  return playInWindow(options);
}

}  // namespace
}  // namespace desktop

int main(int argc, char** argv) {
  try {
    const std::vector<std::string_view> arguments(argv + 1, argv + argc);
    return desktop::run(desktop::Options::parse(arguments)) ? EXIT_SUCCESS : EXIT_FAILURE;
  } catch (const std::invalid_argument& mistake) {
    std::fprintf(stderr, "game: %s\n%s", mistake.what(), desktop::Options::usage());
    return desktop::kExitUsage;
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "game: %s\n", failure.what());
    return EXIT_FAILURE;
  }
}
