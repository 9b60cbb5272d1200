/*
 * Reads the downloadable files' records from CSV, with blanks around fields dropped, and changes
 * single records in memory.
 */
#include "Classes/Data/Md5List.h"

#include "Classes/Util/Strings.h"

namespace game::tables {
namespace {

enum Field { kId, kName, kMd5, kFileSize, kFieldCount };

}  // namespace

Md5List::Md5List(const char* data, size_t size) {
  const InterDataCarrier carrier(data, size, Filename(), true);
  reportDamage(carrier, Filename(), kFieldCount);
  fill(carrier, [&](size_t row) {
    return Md5ListRecord{Convert_Int(carrier.GetField(row, kId, "Id", false)),
                         carrier.GetField(row, kName, "Name", true), carrier.GetField(row, kMd5, "Md5", true),
                         Convert_Int(carrier.GetField(row, kFileSize, "FileSize", false))};
  });
}

void Md5List::AddMd5Item(int id, std::string name, std::string md5, int size) {
  store({id, std::move(name), std::move(md5), size});
}

bool Md5List::modifyMd5Item(int id, std::string md5) {
  const Md5ListRecord* record = find(id);
  // The arguments are taken by value, so name and size are copied out of the old record before
  // store overwrites it.
  if (record) AddMd5Item(id, record->name, std::move(md5), record->size);
  return record != nullptr;
}

}  // namespace game::tables
