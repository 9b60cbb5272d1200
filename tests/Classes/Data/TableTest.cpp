/*
 * Checks how tab-separated files become records and how the global tables are filled and asked.
 * parse returns the problems it met, load logs them, and loadNamed builds rows from column names,
 * so a test can give just the cells it needs. Rows are then read by id through row, find or the
 * index operator, which treat a missing id differently.
 */
#include "Classes/Data/Table.h"

#include <gmock/gmock.h>

#include <cfloat>
#include <climits>
#include <thread>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "tests/Classes/Data/PackFolder.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The parser takes the first two lines that are neither blank nor comments as headings, whatever
// they say.
const std::string kHeaders = "names\nkinds\n";

std::vector<std::pair<int, std::string>> rowsOf(const CTableInstance<iconRecord>& icons) {
  std::vector<std::pair<int, std::string>> rows;
  for (const iconRecord& icon : icons) rows.emplace_back(icon.id, icon.path.c_str());
  return rows;
}

std::vector<int> copyOf(IntList list) { return {list.begin(), list.end()}; }

std::vector<std::vector<int>> copyOf(IntLists lists) {
  std::vector<std::vector<int>> copy;
  for (const IntList list : lists) copy.push_back(copyOf(list));
  return copy;
}

// Loads one row whose cells hold their own positions.
template <typename Record>
const Record& numberedRow(CTableInstance<Record>& table) {
  // As every cell holds its column number, a field filled from the wrong column shows which one it
  // read.
  std::string row = "0";
  for (size_t i = 1; i < table.layout().columns.size(); ++i) row += "\t" + std::to_string(i);
  table.load(kHeaders + row);
  return table.row(0);
}

TEST(TableFile, FindsItsRows) {
  // In the second case both rows are used up as headings. Just one carriage return is cut from a
  // line's end, so b keeps its second. Rows come out sorted by id, the last of two equal ids wins,
  // and surplus cells are ignored. An id reads as far as its digits go, so 12abc is 12, while abc
  // and an empty id are both 0.
  const struct {
    const char* file;
    std::vector<std::pair<int, std::string>> rows;
  } cases[] = {{"", {}},
               {"1\ta\n2\tb\n", {}},
               {"# note\n\nh\n#\nh\n1\ta\n#2\tb\n\n3\tc", {{1, "a"}, {3, "c"}}},
               {"h\r\nh\r\n1\ta\r\n\r\n2\tb\r\r\n3\tc\r", {{1, "a"}, {2, "b\r"}, {3, "c"}}},
               {"h\nh\n5\told\n-1\tlow\n5\tnew\n9\t\tsurplus\n", {{-1, "low"}, {5, "new"}, {9, ""}}},
               {"h\nh\n 12abc\ta\nabc\tb\n\tc\n", {{0, "c"}, {12, "a"}}}};
  for (const auto& expected : cases) {
    CTableInstance<iconRecord> icons;
    EXPECT_THAT(icons.parse(expected.file), IsEmpty()) << expected.file;
    EXPECT_EQ(rowsOf(icons), expected.rows) << expected.file;
  }
}

