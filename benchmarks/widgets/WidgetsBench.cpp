// What the shared widgets cost: above all, a full bag page under a scrolling finger.
#include <numeric>

#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Help/HelpLayer.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "benchmarks/Measure.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/TableView.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;

constexpr int kCells = 60, kColumns = 6, kRuns = 100;
constexpr Size kWindow{760, 450}, kRowSize{760, 160};
constexpr Point kWindowPlace{80, 10}, kFingerStart{400, 30};
constexpr float kPointsPerFrame = 20;
constexpr double kFrameGoal = 4;

// Sixty different items in a list that keeps the rows in its window and fills them anew as they come in.
class BagPage : public Layer, public TableSource {
 public:
  bool init() override {
    Layer::init();
    for (const itemRecord& item : GetTable().item) {
      if (item.bag >= 0 && std::ssize(items_) < kCells) items_.push_back(item.id);
    }
    addAt(*this, TableView::create(kWindow, this), kWindowPlace, {});
    return true;
  }

  int rowCount(TableView&) override { return kCells / kColumns; }
  Size rowSize(TableView&, int) override { return kRowSize; }
  Ref<TableCell> cellFor(TableView&, int row, TableCell* spare) override {
    Ref<TableCell> line = spare ? Ref<TableCell>(spare) : createLine();
    for (int column = 0; column < kColumns; ++column) {
      auto& cell = *line->child<BagItem>(column);
      cell.setIndex(row * kColumns + column);
      cell.setBagId(CARRY);
      cell.setItemId(items_[cell.getIndex()]);
      cell.setCount(cell.getIndex() + 1);
      cell.updateInfo();
    }
    return line;
  }

 private:
  static Ref<TableCell> createLine() {
    Ref<TableCell> line = TableCell::create();
    for (int column = 0; column < kColumns; ++column)
      addAt(*line, BagItem::create({kWindowPlace, kWindow}), {column * kRowSize.width / kColumns, 0}, {}, 0,
            column);
    return line;
  }

  std::vector<int> items_;
};

// The time of each frame while a finger pulls the list from one end to the other: the finger's event, the
// step and all of drawing up to the first call to the driver.
std::vector<double> scrollThrough(TestApp& app, float direction) {
  static Painter painter;
  const float way = kRowSize.height * kCells / kColumns - kWindow.height;
  std::vector<double> frames;
  app.press(kFingerStart);
  for (float pulled = 0; pulled < way; pulled += kPointsPerFrame) {
    frames.push_back(bench::medianTime(1, [&] {
      app.move(kFingerStart + Point(0, direction * pulled));
      painter.begin({{}, kDesignSize});
      director().running()->visit(painter);
    }));
  }
  app.cancel();
  return frames;
}

void printFrames(const char* what, const std::vector<double>& frames) {
  bench::print(what, std::ranges::max(frames), "ms", kFrameGoal);
  bench::print("  the average frame", std::reduce(frames.begin(), frames.end()) / frames.size(), "ms");
}

void measureWidgets() {
  PlayerGame game(Draw);
  std::printf("Shared widgets\n");
  bench::print("opening a bag page of 60 cells: files read, glyphs drawn",
               bench::medianTime(1, [&] { game.show(make<BagPage>()); }), "ms");
  showOnScene(ValueLayer::create(), scene_z::kResourceBar, scene_tag::kResourceBar);
  game.picture();
  printFrames("scrolling to its end, icons read on the way: worst frame", scrollThrough(game, 1));
  printFrames("scrolling back: worst frame", scrollThrough(game, -1));
  game.picture();
  bench::print("draw calls, with the resource bar", Renderer::current()->drawCalls(), "");

  const auto refresh = [&] {
    ValueLayer::refresh();
    game.step();
  };
  bench::print("refreshing the resource bar", bench::medianTime(kRuns, refresh), "ms");
  bench::print("building the help page", bench::medianTime(kRuns, [] { HelpLayer::create(0); }), "ms");
}

}  // namespace
}  // namespace game

int main() { game::measureWidgets(); }
