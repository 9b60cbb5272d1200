#include "tests/support/PlayerGame.h"

namespace game {
namespace {

TEST(PlayerCore, TheFetchGivesWhatTheServerHolds) {
  PlayerGame game({"exdata 200 7", "flag 0", "flag 33", "flag 2047", "clock 500"});
  EXPECT_EQ(game.differences(), "");
  EXPECT_EQ(GetPlayer()->GetName(), game.peer().player().name());
  EXPECT_THAT(game.warnings(), testing::IsEmpty());
}

}  // namespace
}  // namespace game
