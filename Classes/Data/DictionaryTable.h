#pragma once

#include <string>

#include "Classes/Data/KeyedCsvTable.h"

namespace game::tables {

struct DictionaryTableRecord {
  int id = 0;
  std::string text;  // GBK, with its leading and trailing blanks
};

// The numbered texts that the screens show.
class DictionaryTable : public KeyedCsvTable<DictionaryTableRecord> {
 public:
  DictionaryTable(const char* data, size_t size);

  static const char* Filename() { return "Dictionary.csv"; }
};

}  // namespace game::tables
