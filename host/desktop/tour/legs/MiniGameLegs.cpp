// The two games that items of the bag start.
#include "Classes/Layers/Activity/ActivityHeroBirdLayer.h"
#include "Classes/Layers/Activity/ActivityHeroDoubleLayer.h"
#include "Classes/Layers/Bag/BagLayer.h"
#include "Classes/Layers/Bag/PropDetailsLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "host/desktop/tour/Tour.h"
#include "peer/Server.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

constexpr int kBoardTag = 1;
constexpr double kTurnSeconds = 4;

int heroCount() { return GetPlayer()->GetBagItemsCount(HERO); }

// Starts from the city, with the bag closed. The item is looked for only after the tab has
// settled.
void use(Tour& tour, std::string_view item) {
  tour.tapRow(MainLayer::kBagButton);
  tour.tapRow(BagLayer::kRowItemTab);
  tour.settle();
  tour.choose(item);
  tour.tapRow(PropDetailsLayer::kRowUse);
}

void walkPairs(Tour& tour) {
  tour.enterGame();
  const int heroesBefore = heroCount();
  use(tour, "翻牌令");
  const Node& board = *tour.await<ActivityHeroDoubleLayer>().child(kBoardTag);
  tour.advance(1);
  tour.stop("rules", "亲手翻牌");
  tour.choose("亲手翻牌");

  // The cards lie face down, so the order is read from the server's world, once the game has begun
  // there. The twin is the next position with the hero of card 0: for {7, 3, 9, 7} it is 3.
  const std::vector<int> heroes = tour.peer().world().miniGames.begin()->second.board;
  const int twin = static_cast<int>(std::find(heroes.begin() + 1, heroes.end(), heroes[0]) - heroes.begin());
  tour.tapNode(board.child(0));
  // The counter falls with each card, not with each pair. From 13 here it goes to 12 with the
  // twin, and the six tries of two cards below use up exactly those 12.
  tour.require(tour.textOfRow(ActivityHeroDoubleLayer::kCounter) == "13", "a first card counts");
  tour.tapNode(board.child(twin));
  tour.advance(kTurnSeconds);

  std::vector<int> misses;
  // Collects two positions that can never make a pair, leaving out card 0 and its twin. For {7, 3,
  // 3, 7, 9} it takes 1, passes over 2 as the same hero and 3 as the twin, and takes 4.
  for (int i = 1; misses.size() < 2; ++i) {
    if (i != twin && (misses.empty() || heroes[i] != heroes[misses[0]])) misses.push_back(i);
  }
  for (int tries = 6; tries > 0; --tries) {
    for (const int position : misses) tour.tapNode(board.child(position));
    tour.advance(kTurnSeconds / 2);
    if (tries == 6) tour.snapshot("turning");
    tour.advance(kTurnSeconds / 2);
  }
  tour.advance(1);
  tour.stop("end", "收 下");
  tour.choose("收 下");
  tour.require(!tour.find<ActivityHeroDoubleLayer>() && heroCount() == heroesBefore + 1,
               "one pair gave one hero");
}

void walkFlight(Tour& tour) {
  constexpr Point kAnywhere{480, 100};
  constexpr float kCruisingHeight = 420;
  tour.enterGame();
  const int heroesBefore = heroCount();
  use(tour, "飞鸢令");
  tour.stop<ActivityHeroBirdLayer>("rules");
  // Cards come in from beyond the screen's edge.
  tour.excuseTextsIn<ActivityHeroBirdLayer>();
  // One tap starts the flight, and with no more of them the kite comes down.
  tour.tap(kAnywhere);
  tour.stop("fallen", "纸鸢坠落了，点击屏幕再飞一次");
  tour.advance(3);
  tour.tap(kAnywhere);
  tour.advance(0.3);
  tour.tap(kAnywhere);

  const auto& game = tour.await<ActivityHeroBirdLayer>();
  // Plays until a hero arrives in the bag, tapping whenever the flyer is below the cruising
  // height. The bound of 3000 steps ends the leg if no card is ever met.
  for (int step = 0; heroCount() == heroesBefore; ++step) {
    tour.require(step < 3000, "the flyer meets a card");
    if (game.flyer()->position().y < kCruisingHeight) tour.tap(kAnywhere);
    tour.step();
    if (step == 150) tour.snapshot("flying");
  }
  tour.advance(1.2);
  tour.snapshot("caught");
  tour.advance(1);
  tour.tap(kAnywhere);
  tour.require(!tour.find<ActivityHeroBirdLayer>(), "a tap closes the game");
}

const EnlistLeg pairs{{"pairs", walkPairs}};
const EnlistLeg flight{{"flight", walkFlight}};

}  // namespace
}  // namespace desktop