TEST(TableFile, ReadsEveryKindOfCell) {
  CTableInstance<fightRecord> fights;
  // Numbers stop at the first character that does not fit, so +7x is 7 and, in a plain list, 4;5
  // is 4. An empty place in a list counts as 0, also after a trailing separator, but a cell that
  // was not given is an empty list.
  fights.loadNamed("id=1 mapFile=赤壁 rows=+7x terrain=1,2;;-3; playerOrigin=1,,1234567890, altOrigin=4;5,6");
  const fightRecord& fight = fights.row(1);
  EXPECT_EQ(fight.mapFile, "\xB3\xE0\xB1\xDA");
  EXPECT_EQ(fight.mapFile.utf8(), "赤壁");
  EXPECT_EQ(fight.rows, 7);
  EXPECT_EQ(copyOf(fight.terrain), (std::vector<std::vector<int>>{{1, 2}, {0}, {-3}, {0}}));
  EXPECT_THAT(copyOf(fight.playerOrigin), ElementsAre(1, 0, 1234567890, 0));
  EXPECT_THAT(copyOf(fight.altOrigin), ElementsAre(4, 6));
  EXPECT_TRUE(fight.boss1Positions.empty());

  CTableInstance<UIComponentRecord> components;
  components.loadNamed("id=1 xPercent=0.1 yPercent=-2.5e1px xOffset=+3 yOffset=none scale=");
  const UIComponentRecord& label = components.row(1);
  EXPECT_EQ(std::tuple(label.xPercent, label.yPercent, label.xOffset, label.yOffset, label.scale),
            std::tuple(0.1f, -25.f, 3.f, 0.f, 0.f));
  EXPECT_THROW(components.loadNamed("id=1 colour=3"), std::invalid_argument);
}

TEST(TableFile, InterleavedColumnsFillTheirArrays) {
  Table& tables = GetTable();
  const heroRecord& hero = numberedRow(tables.hero);
  // Related columns alternate in the file: evolveCount takes every second column from 19, topSkill
  // every third from 28. ratePoint runs backwards, and maxCount holds column n + 1 at index n,
  // with 0 at index 0.
  EXPECT_THAT(hero.evolveCount, ElementsAre(19, 21, 23, 25));
  EXPECT_THAT(hero.topSkill, ElementsAre(28, 31, 34, 37, 40, 43, 46));
  EXPECT_EQ(hero.decomposable, 66);
  EXPECT_THAT(numberedRow(tables.buff).effectParam[4], ElementsAre(41, 42, 43, 44));
  EXPECT_THAT(numberedRow(tables.growth).ratePoint,
              ElementsAre(15, 14, 13, 12, 11, 10, 9, 8, 7, 6, 5, 4, 3, 2));
  EXPECT_THAT(numberedRow(tables.buildingRules).maxCount, ElementsAre(0, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11));
}

TEST(TableFile, DamagedRowsAreKeptAndNamed) {
  CTableInstance<effectRecord> effects;
  std::vector<std::string> problems;
  const std::string file = kHeaders +
                           "1\ta.png\t5\n"
                           "2\ta.png\t99999999999\t0\t0\t0\t0\t0\t0\t0\n"
                           "3\ta.png\t0\t0\t0\t0\t0\t0\t-1e999\tnan\n"
                           "4\t\xE4\xB8\xAD\t0\t0\t0\t0\t0\t0\t0\t0\n"
                           "5\t\xFF.png\t0\t0\t0\t0\t0\t0\t0\t0\n";
  // Each damaged row yields one problem and is still stored. Cells after an early end keep their
  // defaults, numbers out of range are clamped to the nearest limit, and nan becomes 0 without a
  // problem. Row 4 is UTF-8: its first two bytes pass as a GBK pair, but the third stands alone.
  for (const DataProblem& problem : effects.parse(file)) problems.push_back(problem.describe());
  EXPECT_THAT(problems, ElementsAre("effect.txt, row 1, column 2 (sound): the row ends after this cell",
                                    "effect.txt, row 2, column 2 (sound): the number is out of range",
                                    "effect.txt, row 3, column 8 (scale): the number is out of range",
                                    "effect.txt, row 4, column 1 (file): the text is not GBK",
                                    "effect.txt, row 5, column 1 (file): the text is not GBK"));
  EXPECT_EQ(std::pair(effects.row(1).sound, effects.row(1).placement), std::pair(5, 0));
  EXPECT_EQ(effects.row(2).sound, INT_MAX);
  EXPECT_EQ(std::pair(effects.row(3).scale, effects.row(3).duration), std::pair(-FLT_MAX, 0.f));

  const engine::LogRecorder log;
  // Of the five problems load logs only the first, in one line.
  effects.load(file);
  EXPECT_EQ(log.lines().size(), 1u);
  EXPECT_EQ(log.count("effect.txt, row 1"), 1);
}

