/*
 * Moves scroll views and tables by finger and by code and checks their offsets, their limits and
 * the rows they show. Fingers change a view's offset through the app, and flings, springs and
 * animated moves go on as the app's time is advanced. A table asks its source for the count, sizes
 * and cells of its rows and keeps cells just for those in the window; the source here is a list of
 * lengths with a replaceable cell maker, so tests can reload, shrink or drop it at awkward
 * moments.
 */
#include "engine/base/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/ui/TableView.h"
#include "tests/engine/ui/Stage.h"

namespace engine {
namespace {

constexpr Rect kWindow{100, 100, 280, 280};

// Shows the middle of content that is 2280 high.
class Scrolling : public Stage {
 protected:
  Scrolling() {
    view->setDirection(Direction::Vertical);
    view->setContentSize({280, 2280});
    // The content is 2000 higher than the window, so offsets run from -2000 to 0 and this is
    // halfway.
    view->setOffset({0, -1000});
  }
  float y() const { return view->offset().y; }

  Ref<ScrollView> view = place(ScrollView::create(), scene, kWindow);
};

TEST_F(Scrolling, TheContentFollowsTheFingerAlongItsDirectionAlsoWhenScaled) {
  view->setScale(2);
  app.press({200, 200});
  // At twice the scale 100 points of finger are 50 of content, hence -950. The 50 sideways are
  // ignored.
  app.move({250, 300});
  EXPECT_TRUE(view->hasMoved());
  EXPECT_EQ(view->offset(), Point(0, -950));
  app.advance(0.2);
  app.lift();
  app.advance(1);
  EXPECT_EQ(y(), -950) << "a finger that had come to rest flings nothing";
}

TEST_F(Scrolling, AFlingGlidesToRestAndATapStopsIt) {
  app.drag({200, 150}, {200, 330}, 0.3);
  app.advance(3);
  // 50 points in the last 0.1 s, as the finger lifts one step after its last move; then 0.95 a frame.
  EXPECT_NEAR(y(), -1000 + 180 + (500 - 10) / 60.0 / (1 - 0.95), 10);

  app.drag({200, 150}, {200, 330}, 0.3);
  app.press({200, 200});
  const float caught = y();
  app.lift();
  app.advance(1);
  EXPECT_EQ(y(), caught);
}

TEST_F(Scrolling, ANudgeWhoseEventsArriveTogetherIsNoWildFling) {
  app.press({200, 200});
  app.advance(0.5);
  // Both events come in one step. The last 3 points take 20 microseconds by the clock, which taken
  // literally is 150,000 points a second.
  app.host().post([](EventSink& sink) {
    for (const int height : {215, 218}) {
      const Finger finger[] = {{0, {200, height}}};
      sink.touch(height == 215 ? TouchPhase::Moved : TouchPhase::Ended, finger);
      engine::clock().advance(20e-6);
    }
  });
  app.advance(5);
  EXPECT_NEAR(y(), -1000, 100);
}

TEST_F(Scrolling, BeyondAnEndItFollowsAtHalfSpeedAndSpringsBack) {
  view->setOffset({0, -20});
  app.press({200, 200});
  app.move({200, 260});
  app.move({200, 320});
  // The first 60 points use 20 to reach the end and count half for the other 40, giving 20; the
  // next 60 add 30.
  EXPECT_EQ(y(), 50);
  app.lift();
  EXPECT_GT(y(), 0);
  app.advance(0.15);
  EXPECT_EQ(y(), 0);
}

TEST_F(Scrolling, AFlingEndsExactlyAtTheEndAndWithoutBounceNeverPassesIt) {
  for (const bool bounce : {true, false}) {
    float greatest = -1000;
    view->setBounce(bounce);
    view->setOffset({0, -250});
    view->onScroll([&] { greatest = std::max(greatest, y()); });
    // The finger leaves the view at -250 + 180 = -70, so it is the glide that reaches the end.
    app.drag({200, 150}, {200, 330}, 0.1);
    app.advance(1);
    EXPECT_EQ(y(), 0);
    EXPECT_EQ(greatest > 0, bounce);
    // The listener refers to a variable of this round, so it must go before the round ends.
    view->onScroll(nullptr);
  }
}

TEST_F(Scrolling, ACancelledFingerDoesNotGlide) {
  app.press({200, 150});
  app.move({200, 250});
  app.cancel();
  app.advance(1);
  EXPECT_EQ(y(), -900);
}

TEST_F(Scrolling, CodeSetsAnyOffsetAndTheListenerHearsIt) {
  view->onScroll(note("scrolled"));
  view->setOffset({0, 500});
  EXPECT_EQ(y(), 500);
  // Code may set an offset past the end; this call brings it back to the nearest limit, 0, at
  // once.
  view->relocate(false);
  EXPECT_EQ(y(), 0);
  EXPECT_EQ(heard(), (Notes{"scrolled", "scrolled"}));

  view->setOffset({0, -900}, 1);
  // Replaces the move to -900 that has just begun. Halfway through its 0.2 s it is at -100, and
  // after 2 s still at -200, which the first move would have left behind.
  view->setOffset({0, -200}, 0.2);
  app.advance(0.1);
  EXPECT_NEAR(y(), -100, 0.01);
  app.advance(2);
  EXPECT_EQ(y(), -200);
}

TEST_F(Scrolling, WithItsOwnTouchOffItFollowsTheFingersThatItIsHanded) {
  view->setTouch(TouchMode::Off);
  app.drag({200, 150}, {200, 330});
  EXPECT_EQ(y(), -1000);

  Touch forgotten(0, {200, 200}), finger(1, {200, 200});
  // This finger never ends. The view must still accept the next one and follow it for 40 points.
  view->onTouchBegan(forgotten);
  ASSERT_TRUE(view->onTouchBegan(finger));
  finger.moveTo({200, 240});
  view->onTouchMoved(finger);
  view->onTouchEnded(finger);
  app.advance(1);
  EXPECT_EQ(y(), -960);
}

TEST_F(Scrolling, ItDrawsItsContentOnlyInItsWindow) {
  struct Content : Node {
    void draw(Painter& painter) override { painter.draw({}, std::array<Quad, 1>{}, {{}, kDesignSize}); }
  };
  view->add(make<Content>());
  Painter painter;
  painter.begin({{}, kDesignSize});
  scene->visit(painter);
  ASSERT_EQ(painter.batches().size(), 1u);
  // The content is the one thing drawn, so the clip on its batch must come from the view.
  EXPECT_EQ(painter.batches()[0].clip, kWindow);
}

struct Rows : Node, TableSource {
  int rowCount(TableView&) override { return static_cast<int>(lengths.size()); }
  // The length serves as width and height, so the same rows work in both directions.
  Size rowSize(TableView&, int row) override { return {lengths.at(row), lengths.at(row)}; }
  Ref<TableCell> cellFor(TableView&, int row, TableCell* spare) override { return makeCell(row, spare); }

