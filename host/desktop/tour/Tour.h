// The tour plays through every screen without a display and saves a picture of each. It is made of legs in
// tour/legs. Each has a process and a fresh game of its own, and is the test "tour.NAME":
//
//   const EnlistLeg bag{{"bag", [](Tour& tour) {
//     tour.enterGame({"item CARRY 201 5"});
//     tour.tapRow(kBagButton);
//     tour.stop("first-page", "整理");  // saves bag-first-page.png
//   }}};
//
// The verbs are those of GameDriver and TestApp.
#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "host/desktop/Options.h"
#include "host/desktop/tour/Processes.h"
#include "host/driver/GameDriver.h"

namespace peer {
class Server;
}

namespace desktop {

class DesktopGame;
class Tour;

struct Leg {
  std::string name;
  std::function<void(Tour&)> walk;
};

// As a constant of a file, it makes the leg a part of the program's tour.
struct EnlistLeg {
  explicit EnlistLeg(Leg leg);
};
// They are sorted by name.
const std::vector<Leg>& enlistedLegs();

// Walks each leg in a process of its own, several at once, and prints what became of it. False if one failed.
bool walkTour(const std::vector<Leg>& legs, const std::string& pictureFolder, const Options& options);

// What a leg throws when it can't be walked here: the reason, as the rest of a sentence.
struct LeaveOut {
  const char* reason;
};

// The driver of one leg, with a camera.
class Tour : public game::GameDriver {
 public:
  using Commands = std::initializer_list<std::string_view>;

  // Without pictures or without a folder, stops save none.
  Tour(std::string pictureFolder, Options options);
  ~Tour();

  // A leg fails when a stop is not reached, which leaves the picture "LEG-failed.png"; when a stop shows a
  // faulty text, or a control that does not do under a finger what it looks like; when a warning was logged;
  // and when model and server differ at its end.
  Outcome walk(const Leg& leg);
  // Ends the game and its server, so that a leg can be walked again in this process.
  void startOver();

  // A leg begins in one of these ways. The first leaves it in the main scene as the scenario's lord, after
  // the server has run the commands on him and with no sign-in award due unless they set its flag.
  void enterGame(Commands commands = {});
  void bootToLogin();
  bool draws() const { return options_.pictures; }
  // Only starts the game, as the window does.
  void launchGame();

  // These run when the game and its server have started, and when `enterGame` has arrived.
  std::function<void()> onLaunched, onEntered;
  // Goes from the login screen to the main scene, for a player who has a character.
  void signIn();
  // The same after a new boot.
  void signInAgain();
  // Goes back to the login screen by a new boot.
  void bootAgain();
  // Lets time pass in the longest steps that the game ever takes.
  void hurry(double seconds);
  // Waits for the server's replies, and until the toasts that tell of them have gone.
  void awaitToastsGone();

  DesktopGame& game() const { return *game_; }
  // A leg may change them before the game starts.
  Options& options() { return options_; }
  // Against servers elsewhere, asking for the loopback server ends the leg as left out.
  peer::Server& peer();
  void command(std::string_view line);
  // Null against servers elsewhere.
  peer::Server* loopbackServer() const;

  // Waits for the text by which the screen is known, checks its texts and saves "LEG-NAME.png".
  void stop(const std::string& name, std::string_view text);
  // The same for a screen that is known otherwise.
  void stop(const std::string& name, const std::function<bool()>& reached);
  template <class Screen>
  void stop(const std::string& name) {
    stop(name, [this] { return find<Screen>() != nullptr; });
  }
  // Hears the name of every stop, which then takes neither picture nor check: for benchmarks.
  std::function<void(const std::string&)> onStop;
  // A stop in the midst of a motion: at once, without letting the screen come to rest.
  void snapshot(const std::string& name);

  // The stops don't check the texts at or below such nodes, which players have typed or which fly in and out.
  template <class Kind>
  void excuseTextsIn() {
    excuses_.push_back([](const engine::Node& node) { return engine::as<Kind>(&node) != nullptr; });
  }
  // The stops don't judge the fingers on controls whose line holds these words, for the reason given.
  void excuseControl(std::string words, std::string_view reason) {
    excusedControls_.push_back(std::move(words));
  }
  // Lets the lines of the last comparison stand that hold these words, and likewise a warning.
  void expectDifference(std::string words) { expectedDifferences_.push_back(std::move(words)); }
  void expectWarning(std::string words) { expectedWarnings_.push_back(std::move(words)); }
  void expectNoDifferences() { expectedDifferences_.clear(); }
  // Judges the warnings so far, and empties the driver's records of lines and sounds.
  void emptyRecords();
  // The comparison that ends every leg, without the lines that are expected.
  std::vector<std::string> differencesFromServer();
  // Fails the leg unless it holds.
  void require(bool condition, std::string_view what) const;

 private:
  bool savesPictures() const { return draws() && !folder_.empty(); }
  void compareWithServer();
  std::string pathOf(std::string_view stop) const;

  std::string folder_, leg_;
  Options options_;
  std::set<std::string> stops_;
  std::vector<std::string> faults_, expectedDifferences_, expectedWarnings_, excusedControls_;
  std::vector<std::function<bool(const engine::Node&)>> excuses_;
  std::unique_ptr<DesktopGame> game_;
};

}  // namespace desktop
