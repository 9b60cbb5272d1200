// What playing a fight costs: the way in, every step of the largest stage, and memory over many fights.
#include <google/protobuf/text_format.h>
#include <malloc.h>

#include <filesystem>
#include <numeric>
#include <thread>

#include "Classes/Core/SettingKeys.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/Fight_PVE.h"
#include "Classes/Object/Fight/NewFight.h"
#include "Classes/Scene/Fight/EnterFight.h"
#include "Classes/Scene/Fight/FightLayer.h"
#include "Classes/Util/WholeFile.h"
#include "benchmarks/Measure.h"
#include "benchmarks/NoDriver.h"
#include "engine/base/Settings.h"
#include "engine/draw/Label.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;

constexpr int kHighestSpeed = 3;
constexpr int kEarlyFights = 10, kAllFights = 200;

FubenResult fightOf(int fightId, const Lineup& lineup) {
  MyRandom::getInstance(1);
  return fightReply(Fight_PVE(fightId, 0, lineup), kAllStars);
}

FubenResult largestStage(const Lineup& lineup) {
  FubenResult largest;
  for (const fubenRecord& stage : GetTable().stage) {
    FubenResult result = fightOf(stage.fightId, lineup);
    if (result.fightreturn().herolist_size() >= largest.fightreturn().herolist_size()) largest.Swap(&result);
  }
  return largest;
}

// All of drawing up to the first call to the driver.
void paint() {
  static Painter painter;
  painter.begin({{}, kDesignSize});
  director().running()->visit(painter);
}

double frame(TestApp& app) {
  return bench::medianTime(1, [&] {
    app.step();
    paint();
  });
}

void measureOneFight(PlayerGame& game, const FubenResult& result) {
  const Scene* home = director().running();
  // As in a window: frames at their real pace take what the worker has decoded and don't wait for the rest.
  // The worker's time counts too.
  const double wayIn = bench::medianTime(1, [&] {
    WatchEnterFight(&result);
    while (!game.find<FightLayer>()) {
      director().step(1 / 60.0);
      paint();
      std::this_thread::sleep_for(std::chrono::milliseconds(16));
    }
  });
  bench::print("from the entry point to the first frame", wayIn, "ms", 300);

  std::vector<double> steps;
  while (director().top() != home) steps.push_back(frame(game));
  game.step();
  // The last step takes the battlefield down.
  bench::print("leaving the fight", steps.back(), "ms");
  steps.pop_back();
  bench::print("a step at the highest speed: average", std::reduce(steps.begin(), steps.end()) / steps.size(),
               "ms", 1);
  bench::print("  the worst", std::ranges::max(steps), "ms", 8);
  bench::print("  steps", steps.size(), "");
}

void measureMemory(PlayerGame& game, const Lineup& lineup) {
  const Scene* home = director().running();
  double early = 0;
  const auto inUse = [] {
    const auto heap = mallinfo2();
    return static_cast<double>(heap.uordblks + heap.hblkhd + Texture::bytesInUse()) / 1024;
  };
  for (int fight = 1; fight <= kAllFights; ++fight) {
    const FubenResult result = fightOf(GetTable().stage.row(fight % kEarlyFights * 3).fightId, lineup);
    WatchEnterFight(&result);
    do {
      game.step(0.1);
      pictures().waitForWorker();
    } while (director().running() != home);
    game.advance(0.1);
    // The driver keeps both for its tests.
    game.sounds() = {};
    game.log().clear();
    if (fight == kEarlyFights) early = inUse();
  }
  bench::print("heap, with the textures, after 10 fights", early, "KB");
  bench::print("  after 200", inUse(), "KB", std::floor(early * 1.05));
}

void measureBattlefield() {
  PlayerGame game({"attribute PDT_LEVEL 40"}, Draw);
  settings().setInteger(setting::kFightSpeed, kHighestSpeed);
  // The screens before a fight have read the font's file.
  game.show(Label::create("出征", {.font = TestApp::kFont, .size = 20}));
  paint();
  Lineup lineup;
  google::protobuf::TextFormat::Parser parser;
  parser.AllowPartialMessage(true);
  parser.ParseFromString(loadWholeFile(std::filesystem::absolute("benchmarks/fight/heroes.txt")).value(),
                         &lineup.heroes);

  const FubenResult result = largestStage(lineup);
  std::printf("The battlefield, with %d units\n", result.fightreturn().herolist_size());
  measureOneFight(game, result);
  measureMemory(game, lineup);
}

}  // namespace
}  // namespace game

int main() { game::measureBattlefield(); }
