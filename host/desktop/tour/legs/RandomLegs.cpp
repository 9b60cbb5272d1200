// A random player, as the scenario's lord and as a newcomer. RANDOM_MOVES and RANDOM_SEED set how long and
// how.
#include <cstdio>
#include <cstdlib>

#include "host/desktop/tour/RandomPlayer.h"

namespace desktop {
namespace {

constexpr int kShortRun = 600, kMovesBetweenReturns = 300;

int setting(const char* name, int fallback) {
  const char* value = std::getenv(name);
  return value ? std::atoi(value) : fallback;
}

int livingObjects() {
  const auto census = engine::Object::census();
  int count = 0;
  for (const auto& [name, living] : census) count += living;
  return count;
}

void playAtRandom(Tour& tour) {
  RandomPlayer player(tour, setting("RANDOM_SEED", 1));
  while (player.moves() < setting("RANDOM_MOVES", kShortRun)) {
    for (int i = 0; i < kMovesBetweenReturns; ++i) player.makeMove();
    player.findWayHome();
    std::printf("at home after %d moves, with %d objects alive\n", player.moves(), livingObjects());
  }
  // Leaving for the background drops replies, so the model may lag until it is fetched again.
  tour.signInAgain();
}

const EnlistLeg veteran{{"random-veteran", [](Tour& tour) {
                           tour.enterGame();
                           playAtRandom(tour);
                         }}};
const EnlistLeg newcomer{{"random-newcomer", [](Tour& tour) {
                            tour.peer();
                            tour.bootToLogin();
                            tour.setPace(Tour::Hasty);
                            tour.tapText("进入游戏");
                            playAtRandom(tour);
                          }}};

}  // namespace
}  // namespace desktop
