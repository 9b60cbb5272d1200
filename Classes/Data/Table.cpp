/*
 * Fills and empties the whole set of tables under one mutex. Readers take no lock, so clear must
 * not run while rows are in use.
 */
#include "Classes/Data/Table.h"

#include <filesystem>

#include "Classes/Util/WholeFile.h"
#include "engine/base/Log.h"

namespace game {

Table::Table() = default;

// The process may end while the boot's thread is still loading.
Table::~Table() { clear(); }

void Table::loadTables(const Progress& onProgress) {
  // Held for the whole load, also while onProgress runs, so that callback must not call
  // loadTables, loadFolder or clear.
  const std::lock_guard lock(loading_);
  if (loaded_) return;
  for (TableBase* table : all()) {
    const TableLayout& layout = table->layout();
    if (!Table_Init(layout.file, *table)) {
      engine::log(engine::LogLevel::Warning, "tables", "%s is missing", layout.file);
    } else if (table->empty() && dropDownload(layout.file)) {
      Table_Init(layout.file, *table);
    }
    if (onProgress) onProgress(layout.progress);
  }
  // Set even when files were missing; only clear makes another load possible. loadFolder leaves it
  // alone.
  loaded_ = true;
}

int Table::loadFolder(const std::string& folder) {
  const std::lock_guard lock(loading_);
  const std::filesystem::path root = std::filesystem::current_path() / folder;
  int read = 0;
  for (TableBase* table : all()) read += Table_Init(root / table->layout().file, *table);
  return read;
}

void Table::clear() {
  const std::lock_guard lock(loading_);
  for (TableBase* table : all()) deleteTable(*table);
  loaded_ = false;
}

Table& GetTable() {
  static Table table;
  return table;
}

bool Table_Init(const std::string& file, TableBase& table) {
  try {
    const auto content = loadWholeFile(file);
    if (!content) return false;
    if (!content->empty()) table.load(*content);
  } catch (const std::exception& failure) {
    engine::log(engine::LogLevel::Warning, "tables", "%s: %s", file.c_str(), failure.what());
  }
  // True does not promise rows: an empty file, which leaves the table as it was, and a caught
  // exception end here too.
  return true;
}

void deleteTable(TableBase& table) { table.clear(); }

}  // namespace game
