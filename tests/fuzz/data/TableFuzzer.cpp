// Loads any bytes as tables of every cell kind, and compares the fast reader with the plain conversions.
#include <algorithm>
#include <cfloat>
#include <cmath>
#include <cstdlib>
#include <map>

#include "Classes/Util/Strings.h"
#include "TableRecords.h"

namespace game {
namespace {

using Cells = std::vector<std::string>;

// Reads the table the slow, plain way, as the model to compare with. The first two lines that are
// neither empty nor comments are dropped as headers; the others become rows under the number in
// their first cell.
std::map<int, Cells> plainRows(std::string_view content) {
  std::map<int, Cells> rows;
  Cells lines;
  split(lines, content, "\n");
  int headersLeft = 2;
  for (std::string& line : lines) {
    // Blank lines and comments are ruled out before the counter is touched, so they never use up a
    // header.
    if (line.empty() || line[0] == '#' || headersLeft-- > 0) continue;
    if (line.back() == '\r') line.pop_back();
    if (line.empty()) continue;
    Cells cells;
    split(cells, line);
    // A later row replaces an earlier one with the same key, and the map sorts the keys: 5, 2, 5
    // leaves rows 2 and 5.
    rows[Convert_Int(cells[0])] = cells;
  }
  return rows;
}

bool sameList(IntList loaded, const std::vector<int>& plain) {
  return std::equal(loaded.begin(), loaded.end(), plain.begin(), plain.end());
}

bool holds(const TableBase& table, size_t row, const Column& column, const std::string& cell) {
  switch (column.kind) {
    case CellKind::Integer:
      return table.cell<int>(row, column) == Convert_Int(cell);
    case CellKind::Text:
      return table.cell<Text>(row, column) == cell;
    case CellKind::Real: {
      const double plain = Convert_Double(cell);
      const float loaded = table.cell<float>(row, column);
      // A number a float can't hold, such as 1e300, has no exact counterpart to compare with, so
      // it only has to load as something finite.
      return std::abs(plain) <= FLT_MAX ? loaded == static_cast<float>(plain) : std::isfinite(loaded);
    }
    case CellKind::List: {
      std::vector<int> plain;
      Convert_Value(plain, cell);
      return sameList(table.cell<IntList>(row, column), plain);
    }
    default: {
      std::vector<std::vector<int>> plain;
      Convert_Value(plain, cell);
      const IntLists loaded = table.cell<IntLists>(row, column);
      return std::equal(loaded.begin(), loaded.end(), plain.begin(), plain.end(), sameList);
    }
  }
}

// Table rows must stand in ascending key order, since `row` simply counts along the map.
void compare(TableBase&& table, std::string_view content, const std::map<int, Cells>& plain) {
  table.parse(content);
  if (table.size() != plain.size()) std::abort();
  const std::span<const Column> columns = table.layout().columns;
  size_t row = 0;
  for (const auto& [key, cells] : plain) {
    for (size_t i = 0; i < columns.size(); ++i) {
      // A row shorter than the layout is compared as if its missing cells were empty.
      if (!holds(table, row, columns[i], i < cells.size() ? cells[i] : "")) std::abort();
    }
    if (!table.contains(key)) std::abort();
    ++row;
  }
}

}  // namespace
}  // namespace game

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  using namespace game;
  const std::string_view content(reinterpret_cast<const char*>(data), size);
  const auto plain = plainRows(content);
  compare(CTableInstance<fightRecord>(), content, plain);
  compare(CTableInstance<effectRecord>(), content, plain);
  compare(CTableInstance<areaRecord>(), content, plain);
  return 0;
}
