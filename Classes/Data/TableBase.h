#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Classes/Data/CellStore.h"
#include "Classes/Data/Cells.h"

namespace game {

class RowReader;

// Something that is wrong in a file of the game's data.
struct DataProblem {
  std::string file;
  std::string row;     // "row 7"; empty when it is about the whole file
  std::string column;  // "column 4 (children)"; may be empty
  std::string what;

  static DataProblem inCell(const TableLayout& table, int key, size_t column, std::string what);
  // "UIComponent.txt, row 7, column 4 (children): ..."
  std::string describe() const;
};

// What all tables share whatever their records are: the file format and the search by key.
//
// A file is GBK text with one row a line and tabs between cells; the first cell is the key. Empty lines and
// lines that begin with "#" count for nothing, the first two others are headers. A later row replaces an
// earlier one with the same key.
class TableBase {
 public:
  TableBase(const TableBase&) = delete;
  TableBase& operator=(const TableBase&) = delete;

  const TableLayout& layout() const { return layout_; }
  size_t size() const { return keys_.size(); }
  bool empty() const { return keys_.empty(); }
  bool contains(int key) const { return indexOf(key) >= 0; }
  // From the smallest up.
  std::span<const int> keys() const { return keys_; }

  // Replaces the rows by those of a file's content. A damaged row is kept as far as it can be read, and named
  // in the result.
  std::vector<DataProblem> parse(std::string_view content);
  // The same, but logs one line if rows are damaged.
  void load(std::string_view content);
  // For tests and tools: loads rows written as "id=7 name=Cao troopType=101", one a line, with the column
  // names and defaults of tables.txt. Texts are UTF-8 without blanks. Throws std::invalid_argument for a
  // wrong name.
  void loadNamed(std::string_view rows) { load(fileFromNamed(rows)); }
  std::string fileFromNamed(std::string_view rows) const;
  void clear();

  // The value of one cell of the row at `index` in key order; `Value` must be the type of the column's kind.
  template <typename Value>
  const Value& cell(size_t index, const Column& column) const {
    return *reinterpret_cast<const Value*>(static_cast<const char*>(rowAt(index)) + column.offset);
  }

  // Is told of every key that was asked for and is missing. May be null.
  static void setMissingRowHook(void (*hook)(const char* text));

 protected:
  explicit TableBase(const TableLayout& layout) : layout_(layout) {}
  ~TableBase() = default;

  // -1 when no row has the key.
  ptrdiff_t indexOf(int key) const;
  void reportMissing(int key) const;

 private:
  virtual const void* rowAt(size_t index) const = 0;
  // Drops all rows and makes room for so many.
  virtual void resetRows(size_t capacity) = 0;
  // Returns the new row's key.
  virtual int addRow(RowReader& cells) = 0;
  // Keeps only these rows, in this order.
  virtual void keepRows(std::span<const size_t> indices) = 0;

  void readRows(std::string_view content, std::vector<DataProblem>& problems);
  void orderByKey();

  const TableLayout& layout_;
  std::vector<int> keys_;
  CellStore store_;
};

}  // namespace game