  std::vector<float> lengths;
  std::function<Ref<TableCell>(int, TableCell*)> makeCell = [](int, TableCell*) {
    return TableCell::create();
  };
};

class Tables : public Stage {
 protected:
  void show(std::vector<float> lengths, Direction direction = Direction::Vertical,
            Fill fill = Fill::FromTop) {
    scene->removeAll();
    // The lengths go in before the table is made, because it shows its rows without a reload.
    rows->lengths = std::move(lengths);
    table = place(TableView::create(kWindow.size(), rows, direction, fill), scene, kWindow);
    table->onCellTouched([this](TableCell& cell) { note("row " + std::to_string(cell.row()))(); });
  }
  std::vector<int> shownRows() const {
    std::vector<int> shown;
    for (int row = 0; row < table->rowCount(); ++row)
      if (table->cell(row)) shown.push_back(row);
    // Finds cells left in the container after their row has gone.
    EXPECT_EQ(table->container()->children().size(), shown.size());
    return shown;
  }
  // 140 is half the window, so two rows fill it exactly.
  static std::vector<float> equalRows(int count) { return std::vector<float>(count, 140); }

  Ref<Rows> rows = make<Rows>();
  Ref<TableView> table;
};

TEST_F(Tables, StartAndLimitsOfTheOffset) {
  using enum Direction;
  // Five rows are 700 long, 420 more than the window. From the top, row 0 lies at 560 in the
  // content and shows at 100 + 560 - 420 = 240. A single row from the top is shorter than the
  // window, so its offset is fixed at 280 - 140 = 140.
  const struct {
    int rows;
    Direction direction;
    Fill fill;
    Point start, least, greatest, firstCell;
  } cases[] = {{5, Vertical, Fill::FromTop, {0, -420}, {0, -420}, {0, 0}, {100, 240}},
               {1, Vertical, Fill::FromTop, {0, 140}, {0, 140}, {0, 140}, {100, 240}},
               {5, Vertical, Fill::FromBottom, {0, 0}, {0, -420}, {0, 0}, {100, 100}},
               {1, Vertical, Fill::FromBottom, {0, 0}, {0, 0}, {0, 0}, {100, 100}},
               {5, Horizontal, Fill::FromTop, {0, 0}, {-420, 0}, {0, 0}, {100, 100}},
               {1, Horizontal, Fill::FromTop, {0, 0}, {0, 0}, {0, 0}, {100, 100}}};
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    show(equalRows(each.rows), each.direction, each.fill);
    EXPECT_EQ(table->offset(), each.start);
    EXPECT_EQ(table->minOffset(), each.least);
    EXPECT_EQ(table->maxOffset(), each.greatest);
    EXPECT_EQ(table->cell(0)->toWorld({}), each.firstCell);
    EXPECT_EQ(shownRows(), (each.rows == 1 ? std::vector{0} : std::vector{0, 1}));
  }
}

TEST_F(Tables, RowsOfDifferentHeightsComeAndGoWithTheWindow) {
  show({100, 30, 200, 50, 400});
  EXPECT_EQ(shownRows(), (std::vector{0, 1, 2}));
  // The rows add up to 780, so the start is -500 and the window shows 500 to 780. Now it shows 370
  // to 650; row 1 ends at 650 and merely touches it, so it goes.
  table->setOffset(table->offset() + Point(0, 130));
  EXPECT_EQ(shownRows(), (std::vector{2, 3, 4}));
  EXPECT_EQ(table->cell(3)->position(), Point(0, 400));

  // Heights count from the bottom of the content, while rows count from its top: 780 still belongs
  // to row 0 and 0 to row 4.
  const std::pair<float, int> rowAtHeight[] = {{781, -1}, {780, 0}, {660, 1}, {401, 3}, {0, 4}, {-1, -1}};
  for (const auto& [height, row] : rowAtHeight) EXPECT_EQ(table->rowAt({10, height}), row) << height;

  table->setOffset({0, 5000});
  EXPECT_EQ(shownRows(), std::vector<int>{});
}

TEST_F(Tables, OnlyATapOnACellIsReported) {
  show({100, 100});
  // Two rows of 100 hang from the window's top at 380, so row 1 spans 180 to 280. The next tap is
  // below both, and the drag scrolls and is no tap.
  app.tap({200, 230});
  app.tap({200, 130});
  app.drag({200, 350}, {200, 320});
  app.advance(1);
  show({});
  app.tap({200, 350});
  EXPECT_EQ(heard(), Notes{"row 1"});
}

TEST_F(Tables, ReloadShowsTheStartOrKeepsTheOffsetUnclamped) {
  show(equalRows(10));
  table->setOffset({0, -700});
  rows->lengths = equalRows(6);
  table->reload(KeepOffset);
  // Six rows allow no less than 280 - 840 = -560, but the offset stays, so the window starts at
  // 700 and just row 0 is left in it.
  EXPECT_EQ(table->offset().y, -700);
  EXPECT_EQ(shownRows(), std::vector{0});
  table->reload();
  EXPECT_EQ(shownRows(), (std::vector{0, 1}));
}

TEST_F(Tables, ACellsOwnButtonMayReloadTheTable) {
  rows->makeCell = [&](int row, TableCell*) {
    const auto cell = TableCell::create();
    // The reload drops the very cell whose button is running this handler, so the handler must
    // live until it has called done.
    place(Button::create(), cell, {0, 0, 100, 100})->on(Button::Release, [&, done = note("sold")] {
      rows->lengths.pop_back();
      table->reload();
      done();
    });
    return cell;
  };
  show(equalRows(2));
  const Weak<TableCell> pressed = table->cell(1);
  app.tap({150, 150});
  EXPECT_EQ(heard(), Notes{"sold"});
  EXPECT_EQ(shownRows(), std::vector{0});
  // The old cell may outlast the first reload; after these further ones nothing may hold it.
  table->reload();
  app.step();
  table->reloadRow(0);
  app.step();
  EXPECT_FALSE(pressed);
}

TEST_F(Tables, ASourceThatTakesTheSparesNeedsNoMoreCellsThanFitTheWindow) {
  int made = 0;
  rows->makeCell = [&](int, TableCell* spare) { return spare ? Ref(spare) : (++made, TableCell::create()); };
  show(equalRows(100));
  table->setOffset({0, 0}, 5);
  app.advance(5);
  EXPECT_EQ(shownRows(), (std::vector{98, 99}));
  // Two whole rows fit, or one whole and parts of two others, so three cells serve all hundred.
  EXPECT_EQ(made, 3);
}

TEST_F(Tables, CellsThatTheSourceKeepsMayChangeTheirRows) {
  std::vector<Ref<TableCell>> lines{TableCell::create(), TableCell::create(), TableCell::create()};
  rows->makeCell = [&](int row, TableCell* spare) {
    EXPECT_FALSE(spare && spare->parent()) << "a spare that is in use";
    return lines.at(row);
  };
  show(equalRows(3));
  // Now each row asks for a cell that the table is still showing as the other row.
  std::swap(lines[0], lines[1]);
  table->reload();
  EXPECT_EQ(table->cell(0), lines[0]);
  table->setOffset({0, 0});
  EXPECT_EQ(shownRows(), (std::vector{1, 2}));
  // Row 1 is at 240 and row 2 at 100, so a cell that changed rows has also moved.
  for (const int row : {1, 2}) EXPECT_EQ(lines[row]->toWorld({}).y, 380 - 140 * row);
}

TEST_F(Tables, ASourceMayReloadWhileItIsAskedForACell) {
  show(equalRows(5));
  rows->makeCell = [&](int row, TableCell*) {
    if (row == 3) {
      rows->lengths = equalRows(1);
      table->reload();
    }
    return TableCell::create();
  };
  // Brings in rows 3 and 4. The reload inside the request for row 3 leaves one row, so the cell
  // then returned for row 3 must not be shown.
  table->setOffset({0, 0});
  EXPECT_EQ(shownRows(), std::vector{0});
}

TEST_F(Tables, ADeadSourceIsNotAsked) {
  show(equalRows(5));
  // The table does not keep its source alive, so this destroys it, and the count falls to 0.
  rows.reset();
  table->setOffset({0, 0});
  table->reload();
  EXPECT_EQ(table->rowCount(), 0);
}

}  // namespace
}  // namespace engine
