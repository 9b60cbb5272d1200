#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Classes/Data/DictionaryTable.h"
#include "TableRecords.h"
#include "engine/base/Files.h"
#include "engine/base/PropertyList.h"
#include "tools/packcheck/PackCheck.h"

namespace game {

// A pack under examination: what could be read of it, and what has been found so far.
class Pack {
 public:
  // Reads tables and texts, and reports those that are absent or damaged.
  explicit Pack(const std::string& folder);

  bool hasText(int id) const { return dictionary && dictionary->find(id); }

  // Reports a cell by the field of a row record that holds it, unless `what` is empty.
  template <typename Record, typename Field>
  void complain(const Record& row, const Field& field, std::string what) {
    const size_t offset = reinterpret_cast<const char*>(&field) - reinterpret_cast<const char*>(&row);
    complainAt(Record::kLayout, row.id, offset, std::move(what));
  }

  // What is wrong with a reference; empty when nothing is.
  static std::string rowFault(const TableBase& target, int key);
  std::string fileFault(const std::string& name) const;
  static std::string encodingFault(std::string_view text);

  TableSet tables;
  std::optional<tables::DictionaryTable> dictionary;
  engine::Property stringTable;
  engine::Property gameConfig;
  PackReport report;

 private:
  std::optional<std::string> read(const std::string& name);
  void readDictionary();
  engine::Property readPropertyList(const std::string& name);
  void complainAt(const TableLayout& layout, int key, size_t offset, std::string what);

  engine::Files files_;
};

// Follows every reference that tables.txt declares.
void checkColumns(Pack& pack, const std::optional<HandlerKeys>& handlers);
// Tests what depends on several cells or rows.
void checkRules(Pack& pack);
// Looks for the rows and texts that the client names by fixed ids.
void checkRequired(Pack& pack);

}  // namespace game
