// Loads all tables from their files, 100,000 rows in all, beside a plain loop that only finds the cells in
// the same bytes and has them in memory already.
#include <malloc.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <random>

#include "Classes/Data/Table.h"
#include "Classes/Util/Charset.h"
#include "engine/test/TemporaryFolder.h"

namespace game {
namespace {

constexpr size_t kRows = 100'000;
constexpr int kRuns = 15;
constexpr double kMostTimeRatio = 4;
constexpr double kMostMemoryRatio = 5;

// Makes up cells like a game's: half keep their default, the others are short numbers, names and lists.
class CellMaker {
 public:
  std::string cell(const Column& column) {
    if (below(2) == 0) return column.defaultCell;
    switch (column.kind) {
      case CellKind::Integer:
        return number();
      case CellKind::Real:
        return std::to_string(below(3)) + "." + std::to_string(below(100));
      case CellKind::Text:
        // A character takes two bytes in GBK, so an even length never cuts one in half. The
        // lengths go from 4 to 30 bytes, within the 34 of words_.
        return column.target.empty() ? words_.substr(0, 2 * (2 + below(14)))
                                     : "ui/layers/a/" + number() + ".png";
      case CellKind::List:
        return joined(1 + below(5), ',', [&] { return number(); });
      default:
        return joined(1 + below(4), ';',
                      [&] { return std::to_string(below(10)) + "," + std::to_string(below(15)); });
    }
  }

 private:
  // The limit must not be zero.
  size_t below(size_t limit) { return random_() % limit; }

  std::string number() {
    // The limit is drawn before the number, so short numbers are common: at least a quarter have
    // one digit, where a single draw below 100000 would hardly give any.
    constexpr size_t kLimits[] = {10, 100, 1000, 100000};
    return std::to_string(below(kLimits[below(std::size(kLimits))]));
  }

  template <typename Piece>
  static std::string joined(size_t count, char separator, Piece piece) {
    // The first piece stands before the loop, so the count must be at least 1; a zero would wrap
    // around. For 3 the loop adds two more, each with its separator in front.
    std::string text = piece();
    while (--count > 0) text += separator + piece();
    return text;
  }

  // Default seeding gives the same sequence in each run of the program, so results can be
  // compared.
  std::mt19937 random_;
  const std::string words_ = Utf8ToGBK("滚滚长江东逝水浪花淘尽英雄是非成败");
};

std::string makeFile(const TableLayout& layout, size_t rows, CellMaker& maker) {
  // Two heading lines come before the rows. The first column is a key made here, 0, 3, 6 and so
  // on, unique and rising, which is why the loop below leaves that column out.
  std::string file = "names\nkinds\n";
  for (size_t row = 0; row < rows; ++row) {
    file += std::to_string(row * 3);
    for (const Column& column : layout.columns.subspan(1)) file += '\t' + maker.cell(column);
    file += '\n';
  }
  return file;
}

// The best processor time of several runs, in milliseconds.
template <typename Prepare, typename Work>
double bestTime(Prepare prepare, Work work) {
  // Larger than any real run, so the first one replaces it. The preparation stays outside the
  // clock.
  double best = 1e9;
  for (int run = 0; run < kRuns; ++run) {
    prepare();
    const std::clock_t start = std::clock();
    work();
    best = std::min(best, 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
  }
  return best;
}

// Large blocks are mapped on their own and missing from the first number, so the two have to be
// added.
size_t heapBytes() {
  const struct mallinfo2 heap = mallinfo2();
  return heap.uordblks + heap.hblkhd;
}

int run() {
  const auto tables = GetTable().all();
  const engine::TemporaryFolder folder;
  CellMaker maker;
  std::vector<std::string> files;
  size_t bytes = 0;
  for (size_t i = 0; i < tables.size(); ++i) {
    // Adding the index before dividing spreads the remainder, so the parts make up exactly kRows:
    // 10 rows in 3 tables become 3, 3 and 4.
    files.push_back(makeFile(tables[i]->layout(), (kRows + i) / tables.size(), maker));
    bytes += files.back().size();
    // The stream is a temporary, so the file is written out and closed at the end of this
    // statement.
    std::ofstream(folder.path() + tables[i]->layout().file, std::ios::binary) << files.back();
  }

  // The list has its room already, so that the loop is all that is timed.
  std::vector<uint32_t> positions(bytes);
  size_t cells = 0;
  const double plain = bestTime([&] { cells = 0; },
                                [&] {
                                  uint32_t* next = positions.data();
                                  for (const std::string_view file : files) {
                                    for (uint32_t i = 0; i < file.size(); ++i) {
                                      // Each tab or line end closes one cell. There can be no more
                                      // of them than bytes, so the list, sized by the bytes,
                                      // cannot overflow.
                                      if (file[i] == '\t' || file[i] == '\n') *next++ = i;
                                    }
                                  }
                                  cells = next - positions.data();
                                });

  size_t heapBefore = 0;
  const double ours = bestTime(
      [&] {
        // Cleared before the heap is read, so that the starting value contains no rows from the
        // run before.
        GetTable().clear();
        heapBefore = heapBytes();
      },
      [&] { GetTable().loadFolder(folder.path()); });
  // The tables of the last run are still loaded, and heapBefore was taken just ahead of that run,
  // so the difference is what one loading keeps.
  const double memory = static_cast<double>(heapBytes() - heapBefore);

  size_t rows = 0;
  for (const TableBase* table : tables) rows += table->size();
  std::printf("%zu rows, %zu cells, %.1f MB in %zu tables\n", rows, cells, bytes / 1e6, tables.size());
  std::printf("plain loop %6.1f ms\n", plain);
  std::printf("loading    %6.1f ms   %.2f times the loop (at most %g)\n", ours, ours / plain, kMostTimeRatio);
  std::printf("memory     %6.1f MB   %.2f times the files (at most %g)\n", memory / 1e6, memory / bytes,
              kMostMemoryRatio);
  // The exit code is 0 only when time and memory both stay within their ratios.
  return ours / plain <= kMostTimeRatio && memory / bytes <= kMostMemoryRatio ? 0 : 1;
}

}  // namespace
}  // namespace game

int main() { return game::run(); }
