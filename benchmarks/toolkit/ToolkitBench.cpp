// What it costs to build a large screen from component rows whose pictures are loaded.
#include <cstdio>

#include "Classes/Core/SearchPaths.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "benchmarks/Measure.h"
#include "engine/test/TestApp.h"

namespace game {
namespace {

using namespace engine;

// With ten kinds of row, 300 rows hold each kind 30 times.
constexpr int kRows = 300, kRuns = 200;
constexpr int kHelpPageSentences = 40;

// In about the mixture of the game's screens.
constexpr const char* kKindsOfRow[] = {
    "type=9 image=ui/kit/panel.png width=400 height=300",
    "type=2 text=每小时产量",
    "type=3 image=ui/kit/gold.png",
    "type=2 text=主公，粮草已经备齐，随时可以出征。 width=200 height=0",
    "type=7 text=升级 image=ui/kit/cinnabar.png image2=ui/kit/cinnabar_down.png width=160 height=58 "
    "handler=LargeScreen::onTap",
    "type=2 text=12800 strokeSize=2",
    "type=3 image=ui/kit/star.png",
    "type=0 image=ui/kit/close.png image2=ui/kit/close_down.png",
    "type=10 text=99 image=Number/Number-20.fnt",
    "type=9 image=ui/kit/inset.png width=200 height=60"};

class LargeScreen : public Layer {
 public:
  bool init() override {
    Layer::init();
    const Rows rows(this);
    // These are the ids that measureToolkit writes into the component table, so the table has to
    // be loaded before a screen is made.
    for (int id = 0; id < kRows; ++id) rows.add(id);
    return true;
  }
  void onTap() { remove(); }
};

// Ties the method to the name in the handler field of the type=7 row; the two strings must stay
// equal.
const Handlers<LargeScreen> handlers{{"LargeScreen::onTap", &LargeScreen::onTap}};

void measureToolkit() {
  TestApp app(Draw);
  useGameSearchPaths();
  std::string rows;
  // The kinds repeat in order, so id 13 takes the kind at index 3.
  for (int id = 0; id < kRows; ++id)
    rows += "id=" + std::to_string(id) + " " + kKindsOfRow[id % std::size(kKindsOfRow)] + "\n";
  GetTable().component.loadNamed(rows);

  std::string helpPage;
  // Built before the timing starts, so that only the wrapping is measured. Each sentence mixes
  // plain text, a marked run and a picture.
  for (int count = 0; count < kHelpPageSentences; ++count)
    helpPage += "升级{#00a3281a帅府}可以解锁更多建筑，每次花费{pui/kit/gold.png}若干。";

  std::printf("Interface toolkit\n");
  // Nothing keeps the reference that make returns, so each run also pays for destroying the
  // screen.
  bench::print("building and dropping a screen of 300 rows",
               bench::medianTime(kRuns, [] { make<LargeScreen>(); }), "ms", 5);
  bench::print("wrapping a help page of 900 characters",
               bench::medianTime(kRuns, [&] { LinearLayout::paragraph(helpPage, 500, 20); }), "ms");
}

}  // namespace
}  // namespace game

int main() { game::measureToolkit(); }
