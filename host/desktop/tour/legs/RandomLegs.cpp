// A random player, as the scenario's lord, as a rich one and as a newcomer. RANDOM_MOVES and RANDOM_SEED set
// how long and how.
#include <cstdio>

#include "Classes/Object/Player/GamePlayer.h"
#include "host/desktop/tour/MemoryWatch.h"
#include "host/desktop/tour/NumberSetting.h"
#include "host/desktop/tour/RandomPlayer.h"

namespace desktop {
namespace {

constexpr int kShortRun = 600, kMovesBetweenReturns = 300;

void playAtRandom(Tour& tour) {
  RandomPlayer player(tour, numberSetting("RANDOM_SEED", 1));
  MemoryWatch memory;
  while (player.moves() < numberSetting("RANDOM_MOVES", kShortRun)) {
    for (int i = 0; i < kMovesBetweenReturns; ++i) player.makeMove();
    player.findWayHome();
    tour.emptyRecords();
    std::printf("at home after %d moves, at level %d, with %s\n", player.moves(),
                static_cast<int>(game::GetPlayer()->GetAttribute(PDT_LEVEL)), memory.measure().c_str());
    std::fflush(stdout);
  }
  std::printf("he has seen %zu classes:", player.classesSeen().size());
  for (const std::string& name : player.classesSeen()) std::printf(" %s", name.c_str());
  std::printf("\n");
  if (const auto growth = memory.growth()) tour.fail(*growth);
  // Leaving for the background drops replies, so the model may lag until it is fetched again.
  tour.signInAgain();
}

const EnlistLeg veteran{{"random-veteran", [](Tour& tour) {
                           tour.enterGame();
                           playAtRandom(tour);
                         }}};
// Nothing is locked for him, and he can pay for whatever he taps.
const EnlistLeg magnate{
    {"random-magnate", [](Tour& tour) {
       tour.enterGame({"attribute PDT_LEVEL 40", "attribute PDT_GOLD 200000", "attribute PDT_MONEY 5000000"});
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
