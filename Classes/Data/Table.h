#pragma once

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <string_view>

#include "TableRecords.h"

namespace game {

// All data tables of the game. Classes/Data/tables.txt lists the members (`hero`, `item`, `stage`, ...) and
// their records' fields. Filled once, then only read, on any thread.
class Table : public TableSet {
 public:
  // Gets a value from 1 to 98 after each table, on the loading thread.
  using Progress = std::function<void(int percent)>;

  Table();
  ~Table();

  // Reads every table through the search paths, unless that has been done. A call that meets a running one
  // waits for it.
  void loadTables(const Progress& onProgress = {});
  bool isLoaded() const { return loaded_; }

  // For tools and tests: reads those table files that lie in `folder`, leaves the other tables as they are
  // and returns how many were read.
  int loadFolder(const std::string& folder);

  // Empties every table, so that loadTables reads them again.
  void clear();

 private:
  std::mutex loading_;
  std::atomic<bool> loaded_ = false;
};

Table& GetTable();

// Reads one file, found through the search paths, into `table`. Without the file it changes nothing and
// returns false.
bool Table_Init(const std::string& file, TableBase& table);

// Destroys the rows of one table.
void deleteTable(TableBase& table);

}  // namespace game
