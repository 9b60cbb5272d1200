/*
 * Checks the desktop program's command line, its home folder and its tour of screens. The tour
 * tests walk small made-up legs and judge them by the result of the walk and by the pictures it
 * leaves in a temporary folder.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "Classes/Object/Player/GamePlayer.h"
#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "host/desktop/Folders.h"
#include "host/desktop/Options.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace engine;
namespace fs = std::filesystem;
using Arguments = std::vector<std::string_view>;

// The wrong lines cover an unknown option, a missing or empty value, an option standing where a
// value belongs, and two options that exclude each other.
TEST(CommandLine, RefusesWhatItCannotDo) {
  for (const Arguments& wrong :
       {Arguments{"--tuor", "x"}, Arguments{"--tour"}, Arguments{"--home", "--gallery"},
        Arguments{"--home", ""}, Arguments{"--server"}, Arguments{"--tour", "a", "--gallery"}})
    EXPECT_THROW(Options::parse(wrong), std::invalid_argument) << wrong[0];
  const Options options = Options::parse(Arguments{"--home", "here", "--gallery"});
  EXPECT_EQ(options.home, "here");
  EXPECT_TRUE(options.gallery);
}

TEST(Home, IsMadeForThisUserAlone) {
  const TemporaryFolder data;
  setenv("XDG_DATA_HOME", data.path().c_str(), 1);
  const std::string home = prepareHome({});
  EXPECT_THAT(home, testing::StartsWith(data.path()));
  EXPECT_EQ(fs::status(home).permissions(), fs::perms::owner_all);
  // /dev/null is no folder, so nothing can be created below it, whoever runs the test.
  EXPECT_THROW(prepareHome("/dev/null/home"), std::runtime_error);
}

// The first claim has to last after its call returns, and it holds even against the same process.
TEST(Home, ServesOneGameAtATime) {
  const TemporaryFolder home;
  claimHome(home.path());
  EXPECT_THROW(claimHome(home.path()), std::runtime_error);
}

struct Touring : testing::Test {
  bool hasPicture(const char* name) const { return fs::exists(pictures.path() + name); }
  bool walk(const std::vector<Leg>& legs, const Options& options = {}) const {
    // The tour gets the folder as a relative path, while hasPicture looks under the original one.
    return walkTour(legs, fs::relative(pictures.path()), options);
  }
  // The leg's name and the stop's name together make the picture's name, here "look-city.png".
  static Leg showing(std::string text, Point place = {480, 320}) {
    return {"look", [=](Tour& tour) {
              const auto label = Label::create(text);
              label->setPosition(place);
              tour.show(label);
              tour.stop("city", text);
            }};
  }

  TemporaryFolder pictures;
};

// A leg that aborts must not take the test down with it, so legs can't run in the test's own
// process.
TEST_F(Touring, ALegThatFailsHidesNoOther) {
  const std::vector<Leg> failing = {{"warns", [](Tour&) { Sprite::create("gone.png"); }},
                                    {"dies", [](Tour&) { std::abort(); }},
                                    {"stuck", [](Tour& tour) {
                                       // An empty node has no such text, so the tap never finds
                                       // its target.
                                       tour.show(Node::create());
                                       tour.tapNode(tour.withText("城"));
                                     }}};
  for (const Leg& leg : failing) {
    EXPECT_FALSE(walk({leg, showing("城")})) << leg.name;
    // remove gives false when there is no file, so this proves that the second leg ran and also
    // clears its picture for the next turn.
    EXPECT_TRUE(fs::remove(pictures.path() + "look-city.png"));
  }
  EXPECT_TRUE(hasPicture("stuck-failed.png"));
}

// Plain percent signs pass. An unfilled placeholder, a bare text key and an emoji each fail the
// walk, as does an ordinary text placed at x 955.
TEST_F(Touring, EveryStopChecksItsTexts) {
  EXPECT_TRUE(walk({showing("攻击 +5% 50%")}));
  for (const Leg& leg :
       {showing("还需%d级"), showing("bag_is_full"), showing("城\U0001F3EF"), showing("城池", {955, 320})})
    EXPECT_FALSE(walk({leg}));
}

// The cheat sets gold in the client's model alone, so the walk fails until the leg names
// "attribute" as a difference it expects.
TEST_F(Touring, ALegEndsWithModelAndServerAgreeing) {
  const auto cheat = [](Tour& tour) {
    tour.enterGame();
    game::GetPlayer()->SetAttribute(PDT_GOLD, 7, false);
  };
  EXPECT_FALSE(walk({{"cheat", cheat}}));
  EXPECT_TRUE(walk({{"named", [&](Tour& tour) {
                       tour.expectDifference("attribute");
                       cheat(tour);
                     }}}));
}

TEST_F(Touring, ALegThatNeedsTheLoopbackServerIsLeftOutElsewhere) {
  Tour tour(pictures.path(), {.server = "tcp://127.0.0.1:1"});
  EXPECT_EQ(tour.walk({"lord", [](Tour& tour) { tour.enterGame(); }}), LeftOut);
}

}  // namespace
}  // namespace desktop
