#include "host/desktop/tour/Tour.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "engine/ui/Widget.h"
#include "host/desktop/DesktopGame.h"
#include "host/desktop/Folders.h"

namespace desktop {
namespace {

using namespace engine;

constexpr const char* kFailurePicture = "failed";
// Lets a pressed button come to rest and a pop-up finish opening.
constexpr double kSettleSeconds = 0.5;

std::vector<Leg>& enlisted() {
  static std::vector<Leg> legs;
  return legs;
}

}  // namespace

EnlistLeg::EnlistLeg(Leg leg) { enlisted().push_back(std::move(leg)); }

const std::vector<Leg>& enlistedLegs() { return enlisted(); }

Tour::Tour(std::string pack, std::string pictureFolder, Options options)
    : TestApp(Draw, std::move(pack)), folder_(std::move(pictureFolder)), options_(std::move(options)) {
  if (options_.home) moveHome(prepareHome(options_.home));
  std::filesystem::create_directories(folder_);
  std::filesystem::remove(pathOf(kFailurePicture));
}

Tour::~Tour() = default;

void Tour::launchGame() {
  game_ = std::make_unique<DesktopGame>(options_);
  launch(game_->application());
}

peer::Server* Tour::loopbackServer() const { return game_ ? game_->loopbackServer() : nullptr; }

std::string Tour::pathOf(std::string_view stop) const {
  return std::filesystem::path(folder_) / (std::string(stop) + ".png");
}

bool Tour::walk(std::vector<Leg> legs) {
  std::sort(legs.begin(), legs.end(),
            [](const Leg& a, const Leg& b) { return std::tie(a.order, a.name) < std::tie(b.order, b.name); });
  const bool arrived = std::all_of(legs.begin(), legs.end(), [this](const Leg& leg) { return follow(leg); });

  const std::vector<LogLine> warnings = log().lines(LogLevel::Warning);
  for (const LogLine& line : warnings) std::printf("logged on the way: %s\n", line.text.c_str());
  const bool passed = arrived && warnings.empty();
  std::printf("The tour %s: %zu stops, %zu warnings.\n", passed ? "passed" : "FAILED", stops_.size(),
              warnings.size());
  return passed;
}

bool Tour::follow(const Leg& leg) {
  try {
    leg.walk(*this);
    return true;
  } catch (const TestFailure& failure) {
    std::printf("stuck on the leg \"%s\": %s", leg.name.c_str(), failure.what());
    savePicture(pathOf(kFailurePicture));
    return false;
  }
}

Node& Tour::awaitText(std::string_view text) {
  runUntil([&] { return withText(text) != nullptr; }, "the text \"" + std::string(text) + '"',
           kPatienceSeconds);
  return *withText(text);
}

void Tour::tapWidget(std::string_view name) {
  runUntil([&] { return named(name) != nullptr; }, "the widget " + std::string(name), kPatienceSeconds);
  tapNode(named(name));
}

void Tour::stop(const std::string& name, std::string_view text) {
  stop(name, [&] { return withText(text) != nullptr; });
}

void Tour::stop(const std::string& name, const std::function<bool()>& reached) {
  if (stops_.contains(name)) fail("there are two stops named " + name);
  runUntil(reached, "the stop " + name, kPatienceSeconds);
  advance(kSettleSeconds);
  if (!reached()) fail("the stop " + name + " was gone before its picture");
  savePicture(pathOf(name));
  stops_.insert(name);
  std::printf("%s\n", pathOf(name).c_str());
  std::fflush(stdout);
}

}  // namespace desktop
