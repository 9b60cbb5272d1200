// What a crowded screen costs the engine, beside the goals, and what SDL2's renderer needs for the same
// quads. Times are the CPU time of all threads, the median of many runs. An argument names a PNG to save the
// screen in.
#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <random>
#include <thread>

#include "benchmarks/Measure.h"
#include "benchmarks/engine/SdlRenderer.h"
#include "engine/base/Files.h"
#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/OffscreenContext.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Director.h"
#include "engine/ui/Button.h"
#include "engine/ui/TableView.h"
#include "tests/engine/draw/SampleScreen.h"

namespace {
// Counts for all threads, hence atomic. Relaxed order will do, as no other data depends on the
// number.
std::atomic<long> allocations = 0;
}

// Replaces the global operator for the whole program. The standard array and nothrow forms come
// through here too; the forms for over-aligned types don't, and are not counted.
[[gnu::noinline]] void* operator new(size_t bytes) {
  allocations.fetch_add(1, std::memory_order_relaxed);
  if (void* memory = std::malloc(bytes)) return memory;
  throw std::bad_alloc();
}
// The memory comes from malloc above, so both forms must give it back with free.
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace engine {
namespace {

using namespace bench;

constexpr double kStep = 1.0 / 60;
constexpr int kStepRuns = 600, kFrameRuns = 60;

// A step and all of drawing up to the first call to the driver.
void stepWithoutDriver() {
  // Made on the first call and kept for good, so later calls time only its use. Needs a scene
  // running in the director.
  static auto* painter = new Painter;
  director().step(kStep);
  painter->begin({{}, kDesignSize});
  director().running()->visit(*painter);
}

// Without finish() the time could end while the driver still has drawing to do.
void drawAndFinish(Node* scene) {
  Renderer::current()->drawFrame(scene, kDesignSize);
  Renderer::current()->finish();
}

void measureSampleScreen(const char* pictureName) {
  std::printf("Sample screen of %d nodes\n", SampleScreen::kNodes);
  const auto screen = SampleScreen::create();
  director().run(screen);
  const struct {
    const char* what;
    int moving;
    double goal;
  } rows[] = {{"step without GL calls, nothing moves", 0, 0.3},
              {"step without GL calls, 100 nodes move", 100, 0.5},
              {"step without GL calls, all move", SampleScreen::kNodes, 1.5}};
  for (const auto& row : rows) {
    screen->sway(row.moving);
    print(row.what, medianTime(kStepRuns, stepWithoutDriver), "ms", row.goal);
  }
  // The last row above has left all nodes swaying and has already run the same steps, so what is
  // made only once is no longer counted.
  const long before = allocations;
  for (int i = 0; i < kStepRuns; ++i) stepWithoutDriver();
  // With a goal of 0, a single allocation in the 600 steps prints as missed.
  print("heap allocations in 600 steady steps, all moving", allocations - before, "", 0);

  // The screen is visited once, ahead of the timing, so the runs below time only the making of
  // FrameTiles.
  Painter painter;
  screen->visit(painter);
  print("telling whether it looks like the last frame",
        medianTime(kStepRuns, [&] { FrameTiles tiles(painter); }), "ms");
  // Timed before the next lines print, because the draw calls they report are those of a frame
  // drawn here.
  const double frameTime = medianTime(kFrameRuns, [&] { drawAndFinish(screen); });
  print("draw calls", Renderer::current()->drawCalls(), "", 10);
  print("texture memory", Texture::bytesInUse() / 1048576.0, "MiB", 64);
  print("whole frame, drawing finished", frameTime, "ms");
  const auto stepAndUpdate = [] {
    director().step(kStep);
    Renderer::current()->updateFrame(director().running(), kDesignSize, 1);
    Renderer::current()->finish();
  };
  print("step and frame as in a window, all moving", medianTime(kFrameRuns, stepAndUpdate), "ms");
  // Only the movement stops; the same step and update are timed again, so the two figures differ
  // by what moving costs.
  screen->sway(0);
  print("step and frame as in a window, nothing moves", medianTime(kFrameRuns, stepAndUpdate), "ms");
  // Saved after the last timing, so writing the file is in none of the figures.
  if (pictureName) Renderer::current()->saveFrame(pictureName);
}

// Rows as in a shop: a frame, an icon, three texts and a button, made anew for every row.
class ShopRows : public TableSource {
 public:
  static constexpr Size kRowSize{600, 80};
  static constexpr int kRows = 100;

  int rowCount(TableView&) override { return kRows; }
  Size rowSize(TableView&, int) override { return kRowSize; }
  // The cell offered for reuse is ignored, so every row pays the full price of its frame, icon,
  // texts and button.
  Ref<TableCell> cellFor(TableView&, int row, TableCell*) override {
    auto cell = TableCell::create();
    const auto put = [&](Node* node, float x) {
      node->setPosition({x, kRowSize.height / 2});
      cell->add(node);
    };
    auto frame = NineSlice::create("ui/kit/row.png");
    frame->setSize(kRowSize);
    put(frame, 300);
    put(Sprite::create("gallery/sword.png"), 50);
    put(Label::create("青龙偃月刀", {.outline = {{0, 0, 0}, 2}}), 170);
    // The numbers differ from row to row, so that rows don't share these texts: row 3 shows +21
    // here and 450 below.
    put(Label::create("攻击 +" + std::to_string(row * 7)), 310);
    put(Label::create(std::to_string(row * 150)), 420);
    put(Button::create("购买", "ui/kit/cinnabar.png"), 530);
    return cell;
  }
};

void measureTable() {
  std::printf("Table of %d rows, six in view\n", ShopRows::kRows);
  ShopRows rows;
  const auto scene = Scene::create();
  director().replace(scene);
  Ref<TableView> table;
  const auto open = [&] {
    // Takes the former table out first, so each opening builds a new one with its rows.
    scene->removeAll();
    table = TableView::create({ShopRows::kRowSize.width, 6 * ShopRows::kRowSize.height}, &rows);
    scene->add(table);
    stepWithoutDriver();
  };
  // The driver's threads get the time of the frames before booked only when they come to rest.
  std::this_thread::sleep_for(std::chrono::milliseconds(50));
  // One run only: a second would find the files read and the glyphs drawn.
  print("opening it the first time: files read, glyphs drawn", medianTime(1, open), "ms", 5);
  print("opening it again", medianTime(kFrameRuns, open), "ms", 5);
  const auto scrollOneRow = [&] {
    // Each run moves on by one row of 80 points. The 60 runs take 4800 of the 7520 points that 100
    // rows leave beyond the six in view, so the end is not reached and each run brings in a new
    // row.
    table->setOffset(table->offset() + Point(0, ShopRows::kRowSize.height));
    stepWithoutDriver();
  };
  print("one row scrolled in", medianTime(kFrameRuns, scrollOneRow), "ms", 0.5);
  // `rows` ends with this function, while the director may still hold the scene and its table, so
  // the table must forget it.
  table->setSource(nullptr);
}

// The largest gap in red, green or blue at any pixel; alpha is left out. `b` needs at least as
// many pixels as `a`, whose size sets the loop.
int largestDifference(const Image& a, const Image& b) {
  int largest = 0;
  for (size_t i = 0; i < a.pixels.size(); ++i) {
    const Pixel p = a.pixels[i], q = b.pixels[i];
    largest = std::max({largest, std::abs(p.r - q.r), std::abs(p.g - q.g), std::abs(p.b - q.b)});
  }
  return largest;
}

bool compareWithSdl(OffscreenContext& context) {
  constexpr int kQuads = 1000, kLargestSide = 44;
  std::printf("%d quads of %d pictures, drawing finished\n", kQuads, kSamplePictures);
  std::vector<Image> images;
  std::vector<Ref<Picture>> tokens;
  for (int i = 0; i < kSamplePictures; ++i)
    tokens.push_back(Picture::fromImage(images.emplace_back(sampleImage(i))));

  // The default seed gives the same places in every run.
  std::minstd_rand random;
  const auto within = [&](float side) {
    // Keeps a picture of up to 44 points a side wholly on the screen: a side of 600 gives 0 to
    // 555. The side must be larger than 44.
    return static_cast<int>(random() % (static_cast<int>(side) - kLargestSide));
  };
  std::vector<Stamp> stamps;
  const auto scene = Node::create();
  for (int i = 0; i < kQuads; ++i) {
    // Neighbouring quads take different pictures. Braces are evaluated from left to right, so x
    // gets the first number and y the second.
    const Stamp stamp{i % kSamplePictures, within(kDesignSize.width), within(kDesignSize.height)};
    stamps.push_back(stamp);
    auto sprite = Sprite::create(tokens[stamp.image]);
    // A stamp's y counts down from the top, the scene's up from the bottom. Anchored at its top
    // left corner, the sprite for y = 10 hangs 10 points below the upper edge.
    sprite->setAnchor({0, 1});
    sprite->setPosition({stamp.x, kDesignSize.height - stamp.y});
    scene->add(sprite);
  }
  const double ours = medianTime(kFrameRuns, [&] { drawAndFinish(scene); });
  // Read back now, while our own context is current and the frame is the one just timed.
  const Image ourFrame = Renderer::current()->readFrame();
  print("ours", ours, "ms");

  auto sdl = SdlRenderer::create(images);
  const bool compared = sdl != nullptr;
  if (compared) {
    const double apart =
        medianTime(kFrameRuns, [&] { sdl->draw(stamps, SdlRenderer::Setup::TexturePerPicture); });
    const double atlas = medianTime(kFrameRuns, [&] { sdl->draw(stamps, SdlRenderer::Setup::OneAtlas); });
    print("SDL2 opengles2, a texture for each picture", apart, "ms");
    print("SDL2 opengles2, one atlas", atlas, "ms");
    // Measured against the faster of the two set-ups: 4 ms against 5 ms gives 80%, and anything
    // above 100 misses the goal.
    print("ours, of SDL2's better time", 100 * ours / std::min(apart, atlas), "%", 100);
    print("largest difference of the two frames in a colour channel",
          largestDifference(ourFrame, sdl->readFrame()), "");
  }
  // SDL's renderer works in a GL context of its own. It goes first, then ours becomes current
  // again, before the scene and its pictures are released on return.
  sdl.reset();
  context.makeCurrent();
  return compared;
}

}  // namespace
}  // namespace engine

int main(int argc, char** argv) {
  using namespace engine;
  // The renderer needs a current context, so it is created second and, being declared later,
  // destroyed first.
  const auto context = OffscreenContext::create(kDesignSize);
  const auto renderer = context ? Renderer::create() : nullptr;
  if (!renderer) return EXIT_FAILURE;
  files().setPackageRoot("build/pack/");
  setDefaultFont("fonts/gbk.ttf");

  measureSampleScreen(argc > 1 ? argv[1] : nullptr);
  measureTable();
  director().reset();
  // The exit code tells whether the comparison with SDL took place. Missed goals are only printed
  // and don't change it.
  return compareWithSdl(*context) ? EXIT_SUCCESS : EXIT_FAILURE;
}