TEST(Table, AMissingRowIsReportedOnceAndNeverAdded) {
  // The hook is a lambda without captures, so it can reach only a static list. The list also has
  // to outlive the test, because the hook stays set.
  static std::vector<std::string> hooked;
  TableBase::setMissingRowHook([](const char* text) { hooked.emplace_back(text); });
  const engine::LogRecorder log;
  auto& heroes = GetTable().hero;
  heroes.loadNamed("id=1 force=10\nid=2 force=20\nid=40 force=30");

  EXPECT_EQ(heroes[2]->force, 20);
  EXPECT_EQ(heroes[40]->force, 30);
  // find stays silent. The index operator and row both call the hook on every miss, which makes
  // three calls, but the log names row 3 once. row never gives null: it returns a default record,
  // whose evolvedCard is -1.
  EXPECT_EQ(heroes.find(4), nullptr);
  EXPECT_EQ(heroes[3], nullptr);
  EXPECT_EQ(heroes.row(3).evolvedCard, -1);
  EXPECT_EQ(heroes[INT_MIN], nullptr);

  EXPECT_EQ(heroes.size(), 3u);
  ASSERT_EQ(hooked.size(), 3u);
  EXPECT_EQ(hooked[0], "CTableInstance operator[] >> heroRecord[3]");
  ASSERT_EQ(log.lines().size(), 1u);
  EXPECT_EQ(log.lines()[0].text, "hero.txt has no row 3");
}

TEST(Table, LoadsOnceThroughTheSearchPathsAndReportsProgressForMissingFilesToo) {
  const PackFolder folder;
  folder.write("config/bag.txt", kHeaders + "0\t1\n");
  folder.write("config/ConstValue.txt", kHeaders + "7\t1\n");
  folder.write("download/ConstValue.txt", kHeaders + "7\t2\n");
  engine::files().setPackageRoot(folder.path());
  engine::files().setSearchPaths({"download", "config"});

  const engine::LogRecorder log;
  std::vector<int> progress;
  const auto load = [&] { GetTable().loadTables([&](int percent) { progress.push_back(percent); }); };
  std::thread worker(load);
  // Two threads ask for the load at once. Only one does the work, so progress has 57 entries and
  // not 114, and the other returns after the tables are ready. The download folder comes first in
  // the search, which gives row 7 the value 2.
  load();
  EXPECT_TRUE(GetTable().isLoaded());
  worker.join();

  ASSERT_EQ(progress.size(), 57u);
  EXPECT_TRUE(std::is_sorted(progress.begin(), progress.end()));
  EXPECT_EQ(std::tuple(progress[0], progress[3], progress[56]), std::tuple(1, 12, 98));
  EXPECT_EQ(GetTable().bag.size(), 1u);
  EXPECT_EQ(GetTable().constant.row(7).value, 2);
  EXPECT_EQ(log.count("Fuben.txt is missing"), 1);
}

TEST(Table, AFolderReplacesOnlyTheTablesThatItHas) {
  const PackFolder folder;
  folder.write("bag.txt", kHeaders + "3\t1\n");
  GetTable().bag.loadNamed("id=1");
  GetTable().hero.loadNamed("id=1");
  const engine::LogRecorder log;
  // The count covers the tables replaced. Row 1 of bag is gone, as the file replaces the rows and
  // does not merge with them, and files the folder lacks are not logged.
  EXPECT_EQ(GetTable().loadFolder(folder.path()), 1);
  EXPECT_THAT(copyOf(GetTable().bag.keys()), ElementsAre(3));
  EXPECT_EQ(GetTable().hero.size(), 1u);
  EXPECT_THAT(log.lines(), IsEmpty());
}

}  // namespace
}  // namespace game
