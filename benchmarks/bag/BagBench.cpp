// What the bag screen costs with 500 heroes and 500 items.
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Bag/BagLayer.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "benchmarks/Measure.h"
#include "engine/draw/Painter.h"
#include "peer/Server.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;

constexpr int kItems = 500, kRuns = 21;
constexpr double kOpenGoal = 50, kSortGoal = 16, kFrameGoal = 4;
constexpr float kPointsPerFrame = 30;

// With as many different things as the tables have.
void fillBag(PlayerGame& game, PlayerBagType bag) {
  const std::string name = PlayerBagType_Name(bag);
  game.peer().command("bag " + name + " 600 600");
  for (int held = GetPlayer()->GetBagItemsCount(bag); held < kItems;) {
    for (const itemRecord& item : GetTable().item) {
      if (item.bag != bag || held++ >= kItems) continue;
      game.peer().command((bag == HERO ? "hero " : "item " + name + " ") + std::to_string(item.id) + " 5");
    }
  }
}

// The work, the step and all of drawing up to the first call to the driver.
template <class Work>
double frameTime(int runs, Work work) {
  static Painter painter;
  return bench::medianTime(runs, [&] {
    work();
    director().step(0);
    painter.begin({{}, kDesignSize});
    director().running()->visit(painter);
  });
}

void measure(PlayerBagType type) {
  std::printf("The bag: 500 in %s\n", PlayerBagType_Name(type).c_str());
  const auto open = [type] {
    director().running()->removeChild(scene_tag::kBag);
    showOnScene(BagLayer::create(type), scene_z::kBag, scene_tag::kBag);
  };
  bench::print("the first opening: files read, glyphs drawn", frameTime(1, open), "ms", kOpenGoal);
  bench::print("opening it again", frameTime(kRuns, open), "ms", kOpenGoal);

  BagLayer& bag = *BagLayer::shown();
  BagMsg sorted;
  sorted.set_error(ERR_OK);
  *sorted.mutable_bag() = *GetPlayer()->getBag(type);
  const auto showSorted = [&] {
    GetPlayer()->InitBag(&sorted);
    bag.reset();
  };
  bench::print("taking and showing the sorted bag", frameTime(kRuns, showSorted), "ms", kSortGoal);

  double worst = 0;
  for (float y = bag.grid().offset().y; y < 0; y += kPointsPerFrame)
    worst = std::max(worst, frameTime(1, [&] { bag.grid().setOffset({0, y}); }));
  bench::print("scrolling to its end, icons read on the way: worst frame", worst, "ms", kFrameGoal);
}

void measureBag() {
  PlayerGame game(Draw);
  for (const PlayerBagType bag : {HERO, CARRY}) fillBag(game, bag);
  game.fetch();
  // The bag never opens as the first thing that is drawn, which pays for the driver's start and a texture
  // page.
  showOnScene(ValueLayer::create(), scene_z::kResourceBar, scene_tag::kResourceBar);
  game.picture();
  for (const PlayerBagType bag : {HERO, CARRY}) measure(bag);
}

}  // namespace
}  // namespace game

int main() { game::measureBag(); }
