#include <gmock/gmock.h>

#include <filesystem>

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
  EXPECT_THROW(prepareHome("/dev/null/home"), std::runtime_error);
}

struct Touring : testing::Test {
  bool hasPicture(const char* name) const { return fs::exists(pictures.path() + name); }

  const Leg arrive{"arrive", 1, [](Tour& tour) { tour.show(Label::create("城")); }};
  const Leg look{"look", 2, [](Tour& tour) { tour.stop("city", "城"); }};
  TemporaryFolder pictures;
  Tour tour{findPack(), fs::relative(pictures.path())};
};

TEST_F(Touring, WalksTheLegsInTheirOrder) {
  EXPECT_TRUE(tour.walk({look, arrive}));
  EXPECT_TRUE(hasPicture("city.png"));
}

TEST_F(Touring, GoesOnAfterAWarningButFails) {
  EXPECT_FALSE(tour.walk({{"miss", 0, [](Tour&) { Sprite::create("gone.png"); }}, arrive, look}));
  EXPECT_TRUE(hasPicture("city.png"));
}

TEST_F(Touring, EndsWithAPictureOfWhereItGotStuck) {
  EXPECT_FALSE(
      tour.walk({{"stuck", 0, [](Tour& tour) { tour.tapNode(tour.withText("城")); }}, arrive, look}));
  EXPECT_TRUE(hasPicture("failed.png"));
  EXPECT_FALSE(hasPicture("city.png"));
}

}  // namespace
}  // namespace desktop
