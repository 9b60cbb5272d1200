/*
 * Turns the text of a table file into rows sorted by key and finds rows by key. parse empties the
 * table, has readRows cut the lines and feed them through a RowReader to the derived class, and
 * then orders the result. keys_ runs parallel to the derived class's rows, so an index into one is
 * valid for the other. Problems are collected rather than thrown, and load logs them in one line.
 */
#include "Classes/Data/TableBase.h"

#include <algorithm>
#include <atomic>
#include <functional>
#include <numeric>
#include <stdexcept>

#include "Classes/Data/RowReader.h"
#include "Classes/Util/Charset.h"
#include "Classes/Util/Format.h"
#include "Classes/Util/Strings.h"
#include "Classes/Util/WarnOnce.h"
#include "engine/base/Log.h"

namespace game {
namespace {

constexpr char kTag[] = "tables";
constexpr int kHeaderLines = 2;

std::atomic<void (*)(const char*)> missingRowHook{nullptr};

// The data rows of a file, without their line ends.
std::vector<std::string_view> dataRows(std::string_view content) {
  // The rows are views into `content`, which must outlive them.
  std::vector<std::string_view> rows;
  int headers = 0;
  while (!content.empty()) {
    std::string_view line = content.substr(0, content.find('\n'));
    // The last line may have no line break, and then there is one byte less to remove.
    content.remove_prefix(std::min(line.size() + 1, content.size()));
    if (line.empty() || line.front() == '#') continue;
    if (headers < kHeaderLines) {
      ++headers;
      continue;
    }
    if (line.back() == '\r') line.remove_suffix(1);
    if (!line.empty()) rows.push_back(line);
  }
  return rows;
}

std::string rowFromNames(const TableLayout& layout, std::string_view line) {
  std::vector<std::string> cells;
  // Each cell starts with its column's default, so a line names only what differs.
  for (const Column& column : layout.columns) cells.emplace_back(column.defaultCell);

  std::vector<std::string> entries;
  split(entries, line, " ");
  for (const std::string_view entry : entries) {
    if (entry.empty()) continue;
    const std::string_view name = entry.substr(0, entry.find('='));
    const auto column = std::find_if(layout.columns.begin(), layout.columns.end(),
                                     [&](const Column& candidate) { return name == candidate.name; });
    // Without a "=" the name is the whole entry, which is refused like an unknown column.
    if (column == layout.columns.end() || name == entry) {
      throw std::invalid_argument(formatText("%s: \"%s\" sets no column", layout.file, entry));
    }
    cells[column - layout.columns.begin()] = Utf8ToGBK(entry.substr(name.size() + 1));
  }

  std::string row;
  for (const std::string& cell : cells) row.append(cell).append("\t");
  // The last tab becomes the line end; left in place, it would add a surplus cell.
  row.back() = '\n';
  return row;
}

}  // namespace

DataProblem DataProblem::inCell(const TableLayout& table, int key, size_t column, std::string what) {
  return {table.file, formatText("row %d", key),
          formatText("column %d (%s)", column, table.columns[column].name), std::move(what)};
}

std::string DataProblem::describe() const {
  std::string text = file;
  if (!row.empty()) text += ", " + row;
  if (!column.empty()) text += ", " + column;
  return text + ": " + what;
}

std::vector<DataProblem> TableBase::parse(std::string_view content) {
  clear();
  std::vector<DataProblem> problems;
  try {
    readRows(content, problems);
  } catch (const std::exception& failure) {
    // The rows read before the failure are kept. An addRow that throws adds no key, so keys and
    // rows still match.
    problems.push_back({layout_.file, formatText("after %d rows", size()), "", failure.what()});
  }
  // Needed after a failure too, because indexOf relies on strictly ascending keys.
  orderByKey();
  return problems;
}

void TableBase::readRows(std::string_view content, std::vector<DataProblem>& problems) {
  std::vector<std::string_view> rows = dataRows(content);
  std::string endedLastRow;
  // RowReader needs a line end behind each row. A last row that ends with the file has none, so it
  // is read from a copy that does; the copy lives until the loop is done.
  if (!rows.empty() && rows.back().data() + rows.back().size() == content.data() + content.size()) {
    endedLastRow.assign(rows.back()).push_back('\n');
    rows.back() = {endedLastRow.data(), rows.back().size()};
  }

  keys_.reserve(rows.size());
  resetRows(rows.size());
  RowReader cells(store_);
  for (const std::string_view row : rows) {
    cells.start(row);
    keys_.push_back(addRow(cells));
    if (const RowReader::Flaw& flaw = cells.flaw(); flaw.what) {
      // The tabs before the flaw give the column, from 0: in a row of 7, x and 99999999999 the
      // third cell is at fault, with two tabs before it.
      const size_t column = std::count(row.data(), flaw.where, '\t');
      problems.push_back(DataProblem::inCell(layout_, keys_.back(), column, flaw.what));
    }
  }
}

void TableBase::orderByKey() {
  // No pair that fails to ascend means sorted and without duplicates, which also covers an empty
  // table.
  if (std::adjacent_find(keys_.begin(), keys_.end(), std::greater_equal()) == keys_.end()) return;

  // Among rows of one key the latest comes first, and so is the one that stays.
  std::vector<size_t> order(keys_.size());
  // For keys 5, 3, 5 the order starts as 2, 1, 0, is sorted to 1, 2, 0 and loses the 0, so the
  // later row 5 stays.
  std::iota(order.rbegin(), order.rend(), 0);
  std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return keys_[a] < keys_[b]; });
  order.erase(
      std::unique(order.begin(), order.end(), [&](size_t a, size_t b) { return keys_[a] == keys_[b]; }),
      order.end());
  // `order` holds old positions, so rows and keys must both be picked by it. The store is
  // untouched, and the kept rows' texts stay valid.
  keepRows(order);

  std::vector<int> keys;
  keys.reserve(order.size());
  for (const size_t index : order) keys.push_back(keys_[index]);
  keys_ = std::move(keys);
}

