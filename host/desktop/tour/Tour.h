// The tour plays through every screen without a display and saves a picture of each. It is made of legs, one
// file each in tour/legs:
//
//   const EnlistLeg bag{{"bag", 400, [](Tour& tour) {
//     tour.tapText("背包");
//     tour.stop("bag", "整理");
//   }}};
#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/test/TestApp.h"
#include "host/desktop/Options.h"

namespace peer {
class Server;
}

namespace desktop {

class DesktopGame;
class Tour;

// A stretch of the tour. All run in one process, each from where the one before it has ended.
struct Leg {
  std::string name;
  // The lowest goes first; equal ones by name.
  int order;
  std::function<void(Tour&)> walk;
};

// As a constant of a file, it makes the leg a part of the program's tour.
struct EnlistLeg {
  explicit EnlistLeg(Leg leg);
};
const std::vector<Leg>& enlistedLegs();

// The test driver, with a camera.
class Tour : public engine::TestApp {
 public:
  Tour(std::string pack, std::string pictureFolder, Options options = {});
  ~Tour();

  // Starts the game as the window does; the legs after that one play it.
  void launchGame();
  DesktopGame& game() const { return *game_; }
  const Options& options() const { return options_; }
  // Null when the tour plays against servers elsewhere: a leg then leaves out what needs their help.
  peer::Server* loopbackServer() const;

  // Prints each stop as it is reached. False when one is not, which ends the tour with the picture
  // "failed.png", or when a warning or error was logged on the way.
  bool walk(std::vector<Leg> legs);

  // Waits until a shown label or control has this text.
  engine::Node& awaitText(std::string_view text);
  // Wait for the text, or the widget of that name, and tap it.
  void tapText(std::string_view text) { tapNode(&awaitText(text)); }
  void tapWidget(std::string_view name);

  // Waits for the text by which the screen is known, then saves "NAME.png". Each name may be used once.
  void stop(const std::string& name, std::string_view text);
  // The same for a screen that is known otherwise.
  void stop(const std::string& name, const std::function<bool()>& reached);

 private:
  // Long enough for the slowest screen on a busy machine.
  static constexpr double kPatienceSeconds = 30;

  bool follow(const Leg& leg);
  std::string pathOf(std::string_view stop) const;

  std::string folder_;
  Options options_;
  std::set<std::string> stops_;
  std::unique_ptr<DesktopGame> game_;
};

}  // namespace desktop
