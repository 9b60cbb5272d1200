#pragma once

#include <map>
#include <string>

#include "Classes/Data/InterDataCarrier.h"

namespace game::tables {

// Logs one line for a file that does not parse, or for the first record with fewer than `fieldCount` fields.
void reportDamage(const InterDataCarrier& carrier, const char* file, size_t fieldCount);

// The records of a CSV file by id. A file that does not parse gives no records and an error message.
template <typename Record>
class KeyedCsvTable {
 public:
  // From the smallest id up.
  const std::map<int, Record>& records() const { return records_; }
  const std::string& errorMessage() const { return errorMessage_; }
  // The line, from 1, at which parsing stopped; 0 when it did not.
  size_t errorLine() const { return errorLine_; }

  // Null when no record has the id.
  const Record* find(int id) const {
    const auto found = records_.find(id);
    return found == records_.end() ? nullptr : &found->second;
  }

 protected:
  // Takes each record from `readRecord(row)`; a later one replaces an earlier one with the same id.
  template <typename Reader>
  void fill(const InterDataCarrier& carrier, Reader readRecord) {
    errorMessage_ = carrier.errorMessage();
    errorLine_ = carrier.errorLine();
    if (!errorMessage_.empty()) return;
    for (size_t row = 0; row < carrier.GetRecordCount(); ++row) store(readRecord(row));
  }

  void store(Record record) {
    const int id = record.id;
    records_.insert_or_assign(id, std::move(record));
  }

 private:
  std::map<int, Record> records_;
  std::string errorMessage_;
  size_t errorLine_ = 0;
};

}  // namespace game::tables