void TableBase::load(std::string_view content) {
  const std::vector<DataProblem> problems = parse(content);
  if (problems.empty()) return;
  // A row reports one flaw at most; three flawed rows show the first and "(and 2 more rows)".
  const std::string others =
      problems.size() > 1 ? formatText(" (and %d more rows)", problems.size() - 1) : "";
  engine::log(engine::LogLevel::Warning, kTag, "%s%s", problems.front().describe().c_str(), others.c_str());
}

std::string TableBase::fileFromNamed(std::string_view rows) const {
  std::vector<std::string> lines;
  split(lines, rows, "\n");
  // Two lines that dataRows skips as headers; their wording does not matter.
  std::string content = "names\nkinds\n";
  for (const std::string& line : lines) {
    if (line.find_first_not_of(' ') != std::string::npos) content += rowFromNames(layout_, line);
  }
  return content;
}

void TableBase::clear() {
  // New objects instead of emptied ones give the memory back. The store goes last because the rows
  // hold views into it.
  keys_ = std::vector<int>();
  resetRows(0);
  store_ = CellStore();
}

ptrdiff_t TableBase::indexOf(int key) const {
  if (keys_.empty()) return -1;
  // Many tables number their rows without gaps.
  const size_t guess = static_cast<unsigned>(key) - static_cast<unsigned>(keys_.front());
  // With a first key of 100, key 103 gives guess 3. Key 99 wraps around to a huge number and fails
  // the size test.
  if (guess < keys_.size() && keys_[guess] == key) return static_cast<ptrdiff_t>(guess);
  const auto found = std::lower_bound(keys_.begin(), keys_.end(), key);
  return found != keys_.end() && *found == key ? found - keys_.begin() : -1;
}

void TableBase::reportMissing(int key) const {
  // The hook hears of every miss, negative keys and repeats included. Its text is valid only
  // during the call.
  if (const auto hook = missingRowHook.load()) {
    hook(formatText("CTableInstance operator[] >> %s[%d]", layout_.record, key).c_str());
  }
  // A negative key is how the tables say "none".
  if (key >= 0) warnOnce(kTag, formatText("%s has no row %d", layout_.file, key));
}

void TableBase::setMissingRowHook(void (*hook)(const char*)) { missingRowHook = hook; }

}  // namespace game
