/*
 * Checks the distance between two coordinates, in kilometres, and how far a player must move
 * before his location is sent.
 */
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

TEST(Location, DistancesFollowTheEarthsSurface) {
  EXPECT_EQ(Distence({30, 120}, {30, 120}), 0);
  EXPECT_DOUBLE_EQ(Distence({0, 10}, {0, 11}), 111.3195);
  EXPECT_NEAR(Distence({60, 10}, {60, 11}), 55.659, 0.001);
  // Opposite points of the globe, half its circumference apart.
  EXPECT_DOUBLE_EQ(Distence({45, 0}, {-45, 180}), 20037.5083);
}

TEST(Location, TheServerHearsOfEveryHundredMetresAndAgainAfterANewLogin) {
  PlayerGame game;
  // Steps of 56 m.
  for (float latitude : {30.0f, 30.0005f, 30.001f}) global().setLocation(latitude, 120);
  // Forgets the place last sent, so the unchanged location goes out again.
  GetPlayer()->clearForRelogin();
  global().setLocation(30.001f, 120);
  game.settle();
  EXPECT_THAT(game.peer().requests("SetLocation"),
              testing::ElementsAre("lat: 30 lng: 120", "lat: 30.001 lng: 120", "lat: 30.001 lng: 120"));
}

}  // namespace
}  // namespace game
