// What it costs to enter the main scene, and to look around a city in which every cell is built on.
#include <cmath>

#include "Classes/Core/Global.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Maps/HomeGlobal.h"
#include "Classes/Scene/City/HomeLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "benchmarks/Measure.h"
#include "benchmarks/NoDriver.h"
#include "engine/draw/Label.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Renderer.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;

constexpr int kSteps = 240, kEntries = 9;

// All of drawing up to the first call to the driver.
void paint() {
  static Painter painter;
  painter.begin({{}, kDesignSize});
  director().running()->visit(painter);
}

// From another scene, whose start has emptied the caches as a fight's does.
double timeEntering(PlayerGame& game) {
  game.run(Scene::create());
  return bench::medianTime(1, [&] {
    game.run(MainLayer::scene());
    paint();
  });
}

// Buildings of two by two cells, of all kinds and levels, each with something to show.
void fillCity() {
  std::vector<int> tableIds;
  for (const buildingRecord& row : GetTable().building) {
    if (row.size == 2) tableIds.push_back(row.id);
  }
  GamePlayer& player = *GetPlayer();
  player.getCityInfo().mutable_citydata()->clear_buildings();
  int createId = 0;
  for (int row = MaxAreaFrame; row < MaxCityRow - MaxAreaFrame; row += 2) {
    for (int col = MaxAreaFrame; col < MaxCityCol - MaxAreaFrame; col += 2) {
      ++createId;
      player.AddBuilding(tableIds[createId * 7 % tableIds.size()], row, col, createId);
      const bool isHouse = player.getBuildTypeByCreateId(createId) == BT_HOMES;
      player.setBuildLastTimeByCreateId(createId, global().now() + (isHouse ? 3600 : -3600));
    }
  }
}

// `act` takes one step, with its number.
template <class Act>
void printSteps(PlayerGame& game, const char* what, Act act) {
  int step = 0;
  const auto frame = [&] {
    act(step++);
    paint();
  };
  bench::print(what, bench::medianTime(kSteps, frame), "ms", 1);
  game.picture();
  bench::print("  draw calls", Renderer::current()->drawCalls(), "", 20);
}

void measureCity() {
  PlayerGame game(Draw);
  std::printf("The city\n");
  // The sign-in's screens have read the font's file by the time the city is entered.
  game.show(Label::create("登录", {.font = TestApp::kFont, .size = 20}));
  paint();
  const auto loadLand = [&] {
    HomeGlobal::getInstance()->loadAhead();
    pictures().waitForWorker();
    game.step();
  };
  bench::print("the land's picture, loaded during the sign-in", bench::medianTime(1, loadLand), "ms");
  bench::print("entering the main scene, the first time", timeEntering(game), "ms", 100);
  std::vector<double> entries(kEntries);
  for (double& time : entries) time = timeEntering(game);
  std::ranges::sort(entries);
  bench::print("entering it again", entries[kEntries / 2], "ms", 20);

  fillCity();
  game.run(MainLayer::scene());
  bench::print("buildings in the full city", HomeBuildingContainer::running()->getBuildCount(), "");
  printSteps(game, "a step at rest", [&](int) { game.step(); });
  const Point first(430, 290), second(530, 290);
  game.press(first);
  printSteps(game, "a step while panning",
             [&](int step) { game.move(first + Point(100, 60) * std::sin(step / 9.0f)); });
  game.cancel();
  game.press(first, 0);
  game.press(second, 1);
  // It ends zoomed out, with every building in view.
  printSteps(game, "a step while zooming",
             [&](int step) { game.move(second + Point(50 * std::cos(step * 3.14f / kSteps), 0), 1); });
  game.cancel(0);
  game.cancel(1);
}

}  // namespace
}  // namespace game

int main() { game::measureCity(); }
