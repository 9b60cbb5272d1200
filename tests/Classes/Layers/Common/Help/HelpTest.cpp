/*
 * Checks the help page, where a catalogue of categories and a search box decide what the content
 * list holds, and the separate page of update notes. In the content list a block of titles comes
 * first and the entries follow in the same order, so tapping a title scrolls to its entry. The
 * tests tap real cells and then read the offsets, the rows and the selection marks.
 */
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Help/CatalogLayer.h"
#include "Classes/Layers/Common/Help/ContentLayer.h"
#include "Classes/Layers/Common/Help/HelpLayer.h"
#include "Classes/Layers/Common/Help/UpdateContentLayer.h"
#include "engine/base/Files.h"
#include "tests/Classes/Layers/Common/WidgetGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kPriority = -2;

class HelpPage : public testing::Test {
 protected:
  // Not part of the constructor, so a test can change the help table first.
  void open() {
    showOnScene(HelpLayer::create(kPriority));
    game.waitForOpening();
  }
  // Looks the list up anew on each call, relying on it being the last child of its side.
  template <class Side>
  TableView& listOf() {
    return *as<TableView>(game.find<Side>()->children().back().get());
  }
  TableView& entries() { return listOf<ContentLayer>(); }
  // The point is given inside the cell and then converted, so it follows the list as it scrolls.
  void tapRow(TableView& list, int row) { game.tap(list.cell(row)->toWorld({100, 15})); }
  // Goes by the visible marks: one row while a category is open, none while search results are
  // shown.
  std::vector<int> chosenCategories() {
    std::vector<int> rows;
    TableView& list = listOf<CatalogLayer>();
    for (int row = 0; row < list.rowCount(); ++row) {
      if (list.cell(row)->child(CatalogLayer::kSelectedTag)->isVisible()) rows.push_back(row);
    }
    return rows;
  }
  void search(std::string_view text) {
    game.find<EditBox>()->setText(text);
    game.tapNode(game.withText("搜索"));
  }

  WidgetGame game;
};

TEST_F(HelpPage, TurnsToCategoriesAndScrollsToEntries) {
  open();
  EXPECT_THAT(chosenCategories(), ElementsAre(0));
  const Point top = entries().offset();
  tapRow(entries(), 3);
  game.advance(0.2);
  EXPECT_EQ(entries().offset(), Point()) << "the last entry cannot reach the top";

  // The page leaves the stage and comes back, and must still react and scroll afterwards.
  director().push(Scene::create());
  game.step();
  director().pop();
  game.step();
  game.tapNode(game.find<ContentLayer>()->children()[1]);
  game.advance(0.2);
  EXPECT_EQ(entries().offset(), top);
  EXPECT_TRUE(game.shows("从哪里开始"));

  tapRow(listOf<CatalogLayer>(), 1);
  EXPECT_THAT(chosenCategories(), ElementsAre(1));
  EXPECT_TRUE(game.shows("招募武将") && !game.shows("从哪里开始"));
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST_F(HelpPage, SearchesTheTitlesOfAllCategories) {
  open();
  search("武将");
  EXPECT_THAT(chosenCategories(), IsEmpty());
  // Five matches fill ten rows: titles in 0 to 4, entries in 5 to 9.
  EXPECT_EQ(entries().rowCount(), 2 * 5);
  // An empty search matches every entry of the table.
  search("");
  EXPECT_EQ(entries().rowCount(), 2 * std::distance(GetTable().help.begin(), GetTable().help.end()));
  tapRow(entries(), 1);
  game.advance(0.2);
  // The entry of title 1 lies half the rows further down: with ten rows that would be row 5 + 1 =
  // 6.
  const Node* second = entries().cell(entries().rowCount() / 2 + 1)->children().back();
  EXPECT_NEAR(second->worldBox().top(), entries().window().top(), 1);

  search("nothing");
  EXPECT_EQ(entries().rowCount(), 1);
  // The single row that reports no match has no entry to scroll to, so tapping it must leave the
  // page usable.
  tapRow(entries(), 0);
  tapRow(listOf<CatalogLayer>(), 0);
  EXPECT_TRUE(game.shows("从哪里开始"));
}

TEST_F(HelpPage, BlocksWhatIsBeneathAndClosesEvenWithoutEntries) {
  // Must come before open(), which builds the page from this table.
  GetTable().help.loadNamed("");
  open();
  EXPECT_FALSE(game.getsThrough(WidgetGame::kCorner));
  game.tapNode(game.find<PictureItem>());
  EXPECT_FALSE(game.find<HelpLayer>());
  EXPECT_TRUE(game.getsThrough(WidgetGame::kCorner));
}

TEST(UpdateNotes, BeginAtTheTopAndStayInsideTheirFrame) {
  TestGame game;
  std::string notes;
  // A missing file is reported by the return value.
  EXPECT_FALSE(UpdateContentLayer::readContent("Missing.txt", notes));
  ASSERT_TRUE(UpdateContentLayer::readContent("UpdateContent.txt", notes));
  game.show(UpdateContentLayer::create(kPriority));
  game.advance(0.2);
  const Rect window = game.find<ScrollView>()->window(), text = game.withText(notes)->worldBox();
  EXPECT_NEAR(text.top(), window.top(), 0.5);
  EXPECT_LE(text.right(), window.right() + 0.5);
}

}  // namespace
}  // namespace game
