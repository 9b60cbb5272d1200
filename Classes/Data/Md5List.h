#pragma once

#include <string>

#include "Classes/Data/KeyedCsvTable.h"

namespace game::tables {

// Every value is as the server wrote it: check name and size before they reach the file system.
struct Md5ListRecord {
  int id = 0;
  std::string name;  // the path below the resource root
  std::string md5;   // of the file as the server sends it
  int size = 0;
};

// A set of resource files that can be downloaded.
class Md5List : public KeyedCsvTable<Md5ListRecord> {
 public:
  Md5List() = default;
  Md5List(const char* data, size_t size);

  static const char* Filename() { return "Md5List.csv"; }

  // Replaces a record with the same id.
  void AddMd5Item(int id, std::string name, std::string md5, int size);
  // False when no record has the id.
  bool modifyMd5Item(int id, std::string md5);
};

}  // namespace game::tables
