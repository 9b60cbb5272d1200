#pragma once

#include <vector>

#include "Classes/Data/TableBase.h"

namespace game {

// The rows of one table, in key order: `for (const heroRecord& hero : GetTable().hero)`.
// Once loaded, it may be read on any thread.
template <typename Record>
class CTableInstance final : public TableBase {
 public:
  CTableInstance() : TableBase(Record::kLayout) {}

  // For a key that may well have no row: null then, and nothing is reported.
  const Record* find(int key) const {
    const ptrdiff_t index = indexOf(key);
    return index < 0 ? nullptr : &rows_[index];
  }

  // For a key that should have a row, or be negative for "none": null without one. A missing row is logged
  // once.
  const Record* operator[](int key) const {
    const Record* record = find(key);
    if (!record) reportMissing(key);
    return record;
  }

  // The same for code that reads on: without a row it gets one that holds the defaults of tables.txt.
  const Record& row(int key) const {
    static constexpr Record kStandIn;
    const Record* record = (*this)[key];
    return record ? *record : kStandIn;
  }

  auto begin() const { return rows_.begin(); }
  auto end() const { return rows_.end(); }

 private:
  const void* rowAt(size_t index) const override { return &rows_[index]; }

  void resetRows(size_t capacity) override {
    rows_ = std::vector<Record>();
    rows_.reserve(capacity);
  }

  int addRow(RowReader& cells) override { return rows_.emplace_back(cells).id; }

  void keepRows(std::span<const size_t> indices) override {
    std::vector<Record> kept;
    kept.reserve(indices.size());
    for (const size_t index : indices) kept.push_back(rows_[index]);
    rows_ = std::move(kept);
  }

  std::vector<Record> rows_;
};

}  // namespace game
