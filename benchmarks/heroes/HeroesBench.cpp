// What the hero screen costs for a player with 500 heroes and 500 pieces of equipment.
#include <numeric>

#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/GroupState.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Layers/Hero/HeroTables.h"
#include "benchmarks/Measure.h"
#include "benchmarks/NoDriver.h"
#include "engine/draw/Painter.h"
#include "peer/Server.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;

constexpr int kHeroes = 500, kRuns = 51;
constexpr double kOpeningGoal = 50, kChangeGoal = 16, kFrameGoal = 4;
constexpr float kPointsPerFrame = 40;

// Fills the bags through commands to the peer and fetches once at the end, so that the client gets
// the result of them all.
void fillBags(PlayerGame& game) {
  std::vector<int> cards;
  for (const itemRecord& item : GetTable().item) {
    if (item.type == HEROITEM && GetTable().hero.row(item.linkId).side == 0) cards.push_back(item.id);
  }
  for (const char* bag : {"HERO", "EQUIP"}) game.peer().command(std::string("bag ") + bag + " 600 600");
  for (int count = 0; count < kHeroes; ++count) {
    // The levels run from 1 to 29 and start over: count 28 gives 29, count 29 gives 1 again.
    const std::string level = std::to_string(1 + count % 29);
    // Steps of seven mix the kinds instead of taking them in table order. Unless the number of
    // cards is a multiple of seven, each card comes up once before one repeats.
    game.peer().command("hero " + std::to_string(cards[count * 7 % cards.size()]) + " " + level);
    game.peer().command("equipment 502 " + level);
  }
  game.fetch();
}

// The work, and all of drawing its result up to the first call to the driver.
double timeWithFrame(int runs, const std::function<void()>& work) {
  // One painter serves all measurements, and its construction is outside the timed work.
  static Painter painter;
  return bench::medianTime(runs, [&] {
    work();
    painter.begin({{}, kDesignSize});
    director().running()->visit(painter);
  });
}

// Holds one press and pulls it 40 points further for each frame, until the offset, negative at
// first, reaches zero. The list has to start short of that end, as the maximum and the average
// need at least one frame.
void measureScrolling(PlayerGame& game) {
  const Hero_TableLayer& list = *game.find<Hero_TableLayer>();
  const Point start = list.window().center();
  std::vector<double> frames;
  game.press(start);
  for (float pulled = 0; list.offset().y < 0; pulled += kPointsPerFrame)
    frames.push_back(timeWithFrame(1, [&] { game.move(start + Point(0, pulled)); }));
  game.cancel();
  bench::print("scrolling to the end: worst frame", std::ranges::max(frames), "ms", kFrameGoal);
  bench::print("  the average frame", std::reduce(frames.begin(), frames.end()) / frames.size(), "ms");
}

void measureDrop(PlayerGame& game) {
  const Rect board = game.awaitRow(LineupPage::kBoard).worldBox();
  // The two points lie 50 points inside the board's upper corners. They are swapped after each
  // run, so the next drop goes the opposite way.
  Point from{board.right() - 50, board.top() - 50}, to{board.x + 50, board.top() - 50};
  std::vector<double> drops;
  for (int run = 0; run < kRuns; ++run, std::swap(from, to)) {
    game.press(from);
    game.move(to);
    // Only the lift and the frame after it are timed; pressing, moving and settling stay outside.
    // Settling comes before the next press, so that one drop does not run into another.
    drops.push_back(timeWithFrame(1, [&] { game.lift(); }));
    game.settle();
  }
  bench::print("a drop on the board: the worst", std::ranges::max(drops), "ms", kChangeGoal);
}

void measureHeroes() {
  PlayerGame game(Draw);
  fillBags(game);
  // The renderer sets itself up at the first picture, which in play was long ago.
  showOnScene(ValueLayer::create(), scene_z::kResourceBar, scene_tag::kResourceBar);
  game.picture();
  std::printf("The hero screen with %d heroes\n", GetPlayer()->GetBagItemsCount(HERO));
  // Times the change together with one game step and the drawing, and prints the median of the
  // runs.
  const auto print = [&game](const char* what, int runs, double goal, const std::function<void()>& change) {
    const double time = timeWithFrame(runs, [&] {
      change();
      game.step();
    });
    bench::print(what, time, "ms", goal);
  };
  const auto redrawWith = [](int sortType, int filter) {
    groupState().now_sorttype = sortType;
    groupState().now_filter = filter;
    refresh_group(false);
  };

  // The older page is removed first, so pages do not pile up over the runs. From the second
  // opening on, the time includes that removal.
  const auto open = [] {
    if (Node* older = sceneChild(scene_tag::kHeroes)) older->remove();
    showOnScene(GroupLayer::create(), scene_z::kPage, scene_tag::kHeroes);
  };
  // A single run, and ahead of the repeated ones, because only the first opening finds nothing
  // loaded yet.
  print("the first opening: files read, glyphs drawn", 1, kOpeningGoal, open);
  print("opening it again", kRuns, kOpeningGoal, open);
  measureScrolling(game);
  measureDrop(game);
  print("filtering", kRuns, kChangeGoal, [&] { redrawWith(kByLevel, 3); });
  print("sorting", kRuns, kChangeGoal, [&] { redrawWith(kByQuality, kUnfiltered); });

  // The page and the chosen hero have to be set before the refresh, which rebuilds the group from
  // them.
  GetPlayer()->heroPage = GamePlayer::kStrengthenPage;
  groupState().qianghua_hero = uuidOf(*GetPlayer()->GetBagItemByBagIndex(HEROUSED, 0));
  refresh_group(false);
  // The same click chooses and gives back by turns, so the median is taken over both.
  print("choosing all as materials, and giving them back", kRuns, kChangeGoal,
        [&game] { game.find<GroupLayer>()->Click_SelectAll(); });
  print("opening a hero's card", kRuns, kChangeGoal, [] { create_heroselect(HEROUSED, 1); });
}

}  // namespace
}  // namespace game

int main() { game::measureHeroes(); }
