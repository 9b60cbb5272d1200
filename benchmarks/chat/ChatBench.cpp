// What a busy chat costs while its window is open.
#include <malloc.h>

#include <numeric>
#include <random>

#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Chat/ChatLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "benchmarks/Measure.h"
#include "engine/draw/Painter.h"
#include "peer/PlayerLink.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;

constexpr int kLinesPerSecond = 100, kFramesPerSecond = 60;
constexpr int kSecondsPerRound = 60;
constexpr double kFrameGoal = 4;
// About as many as everyday Chinese uses.
constexpr char32_t kFirstCharacter = 0x4E00, kCharacters = 3000;
constexpr unsigned kLongestLine = 50;

// `length` counts characters, not bytes. The codes run from 0x4E00 to 0x59B7, which all take three
// bytes in UTF-8, so no other length is handled: 0x4E00 becomes E4 B8 80.
std::string randomWords(std::mt19937& dice, unsigned length) {
  std::string text;
  while (length-- > 0) {
    const char32_t code = kFirstCharacter + dice() % kCharacters;
    text += {char(0xE0 | code >> 12), char(0x80 | (code >> 6 & 0x3F)), char(0x80 | (code & 0x3F))};
  }
  return text;
}

// The time of each frame: taking the pushes, the step, and all of drawing up to the first call to the driver.
std::vector<double> listen(PlayerGame& game, std::mt19937& dice) {
  static Painter painter;
  std::vector<double> frames;
  for (int frame = 0, sent = 0; frame < kSecondsPerRound * kFramesPerSecond; ++frame) {
    // Keeps `sent` level with the frames in whole numbers, so no rounding error builds up. Frame 0
    // sends nothing, then the frames send 2, 2 and 1 lines in turn: 5 lines in 3 frames, which is
    // 100 in 60. Sending stays outside the timed part.
    for (; sent * kFramesPerSecond < frame * kLinesPerSecond; ++sent) {
      game.peer().links().front()->Broadcast(game.peer().world().nextChatTime(), randomWords(dice, 4),
                                             CHANNEL_WORLD, 0, sent % 10,
                                             randomWords(dice, 1 + dice() % kLongestLine));
    }
    // A single run, so the median is the time of this very frame.
    frames.push_back(bench::medianTime(1, [&] {
      game.step();
      painter.begin({{}, kDesignSize});
      director().running()->visit(painter);
    }));
  }
  return frames;
}

// Blocks so large that malloc maps them separately are not in this figure.
double kilobytesInUse() { return static_cast<double>(mallinfo2().uordblks) / 1024; }

void measureChat() {
  PlayerGame game(Draw);
  showOnScene(ChatLayer::create(CHANNEL_WORLD, ChatLayer::kAllTab, ""), scene_z::kPage, scene_tag::kChat);
  game.picture();
  // The default seed makes the dice fall alike in every run of the program, so runs can be
  // compared.
  std::mt19937 dice;
  std::printf("Chat, 100 lines a second with the window open\n");
  // Both rounds go on with the same dice and the same window, so the second meets glyphs and lines
  // that the first has left behind.
  for (const char* round :
       {"first minute, glyphs drawn on the way: worst frame", "second minute: worst frame"}) {
    const std::vector<double> frames = listen(game, dice);
    bench::print(round, std::ranges::max(frames), "ms", kFrameGoal);
    bench::print("  the average frame", std::reduce(frames.begin(), frames.end()) / frames.size(), "ms");
  }
  const double before = kilobytesInUse();
  // Only the growth counts here: the returned times are dropped, and their memory is freed before
  // the next reading.
  listen(game, dice);
  bench::print("memory gained in the third minute", kilobytesInUse() - before, "kB");
  bench::print("lines kept", std::ssize(GetPlayer()->commonChatData), "");
}

}  // namespace
}  // namespace game

int main() { game::measureChat(); }
